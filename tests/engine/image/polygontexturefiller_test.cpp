/*
 * Draws textured polygons with PolygonTextureFiller and compares the result, byte for byte, with a
 * slow loop that serves as the definition of the fill. Canvas supplies the target memory with a
 * known pattern, so that two canvases of one size start alike and a stray write shows in the
 * guard. Random shapes go through both fills; the span functions for the different processors are
 * compared directly with each other. The remaining tests feed extreme rectangles, tiny pictures
 * and reversed polygons, and look only at whether and where something was drawn.
 */
#include "engine/image/polygontexturefiller.h"

#include <gtest/gtest.h>

#include <random>

#include "engine/image/image.h"
#include "engine/image/imagemask.h"
#include "engine/image/pixeleffects.h"
#include "engine/image/spanfill.h"
#include "support/photos.h"

namespace Ov {
namespace {

/// A canvas with the two spare columns and rows that the fill needs, and a guard around them.
class Canvas {
public:
    Canvas(int width, int height)
        : m_width(width), m_height(height), m_pixels(size_t(width + 6) * (height + 6)) {
        // The factor is odd, so no two pixels start with the same value, and a pixel copied to the
        // wrong place is noticed.
        for (size_t i = 0; i < m_pixels.size(); ++i) m_pixels[i] = uint32_t(i) * 2654435761u;
        m_before = m_pixels;
    }
    TargetBitmap target() {
        // Points two rows and two columns into the memory, with a stride that steps over the
        // guard: for a width of 57 it is 63 * 4 = 252 bytes. The bitmap borrows the pixels, so the
        // canvas must outlive it.
        return {m_width, m_height, (m_width + 6) * 4, reinterpret_cast<uint8_t*>(&at(0, 0))};
    }
    uint32_t& at(int x, int y) { return m_pixels[size_t(y + 2) * (m_width + 6) + x + 2]; }
    const std::vector<uint32_t>& pixels() const { return m_pixels; }
    // Counts the guard too, but misses a pixel that was painted in the very value it had.
    int changed() const {
        int count = 0;
        for (size_t i = 0; i < m_pixels.size(); ++i) count += m_pixels[i] != m_before[i];
        return count;
    }
    bool guardIsWhole() const {
        for (size_t i = 0; i < m_pixels.size(); ++i) {
            const int x = int(i % (m_width + 6)) - 2, y = int(i / (m_width + 6)) - 2;
            // Column m_width and row m_height may still be written, since a polygon clipped to the
            // canvas can end exactly there. With a width of 57, columns -2, -1 and 58 to 60 are
            // guard.
            const bool mayChange = x >= 0 && y >= 0 && x <= m_width && y <= m_height;
            if (!mayChange && m_pixels[i] != m_before[i]) return false;
        }
        return true;
    }

private:
    int m_width;
    int m_height;
    std::vector<uint32_t> m_pixels;
    std::vector<uint32_t> m_before;
};

// Stands for a * b / 255 without a division by 255: 255 * 255 = 65025, plus 254, plus 1, is 65280,
// and a 256th of that is 255. Full times full thus stays full, where a plain division by 256 would
// give 254.
int mul255(int a, int b) {
    return (a * b + a * b / 256 + 1) / 256;
}
// The same rounding for a product that has been worked out already.
int div255(int p) {
    return (p + p / 256 + 1) / 256;
}

/// The same fill, one pixel and one channel at a time.
void plainFill(const TargetBitmap& target, const ShapePath& polygon, const Image& texture,
               const ImageMask* mask, int opacity) {
    const ShapePath path = polygon.clipToRect(OvRect(0, 0, target.width, target.height));
    if (path.empty()) return;
    // Where one side of the polygon crosses a row: x, then the place in the texture (values 0 and
    // 1) and in the mask (2 and 3).
    struct End {
        double x, value[4];
        bool valid = false;
    };
    const int count = int(path.size());
    const int top = path.highestPointIndex();
    // A coordinate of 1 lands on the last pixel but one, because each sample also reads its right
    // and lower neighbours. In a texture 61 wide it becomes 59, and the blend reads columns 59 and
    // 60.
    const double sizes[] = {texture.width() - 2.0, texture.height() - 2.0, mask ? mask->width() - 2.0 : 1,
                            mask ? mask->height() - 2.0 : 1};
    // One row more than the target is high, as a clipped point may lie at y = height.
    std::vector<std::array<End, 2>> rows(size_t(target.height) + 1);
    // Walks down from the topmost point twice, against the order of the points for the left side
    // and along it for the right, until an edge leads upwards. This needs a convex polygon whose
    // points run clockwise; otherwise left and right change places and the rows come out empty.
    for (const int side : {0, 1}) {
        int index = top;
        for (int edge = 0; edge < count; ++edge) {
            const ShapeNode a = path[index];
            index = (index + (side ? 1 : count - 1)) % count;
            const ShapeNode b = path[index];
            if (b.position.y < a.position.y) break;
            // Takes the whole-numbered rows that the edge touches: from y 2.3 to 5.7 these are 3,
            // 4 and 5. A level edge fills none, which also keeps the division below from being by
            // zero.
            for (int y = int(std::ceil(a.position.y));
                 y <= std::floor(b.position.y) && b.position.y > a.position.y; ++y) {
                const double part = (y - a.position.y) / (b.position.y - a.position.y);
                const double from[] = {a.coord1.x, a.coord1.y, a.coord2.x, a.coord2.y};
                const double to[] = {b.coord1.x, b.coord1.y, b.coord2.x, b.coord2.y};
                End& end = rows[y][side];
                end.x = a.position.x + (b.position.x - a.position.x) * part;
                for (int i = 0; i < 4; ++i) end.value[i] = (from[i] + (to[i] - from[i]) * part) * sizes[i];
                end.valid = true;
            }
        }
    }
    // One step serves the whole polygon, taken from its widest row, where rounding weighs least. A
    // row from x 10 to 29 whose place runs from 0 to 40 counts as 20 wide and gives a step of 2.
    double step[4] = {}, widest = 0;
    for (const auto& [left, right] : rows) {
        const double width = right.x - left.x + 1;
        if (!left.valid || !right.valid || width <= widest) continue;
        widest = width;
        for (int i = 0; i < 4; ++i) step[i] = (right.value[i] - left.value[i]) / width;
    }
    for (int y = 0; y <= target.height; ++y) {
        const auto& [left, right] = rows[y];
        if (!left.valid || !right.valid) continue;
        const int first = int(std::ceil(left.x));
        int64_t at[4];
        // Moves from the exact edge to the first whole column, then keeps 16 bits of fraction: 1.5
        // becomes 98304, which is pixel 1 and, in the upper eight of those bits, a weight of 128.
        for (int i = 0; i < 4; ++i) at[i] = int64_t(((first - left.x) * step[i] + left.value[i]) * 65536);
        for (int x = first; x <= std::floor(right.x); ++x) {
            int64_t place[4];
            // Rounding may put the start slightly below 0. The clamped value is used for reading
            // only; the running one goes on unclamped.
            for (int i = 0; i < 4; ++i) place[i] = std::max<int64_t>(at[i], 0);
            // Stops the row as soon as the right or lower neighbour would lie outside the picture.
            if (place[0] >> 16 >= texture.width() - 1 || place[1] >> 16 >= texture.height() - 1) break;
            if (mask && (place[2] >> 16 >= mask->width() - 1 || place[3] >> 16 >= mask->height() - 1)) break;
            const int fx = int(place[0] >> 8) & 255, fy = int(place[1] >> 8) & 255;
            const auto mix = [&](int p00, int p10, int p01, int p11) {
                // Blends across both rows first and then between them, with one division at the
                // end. Halfway between 0 and 255, fx = 128 gives 128 in each row and so 128 in the
                // result.
                const int upper = mul255(p00, 255 - fx) + mul255(p10, fx);
                const int lower = mul255(p01, 255 - fx) + mul255(p11, fx);
                return div255((255 - fy) * upper + fy * lower);
            };
            const uint32_t* upper = texture.row(int(place[1] >> 16)) + (place[0] >> 16);
            // Relies on the texture's rows following one another without gaps.
            const uint32_t* lower = upper + texture.width();
            const auto channel = [&](int shift) {
                const auto of = [shift](uint32_t pixel) { return int(pixel >> shift & 255); };
                return mix(of(upper[0]), of(upper[1]), of(lower[0]), of(lower[1]));
            };
            int cover = channel(24);
            if (mask) {
                const int mx = int(place[2] >> 16), my = int(place[3] >> 16);
                const int shown = mix(mask->at(mx, my), mask->at(mx + 1, my), mask->at(mx, my + 1),
                                      mask->at(mx + 1, my + 1));
                cover = mul255(shown, cover);
            }
            // 256 means fully opaque and skips this step. The two roundings differ and must be
            // kept apart: opacity 128 on a cover of 255 gives 128 with a mask, but 127 without.
            if (opacity < 256) cover = mask ? div255(opacity * cover) : opacity * cover / 256;
            uint8_t* to = target.bits + size_t(y) * target.stride + size_t(x) * 4;
            for (int i = 0; i < 3; ++i) {
                // The two shares are rounded separately, so their sum is capped before the cast,
                // which would otherwise wrap around. The fourth byte, the target's alpha, is left
                // as it was.
                to[i] = uint8_t(std::min(255, div255(cover * channel(i * 8)) + mul255(255 - cover, to[i])));
            }
            // The step loses its fraction below 1/65536 before it is added, and that loss adds up
            // along the row; multiplying by the column instead would give slightly different
            // places.
            for (int i = 0; i < 4; ++i) at[i] += int64_t(step[i] * 65536);
        }
    }
}

ImageMask makeMask(int width, int height) {
    std::vector<uint8_t> bytes(size_t(width) * height);
    // 37 is odd, so the bytes pass through all 256 values before they repeat.
    for (size_t i = 0; i < bytes.size(); ++i) bytes[i] = uint8_t(i * 37 % 256);
    return ImageMask(width, height, std::move(bytes));
}

TEST(PolygonTextureFiller, GivesTheSameBytesAsThePlainLoop) {
    // The fixed seed gives the same sequence of numbers on each run, so a failing i can be looked
    // into again.
    std::mt19937 random(5);
    const auto upTo = [&](double limit) { return double(random() % 10000) / 10000 * limit; };
    Image photo = photos::draw(61, 47);
    Image glass = photo;
    for (int i = 0; i < 61 * 47; ++i) glass.pixels()[i] ^= uint32_t(i * 11) << 24;
    const ImageMask mask = makeMask(23, 31);
    // One filler serves all 600 shapes, so anything it keeps from one fill must not show in the
    // next.
    PolygonTextureFiller filler;
    int drawn = 0;
    for (int i = 0; i < 600; ++i) {
        const OvRect crop(upTo(0.4), upTo(0.4), upTo(0.6), upTo(0.6));
        const OvRect place(upTo(60) - 20, upTo(50) - 20, upTo(90), upTo(80));
        ShapePath path = ShapePath::fromRect(place, crop);
        // Every fourth shape gets an exact quarter turn (i = 4 gives 90, 8 gives 180), where edges
        // are level or upright. The other choices follow 2, 3 and 5, so with 30 shapes in 600
        // cycles of 2, 3 and 5 meet 20 times: glass, mask and opacity together.
        path.rotate(i % 4 ? upTo(360) : 90 * (i % 16 / 4), {upTo(60), upTo(50)});
        const Image& texture = i % 2 ? photo : glass;
        const ImageMask* shown = i % 3 ? nullptr : &mask;
        const int opacity = i % 5 ? 256 : int(upTo(256));
        Canvas fast(57, 43), plain(57, 43);
        filler.fill(fast.target(), path, OvRect(0, 0, 57, 43), texture, shown, opacity);
        plainFill(plain.target(), path, texture, shown, opacity);
        ASSERT_EQ(fast.pixels(), plain.pixels()) << i;
        ASSERT_TRUE(fast.guardIsWhole()) << i;
        drawn += fast.changed() > 0;
    }
    // Shapes may miss the canvas, and two untouched canvases are equal as well. This makes sure
    // that more than half of the comparisons were about something.
    EXPECT_GT(drawn, 300);
}

TEST(PolygonTextureFiller, EveryProcessorDrawsTheSame) {
    Image glass = photos::draw(64, 64);
    for (int i = 0; i < 64 * 64; ++i)
        glass.pixels()[i] = (glass.pixels()[i] & 0xffffff) | uint32_t(i * 11) << 24;
    const ImageMask mask = makeMask(64, 64);
    // The cast gives both entries one type, without which the list could not be deduced.
    for (const uint8_t* maskBytes : {static_cast<const uint8_t*>(nullptr), mask.bytes()}) {
        for (const int opacity : {0, 100, 255, 256}) {
            const SpanSource source{glass.pixels(),  64,     maskBytes, 64, {70001, 12345},
                                    {-30003, 40404}, opacity};
            // Indexed by the processor's number, which must lie between 0 and 2. Where the best
            // processor is one of the other two, its entry is simply written twice.
            std::vector<uint32_t> drawn[3];
            for (const Processor processor : {Processor::any, Processor::sse2, bestProcessor()}) {
                std::vector<uint32_t> pixels(50, 0x12f08040);
                chooseSpanFill(source, processor)(source, {pixels.data(), 47, {99, 88888}, {3000000, 70}});
                drawn[int(processor)] = pixels;
            }
            EXPECT_EQ(drawn[0], drawn[1]);
            EXPECT_EQ(drawn[0], drawn[int(bestProcessor())]);
        }
    }
}

TEST(PolygonTextureFiller, StaysWithinTheCanvasAndTheTexture) {
    const Image photo = photos::draw(20, 20);
    const double infinite = std::numeric_limits<double>::infinity(), nothing = std::nan("");
    const struct {
        OvRect place, crop, clip;
        bool draws;
    } cases[] = {
        {{-10, -10, 100, 100}, {0, 0, 1, 1}, {-50, -50, 1000, 1000}, true},
        {{5, 5, 10, 10}, {-1e-9, -1e-9, 1, 1}, {0, 0, 30, 30}, true},
        {{5, 5, 10, 10}, {-3, -3, 4, 4}, {0, 0, 30, 30}, true},
        {{5, 5, 10, 10}, {1, 1, -1.0000001, -1.0000001}, {0, 0, 30, 30}, true},
        {{5, 5, 10, 10}, {0, 0, infinite, 1}, {0, 0, 30, 30}, false},
        {{nothing, 5, 10, 10}, {0, 0, 1, 1}, {0, 0, 30, 30}, false},
        {{5, 5, 10, 10}, {0, 0, 1, 1}, {40, 0, 30, 30}, false},
        {{5, 5, 10, 10}, {0, 0, 1, 1}, {0, 0, -5, 30}, false},
        {{5, 5.2, 10, 0.6}, {0, 0, 1, 1}, {0, 0, 30, 30}, false},  // between two rows
    };
    for (const auto& c : cases) {
        for (const double angle : {0, 90, 180, 270}) {
            Canvas canvas(30, 30);
            ShapePath path = ShapePath::fromRect(c.place, c.crop);
            // The squares of 10 turn about their own middle and so stay on the canvas. Cases that
            // must draw nothing are left unturned in all four rounds.
            if (c.draws) path.rotate(angle, {10, 10});
            PolygonTextureFiller().fill(canvas.target(), path, c.clip, photo, nullptr, 256);
            EXPECT_EQ(canvas.changed() > 0, c.draws) << c.place.toText() << " " << c.crop.toText();
            EXPECT_TRUE(canvas.guardIsWhole()) << c.place.toText() << " " << c.crop.toText();
        }
    }
}

TEST(PolygonTextureFiller, DrawsNothingFromTinyPicturesAndAgainstTheClock) {
    const ShapePath square = ShapePath::fromRect(OvRect(5, 5, 20, 20));
    const ShapePath backwards(square.rbegin(), square.rend());
    const ImageMask thin = makeMask(2, 9);
    const Image photo = photos::draw(9, 9);
    const auto changes = [](const ShapePath& path, const Image& texture, const ImageMask* mask) {
        Canvas canvas(30, 30);
        PolygonTextureFiller().fill(canvas.target(), path, OvRect(0, 0, 30, 30), texture, mask, 256);
        return canvas.changed();
    };
    // Shows that the square does get drawn, without which the zeros below would prove nothing.
    EXPECT_GT(changes(square, photo, nullptr), 0);
    EXPECT_EQ(changes(square, Image(2, 9), nullptr), 0);
    EXPECT_EQ(changes(square, photo, &thin), 0);
    EXPECT_EQ(changes(backwards, photo, nullptr), 0);
    EXPECT_EQ(changes(ShapePath(), photo, nullptr), 0);
}

}  // namespace
}  // namespace Ov
