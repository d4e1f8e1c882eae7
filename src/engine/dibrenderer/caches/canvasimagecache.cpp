/*
 * Hands decoded photos to painting windows and lets workers fetch those that are missing. A Source
 * notes what its window asks for; getImage answers from memory or queues a numbered request, which
 * load serves from disk or from the photo. Then show stores the result, drops the request and
 * tells the windows that show the photo. One mutex guards the maps and sources, and a worker's
 * result counts only while its request still stands in m_loading, so erasing an entry there
 * cancels the work.
 */
#include "engine/dibrenderer/caches/canvasimagecache.h"

#include <wx/event.h>

#include <algorithm>

#include "engine/core/exceptiontext.h"
#include "engine/dibrenderer/caches/cachefolder.h"
#include "engine/dibrenderer/caches/imagecachekey.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/dibrenderer/screenpicture.h"
#include "engine/image/brandingimage.h"
#include "engine/image/decodingroom.h"
#include "engine/image/image.h"
#include "engine/media/store.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/printquality.h"
#include "engine/platform/threads.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programenvironment.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/functionworkitem.h"
#include "engine/work/workitemevent.h"

namespace Ov {
namespace {

const wxString& photoOf(const OvPicture& picture) {
    return picture.getImageReference().location;
}

std::shared_ptr<const Media::ImageItem> itemOf(const OvPicture& picture) {
    return Media::Store::instance().getImageItem(photoOf(picture));
}

/// Memory cards tell a file's time to two seconds, so one that young may still be written without getting
/// another time.
bool isSettled(const wxDateTime& photoTime) {
    // A time 2 seconds old is still too young, one of 3 is settled. Because of abs, a time well in
    // the future counts as settled too.
    constexpr time_t coarse = 2;
    return photoTime.IsValid() && std::abs(wxDateTime::GetTimeNow() - photoTime.GetTicks()) > coarse;
}

std::shared_ptr<const Image> loadingPicture() {
    const auto picture = std::make_shared<Image>();
    loadBrandingImage("doc_loading_bkg.png", *picture);
    return picture;
}

/// One processor is left to the window.
int workerCount() {
    // Eight processors give seven workers; a single one still gives one.
    return std::max(countProcessors() - 1, 1);
}

}  // namespace

// One window's view of the cache. It stands in m_sources as a bare pointer from construction to
// destruction, and the photos it shows keep their pictures in memory and their requests alive.
class CanvasImageCache::Source : public PictureSource {
public:
    Source(CanvasImageCache& cache, wxEvtHandler* window) : window(window), m_cache(cache) {
        const std::lock_guard lock(m_cache.m_mutex);
        m_cache.m_sources.insert(this);
    }
    // Under the lock, so that no worker going through m_sources meets a source that is being
    // destroyed. The effects cache gets this pointer as well and has to let go of it here.
    ~Source() override {
        const std::lock_guard lock(m_cache.m_mutex);
        m_cache.m_sources.erase(this);
        m_cache.m_effects.forget(this);
    }

    std::shared_ptr<const Image> getImage(const OvPicture& picture, bool load) override {
        return m_cache.getImage(picture, load, *this);
    }
    // Leaves shown alone: until the pass ends, the photos of the last one still count. If that
    // drew A and B and this one has only asked for B so far, A isn't dropped.
    void beginPass() override {
        const std::lock_guard lock(m_cache.m_mutex);
        asked.clear();
        m_cache.m_effects.beginPass(this);
    }
    void endPass() override { m_cache.endPass(*this); }

    bool shows(const wxString& photo) const { return shown.contains(photo) || asked.contains(photo); }

    wxEvtHandler* const window;
    // photos, with the cache's lock held
    std::set<wxString> asked;  // in this pass
    std::set<wxString> shown;  // in the last one

private:
    CanvasImageCache& m_cache;
};

CanvasImageCache& CanvasImageCache::instance() {
    // Never destroyed: a worker may still ask while the program ends.
    static auto* const cache = new CanvasImageCache;
    return *cache;
}

CanvasImageCache::CanvasImageCache()
    : m_loadingPicture(loadingPicture()),
      m_disk(ProgramEnvironment::getInstance().getCacheDir() + "/ImageCache",
             AppSettings::getInstance().getDiskCacheSize()),
      m_queue(nullptr, "CanvasImageCache", workerCount()) {}

std::shared_ptr<PictureSource> CanvasImageCache::makeSource(wxEvtHandler* window) {
    return std::make_shared<Source>(*this, window);
}

// ---- For whoever paints

std::shared_ptr<const Image> CanvasImageCache::getImage(const OvPicture& picture, bool load, Source& source) {
    // Tries the finished picture with effects first, then the decoded one, and only then asks for
    // a reading. The lock is held for the lookups alone, not while effects are applied.
    std::shared_ptr<const Image> decoded;
    int request = 0;
    {
        const std::lock_guard lock(m_mutex);
        // Must come before the request is queued: keepLoading gives up a photo that no source
        // shows.
        source.asked.insert(photoOf(picture));
        if (const auto finished = m_effects.find(picture, &source)) return finished;
        decoded = findInMemory(picture);
        const wxString key = makeImageCacheKey(picture);
        // An entry in m_loading keeps later passes and other windows from queueing the same
        // picture again. Numbers begin at 1, so a request of 0 means that there is nothing to
        // start.
        if (!decoded && load && !m_loading.contains(key)) {
            request = ++m_lastRequest;
            m_loading[key] = {photoOf(picture), request};
        }
    }
    if (!decoded) {
        if (!load) return nullptr;
        const auto preview = PictureCache::instance().find(picture);
        if (request) startLoading(picture, request);
        return preview ? preview : m_loadingPicture;
    }
    const auto finished = withEffects(decoded, picture.imageEffects);
    if (finished != decoded) {
        const std::lock_guard lock(m_mutex);
        // The lock was free meanwhile, so the photo may have been forgotten or read anew. Without
        // this check, effects made from the old picture would be kept for the new one.
        if (findInMemory(picture) == decoded) m_effects.insert(picture, finished, &source);
    }
    return finished;
}

void CanvasImageCache::startLoading(const OvPicture& picture, int request) {
    // The picture is captured as a copy, since the caller's may be gone when a worker gets to it.
    m_queue.add(std::make_unique<FunctionWorkItem>([this, picture, request](wxEvtHandler*) {
        try {
            this->load(picture, request);
        } catch (const std::exception& error) {
            // Left to the queue, it would end the worker.
            wxLogError("%s: %s", picture.getImageReference().location, textOf(error));
            // Also ends the request, and the picture in memory keeps each pass from trying again.
            // Without a time it counts as changed at the next invalidatePicture that finds a time
            // for the photo.
            show(picture, request, incompatiblePicture(), {});
        }
        return WorkItem::RunDiscard;
    }));
}

std::shared_ptr<const Image> CanvasImageCache::findInMemory(const OvPicture& picture) const {
    const auto found = m_memory.find(makeImageCacheKey(picture));
    return found == m_memory.end() ? nullptr : found->second.image;
}

void CanvasImageCache::endPass(Source& source) {
    const std::lock_guard lock(m_mutex);
    source.shown = std::move(source.asked);
    // A set that was moved from may hold anything, so it is emptied explicitly.
    source.asked.clear();
    // A photo stays as long as any window shows it, not just this one. Requests aren't touched
    // here; keepLoading drops those nobody needs.
    std::erase_if(m_memory, [this](const auto& entry) { return !isShown(entry.second.photo); });
    m_effects.evictStale();
}

bool CanvasImageCache::isShown(const wxString& photo) const {
    return std::ranges::any_of(m_sources, [&](const Source* source) { return source->shows(photo); });
}

// ---- On workers

bool CanvasImageCache::keepLoading(const OvPicture& picture, int request) {
    const std::lock_guard lock(m_mutex);
    const auto loading = m_loading.find(makeImageCacheKey(picture));
    // The entry may be gone or belong to a newer request: if memory is cleared during request 7
    // and the photo is asked for again as 8, worker 7 stops here and leaves the entry to 8.
    if (loading == m_loading.end() || loading->second.request != request) return false;
    if (isShown(photoOf(picture))) return true;
    // Otherwise the photo would look as if it were still loading when it comes back into view, and
    // getImage would never queue it again.
    m_loading.erase(loading);
    return false;
}

void CanvasImageCache::load(const OvPicture& picture, int request) {
    const auto goOn = [&] { return keepLoading(picture, request); };
    if (!goOn()) return;
    const UrgentReading urgent;

    getPrintQuality(picture);  // which the window asks as soon as it shows the photo
    const auto item = itemOf(picture);
    const wxDateTime photoTime = item ? item->getModificationTime() : wxDateTime();
    if (const auto stored = findOnDisk(picture, item.get(), photoTime)) {
        if (show(picture, request, stored, photoTime))
            PictureCache::instance().insert(picture, *stored, false);
        return;
    }
    const auto image = item ? readForCanvas(picture, *item, goOn) : nullptr;
    // Asked again before the null check, so that a request given up meanwhile isn't taken for an
    // unreadable photo and reported.
    if (!goOn()) return;
    if (!image) {
        show(picture, request, incompatiblePicture(), {});
        // A missing photo has no time and isn't reported; it only gets the substitute picture.
        if (photoTime.IsValid()) picture.reportUnreadable();
        return;
    }
    const bool isSettled = Ov::isSettled(photoTime);
    // An unsettled photo is shown without its time, so that invalidatePicture will have it read
    // again, and it isn't written to disk. When show refuses the picture, neither cache gets it.
    if (!show(picture, request, image, isSettled ? photoTime : wxDateTime())) return;
    PictureCache::instance().replace(picture, *image);
    if (isSettled) m_disk.put(picture, *image, photoTime);
}

bool CanvasImageCache::show(const OvPicture& picture, int request, const std::shared_ptr<const Image>& image,
                            const wxDateTime& photoTime) {
    // Effects are applied before the lock is taken, even though the request may turn out to be
    // cancelled.
    const auto finished = withEffects(image, picture.imageEffects);
    const auto seconds = toCacheSeconds(picture.getImageReference(), photoTime);
    std::vector<wxEvtHandler*> windows;
    {
        const std::lock_guard lock(m_mutex);
        const auto loading = m_loading.find(makeImageCacheKey(picture));
        if (loading == m_loading.end() || loading->second.request != request) return false;
        // The key is taken from the request's entry, so this must come before the erase.
        m_memory[loading->first] = {photoOf(picture), image, seconds};
        m_loading.erase(loading);
        for (const Source* source : m_sources) {
            if (!source->shows(photoOf(picture))) continue;
            if (finished != image) m_effects.insert(picture, finished, source);
            windows.push_back(source->window);
        }
    }
    // Posted once the lock is released. A source may be gone by then, so the event goes through
    // the registry and not straight to the window.
    for (wxEvtHandler* window : windows) EventHandlerRegistry::getInstance().post(window, WorkItemEvent());
    return true;
}

std::shared_ptr<const Image> CanvasImageCache::findDecoded(const OvPicture& picture) {
    const auto item = itemOf(picture);
    if (!item) return nullptr;
    const wxDateTime photoTime = item->getModificationTime();
    const auto seconds = toCacheSeconds(picture.getImageReference(), photoTime);
    {
        const std::lock_guard lock(m_mutex);
        const auto known = m_memory.find(makeImageCacheKey(picture));
        // The substitute for an unreadable photo is no answer here, and neither is a picture
        // stored without a time while the photo has one; both lead on to the disk.
        if (known != m_memory.end() && !isIncompatiblePicture(known->second.image) &&
            // Of a missing photo this is all there is.
            (!seconds || known->second.seconds == seconds))
            return known->second.image;
    }
    return findOnDisk(picture, item.get(), photoTime);
}

std::shared_ptr<const Image> CanvasImageCache::findOnDisk(const OvPicture& picture,
                                                          const Media::ImageItem* item,
                                                          const wxDateTime& photoTime) {
    const auto image = m_disk.get(picture, photoTime);
    // Without an item there is nothing to measure against, so the stored picture is taken as it
    // is.
    return image && (!item || suitsCanvas(*image, *item)) ? image : nullptr;
}

// ---- Forgetting

void CanvasImageCache::forgetPhoto(const OvPicture& picture) {
    // Compares photos and not keys, so every entry made from this photo goes. Erasing its requests
    // makes show refuse what workers are still reading from the old file.
    const auto isSame = [&](const auto& entry) { return entry.second.photo == photoOf(picture); };
    std::erase_if(m_memory, isSame);
    std::erase_if(m_loading, isSame);
    m_effects.removePhoto(picture);
}

void CanvasImageCache::removePicture(const OvPicture& picture) {
    {
        const std::lock_guard lock(m_mutex);
        forgetPhoto(picture);
    }
    // Outside the lock, so that painting doesn't wait for the disk.
    m_disk.remove(picture);
}

void CanvasImageCache::removeEffectsImage(const OvPicture& picture) {
    const std::lock_guard lock(m_mutex);
    m_effects.remove(picture);
}

bool CanvasImageCache::invalidatePicture(const OvPicture& picture) {
    const auto item = itemOf(picture);
    const auto seconds =
        toCacheSeconds(picture.getImageReference(), item ? item->getModificationTime() : wxDateTime());
    // A photo without a usable time can't be compared; what is in memory stays, as it may be all
    // there is.
    if (!seconds) return false;
    const std::lock_guard lock(m_mutex);
    const bool hasChanged = std::ranges::any_of(m_memory, [&](const auto& entry) {
        const Decoded& decoded = entry.second;
        // An entry without a time differs from any time and so always counts as changed.
        return decoded.photo == photoOf(picture) && decoded.seconds != seconds;
    });
    if (hasChanged) forgetPhoto(picture);
    return hasChanged;
}

// With the requests gone, running workers can't store their results, and queued ones end at their
// first check. The sources stay, since their windows still exist.
void CanvasImageCache::clearMemory() {
    const std::lock_guard lock(m_mutex);
    m_memory.clear();
    m_loading.clear();
    m_effects.clear();
}

void CanvasImageCache::clearAll() {
    clearMemory();
    m_disk.clear();
}

void CanvasImageCache::shutdown() {
    // Emptying the requests first lets queued work end early. The disk cache is closed last
    // because loads read and write it.
    clearMemory();
    m_queue.stop();
    m_disk.close();
}

}  // namespace Ov
