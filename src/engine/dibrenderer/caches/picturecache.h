#pragma once

#include <wx/string.h>

#include <map>
#include <memory>
#include <mutex>

#include "engine/dibrenderer/caches/effectsimagecache.h"
#include "engine/dibrenderer/picturesource.h"

namespace Ov {

/// A small preview of every picture that was ever drawn, for page thumbnails: at most 200 pixels long. Any
/// thread.
class PictureCache {
public:
    static PictureCache& instance();

    /// The previews for one renderer. A preview that isn't there is made from the smallest thing that will
    /// do: the one embedded in the photo, the canvas's picture, or the photo decoded small.
    std::shared_ptr<PictureSource> makeSource();
    /// What is in memory, at once.
    std::shared_ptr<const Image> find(const OvPicture& picture);

    /// Keeps a preview of the image, unless there is a better one. An image of the canvas carries the
    /// picture's colour correction, but no effects; one of the sort view's tiny thumbnails carries neither.
    void insert(const OvPicture& picture, const Image& image, bool fromThumbnail);
    /// The same when the canvas has read the photo anew. Whoever paints meanwhile finds one or the other.
    void replace(const OvPicture& picture, const Image& canvasImage);
    /// For its present colour correction.
    void removePicture(const OvPicture& picture);
    /// After its effects have changed.
    void removeEffectsImage(const OvPicture& picture);
    void clear();

private:
    class Source;
    enum class Origin { thumbnail, photo, canvas };  // from the worst to the best
    struct Preview {
        std::shared_ptr<const Image> image;
        Origin origin = Origin::thumbnail;
    };

    PictureCache() = default;
    std::shared_ptr<const Image> getImage(const OvPicture& picture, bool load,
                                          EffectsImageCache::Viewer viewer);
    bool read(const OvPicture& picture);
    void store(const OvPicture& picture, const Preview& preview);

    std::mutex m_mutex;                      // never held while a file is read or a picture is changed
    std::map<wxString, Preview> m_previews;  // by the image cache key
    EffectsImageCache m_effects;
};

}  // namespace Ov
