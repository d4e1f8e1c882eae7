#include "engine/media/picframe.h"

#include <map>

#include "engine/image/image.h"
#include "engine/image/imagemask.h"
#include "engine/media/frameitem.h"
#include "engine/media/store.h"

namespace Ov {
namespace {

using Frames = std::map<wxString, std::shared_ptr<PicFrame>>;

/// One map for each size. Only the last full-size frame stays: they are large, and an export needs each once.
struct Cache {
    std::mutex mutex;
    Frames frames[3];
};

Cache& cache() {
    static Cache cache;
    return cache;
}

}  // namespace

PicFrame::PicFrame(const wxString& reference, int kind, std::shared_ptr<const Media::FrameItem> item)
    : path(reference),
      kind(kind),
      item(std::move(item)),
      innerRect(this->item->getInnerRect(kind)),
      outerRect(this->item->getOuterRect(kind)),
      name(this->item->info().name),
      under(this->item->isUnder()),
      sortOrder(this->item->info().sortOrder),
      kritter(this->item->isKritter()) {}

PicFrame::~PicFrame() = default;

std::shared_ptr<PicFrame> PicFrame::get(const wxString& reference, int kind) {
    const auto find = [&]() -> std::shared_ptr<PicFrame> {
        for (const int size : {full, sixth, fifteenth}) {
            if (kind != any && kind != size) continue;
            const auto found = cache().frames[size].find(reference);
            if (found != cache().frames[size].end()) return found->second;
        }
        return nullptr;
    };
    {
        const std::lock_guard lock(cache().mutex);
        if (auto frame = find()) return frame;
    }
    auto item = Media::Store::instance().getFrameItem(reference);
    if (!item) return nullptr;
    auto frame = std::make_shared<PicFrame>(reference, kind, std::move(item));
    if (kind == any) return frame;
    const std::lock_guard lock(cache().mutex);
    if (auto other = find()) return other;  // another thread was faster
    if (kind == full) cache().frames[full].clear();
    cache().frames[kind].emplace(reference, frame);
    return frame;
}

bool PicFrame::isFrameReference(const wxString& reference) {
    return Media::Store::instance().getFrameItem(reference) != nullptr;
}

void PicFrame::clearCache() {
    const std::lock_guard lock(cache().mutex);
    cache().frames[full].clear();
}

void PicFrame::clearAll() {
    const std::lock_guard lock(cache().mutex);
    for (Frames& frames : cache().frames) frames.clear();
}

std::shared_ptr<const Image> PicFrame::getImage() {
    const std::lock_guard lock(m_mutex);
    if (!std::exchange(m_isImageRead, true)) m_image = item->loadFrameImage(kind == any ? full : kind);
    return m_image;
}

std::shared_ptr<const ImageMask> PicFrame::getMask() {
    const std::lock_guard lock(m_mutex);
    if (!std::exchange(m_isMaskRead, true)) m_mask = item->loadFrameMask(kind == any ? full : kind);
    return m_mask;
}

}  // namespace Ov
