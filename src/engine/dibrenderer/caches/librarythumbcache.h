#pragma once

#include <wx/datetime.h>
#include <wx/string.h>

#include <cstdint>
#include <list>
#include <map>
#include <mutex>
#include <optional>

class ImageReference;

namespace Ov {

class Image;

/// The photo library's thumbnails on disk, so that a folder seen before shows at once. Each folder of photos
/// has two files here, an index and its pictures, as JPEGs: the usual limit takes 5,000 of them. The folders
/// opened least recently go first. Any thread.
class LibraryThumbCache {
public:
    /// It is never destroyed, since saving needs libraries that end before it would: `save` it at exit.
    static LibraryThumbCache& instance();
    /// The folder belongs to the cache alone: files that it doesn't know are deleted.
    explicit LibraryThumbCache(const wxString& folder);
    ~LibraryThumbCache();

    /// None when there is none, or when the photo has changed since.
    std::optional<Image> getThumbnail(const ImageReference& photo);
    /// Also when it is out of date.
    bool hasThumbnail(const ImageReference& photo);
    /// Whether there is one made of the photo as it was at that time. When there is one that isn't current,
    /// the photo has changed; when there is none, nobody knows.
    bool isCurrent(const ImageReference& photo, const wxDateTime& photoTime);
    /// The time is that of the photo before it was read.
    void putThumbnail(const ImageReference& photo, const Image& image, const wxDateTime& photoTime);

    /// Whole folders of photos go until the rest has room; the last one opened always stays.
    void setMaxBytes(int64_t bytes);
    void clear();
    void save();

private:
    struct Thumbnail {
        uint32_t seconds = 0;  // the photo's time
        int64_t offset = 0;
        int64_t bytes = 0;
    };
    struct Bucket {
        wxString key;       // the folder of the photos
        int64_t bytes = 0;  // of pictures, also of those that are no longer used
        bool isLoaded = false;
        int unsaved = 0;                             // thumbnails that the index on disk lacks
        std::map<wxString, Thumbnail> thumbnails{};  // by the photo's file name
    };
    using Buckets = std::list<Bucket>;  // the one opened last comes first

    // with the lock held
    const Thumbnail* find(const ImageReference& photo);  // opens the photo's folder
    Bucket* open(const wxString& key);
    Bucket* create(const wxString& key);
    void loadThumbnails(Bucket& bucket) const;
    void saveThumbnails(Bucket& bucket);
    void loadBuckets();
    void saveBuckets() const;
    void trim();
    wxString pathOf(const Bucket& bucket, const char* ending) const;

    const wxString m_folder;
    std::mutex m_mutex;
    int64_t m_maxBytes = 1 << 20;
    Buckets m_buckets;
    bool m_hasComplained = false;
};

}  // namespace Ov
