#include "engine/media/framestretch.h"

#include "engine/image/image.h"
#include "engine/image/imagemask.h"
#include "engine/image/pixeleffects.h"
#include "engine/image/resample.h"
#include "engine/values/rects.h"

namespace Ov {
namespace {

/// Thin strips of photos would need pictures without end. Beyond this the frame is stretched as a whole.
constexpr double mostTimesLonger = 10;

double findGain(double side, double otherSide, double target, double otherTarget, double middle) {
    return std::clamp(otherSide * target / otherTarget - side, 0.0, middle * mostTimesLonger);
}

/// One direction of a strip: where the whole picture would begin and end, and up to where the strip shows.
struct Span {
    double start, length, end;
};

std::vector<Span> findSpans(double gain, double middleStart, double middleLength, double pixels, double start,
                            double length) {
    if (gain == 0) return {{start, length, start + length}};
    const double scale = length / (pixels + gain);
    const double grown = scale * (middleLength + gain) / middleLength;
    const double first = start + middleStart * scale;
    return {{start, pixels * scale, first},
            {first - middleStart * grown, pixels * grown, first + middleLength * grown},
            {start + gain * scale, pixels * scale, start + length}};
}

Image cutOut(const Image& picture, int x, int y, int width, int height) {
    Image part(width, height);
    for (int row = 0; row < height; ++row) std::copy_n(picture.row(y + row) + x, width, part.row(row));
    return part;
}

void paste(const Image& part, Image& picture, int x, int y) {
    for (int row = 0; row < part.height(); ++row)
        std::copy_n(part.row(row), part.width(), picture.row(y + row) + x);
}

Image stretched(const Image& picture, const OvRect& middle, const FrameStretch& stretch) {
    const int across = int(stretch.across), down = int(stretch.down);
    const int width = picture.width(), height = picture.height();
    Image result(width + across, height + down);
    const auto cut = [](double edge, int side) { return std::clamp(int(edge), 0, side); };
    if (across > 0) {
        const int left = cut(middle.x, width - 1),
                  right = std::max(left + 1, cut(middle.x + middle.w, width));
        paste(cutOut(picture, 0, 0, left, height), result, 0, 0);
        paste(resample(cutOut(picture, left, 0, right - left, height), right - left + across, height), result,
              left, 0);
        paste(cutOut(picture, right, 0, width - right, height), result, right + across, 0);
    } else {
        const int top = cut(middle.y, height - 1),
                  bottom = std::max(top + 1, cut(middle.y + middle.h, height));
        paste(cutOut(picture, 0, 0, width, top), result, 0, 0);
        paste(resample(cutOut(picture, 0, top, width, bottom - top), width, bottom - top + down), result, 0,
              top);
        paste(cutOut(picture, 0, bottom, width, height - bottom), result, 0, bottom + down);
    }
    return result;
}

}  // namespace

FrameStretch FrameStretch::fit(const OvRect& part, const OvRect& middle, const OvRect& rect) {
    if (!hasArea(middle) || !hasArea(part) || !hasArea(rect)) return {};
    return {findGain(part.w, part.h, rect.w, rect.h, middle.w),
            findGain(part.h, part.w, rect.h, rect.w, middle.h)};
}

FrameStretch FrameStretch::toWholePixels() const {
    return {std::round(across), std::round(down)};
}

std::vector<FrameStrip> findFrameStrips(const FrameStretch& stretch, const OvRect& middle,
                                        const wxSize& picture, const OvRect& place, const wxRect& wanted) {
    std::vector<FrameStrip> strips;
    int top = wanted.y;
    for (const Span& down : findSpans(stretch.down, middle.y, middle.h, picture.y, place.y, place.h)) {
        const bool isLowest = down.end >= place.y + place.h;
        const int bottom = isLowest ? wanted.GetBottom() + 1
                                    : std::clamp(int(std::lround(down.end)), top, wanted.GetBottom() + 1);
        int left = wanted.x;
        for (const Span& across :
             findSpans(stretch.across, middle.x, middle.w, picture.x, place.x, place.w)) {
            const bool isLast = across.end >= place.x + place.w;
            const int right = isLast ? wanted.GetRight() + 1
                                     : std::clamp(int(std::lround(across.end)), left, wanted.GetRight() + 1);
            const wxRect pixels(left, top, right - left, bottom - top);
            if (!pixels.IsEmpty())
                strips.push_back({{across.start, down.start, across.length, down.length}, pixels});
            left = right;
        }
        top = bottom;
    }
    return strips;
}

std::shared_ptr<const Image> stretchFrame(const Image& picture, const OvRect& middle,
                                          const FrameStretch& stretch) {
    return std::make_shared<Image>(stretched(picture, middle, stretch));
}

std::shared_ptr<const ImageMask> stretchFrame(const ImageMask& mask, const OvRect& middle,
                                              const FrameStretch& stretch) {
    Image picture(mask.width(), mask.height());
    std::transform(mask.bytes(), mask.bytes() + size_t(mask.width()) * mask.height(), picture.pixels(),
                   [](int shown) { return makePixel(0, 0, shown, 255); });
    const Image result = stretched(picture, middle, stretch);
    std::vector<uint8_t> bytes(size_t(result.width()) * result.height());
    std::transform(result.pixels(), result.pixels() + bytes.size(), bytes.begin(), blueOf);
    return std::make_shared<ImageMask>(result.width(), result.height(), std::move(bytes));
}

}  // namespace Ov
