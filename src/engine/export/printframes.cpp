/*
 * Keeps print-ready frames in a list ordered by last use, so that pictures with the same frame
 * load it once. PrintFrames::get() finds or adds an entry under the lock, then waits for its
 * future without the lock. The first to wait runs load(), and then keepWithinLimit() records the
 * size and drops entries from the old end.
 */
#include "engine/export/printframes.h"

#include "engine/export/renderfailure.h"
#include "engine/image/magickimage.h"
#include "engine/media/store.h"
#include "engine/media/streamitems.h"

namespace Ov::Export {
namespace {

// 125,829,120 bytes: two pictures of 4000 by 3000 pixels at 4 bytes each make 96,000,000 and fit,
// a third doesn't.
constexpr size_t mostBytes = 120 << 20;

std::shared_ptr<const PrintFrame> load(const wxString& path, const ColourProfile& exportProfile) {
    const auto item =
        std::dynamic_pointer_cast<const Media::StreamFrameItem>(Media::Store::instance().getFrameItem(path));
    if (!item) return nullptr;
    const auto frame = std::make_shared<PrintFrame>();
    if (MagickImage picture; item->readForPrint(picture)) {
        picture.convertColourSpace(&exportProfile);
        frame->picture = Image(picture);
    }
    frame->mask = item->loadFrameMask(Media::FrameItem::full);
    // A part may be absent only if the item says that it has none. The exception is stored in the
    // future, so later requests for this path get it again.
    const bool isWhole =
        (frame->picture.isOk() || !item->hasFrameImage()) && (frame->mask || !item->hasFrameMask());
    if (!isWhole) throw unreadablePhotos("\n\n" + path);
    frame->window = item->getInnerRect();
    frame->middle = item->getMiddle();
    frame->under = item->isUnder();
    return frame;
}

size_t bytesOf(const PrintFrame& frame) {
    return (frame.picture.isOk() ? size_t(frame.picture.width()) * frame.picture.height() * 4 : 0) +
           (frame.mask ? size_t(frame.mask->width()) * frame.mask->height() : 0);
}

}  // namespace

std::shared_ptr<const PrintFrame> PrintFrames::get(const wxString& path, const ColourProfile& exportProfile) {
    std::unique_lock lock(m_mutex);
    if (const auto found = std::ranges::find(m_frames, path, &Entry::path); found != m_frames.end()) {
        m_frames.splice(m_frames.begin(), m_frames, found);
    } else {
        // Run by the first who asks for its result.
        const auto loading = [this, path, &exportProfile] {
            const auto frame = load(path, exportProfile);
            if (frame) keepWithinLimit(path, bytesOf(*frame));
            return frame;
        };
        m_frames.push_front({path, std::async(std::launch::deferred, loading)});
    }
    // Copied under the lock, as another thread may move or drop the entry. Waiting with the lock
    // held would deadlock, because loading ends in keepWithinLimit(), which takes the same mutex.
    const auto frame = m_frames.front().frame;
    lock.unlock();
    return frame.get();
}

void PrintFrames::keepWithinLimit(const wxString& loadedPath, size_t bytes) {
    const std::lock_guard lock(m_mutex);
    size_t total = bytes;
    // The total isn't lowered for a dropped entry, so once the limit is passed all older loaded
    // ones go too. Entries with 0 bytes are still loading and stay, among them the one just
    // loaded, which is thus not counted twice.
    m_frames.remove_if(
        [&](const Entry& entry) { return entry.bytes > 0 && (total += entry.bytes) > mostBytes; });
    if (const auto found = std::ranges::find(m_frames, loadedPath, &Entry::path); found != m_frames.end())
        found->bytes = bytes;
}

}  // namespace Ov::Export
