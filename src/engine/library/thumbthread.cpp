/*
 * Makes thumbnails on worker threads that draw their jobs from a folder to scan, then the wanted
 * photos, then the remaining requests. A job is taken under the lock, done without it, and its
 * result is added to the news under the lock again. It carries the generation in which it was
 * taken; `clear` and the destructor raise that number, and `report` then drops what older jobs
 * bring. The owner is woken once and calls `takeNews`, which allows the next wake.
 */
#include "engine/library/thumbthread.h"

#include <malloc.h>

#include "engine/core/exceptiontext.h"
#include "engine/dibrenderer/caches/librarythumbcache.h"
#include "engine/media/patientdisk.h"
#include "engine/media/store.h"
#include "engine/model/progress.h"
#include "engine/platform/threads.h"

namespace Ov {

namespace {

bool isGone(const wxString& location) {
    return !Media::Store::instance().hasItem(location);
}

bool isCached(const ImageReference& photo) {
    const auto item = Media::Store::instance().getImageItem(photo.location);
    return item && LibraryThumbCache::instance().isCurrent(photo, item->getModificationTime());
}

}  // namespace

ThumbThread::~ThumbThread() {
    {
        const std::lock_guard lock(m_mutex);
        m_isEnding = true;
        // Also ends the wait for a missing folder, which looks at the generation and not at
        // `m_isEnding`.
        ++m_generation;
    }
    m_hasWork.notify_all();
    // Joins the threads. The lock must be free by now, as they need it to finish.
    m_workers.clear();
}

void ThumbThread::addRequests(const std::vector<ThumbRequest>& requests) {
    const std::lock_guard lock(m_mutex);
    for (const ThumbRequest& request : requests) {
        // A repeated request only replaces the flag, so it is neither queued nor counted twice.
        if (!m_requests.insert_or_assign(request.location, request.resetRotation).second) continue;
        m_order.push_back(request.location);
        ++m_pendingCount;
    }
}

void ThumbThread::hurry(const std::vector<wxString>& locations, int scale) {
    const std::lock_guard lock(m_mutex);
    m_wantedScale = scale;
    m_wanted.clear();
    for (const wxString& location : locations) {
        const bool isComing =
            std::ranges::count(m_beingRead, location) || m_news.thumbnails.contains(location);
        // A photo whose pixels are on their way isn't read twice, unless a new request for it has
        // come in since.
        if (!isComing || m_requests.contains(location)) m_wanted.push_back(location);
    }
    if (!m_wanted.empty() || !m_order.empty()) wakeWorkers();
}

void ThumbThread::rescan(const wxString& folder) {
    const std::lock_guard lock(m_mutex);
    m_folderToScan = folder;
    wakeWorkers();
}

void ThumbThread::clear() {
    const std::lock_guard lock(m_mutex);
    ++m_generation;
    m_wanted.clear();
    // Outdated jobs no longer report, so they can't take themselves off this list or the count.
    m_beingRead.clear();
    m_order.clear();
    m_requests.clear();
    m_folderToScan.reset();
    m_pendingCount = 0;
    m_news = {};
}

int ThumbThread::getPendingCount() const {
    const std::lock_guard lock(m_mutex);
    return m_pendingCount;
}

ThumbThread::News ThumbThread::takeNews() {
    const std::lock_guard lock(m_mutex);
    // Under the same lock as the exchange, so that news added afterwards wakes the owner again.
    m_isAwake = false;
    return std::exchange(m_news, {});
}

// ---- The workers

void ThumbThread::wakeWorkers() {
    // Threads start with the first work. As the caller holds the lock, they get their first job
    // once it lets go.
    while (int(m_workers.size()) < countProcessors())
        m_workers.push_back(startThread("ThumbThread", backgroundPriority, [this] { work(); }));
    m_hasWork.notify_all();
}

std::optional<ThumbThread::Job> ThumbThread::takeJob() {
    if (m_folderToScan) {
        return Job{{*std::exchange(m_folderToScan, {})}, false, false, true, m_generation};
    }
    while (!m_wanted.empty() || !m_order.empty()) {
        const bool isWanted = !m_wanted.empty();
        std::deque<wxString>& queue = isWanted ? m_wanted : m_order;
        const wxString location = std::move(queue.front());
        queue.pop_front();
        // A hurried photo leaves its name behind in `m_order`; that name is skipped when it comes
        // up without a request. A wanted photo needs no request, but then it isn't counted.
        const auto request = m_requests.extract(location);
        if (!request && !isWanted) continue;
        if (isWanted) m_beingRead.push_back(location);
        return Job{.request = {location, request && request.mapped()},
                   .isWanted = isWanted,
                   .isCounted = bool(request),
                   .generation = m_generation,
                   .scale = isWanted ? m_wantedScale : 1};
    }
    return {};
}

void ThumbThread::work() {
    for (int done = 0;;) {
        while (isLongWorkRunning()) std::this_thread::sleep_for(std::chrono::milliseconds(20));
        std::optional<Job> job;
        {
            std::unique_lock lock(m_mutex);
            // Once `m_isEnding` is set no job is taken, so `job` stays empty and the thread ends.
            m_hasWork.wait(lock, [&] { return m_isEnding || (job = takeJob()); });
            if (!job) return;
        }
        if (!job->isRescan) {
            run(*job);
            // The image library's aligned blocks leave holes in the heap, 15 MB a worker after a large
            // folder.
            constexpr int thumbnailsBetweenTrims = 100;
            if (++done % thumbnailsBetweenTrims == 0) malloc_trim(0);
            continue;
        }
        waitForDisk(*job);
        // A folder that can't be read is reported as an empty one.
        auto thumbs = scanFolder(job->request.location).value_or(std::vector<Thumb>());
        report(*job, [&](News& news) { news.folder = std::move(thumbs); });
    }
}

/// A network folder that has dropped out may come back.
void ThumbThread::waitForDisk(const Job& job) {
    const auto isCurrent = [&] {
        const std::lock_guard lock(m_mutex);
        return job.generation == m_generation;
    };
    while (!Media::isFolderThere(job.request.location) && isCurrent())
        std::this_thread::sleep_for(std::chrono::milliseconds(500));
}

void ThumbThread::run(const Job& job) {
    const wxString& location = job.request.location;
    std::optional<Image> image;
    bool isThere = false;
    try {
        const ImageReference photo(location);
        // At first this tells whether the cache is up to date, further down whether the photo
        // could be read. A cached photo whose pixels nobody wants needs no more work.
        isThere = photo.isFile() && isCached(photo);
        if (!isThere) {
            const bool isChanged = job.request.resetRotation &&
                                   LibraryThumbCache::instance().hasThumbnail(photo) && !isGone(location);
            if (isChanged) storeUserRotation(photo, 0);
            report(job, [&](News& news) {
                news.started = photo.name;
                if (isChanged) news.unturned.push_back(location);
            });
        }
        if (!isThere || job.isWanted) {
            image = getThumbImage(photo, true, job.scale);
            isThere = image.has_value();
        }
    } catch (...) {
        wxLogMessage("OvThumbThread::Entry warning %s file %s", describeCurrentException(), location);
        isThere = false;
    }
    // Asked here and not inside the report, which runs with the lock held.
    const bool hasGone = !isThere && isGone(location);
    report(job, [&](News& news) {
        if (job.isCounted) --m_pendingCount;
        if (job.isWanted) std::erase(m_beingRead, location);
        if (!isThere) (hasGone ? news.gone : news.failed).push_back(location);
        // A wanted photo that is there has come through `getThumbImage`, so `image` has a value.
        if (isThere && job.isWanted) news.thumbnails[location] = std::move(*image);
    });
}

void ThumbThread::report(const Job& job, const std::function<void(News&)>& add) {
    {
        const std::lock_guard lock(m_mutex);
        if (job.generation != m_generation) return;
        add(m_news);
        if (std::exchange(m_isAwake, true)) return;
    }
    // Called without the lock, so that it may call `takeNews` itself.
    m_wake();
}

}  // namespace Ov
