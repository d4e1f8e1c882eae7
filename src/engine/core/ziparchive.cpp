#include "engine/core/ziparchive.h"

#include <unistd.h>
#include <wx/ffile.h>
#include <wx/filename.h>
#include <wx/wfstream.h>
#include <wx/zipstrm.h>
#include <zlib.h>

#include <cstring>
#include <memory>

namespace Ov {

namespace {

using Bytes = std::vector<uint8_t>;

/// The toolkit asks for the length and seeks before each entry of the directory, and each time the file would
/// drop what it has read ahead.
class DirectoryStream : public wxFFileInputStream {
public:
    using wxFFileInputStream::wxFFileInputStream;
    wxFileOffset GetLength() const override { return m_length; }

private:
    wxFileOffset OnSysSeek(wxFileOffset position, wxSeekMode mode) override {
        if (mode == wxFromStart && position == OnSysTell()) return position;
        return wxFFileInputStream::OnSysSeek(position, mode);
    }

    const wxFileOffset m_length = IsOk() ? wxFFileInputStream::GetLength() : wxInvalidOffset;
};

std::shared_ptr<wxFFile> openFile(const wxString& path) {
    return std::make_shared<wxFFile>(wxString(path), "rbe");  // a copy for each thread, see toUtf8
}

/// Without moving the file's position, which all threads would share.
bool readAt(const wxFFile& file, int64_t start, void* bytes, size_t size) {
    auto* next = static_cast<char*>(bytes);
    while (size > 0) {
        const ssize_t count = pread(fileno(file.fp()), next, size, start);
        if (count <= 0) return false;
        next += count;
        start += count;
        size -= size_t(count);
    }
    return true;
}

/// A few kilobytes may claim gigabytes, and even hold them. What is large in our archives are pictures and
/// enciphered bytes, which hardly get smaller.
std::optional<Bytes> unpack(Bytes packed, size_t size) {
    constexpr size_t large = 64 << 20;
    if (size > large && size / 2 > packed.size()) return {};
    Bytes bytes;
    bytes.reserve(size + 1);  // the library wants an address even for nothing
    bytes.resize(size);
    z_stream stream{};
    stream.next_in = packed.data();
    stream.avail_in = uInt(packed.size());
    stream.next_out = bytes.data();
    stream.avail_out = uInt(size);
    if (inflateInit2(&stream, -MAX_WBITS) != Z_OK) return {};
    const bool isWhole = inflate(&stream, Z_FINISH) == Z_STREAM_END && stream.total_out == size;
    inflateEnd(&stream);
    if (!isWhole) return {};
    return bytes;
}

}  // namespace

ZipArchive::ZipArchive(const wxString& path) : m_path(path) {
    if (!wxFileExists(path)) return;
    const auto file = openFile(path);
    if (!file->IsOpened()) return;
    DirectoryStream stream(*file);
    wxZipInputStream zip(stream, wxConvUTF8);
    while (const std::unique_ptr<wxZipEntry> entry{zip.GetNextEntry()}) {
        if (entry->IsDir()) continue;
        m_entries[entry->GetInternalName()] = {entry->GetOffset(), entry->GetCompressedSize(),
                                               entry->GetSize(), entry->GetCrc(), entry->GetMethod()};
    }
    if (!isOpen()) return;
    m_modificationTime = wxFileName(path).GetModificationTime();
    m_length = stream.GetLength();
    // A process may open a thousand files, and others need some, too.
    constexpr int lastDescriptor = 500;
    if (fileno(file->fp()) <= lastDescriptor) m_file = file;
}

std::optional<Bytes> ZipArchive::readEntry(const wxString& name) const {
    const auto found = m_entries.find(name);
    if (found == m_entries.end()) return {};
    const Entry& entry = found->second;
    constexpr int64_t limit = UINT32_MAX;
    if (entry.packedSize < 0 || entry.packedSize > limit || entry.size < 0 || entry.size > limit) return {};

    const auto file = m_file ? m_file : openFile(m_path);
    uint8_t header[30];
    if (!file->IsOpened() || !readAt(*file, entry.offset, header, sizeof header) ||
        std::memcmp(header, "PK\3\4", 4) != 0)
        return {};
    const int nameAndExtra = header[26] + (header[27] << 8) + header[28] + (header[29] << 8);
    const int64_t start = entry.offset + int64_t(sizeof header) + nameAndExtra;
    if (start + entry.packedSize > m_length) return {};
    Bytes packed(size_t(entry.packedSize));
    if (!readAt(*file, start, packed.data(), packed.size())) return {};

    std::optional<Bytes> bytes;
    if (entry.method == wxZIP_METHOD_DEFLATE) {
        bytes = unpack(std::move(packed), size_t(entry.size));
    } else if (entry.method == wxZIP_METHOD_STORE && entry.size == entry.packedSize) {
        bytes = std::move(packed);
    }
    if (!bytes || crc32(0, bytes->data(), uInt(bytes->size())) != entry.checksum) return {};
    return bytes;
}

}  // namespace Ov
