#pragma once

#include <wx/datetime.h>
#include <wx/string.h>

#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>

#include "engine/dibrenderer/caches/effectsimagecache.h"
#include "engine/dibrenderer/caches/imagediskcache.h"
#include "engine/dibrenderer/picturesource.h"
#include "engine/work/workqueue.h"

class wxEvtHandler;

namespace Ov {

namespace Media {
class ImageItem;
}

/// The photos of the canvases and the book preview, as large as the screen shows them. Whoever paints never
/// waits for a file: what isn't in memory is read by workers, from the disk cache or from the photo itself,
/// and meanwhile a preview or the "loading" picture is drawn. Any thread, unless it says otherwise.
class CanvasImageCache {
public:
    static CanvasImageCache& instance();

    /// The photos for one window's renderer. Whenever one that it draws has been read, the window gets a
    /// WorkItemEvent without an item, to paint again; it must stand in the EventHandlerRegistry.
    std::shared_ptr<PictureSource> makeSource(wxEvtHandler* window);
    /// What is in memory or on disk, without effects. It may wait for the disk.
    std::shared_ptr<const Image> findDecoded(const OvPicture& picture);

    /// From memory and disk.
    void removePicture(const OvPicture& picture);
    /// After its effects have changed.
    void removeEffectsImage(const OvPicture& picture);
    /// Forgets the picture when its photo has changed since it was read; true when it has.
    bool invalidatePicture(const OvPicture& picture);

    void setDiskCacheLimit(int64_t bytes) { m_disk.setMaxBytes(bytes); }
    /// The pictures in memory, and what is still to be read; what is painted again is read again.
    void clearMemory();
    void clearAll();
    /// Before the program ends: the workers stop, and nothing is read any more. Window thread.
    void shutdown();

private:
    class Source;
    struct Decoded {
        wxString photo;
        std::shared_ptr<const Image> image;
        std::optional<uint32_t> seconds;  // the photo's time; none when the picture should soon be read again
    };
    struct Loading {
        wxString photo;
        int request = 0;
    };

    CanvasImageCache();
    std::shared_ptr<const Image> getImage(const OvPicture& picture, bool load, Source& source);
    void startLoading(const OvPicture& picture, int request);
    void endPass(Source& source);
    /// None when it was made for a smaller screen.
    std::shared_ptr<const Image> findOnDisk(const OvPicture& picture, const Media::ImageItem* item,
                                            const wxDateTime& photoTime);
    // on workers
    /// False when nobody shows the photo any more; then it can be asked for anew.
    bool keepLoading(const OvPicture& picture, int request);
    void load(const OvPicture& picture, int request);
    /// False when nobody waits for it any more.
    bool show(const OvPicture& picture, int request, const std::shared_ptr<const Image>& image,
              const wxDateTime& photoTime);
    // with the lock held
    std::shared_ptr<const Image> findInMemory(const OvPicture& picture) const;
    bool isShown(const wxString& photo) const;
    void forgetPhoto(const OvPicture& picture);

    const std::shared_ptr<const Image> m_loadingPicture;
    ImageDiskCache m_disk;

    std::mutex m_mutex;  // guards what follows; never held while a file is read or a picture is changed
    std::map<wxString, Decoded> m_memory;   // by the image cache key
    std::map<wxString, Loading> m_loading;  // the same
    int m_lastRequest = 0;
    EffectsImageCache m_effects;
    std::set<Source*> m_sources;

    WorkQueue m_queue;
};

}  // namespace Ov
