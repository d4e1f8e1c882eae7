/*
 * Measures how far two renderings of a page differ, in square millimetres. Both pictures are taken
 * to Adobe RGB and blurred, then each inner pixel is held against the neighbourhood of its
 * counterpart, so that a shift of one pixel costs little. A large step counts as another shape, a
 * small one between even areas as another colour. The sums go to `isAlike`, which sets the limits.
 */
#include "engine/export/pagecomparison.h"

#include "engine/image/colourprofile.h"
#include "engine/image/colourtransform.h"
#include "engine/image/resample.h"

namespace Ov::Export::comparison {
namespace {

/// Takes away grain and the differences in the smoothing of letters.
Image blurred(const Image& image) {
    // The outermost pixels keep these unblurred values, which is why `compare` has to stay away
    // from the border.
    Image result = image;
    const int width = 4 * image.width();  // in channels
    std::vector<uint16_t> columns(static_cast<size_t>(width));
    for (int y = 1; y + 1 < image.height(); ++y) {
        const auto* row = reinterpret_cast<const uint8_t*>(image.row(y));
        auto* to = reinterpret_cast<uint8_t*>(result.row(y));
        // A sum of three rows is at most 765, so 16 bits hold it. Neighbours in a row are 4 bytes
        // apart, one for each channel.
        for (int i = 0; i < width; ++i) columns[i] = uint16_t(row[i - width] + row[i] + row[i + width]);
        for (int i = 4; i < width - 4; ++i)
            to[i] = uint8_t((columns[i - 4] + columns[i] + columns[i + 4]) / 9);
    }
    return result;
}

/// What one channel of a picture has within a third of a millimetre.
struct Surroundings {
    Surroundings(const Image& image, int x, int y, int shift) : middle(image.row(y)[x] >> shift & 255) {
        for (int i = 0; i < 9; ++i) {
            const int value = image.row(y - 1 + i / 3)[x - 1 + i % 3] >> shift & 255;
            least = std::min(least, value), most = std::max(most, value);
        }
    }
    int distanceTo(int value) const { return std::max({0, least - value, value - most}); }
    bool isEven() const { return most - least < 12; }

    int middle, least = 255, most = 0;
};

}  // namespace

const ColourProfile& profile(int index) {
    return *ColourProfileStore::instance().getSharedProfile(index);
}

Image converted(Image image, int from, int to) {
    ColourTransform::get(profile(from).profileData, profile(to).profileData)
        ->convert(image.pixels(), image.pixels(), size_t(image.width()) * image.height());
    return image;
}

Difference compare(const Image& screen, const Image& print, const wxRect& ignored) {
    constexpr int edge = 4, otherShape = 45, otherColour = 6;
    // At the border of sRGB the noise of a JPEG grows to many steps, which nobody can see.
    const auto prepared = [](const Image& image) {
        return blurred(converted(image, ColourProfileStore::sRGB, ColourProfileStore::adobeRGB));
    };
    const Image first = prepared(screen), second = prepared(print);
    Difference difference;
    for (int y = edge; y < first.height() - edge; ++y) {
        for (int x = edge; x < first.width() - edge; ++x) {
            bool shapesDiffer = false, coloursDiffer = false;
            for (const int shift : {0, 8, 16}) {
                const int step = int(first.row(y)[x] >> shift & 255) - int(second.row(y)[x] >> shift & 255);
                // Skipping early loses nothing: each middle lies within its own range, so middles
                // at most 6 apart can't give a distance above 6.
                if (std::abs(step) <= otherColour || ignored.Contains(x, y)) continue;
                const Surroundings one(first, x, y, shift), other(second, x, y, shift);
                const int apart = std::max(one.distanceTo(other.middle), other.distanceTo(one.middle));
                shapesDiffer |= apart > otherShape;
                coloursDiffer |= apart > otherColour && one.isEven() && other.isEven();
            }
            // A pixel counts once, as 1/9 of a square millimetre, however many channels differ.
            difference.shapes += shapesDiffer / (zoom * zoom);
            difference.colours += coloursDiffer / (zoom * zoom);
        }
    }
    return difference;
}

bool isAlike(const Difference& difference) {
    return difference.shapes < 3 && difference.colours < 250;
}

Difference compareCalendars(const Image& screen, const Image& print) {
    constexpr int coarser = 6;
    const auto coarse = [](const Image& image) {
        // Six pixels become one of 2 by 2 millimetres, which swallows small shifts. `compare`
        // still counts it as 1/9.
        return resample(image, image.width() / coarser, image.height() / coarser);
    };
    return compare(coarse(screen), coarse(print), {});
}

}  // namespace Ov::Export::comparison
