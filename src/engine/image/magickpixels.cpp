/*
 * Carries rows of pixels between the library's 16-bit samples and packed 8-bit pixels. One of two
 * sets of functions is built: for version 6, whose pixel is a struct that counts opacity, or for
 * version 7, whose pixel is a run of channels that counts alpha. The row functions at the end work
 * with either set: they get samples from the library, hand them to toPixels or fromPixels, and
 * throw when there are none. An image has to go through prepareForWriting before its rows are
 * written, and a written row counts only once it is synced.
 */
#include "engine/image/magickpixels.h"

#include "engine/image/pixeleffects.h"

namespace Ov {

// The factors 255 and 257 and the casts to uint16_t hold only for integer samples of two bytes. A
// library built with float samples stops the build here.
static_assert(sizeof(Magick::Quantum) == 2);

bool hasPlainColours(const Magick::Image& image) {
    switch (image.colorSpace()) {
        case Magick::sRGBColorspace:
        case Magick::RGBColorspace:
        case Magick::GRAYColorspace:
        case Magick::UndefinedColorspace:
        case Magick::TransparentColorspace:
            return true;
        default:
            return false;
    }
}

Magick::Image withPlainColours(const Magick::Image& image) {
    Magick::Image result(image);
    // The copy shares its pixels with the argument until the conversion detaches it, so the
    // argument keeps its colours.
    if (!hasPlainColours(image)) result.colorSpace(Magick::sRGBColorspace);
    return result;
}

#if MagickLibVersion < 0x700

// With blue first and opacity last, sample i of a pixel becomes byte i of a little-endian uint32_t
// with alpha on top. Both loops below rest on that and treat the structs as a flat array.
static_assert(offsetof(Magick::PixelPacket, blue) == 0 && offsetof(Magick::PixelPacket, opacity) == 6,
              "samples lie in the order of our bytes");

[[gnu::optimize("O3")]] void toPixels(const Magick::Image& image, const Samples* samples, size_t count,
                                      uint32_t* pixels) {
    constexpr uint32_t alphaBits = 0xff000000;  // the library counts opacity the other way round
    const bool hasAlpha = image.matte();
    const auto* from = reinterpret_cast<const uint16_t*>(samples);
    auto* to = reinterpret_cast<uint8_t*>(pixels);
    // Rounds sample / 257 to the nearest byte without a division: 128 gives 0, 129 gives 1 and
    // 65535 gives 255.
    for (size_t i = 0; i < count * 4; ++i) to[i] = uint8_t((from[i] * 255u + 32895u) >> 16);
    // Without matte the opacity samples mean nothing, so alpha is forced to 255. Otherwise the
    // flip turns opacity 0 into alpha 255.
    for (size_t i = 0; i < count; ++i) pixels[i] = hasAlpha ? pixels[i] ^ alphaBits : pixels[i] | alphaBits;
}

[[gnu::optimize("O3")]] void fromPixels(const uint32_t* pixels, size_t count, const Magick::Image&,
                                        Samples* samples) {
    const auto* from = reinterpret_cast<const uint8_t*>(pixels);
    auto* to = reinterpret_cast<uint16_t*>(samples);
    // 255 * 257 is 65535, so the full range is used, and toPixels gets the same byte back.
    for (size_t i = 0; i < count * 4; ++i) to[i] = uint16_t(from[i] * 257);
    for (size_t i = 0; i < count; ++i) samples[i].opacity = Magick::Quantum(65535 - samples[i].opacity);
}

void readInks(const Magick::Image& image, int row, uint8_t* inks) {
    const size_t columns = image.columns();
    const Samples* samples = image.getConstPixels(0, row, columns, 1);
    // The library keeps black apart from the other three inks, in the indexes that belong to the
    // pixels fetched last. So this has to follow getConstPixels.
    const Magick::IndexPacket* black = image.getConstIndexes();
    if (!samples || !black) throw Magick::ErrorCache("a row of pixels can't be had");
    for (size_t x = 0; x < columns; ++x) {
        for (const Magick::Quantum ink : {samples[x].red, samples[x].green, samples[x].blue, black[x]})
            *inks++ = uint8_t(ink / 257);
    }
}

void addAlpha(Magick::Image& image) {
    image.matte(true);
}

void relabelColourSpace(Magick::Image& image, Magick::ColorspaceType colourSpace) {
    // Detaches the image from others that share its pixels; they would get the new label too.
    image.modifyImage();
    MagickCore::SetImageColorspace(image.image(), colourSpace);
}

#else

namespace {

/// Where a pixel's samples lie. Those of a grey pixel are one and the same.
struct Channels {
    // The offsets depend on the image's colour space and alpha, so they are looked up anew for
    // each row and must not be kept across a change of either. The alpha offset of 0 in an image
    // without alpha is only a filler; hasAlpha has to be asked first.
    explicit Channels(const Magick::Image& image)
        : count(MagickCore::GetPixelChannels(image.constImage())),
          red(find(image, MagickCore::RedPixelChannel)),
          green(find(image, MagickCore::GreenPixelChannel)),
          blue(find(image, MagickCore::BluePixelChannel)),
          alpha(image.alpha() ? find(image, MagickCore::AlphaPixelChannel) : 0),
          hasAlpha(image.alpha()) {}

    static size_t find(const Magick::Image& image, MagickCore::PixelChannel channel) {
        return size_t(MagickCore::GetPixelChannelOffset(image.constImage(), channel));
    }

    size_t count, red, green, blue, alpha;
    bool hasAlpha;
};

int toByte(Magick::Quantum sample) {
    return int((sample * 255u + 32895u) >> 16);
}

}  // namespace

void toPixels(const Magick::Image& image, const Samples* samples, size_t count, uint32_t* pixels) {
    const Channels at(image);
    // The step is the image's own channel count, since a pixel may have from one sample to more
    // than four.
    for (const uint32_t* end = pixels + count; pixels != end; ++pixels, samples += at.count) {
        *pixels = makePixel(toByte(samples[at.red]), toByte(samples[at.green]), toByte(samples[at.blue]),
                            at.hasAlpha ? toByte(samples[at.alpha]) : 255);
    }
}

void fromPixels(const uint32_t* pixels, size_t count, const Magick::Image& image, Samples* samples) {
    const Channels at(image);
    for (const uint32_t* end = pixels + count; pixels != end; ++pixels, samples += at.count) {
        // In a grey image the three offsets coincide and the last one written, red, stays. That is
        // why changePixels relabels grey images before it writes colours.
        samples[at.blue] = Samples(blueOf(*pixels) * 257);
        samples[at.green] = Samples(greenOf(*pixels) * 257);
        samples[at.red] = Samples(redOf(*pixels) * 257);
        if (at.hasAlpha) samples[at.alpha] = Samples(alphaOf(*pixels) * 257);
    }
}

void readInks(const Magick::Image& image, int row, uint8_t* inks) {
    const Channels at(image);
    const size_t black = Channels::find(image, MagickCore::BlackPixelChannel);
    const Samples* samples = image.getConstPixels(0, row, image.columns(), 1);
    if (!samples) throw Magick::ErrorCache("a row of pixels can't be had");
    for (size_t x = 0; x < image.columns(); ++x, samples += at.count) {
        for (const size_t ink : {at.red, at.green, at.blue, black}) *inks++ = uint8_t(samples[ink] / 257);
    }
}

void addAlpha(Magick::Image& image) {
    image.alpha(true);
}

void relabelColourSpace(Magick::Image& image, Magick::ColorspaceType colourSpace) {
    image.colorSpaceType(colourSpace);
}

#endif

void readRow(const Magick::Image& image, int row, uint32_t* pixels) {
    const size_t columns = image.columns();
    // Read-only access leaves a shared image shared. The caller's buffer needs room for a whole
    // row.
    const Samples* samples = image.getConstPixels(0, row, columns, 1);
    if (!samples) throw Magick::ErrorCache("a row of pixels can't be had");
    toPixels(image, samples, columns, pixels);
}

void writeRow(Magick::Image& image, int row, const uint32_t* pixels) {
    // Hands out the row without its old content, so all of it has to be filled. Code that needs
    // the old pixels uses getPixels, as changePixels does.
    Samples* samples = image.setPixels(0, row, image.columns(), 1);
    if (!samples) throw Magick::ErrorCache("a row of pixels can't be had");
    fromPixels(pixels, image.columns(), image, samples);
    image.syncPixels();
}

void prepareForWriting(Magick::Image& image) {
    // The order matters: colours are converted first, then the image is detached from its copies,
    // and last the palette is dissolved. With a palette left, the pixels would go on following
    // their indexes and not the colours written.
    image = withPlainColours(image);
    image.modifyImage();
    image.classType(Magick::DirectClass);
}

void relabelProfile(Magick::Image& image, const std::vector<uint8_t>& iccProfile) {
    image.modifyImage();
    // The size has to be set here, because SetStringInfoDatum copies as many bytes as the string
    // was made for. The image takes a copy of its own, so this one is destroyed at the end.
    // Setting the profile this way leaves the samples alone, where Magick++'s own profile call may
    // convert them.
    MagickCore::StringInfo* text = MagickCore::AcquireStringInfo(iccProfile.size());
    MagickCore::SetStringInfoDatum(text, iccProfile.data());
#if MagickLibVersion < 0x700
    MagickCore::SetImageProfile(image.image(), "icc", text);
#else
    MagickCore::ExceptionInfo* problem = MagickCore::AcquireExceptionInfo();
    MagickCore::SetImageProfile(image.image(), "icc", text, problem);
    MagickCore::DestroyExceptionInfo(problem);
#endif
    MagickCore::DestroyStringInfo(text);
}

}  // namespace Ov
