#pragma once

#include <wx/datetime.h>
#include <wx/string.h>

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <vector>

class wxFFile;

namespace Ov {

/// A zip file to read from. Immutable once it is made, so any thread may read, also what the file held before
/// somebody replaced it.
class ZipArchive {
public:
    /// A missing or damaged file holds nothing.
    explicit ZipArchive(const wxString& path);

    /// False when it holds nothing.
    bool isOpen() const { return !m_entries.empty(); }
    const wxString& getPath() const { return m_path; }
    /// The file's; the toolkit's invalid time when nothing could be read.
    const wxDateTime& getModificationTime() const { return m_modificationTime; }
    bool hasEntry(const wxString& name) const { return m_entries.count(name) > 0; }
    /// Nothing when the entry is missing or its length or checksum are wrong.
    std::optional<std::vector<uint8_t>> readEntry(const wxString& name) const;

private:
    /// Where an entry lies. The toolkit's own entries can't be read by two threads at once: their copies
    /// share memory.
    struct Entry {
        int64_t offset;
        int64_t packedSize;
        int64_t size;
        uint32_t checksum;
        int method;
    };

    wxString m_path;
    std::shared_ptr<wxFFile> m_file;  // none when too many are held already
    int64_t m_length = 0;
    wxDateTime m_modificationTime;
    std::map<wxString, Entry> m_entries;
};

}  // namespace Ov
