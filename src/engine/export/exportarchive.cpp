/*
 * Writes a zip file entry by entry and reads it back to see that the parts a product needs are
 * whole. The adding methods go through addEntry, which holds the mutex for a whole entry, so that
 * entries from several threads can't mix. Bytes pass from the zip writer to FileStream, which
 * keeps a file's exception as a stored failure, and check() throws that as an ExpErr. close()
 * comes after the last entry, and findMissingPart then reads the finished file by its path.
 */
#include "engine/export/exportarchive.h"

#include <wx/wfstream.h>
#include <wx/zipstrm.h>

#include "engine/core/experr.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/platform/utf8.h"
#include "engine/settings/fixedkeys.h"

namespace Ov::Export {
namespace {

constexpr size_t pieceSize = 1 << 18;

/// Reading an entry to its end also checks its sum.
bool isWhole(wxZipInputStream& zip, const wxZipEntry& entry) {
    std::vector<uint8_t> piece(pieceSize);
    wxFileOffset length = 0;
    while (const size_t count = zip.Read(piece.data(), piece.size()).LastRead())
        length += wxFileOffset(count);
    // A wrong sum ends the reading with another error than end of file. An entry of no bytes
    // counts as not whole.
    return zip.GetLastError() == wxSTREAM_EOF && length > 0 && length == entry.GetSize();
}

}  // namespace

/// The toolkit's zip writer passes over some failures, and knows none of their reasons: the first is kept
/// here.
class ExportArchive::FileStream : public wxOutputStream {
public:
    // A file that can't be opened leaves m_file empty and the failure set. The other methods test
    // the failure first, so they don't reach into the empty optional.
    FileStream(const wxString& path, const wxString& shownPath) {
        attempt([&] { m_file.emplace(path, shownPath); });
    }
    bool IsSeekable() const override { return true; }
    void finish() {
        attempt([&] { m_file->close(true); });
    }

    wxString failure;

protected:
    size_t OnSysWrite(const void* bytes, size_t count) override {
        return attempt([&] { m_file->write({static_cast<const uint8_t*>(bytes), count}); }) ? count : 0;
    }
    wxFileOffset OnSysSeek(wxFileOffset offset, wxSeekMode mode) override {
        // Seeking from the end is refused. A move from the current place becomes absolute: at
        // 1000, an offset of -30 seeks to 970.
        const bool moved = mode != wxFromEnd &&
                           attempt([&] { m_file->seek(offset + (mode == wxFromCurrent ? OnSysTell() : 0)); });
        return moved ? OnSysTell() : wxInvalidOffset;
    }
    wxFileOffset OnSysTell() const override { return failure.empty() ? m_file->position() : wxInvalidOffset; }

private:
    // Runs nothing after a first failure, so that later ones can't replace its text, but sets the
    // stream's error again at each call.
    bool attempt(const std::function<void()>& operation) {
        try {
            if (failure.empty()) operation();
        } catch (const FileFailure& error) {
            failure = error.text();
        }
        if (!failure.empty()) m_lasterror = wxSTREAM_WRITE_ERROR;
        return failure.empty();
    }

    std::optional<OutputFile> m_file;
};

ExportArchive::ExportArchive(const wxString& path, const wxString& shownPath)
    : m_file(std::make_unique<FileStream>(path, shownPath)) {
    check(true);
    m_zip = std::make_unique<wxZipOutputStream>(*m_file, -1, wxConvUTF8);
}

ExportArchive::~ExportArchive() {
    const wxLogNull quiet;
    // The zip writer's destructor may still write to m_file, so it runs here, while that exists
    // and messages are silenced. After close() nothing is left to destroy.
    m_zip.reset();
}

void ExportArchive::check(bool succeeded) const {
    if (!succeeded || !m_file->failure.empty()) throw ExpErr(131, 2, 0, m_file->failure);
}

// The function runs under the lock, which isn't recursive, so it must not add an entry itself. If
// it throws, the entry stays open.
void ExportArchive::addEntry(const wxString& name, int64_t size, bool deflated,
                             const std::function<void()>& write) {
    const std::lock_guard lock(m_mutex);
    const wxLogNull quiet;
    auto* entry = new wxZipEntry(name, wxDateTime::Now(), size);
    entry->SetMethod(deflated ? wxZIP_METHOD_DEFLATE : wxZIP_METHOD_STORE);
    check(m_zip->PutNextEntry(entry));
    write();
    check(m_zip->CloseEntry());
}

void ExportArchive::addText(const wxString& name, const wxString& text) {
    // The size counts bytes, not characters: "é" is one character but two bytes.
    const std::string bytes = toUtf8(text);
    addEntry(name, int64_t(bytes.size()), true,
             [&] { check(m_zip->Write(bytes.data(), bytes.size()).IsOk()); });
}

void ExportArchive::addImage(const wxString& name, std::span<const uint8_t> encoded) {
    addEntry(name, int64_t(encoded.size()), false,
             [&] { check(m_zip->Write(encoded.data(), encoded.size()).IsOk()); });
}

void ExportArchive::addFile(const wxString& path, const wxString& name,
                            const std::function<void()>& checkCancel) {
    const wxLogNull quiet;
    wxFile file;
    if (path.empty() || !file.Open(wxString(path)) || file.Length() < 0) throw ExpErr(131, 1, 0, name);
    // Parts and projects are enciphered: there is nothing to deflate.
    addEntry(name, file.Length(), false, [&] {
        std::vector<uint8_t> piece(pieceSize);
        // A file of 600000 bytes is copied in pieces of 262144, 262144 and 75712. If it has shrunk
        // meanwhile, a read gives 0, and without the throw the loop would not end.
        for (wxFileOffset left = file.Length(); left > 0;) {
            if (checkCancel) checkCancel();
            const ssize_t count = file.Read(piece.data(), size_t(std::min<wxFileOffset>(left, pieceSize)));
            if (count <= 0) throw ExpErr(131, 1, 0, name);
            check(m_zip->Write(piece.data(), size_t(count)).IsOk());
            left -= count;
        }
    });
}

void ExportArchive::close() {
    const std::lock_guard lock(m_mutex);
    const wxLogNull quiet;
    // Closing the zip writes its directory, so the file is finished after it. The check comes last
    // to catch a failure of either. No entry can be added afterwards, as m_zip is null.
    const bool closed = m_zip->Close();
    m_zip.reset();
    m_file->finish();
    check(closed);
}

std::unique_ptr<QBFOutputStream> ExportArchive::createPartStream(const wxString& path) {
    try {
        return std::make_unique<QBFOutputStream>(std::make_unique<OutputFile>(path),
                                                 getFixedKey(FixedKey::PrintFilePart));
    } catch (const FileFailure& failure) {
        throw ExpErr(148, 1, 0, failure.text());
    } catch (const ExpErr& failure) {
        throw ExpErr(148, 2, 0, failure.message());
    }
}

wxString ExportArchive::findMissingPart(const wxString& path, const OvDoc& document) {
    // Starts with all that is needed and strikes off what is found whole, so a file that can't be
    // opened lacks everything. If both are missing, the cover is named, being first in the set's
    // order.
    std::set<wxString> missing;
    if (document.getDocType().hasCover()) missing.insert(coverEntry);
    if (document.getDocType().hasInnerPages()) missing.insert(pagesEntry);

    const wxLogNull quiet;
    wxFileInputStream file(path);
    if (file.IsOk()) {
        wxZipInputStream zip(file, wxConvUTF8);
        while (const std::unique_ptr<wxZipEntry> entry{zip.GetNextEntry()}) {
            if (missing.contains(entry->GetInternalName()) && isWhole(zip, *entry))
                missing.erase(entry->GetInternalName());
        }
    }
    return missing.empty() ? wxString() : *missing.begin();
}

}  // namespace Ov::Export
