#include "engine/export/printframes.h"

#include "engine/image/magickimage.h"
#include "engine/media/store.h"
#include "engine/media/streamitems.h"

namespace Ov::Export {
namespace {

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
    frame->window = item->getInnerRect();
    frame->under = item->isUnder();
    return frame;
}

size_t bytesOf(const PrintFrame& frame) {
    return (frame.picture.isOk() ? size_t(frame.picture.width()) * frame.picture.height() * 4 : 0) +
           (frame.mask ? size_t(frame.mask->width()) * frame.mask->height() : 0);
}

}  // namespace

std::shared_ptr<const PrintFrame> PrintFrames::find(const wxString& path) {
    const auto found = std::ranges::find_if(m_frames, [&](const auto& entry) { return entry.first == path; });
    if (found == m_frames.end()) return nullptr;
    m_frames.splice(m_frames.begin(), m_frames, found);
    return found->second;
}

std::shared_ptr<const PrintFrame> PrintFrames::get(const wxString& path, const ColourProfile& exportProfile) {
    {
        const std::lock_guard lock(m_mutex);
        if (auto frame = find(path)) return frame;
    }
    const auto frame = load(path, exportProfile);
    if (!frame) return nullptr;

    const std::lock_guard lock(m_mutex);
    if (auto other = find(path)) return other;  // another worker was faster
    size_t bytes = bytesOf(*frame);
    m_frames.remove_if([&](const auto& entry) { return (bytes += bytesOf(*entry.second)) > mostBytes; });
    m_frames.emplace_front(path, frame);
    return frame;
}

}  // namespace Ov::Export
