/*
 * Corrects a photo's levels, exposure, colour cast, contrast, vibrancy and sharpness without being
 * told what is wrong with it. examine measures a reduced copy, makeCurves turns the findings and
 * the settings into a table for each colour, and correctPhoto sends every pixel through the tables
 * and then through Vibrance. Sharpening comes last, because it needs the finished neighbours of a
 * pixel. The measured photo may be another than the corrected one, so that a part can be treated
 * like the whole it belongs to.
 */
#include "engine/image/photocorrection.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <vector>

#include "engine/image/image.h"
#include "engine/image/pixeleffects.h"
#include "engine/image/resample.h"

namespace Ov {
namespace {

using Table = std::array<uint8_t, 256>;

// The weights add up to 1024, so a grey pixel has its own value as lightness and the result stays
// within 0 to 255.
int lightnessOf(uint32_t pixel) {
    return (601 * greenOf(pixel) + 306 * redOf(pixel) + 117 * blueOf(pixel)) >> 10;
}

/// What a look at the whole photo tells.
struct Findings {
    int black = 0;                        // nearly nothing has less of any colour
    int white = 255;                      // nearly nothing has more of any colour
    double middle = 0.5;                  // mean lightness between the two
    std::array<double, 3> cast{1, 1, 1};  // red, green and blue of what should be grey
};

Findings examine(const Image& photo) {
    constexpr int side = 128;
    const int longer = std::max(photo.width(), photo.height());
    Image copy;
    const Image* small = &photo;
    if (longer > side) {
        // A photo of 4000 x 3000 is measured at 128 x 96. A strip of 8000 x 20 would come out with
        // no height, hence the lower bound of 1.
        copy = resample(photo, std::max(1, photo.width() * side / longer),
                        std::max(1, photo.height() * side / longer));
        small = &copy;
    }

    // A red dress is neither light nor dark, but its red has no room above, and its blue none below.
    std::array<int, 256> weakest{}, strongest{};
    double sum = 0;
    int total = 0;
    std::array<double, 3> greys{};
    int greyCount = 0;
    for (int i = 0; i < small->width() * small->height(); ++i) {
        const uint32_t pixel = small->pixels()[i];
        if (alphaOf(pixel) < 128) continue;
        const int lightness = lightnessOf(pixel);
        const Hsv hsv = rgbToHsv(redOf(pixel), greenOf(pixel), blueOf(pixel));
        sum += lightness;
        // Value less chroma is the smallest of the three colours, value the largest.
        ++weakest[hsv.value - hsv.chroma];
        ++strongest[hsv.value];
        ++total;
        // Only pale pixels of medium lightness tell the cast. 180, 150, 130 still counts, as three
        // times its chroma, 150, is not above 180.
        if (hsv.chroma * 3 > hsv.value || lightness < 50 || lightness > 245) continue;
        greys[0] += redOf(pixel), greys[1] += greenOf(pixel), greys[2] += blueOf(pixel);
        ++greyCount;
    }
    Findings findings;
    // A photo with nothing opaque enough gets the neutral defaults, and the divisions below never
    // see a zero.
    if (total == 0) return findings;

    // Half a percent may lie beyond each end: 61 of 12288 pixels. Below 200 pixels it is none, and
    // the ends are the extreme values that occur.
    const int outliers = total / 200;
    for (int seen = 0; findings.black < 255 && (seen += weakest[findings.black]) <= outliers;)
        ++findings.black;
    for (int seen = 0; findings.white > 0 && (seen += strongest[findings.white]) <= outliers;)
        --findings.white;
    // In a flat photo the ends can meet or cross. The clamp keeps the logarithm in makeCurves
    // finite and away from zero, by which it divides.
    const int range = std::max(findings.white - findings.black, 1);
    findings.middle = std::clamp((sum / total - findings.black) / range, 0.01, 0.99);
    // A few grey pixels say nothing: a photo of a lawn has none that should be grey.
    if (greyCount * 20 > total) {
        // Can't be zero, since each counted pixel has a lightness of at least 50. Averages of 130,
        // 125 and 105 give casts of about 1.08, 1.04 and 0.88.
        const double mean = (greys[0] + greys[1] + greys[2]) / 3;
        for (int c = 0; c < 3; ++c) findings.cast[c] = greys[c] / mean;
    }
    return findings;
}

/// One curve a colour: levels, exposure, white balance and a little contrast.
std::array<Table, 3> makeCurves(const Findings& findings, const AutoCorrectSettings& settings) {
    const double strength = std::clamp(std::min(settings.pStrength, settings.iMaxStrength), 0, 100) / 100.0;
    // Fog and night are meant: only part of what is missing is stretched.
    const double black =
        std::min(findings.black, 4 * std::clamp(settings.iBlackEnhancement, 0, 25)) * strength;
    const double white = 255 - std::min(255 - findings.white, 100) * strength;
    // The exponent that would bring the middle to 0.46, within limits. A middle of 0.3 asks for
    // 0.645; at full strength 0.7 of the way is taken, which gives about 0.75 and lifts the middle
    // to about 0.41.
    const double wanted = std::clamp(std::log(0.46) / std::log(findings.middle), 0.6, 1.15);
    const double exponent = 1 + (wanted - 1) * strength * 0.7;
    const double contrast =
        settings.bContrast ? 0.12 * strength * std::clamp(settings.iContrast, 0, 100) / 100.0 : 0;
    const double tint =
        std::clamp(double(settings.fTintScale), 0.0, 1.0) * (settings.bAbnormalTintRemoval ? 1.0 : 0.8);
    // 0.25 is the most that the formula for white below can bear: the curve's slope at white is
    // then 1 - 4 * 0.25 = 0. A higher limit would lift tones just below white above it.
    const double mostTint = settings.bAbnormalTintRemoval ? 0.25 : 0.12;

    std::array<Table, 3> curves;
    for (int c = 0; c < 3; ++c) {
        // A colour that is too strong is lowered: a cast of 1.08 with a tint of 0.8 gives a gain
        // of about 0.94.
        const double gain = 1 - std::clamp((findings.cast[c] - 1) * tint, -mostTint, mostTint);
        for (int i = 0; i < 256; ++i) {
            const double level = std::clamp((i - black) / std::max(white - black, 1.0), 0.0, 1.0);
            double value = std::pow(level, exponent);
            value *= 1 + (gain - 1) * (1 - value * value * value * value);  // white stays white
            // An S-curve that keeps 0, 0.5 and 1 in place and takes 0.25 to about 0.16. Contrast
            // is the share of it that is mixed in.
            const double steep = value * value * (3 - 2 * value);
            value += (steep - value) * contrast;
            curves[c][i] = uint8_t(std::lround(std::clamp(value, 0.0, 1.0) * 255));
        }
    }
    return curves;
}

/// Pale colours gain most, skin little.
class Vibrance {
public:
    // Gains are stored in 256ths so that apply needs integers only. An iTrueColorVibrancy of 10
    // gives 0.3, which at chroma 51 becomes 0.24, stored as 61.
    explicit Vibrance(const AutoCorrectSettings& settings) {
        const double amount =
            settings.bUseColorVibrancy ? 0.03 * std::clamp(settings.iTrueColorVibrancy, 0, 20) : 0;
        const double onSkin =
            settings.bSkinTone ? 1 - 0.7 * std::clamp(double(settings.fSkinToneScale), 0.0, 1.0) : 1;
        for (int chroma = 0; chroma < 256; ++chroma) {
            const double gain = amount * (1 - chroma / 255.0);
            m_gain[chroma] = int(gain * 256);
            m_skinGain[chroma] = int(gain * onSkin * 256);
        }
    }

    uint32_t apply(uint32_t pixel) const {
        int red = redOf(pixel), green = greenOf(pixel), blue = blueOf(pixel);
        const int chroma = std::max({red, green, blue}) - std::min({red, green, blue});
        // Red leads, blue is last, and green lies less than four fifths of the way from blue to
        // red. This takes in 150, 120, 100 but leaves out a yellow such as 200, 190, 60.
        const bool skin = red > green && green > blue && (green - blue) * 5 < (red - blue) * 4;
        const int gain = skin ? m_skinGain[chroma] : m_gain[chroma];
        const int lightness = lightnessOf(pixel);
        // Moves each colour away from the lightness, so greys stay as they are. With a gain of 61,
        // the pixel 100, 120, 150 of lightness 117 becomes 96, 120, 157.
        red += (red - lightness) * gain / 256;
        green += (green - lightness) * gain / 256;
        blue += (blue - lightness) * gain / 256;
        clampChannels(red, green, blue);
        return makePixel(red, green, blue, alphaOf(pixel));
    }

private:
    std::array<int, 256> m_gain;
    std::array<int, 256> m_skinGain;
};

/// Raises what stands out from its eight neighbours, but not grain.
void sharpen(Image& image, double ratio) {
    const int amount = int(std::clamp(ratio, 0.0, 2.0) * 0.45 * 256);
    const int width = image.width();
    // Smaller images have no pixel with eight neighbours. In larger ones the outermost rows and
    // columns stay unsharpened for the same reason.
    if (amount == 0 || width < 3 || image.height() < 3) return;
    constexpr int grain = 3;
    constexpr int mostChange = 24;         // more gives edges a halo
    std::array<std::vector<int>, 3> rows;  // lightness above, in and below the current row, before any change
    for (auto& row : rows) row.resize(width);
    const auto read = [&](int y) {
        for (int x = 0; x < width; ++x) rows[y % 3][x] = lightnessOf(image.row(y)[x]);
    };
    read(0);
    read(1);
    for (int y = 1; y + 1 < image.height(); ++y) {
        // Takes the place of row y - 2, which is no longer needed. It has to be read before its
        // own turn to be changed, or the sharpening would feed on itself.
        read(y + 1);
        const int* above = rows[(y - 1) % 3].data();
        const int* here = rows[y % 3].data();
        const int* below = rows[(y + 1) % 3].data();
        const auto column = [&](int x) { return above[x] + 2 * here[x] + below[x]; };
        for (int x = 1; x + 1 < width; ++x) {
            // The neighbourhood is averaged with the weights 1 2 1 in both directions, 16 in all.
            const int detail = here[x] - (column(x - 1) + 2 * column(x) + column(x + 1)) / 16;
            if (std::abs(detail) <= grain) continue;
            // The grain is subtracted so that the effect starts from zero and doesn't jump at the
            // threshold. At a ratio of 1 the amount is 115, and a detail of 20 gives 17 * 115 /
            // 256 = 7.
            const int change =
                std::clamp((detail - (detail > 0 ? grain : -grain)) * amount / 256, -mostChange, mostChange);
            uint32_t& pixel = image.row(y)[x];
            // One change for all three colours alters the lightness but not their differences,
            // unless one of them reaches its limit.
            int red = redOf(pixel) + change, green = greenOf(pixel) + change, blue = blueOf(pixel) + change;
            clampChannels(red, green, blue);
            pixel = makePixel(red, green, blue, alphaOf(pixel));
        }
    }
}

}  // namespace

void correctPhoto(Image& image, const AutoCorrectSettings& settings) {
    correctPhoto(image, image, settings);
}

void correctPhoto(Image& image, const Image& whole, const AutoCorrectSettings& settings) {
    if (!image.isOk() || !whole.isOk()) return;
    // Has to be finished before the first pixel is written, because both arguments may be the same
    // image.
    const std::array<Table, 3> curves = makeCurves(examine(whole), settings);
    const Vibrance vibrance(settings);
    uint32_t* pixels = image.pixels();
    for (size_t i = 0; i < size_t(image.width()) * image.height(); ++i) {
        const uint32_t p = pixels[i];
        // The curves come first, so that Vibrance judges skin and chroma after the cast is gone.
        pixels[i] = vibrance.apply(
            makePixel(curves[0][redOf(p)], curves[1][greenOf(p)], curves[2][blueOf(p)], alphaOf(p)));
    }
    if (settings.bSharpen) sharpen(image, settings.fImageRatio);
}

}  // namespace Ov
