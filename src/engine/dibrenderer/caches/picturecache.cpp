/*
 * Supplies previews of pictures, with effects applied, to several drawers at once. A request looks
 * first for a finished image with effects, then for a plain preview to apply them to, and reads
 * the photo if loading is allowed. Each preview carries its origin, and store lets a better one
 * replace a lesser one but not the reverse. Each Source is a viewer of the effects cache and marks
 * its passes there. m_mutex guards both caches and is released while images are decoded, resampled
 * or given effects.
 */
#include "engine/dibrenderer/caches/picturecache.h"

#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/dibrenderer/caches/imagecachekey.h"
#include "engine/dibrenderer/screenpicture.h"
#include "engine/image/image.h"
#include "engine/image/resample.h"
#include "engine/media/readpicture.h"
#include "engine/media/store.h"
#include "engine/model/objects/ovpicture.h"

namespace Ov {
namespace {

std::shared_ptr<const Image> makePreview(const Image& image) {
    const Media::PixelSize size = Media::previewSize({image.width(), image.height()});
    return std::make_shared<Image>(resample(image, size.width, size.height));
}

}  // namespace

class PictureCache::Source : public PictureSource {
public:
    explicit Source(PictureCache& cache) : m_cache(cache) {}
    ~Source() override {
        const std::lock_guard lock(m_cache.m_mutex);
        // The viewer is known by its address, which a later source may get again, so its notes
        // must not outlive it.
        m_cache.m_effects.forget(this);
    }

    std::shared_ptr<const Image> getImage(const OvPicture& picture, bool load) override {
        return m_cache.getImage(picture, load, this);
    }
    void beginPass() override {
        const std::lock_guard lock(m_cache.m_mutex);
        m_cache.m_effects.beginPass(this);
    }
    void endPass() override {
        const std::lock_guard lock(m_cache.m_mutex);
        m_cache.m_effects.evictStale();
    }

private:
    PictureCache& m_cache;
};

PictureCache& PictureCache::instance() {
    // Never destroyed: a worker may still draw while the program ends.
    static auto* const cache = new PictureCache;
    return *cache;
}

std::shared_ptr<PictureSource> PictureCache::makeSource() {
    return std::make_shared<Source>(*this);
}

std::shared_ptr<const Image> PictureCache::find(const OvPicture& picture) {
    std::shared_ptr<const Image> preview;
    {
        const std::lock_guard lock(m_mutex);
        const auto found = m_previews.find(makeImageCacheKey(picture));
        // A preview made from a mere thumbnail counts as missing here, so that getImage reads the
        // photo.
        if (found == m_previews.end() || found->second.origin == Origin::thumbnail) return nullptr;
        preview = found->second.image;
    }
    // The shared pointer keeps the preview alive outside the lock, even if another thread removes
    // it meanwhile.
    return withEffects(preview, picture.imageEffects);
}

std::shared_ptr<const Image> PictureCache::getImage(const OvPicture& picture, bool load,
                                                    EffectsImageCache::Viewer viewer) {
    {
        const std::lock_guard lock(m_mutex);
        if (const auto finished = m_effects.find(picture, viewer)) return finished;
    }
    auto image = find(picture);
    while (!image && load) {  // again when the window forgets the photo meanwhile
        // The substitute is not stored, so a later request tries the photo again.
        if (!read(picture)) return incompatiblePicture();
        image = find(picture);
    }
    // Without active effects the plain preview is enough, and a second entry would gain nothing.
    if (image && picture.imageEffects.isActive()) {
        const std::lock_guard lock(m_mutex);
        m_effects.insert(picture, image, viewer);
    }
    return image;
}

bool PictureCache::read(const OvPicture& picture) {
    const auto item = Media::Store::instance().getImageItem(picture.getImageReference().location);
    if (!item) return false;
    // Taken before reading, so that a change of the photo during the reading shows in the
    // comparison below.
    const wxDateTime photoTime = item->getModificationTime();
    // When the item has no preview resolution of its own, a photo already decoded for the canvas
    // spares decoding it again.
    const auto decoded = item->hasResolution(Media::Resolution::preview)
                             ? nullptr
                             : CanvasImageCache::instance().findDecoded(picture);
    if (decoded) {
        insert(picture, *decoded, false);
    } else {
        const auto preview = readForThumbnail(picture, *item);
        if (!preview) return false;
        store(picture, {preview, Origin::photo});
    }
    // The window may have forgotten the old photo just before this stored it.
    const wxDateTime timeNow = item->getModificationTime();
    // The preview may show the old photo, so it goes. The result is still true, and the loop in
    // getImage finds nothing and reads once more.
    if (timeNow.IsValid() && timeNow != photoTime) removePicture(picture);
    return true;
}

void PictureCache::insert(const OvPicture& picture, const Image& image, bool fromThumbnail) {
    const Origin origin = fromThumbnail ? Origin::thumbnail : Origin::canvas;
    {
        const std::lock_guard lock(m_mutex);
        const auto old = m_previews.find(makeImageCacheKey(picture));
        // Asked before the costly resampling. store asks again, because another thread may have
        // stored something better in between.
        if (old != m_previews.end() && old->second.origin >= origin) return;
    }
    store(picture, {makePreview(image), origin});
}

void PictureCache::store(const OvPicture& picture, const Preview& preview) {
    const std::lock_guard lock(m_mutex);
    Preview& stored = m_previews[makeImageCacheKey(picture)];
    if (stored.image && stored.origin >= preview.origin) return;
    stored = preview;
    // Images with effects were made from the former preview, so those of this photo go, whatever
    // their effects.
    m_effects.removePhoto(picture);
}

// Skips the comparison of origins that store makes: the new canvas image wins even over a preview
// that ranks higher.
void PictureCache::replace(const OvPicture& picture, const Image& canvasImage) {
    const auto preview = makePreview(canvasImage);
    const std::lock_guard lock(m_mutex);
    m_previews[makeImageCacheKey(picture)] = {preview, Origin::canvas};
    m_effects.removePhoto(picture);
}

void PictureCache::removePicture(const OvPicture& picture) {
    const std::lock_guard lock(m_mutex);
    m_previews.erase(makeImageCacheKey(picture));
    // Takes out the image with the picture's present effects; those of the same photo with other
    // effects stay.
    m_effects.remove(picture);
}

void PictureCache::removeEffectsImage(const OvPicture& picture) {
    const std::lock_guard lock(m_mutex);
    m_effects.remove(picture);
}

void PictureCache::clear() {
    const std::lock_guard lock(m_mutex);
    m_previews.clear();
    m_effects.clear();
}

}  // namespace Ov
