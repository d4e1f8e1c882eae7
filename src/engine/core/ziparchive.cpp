#include "engine/core/ziparchive.h"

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
    DirectoryStream file(path);
    wxZipInputStream zip(file, wxConvUTF8);
    while (const std::unique_ptr<wxZipEntry> entry{zip.GetNextEntry()}) {
        if (entry->IsDir()) continue;
        m_entries[entry->GetInternalName()] = {entry->GetOffset(), entry->GetCompressedSize(),
                                               entry->GetSize(), entry->GetCrc(), entry->GetMethod()};
    }
    if (isOpen()) m_modificationTime = wxFileName(path).GetModificationTime();
}

std::optional<Bytes> ZipArchive::readEntry(const wxString& name) const {
    const auto found = m_entries.find(name);
    if (found == m_entries.end()) return {};
    const Entry& entry = found->second;
    constexpr int64_t limit = UINT32_MAX;
    if (entry.packedSize < 0 || entry.packedSize > limit || entry.size < 0 || entry.size > limit) return {};

    wxFFile file(wxString(m_path), "rb");  // a copy for each thread, see toUtf8
    uint8_t header[30];
    if (!file.IsOpened() || !file.Seek(entry.offset) || file.Read(header, sizeof header) != sizeof header ||
        std::memcmp(header, "PK\3\4", 4) != 0)
        return {};
    const int nameAndExtra = header[26] + (header[27] << 8) + header[28] + (header[29] << 8);
    const int64_t start = entry.offset + int64_t(sizeof header) + nameAndExtra;
    if (start + entry.packedSize > file.Length() || !file.Seek(start)) return {};
    Bytes packed(size_t(entry.packedSize));
    if (file.Read(packed.data(), packed.size()) != packed.size()) return {};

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
