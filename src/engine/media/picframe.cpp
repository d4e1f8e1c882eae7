#include "engine/media/picframe.h"

#include <cmath>
#include <list>

#include "engine/image/halving.h"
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
    std::list<std::shared_ptr<PicFrame>> stretched;  // the last used first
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
      middle(this->item->getMiddle(kind)),
      name(this->item->info().name),
      under(this->item->isUnder()),
      sortOrder(this->item->info().sortOrder),
      kritter(this->item->isKritter()) {}

PicFrame::PicFrame(std::shared_ptr<PicFrame> original, const FrameStretch& stretch)
    : path(original->path),
      kind(original->kind),
      item(original->item),
      innerRect(stretch.apply(original->innerRect)),
      outerRect(stretch.apply(original->outerRect)),
      middle({stretch.apply(original->middle.rect), original->middle.pattern}),
      name(original->name),
      under(original->under),
      sortOrder(original->sortOrder),
      kritter(original->kritter),
      m_original(std::move(original)),
      m_stretch(stretch) {}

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

std::shared_ptr<PicFrame> PicFrame::getAround(const OvRect& photo, const wxString& reference, int kind) {
    const auto original = get(reference, kind);
    // Whoever takes any size wants no picture, and it may be another frame each time.
    if (!original || kind == any) return original;
    const FrameStretch stretch =
        FrameStretch::fit(original->innerRect, original->middle, photo).toWholePixels();
    if (stretch.isNone()) return original;

    constexpr size_t mostStretched = 32;  // more than a spread shows
    const OvRect window = stretch.apply(original->innerRect);
    const std::lock_guard lock(cache().mutex);
    auto& frames = cache().stretched;
    const auto found = std::ranges::find_if(frames, [&](const auto& frame) {
        return frame->m_original == original && frame->innerRect == window;
    });
    if (found != frames.end()) {
        frames.splice(frames.begin(), frames, found);
    } else {
        frames.push_front(std::make_shared<PicFrame>(original, stretch));
        if (frames.size() > mostStretched) frames.pop_back();
    }
    return frames.front();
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
    cache().stretched.clear();
}

std::shared_ptr<const Image> PicFrame::getImage(int halvings) {
    const std::lock_guard lock(m_mutex);
    return findImage(halvings);
}

std::shared_ptr<const Image> PicFrame::findImage(int halvings) {
    const auto known = m_images.find(halvings);
    return known != m_images.end() ? known->second : m_images[halvings] = makeImage(halvings);
}

std::shared_ptr<const Image> PicFrame::makeImage(int halvings) {
    if (!m_original && halvings == 0) return item->loadFrameImage(kind == any ? full : kind);
    const auto image = m_original ? m_original->getImage(halvings) : findImage(halvings - 1);
    if (!image || !image->isOk()) return nullptr;
    if (!m_original) return std::make_shared<Image>(halve(*image));
    const double scale = std::ldexp(1.0, -halvings);
    return stretchFrame(*image, m_original->middle.scaled(scale), m_stretch.scaled(scale));
}

wxSize PicFrame::getImageSize() {
    const auto image = (m_original ? *m_original : *this).getImage();
    return image ? wxSize(image->width() + int(m_stretch.across), image->height() + int(m_stretch.down))
                 : wxSize();
}

std::shared_ptr<const ImageMask> PicFrame::getMask() {
    const std::lock_guard lock(m_mutex);
    if (m_mask) return *m_mask;
    if (!m_original) return *(m_mask = item->loadFrameMask(kind == any ? full : kind));
    const auto mask = m_original->getMask();
    m_mask = mask ? stretchFrame(*mask, middleInWindow(m_original->middle, m_original->innerRect), m_stretch)
                  : nullptr;
    return *m_mask;
}

}  // namespace Ov
