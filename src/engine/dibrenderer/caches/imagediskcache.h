#pragma once

#include <wx/datetime.h>
#include <wx/string.h>

#include <cstdint>
#include <list>
#include <map>
#include <memory>
#include <mutex>

#include "engine/dibrenderer/caches/imagecachekey.h"

class OvPicture;
namespace persist {
class ArchiveCursor;
}

namespace Ov {

class Image;

/// Pictures as the canvas shows them, kept in files, so that a project opened again needs no photo decoded
/// again. Any thread. What can't be written or read is simply not there.
class ImageDiskCache {
public:
    /// The folder belongs to the cache alone: files that it doesn't know are deleted.
    ImageDiskCache(const wxString& folder, int64_t maxBytes);

    /// None when there is none, or when the photo had another time when it was stored.
    std::shared_ptr<Image> get(const OvPicture& picture, const wxDateTime& photoTime);
    /// The time is that of the photo before it was read.
    void put(const OvPicture& picture, const Image& image, const wxDateTime& photoTime);
    void remove(const OvPicture& picture);
    void clear();
    /// The pictures used least recently go until the rest has room.
    void setMaxBytes(int64_t bytes);
    /// Tells the next run what was used last. When that fails, the pictures go and the user is told.
    void close();

private:
    bool saveIndex();

    struct Entry {
        wxString key() const { return makeImageCacheKey(source, corrected, display); }
        int64_t bytes() const { return int64_t(width) * height * 4; }
        void serialize(persist::ArchiveCursor& archive);

        wxString source;
        wxString fileName;
        uint32_t seconds = 0;
        int32_t width = 0;
        int32_t height = 0;
        bool corrected = false;
        wxString display;  // the key of its colours
    };
    using Entries = std::list<Entry>;  // the one used last comes first

    void loadIndex();
    wxString pathOf(const Entry& entry) const { return m_folder + "/" + entry.fileName; }
    // with the lock held
    void add(Entries::iterator before, const Entry& entry);
    void forget(Entries::iterator entry);
    void drop(Entries::iterator entry);  // the file, too
    void trim(size_t keep);

    const wxString m_folder;
    std::mutex m_indexMutex;  // one index is written at a time
    std::mutex m_mutex;       // guards the rest; pictures are read and written without it
    int64_t m_maxBytes;
    int64_t m_bytes = 0;
    Entries m_entries;
    std::map<wxString, Entries::iterator> m_byKey;
};

}  // namespace Ov
