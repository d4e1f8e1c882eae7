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

template <class Picture>
std::shared_ptr<const Picture> PicFrame::find(int halvings) {
    const std::lock_guard lock(m_mutex);
    Copies<Picture>& copies = std::get<Copies<Picture>>(m_copies);
    const auto known = copies.find(halvings);
    return known != copies.end() ? known->second : copies[halvings] = make<Picture>(halvings);
}

template <class Picture>
std::shared_ptr<const Picture> PicFrame::make(int halvings) {
    constexpr bool isMask = std::is_same_v<Picture, ImageMask>;
    if (!m_original && halvings == 0) {
        const int size = kind == any ? full : kind;
        if constexpr (isMask) return item->loadFrameMask(size);
        if constexpr (!isMask) return item->loadFrameImage(size);
    }
    const auto source = m_original ? m_original->find<Picture>(halvings) : find<Picture>(halvings - 1);
    if (!source || source->width() <= 0) return nullptr;
    if (!m_original) return std::make_shared<Picture>(halve(*source));
    const FrameMiddle& whole = m_original->middle;
    const double scale = std::ldexp(1.0, -halvings);
    return stretchFrame(*source,
                        (isMask ? middleInWindow(whole, m_original->innerRect) : whole).scaled(scale),
                        m_stretch.scaled(scale));
}

template <class Picture>
wxSize PicFrame::getSize() {
    const auto picture = (m_original ? *m_original : *this).find<Picture>(0);
    if (!picture || picture->width() <= 0) return {};
    return {picture->width() + int(m_stretch.across), picture->height() + int(m_stretch.down)};
}

OvRect PicFrame::placeAround(const OvRect& photo, const OvRect& part) const {
    const auto stretch = FrameStretch::fit(innerRect, middle, photo);
    const OvRect window = stretch.apply(innerRect);
    const OvRect stretched = stretch.apply(part);
    const double scaleX = photo.w / window.w;
    const double scaleY = photo.h / window.h;
    return {photo.x - (window.x - stretched.x) * scaleX, photo.y - (window.y - stretched.y) * scaleY,
            stretched.w * scaleX, stretched.h * scaleY};
}

wxSize PicFrame::getImageSize() {
    return getSize<Image>();
}

std::shared_ptr<const Image> PicFrame::getImage(double drawnWidth) {
    const wxSize size = getSize<Image>();
    return find<Image>(countHalvings(size.x, size.y, drawnWidth));
}

std::shared_ptr<const ImageMask> PicFrame::getMask(double drawnWidth) {
    const wxSize size = getSize<ImageMask>();
    return find<ImageMask>(countHalvings(size.x, size.y, drawnWidth));
}

}  // namespace Ov
