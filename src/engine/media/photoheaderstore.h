#pragma once

#include <mutex>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/media/photoheader.h"

namespace Ov::Media {

class PhotoDatabase;

/// Size, date and orientation of every photo that was ever asked for, so that none is opened twice for them.
/// A file that has changed is read again. Any thread.
class PhotoHeaderStore {
public:
    static PhotoHeaderStore& instance();
    explicit PhotoHeaderStore(PhotoDatabase& database) : m_database(database) {}

    PhotoHeader get(const wxString& path);
    /// The same for many photos at once, in their order: on all processors, and stored together.
    std::vector<PhotoHeader> getAll(const std::vector<wxString>& paths);
    /// Stores what single photos have left in memory.
    void flush();

private:
    struct Entry {
        int64_t fileTime = 0;
        int64_t fileSize = 0;
        PhotoHeader header;
    };

    void loadFolder(const std::string& folder);
    const Entry* find(const std::string& path, const Entry& stamp) const;  // with the lock held

    PhotoDatabase& m_database;
    std::mutex m_mutex;  // guards the rest; never held while a photo is read
    std::unordered_map<std::string, Entry> m_entries;
    std::unordered_set<std::string> m_folders;
    std::vector<std::string> m_unsaved;
};

}  // namespace Ov::Media
