/*
 * Fits a frame to another shape by lengthening its middle rather than the whole picture. `fit`
 * finds how many picture pixels to add in each direction, and `findSpans` lays out one direction
 * as a start, a middle laid once or several times, and an end. `findFrameStrips` crosses the spans
 * of both directions into clipped strips, through each of which the whole scaled picture is to be
 * drawn. `stretchFrame` builds a new picture or mask from the same spans, piece by piece.
 */
#include "engine/media/framestretch.h"

#include <cmath>

#include "engine/image/image.h"
#include "engine/image/imagemask.h"
#include "engine/image/pixeleffects.h"
#include "engine/image/resample.h"
#include "engine/values/rects.h"

namespace Ov {
namespace {

/// Thin strips of photos would need pictures without end. Beyond this the frame is stretched as a whole.
constexpr double mostTimesLonger = 10;

// The picture pixels that `side` must gain to reach the target's shape. For 600 x 400 on 300 x 100
// that is 400 * 300 / 100 - 600 = 600 across; down it is 600 * 100 / 300 - 400 = -200, held at 0.
// So at most one direction grows.
double findGain(double side, double otherSide, double target, double otherTarget, double middle) {
    return std::clamp(otherSide * target / otherTarget - side, 0.0, middle * mostTimesLonger);
}

/// A frame's picture in one direction.
struct Side {
    double pixels, gain, middleStart, middleLength, pattern;

    static Side across(const FrameStretch& stretch, const FrameMiddle& middle, int pixels) {
        return {double(pixels), stretch.across, middle.rect.x, middle.rect.w, middle.pattern};
    }
    static Side down(const FrameStretch& stretch, const FrameMiddle& middle, int pixels) {
        return {double(pixels), stretch.down, middle.rect.y, middle.rect.h, middle.pattern};
    }
};

/// One direction of a strip: where the whole picture would begin and end, and up to where the strip shows.
struct Span {
    // `start` and `length` place the whole scaled picture; what shows of it lies between the
    // previous span's `end` and its own.
    double start, length, end;
};

// 100 pixels with a middle from 20 to 80, a pattern of 20, a gain of 40 and a length of 140 give
// `inMiddle` 3, `count` 5 and `repeat` 20. The spans are {0, 100, 20}, {0, 100, 80}, {60, 100,
// 120} and {40, 100, 140}: the second middle stops after two repeats.
std::vector<Span> findSpans(const Side& side, double start, double length) {
    const auto [pixels, gain, middleStart, middleLength, pattern] = side;
    if (gain == 0) return {{start, length, start + length}};
    // The middle is one piece or holds whole repeats, of which as many are laid as fit best.
    const auto countRepeats = [&](double room) {
        // Without a pattern both counts are 1, so a single middle takes up the whole gain.
        return pattern > 0 ? std::max(1.0, std::round(room / pattern)) : 1;
    };
    const double inMiddle = countRepeats(middleLength), count = countRepeats(middleLength + gain);
    const double scale = length / (pixels + gain);
    const double repeat = scale * (middleLength + gain) / count;
    // Divides by the middle's length, which must not be 0 when there is a gain. `findGain` keeps
    // to that, as its limit is a multiple of the middle.
    const double grown = repeat * inMiddle / middleLength;
    const double middle = start + middleStart * scale;
    std::vector<Span> spans{{start, pixels * scale, middle}};
    for (double laid = 0; laid < count; laid += inMiddle) {
        const double first = middle + laid * repeat;
        spans.push_back({first - middleStart * grown, pixels * grown,
                         middle + std::min(laid + inMiddle, count) * repeat});
    }
    spans.push_back({start + gain * scale, pixels * scale, start + length});
    return spans;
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

/// Some columns or rows of a picture, and what they become.
struct Piece {
    int from, count, to, length;
};

// Each piece begins where the last one ended, so that rounding leaves neither gap nor overlap in
// the result.
std::vector<Piece> findPieces(const Side& side) {
    std::vector<Piece> pieces;
    const int pixels = int(side.pixels);
    const double length = std::round(side.pixels + side.gain);
    int to = 0;
    for (const Span& span : findSpans(side, 0, length)) {
        const auto toSource = [&](int edge) {
            return int(std::lround((edge - span.start) * side.pixels / span.length));
        };
        // A middle that reaches the edge may lie half a pixel beyond it in a smaller copy of the picture.
        const int end = int(std::lround(std::min(span.end, length)));
        if (end <= to) continue;
        // Goes back from the result to the picture: in the span {60, 100, 120}, the columns 80 to
        // 120 come from 20 to 60. The clamps keep at least one pixel, inside the picture.
        const int from = std::clamp(toSource(to), 0, pixels - 1);
        pieces.push_back({from, std::clamp(toSource(end) - from, 1, pixels - from), to, end - to});
        to = end;
    }
    return pieces;
}

Image stretched(const Image& picture, const FrameMiddle& middle, const FrameStretch& stretch) {
    const int width = picture.width(), height = picture.height();
    Image result(int(std::lround(width + stretch.across)), int(std::lround(height + stretch.down)));
    for (const Piece& down : findPieces(Side::down(stretch, middle, height))) {
        for (const Piece& across : findPieces(Side::across(stretch, middle, width))) {
            const Image part = cutOut(picture, across.from, down.from, across.count, down.count);
            // Pieces that keep their size are copied pixel for pixel, which spares them the blur
            // of resampling.
            const bool isKept = across.count == across.length && down.count == down.length;
            paste(isKept ? part : resample(part, across.length, down.length), result, across.to, down.to);
        }
    }
    return result;
}

}  // namespace

FrameStretch FrameStretch::fit(const OvRect& part, const FrameMiddle& middle, const OvRect& rect) {
    if (!hasArea(middle.rect) || !hasArea(part) || !hasArea(rect)) return {};
    return {findGain(part.w, part.h, rect.w, rect.h, middle.rect.w),
            findGain(part.h, part.w, rect.h, rect.w, middle.rect.h)};
}

FrameStretch FrameStretch::toWholePixels() const {
    return {std::round(across), std::round(down)};
}

std::vector<FrameStrip> findFrameStrips(const FrameStretch& stretch, const FrameMiddle& middle,
                                        const wxSize& picture, const OvRect& place, const wxRect& wanted) {
    std::vector<FrameStrip> strips;
    int top = wanted.y;
    for (const Span& down : findSpans(Side::down(stretch, middle, picture.y), place.y, place.h)) {
        // The lowest strip runs to the end of `wanted`, so that rounding leaves no row uncovered.
        // `GetBottom` is the last row inside, hence the 1 added to it.
        const bool isLowest = down.end >= place.y + place.h;
        const int bottom = isLowest ? wanted.GetBottom() + 1
                                    : std::clamp(int(std::lround(down.end)), top, wanted.GetBottom() + 1);
        int left = wanted.x;
        for (const Span& across : findSpans(Side::across(stretch, middle, picture.x), place.x, place.w)) {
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

std::shared_ptr<const Image> stretchFrame(const Image& picture, const FrameMiddle& middle,
                                          const FrameStretch& stretch) {
    return std::make_shared<Image>(stretched(picture, middle, stretch));
}

// The mask travels in the blue channel of an opaque picture and is read back from there. Passing
// through the same pieces as the frame's picture, it still matches it when size, middle and
// stretch are the same.
std::shared_ptr<const ImageMask> stretchFrame(const ImageMask& mask, const FrameMiddle& middle,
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
