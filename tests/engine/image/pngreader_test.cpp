/*
 * Holds readSmallPng against the image library on the same encoded bytes, and checks that it
 * returns nothing for input that is left to the library.
 */
#include "engine/image/pngreader.h"

#include <gtest/gtest.h>

#include "engine/image/magickimage.h"
#include "support/photos.h"

using namespace Ov;

namespace {

std::vector<uint8_t> encode(const Image& image, const char* format) {
    Magick::Blob blob;
    // The qualified call takes the base class's write. The bytes are copied out below, since the
    // blob dies with this function.
    MagickImage(image).Magick::Image::write(&blob, format);
    const auto* bytes = static_cast<const uint8_t*>(blob.data());
    return {bytes, bytes + blob.length()};
}

}  // namespace

TEST(PngReader, SeesWhatTheImageLibrarySees) {
    Image picture = photos::draw(31, 20);
    picture.row(3)[4] = makePixel(200, 100, 50, 128);
    picture.row(5)[6] = makePixel(0, 0, 0, 0);
    for (const char* format : {"PNG8", "PNG24", "PNG32"}) {
        const auto bytes = encode(picture, format);
        MagickImage reference;
        reference.readBlob(bytes);
        // The library's own decoding is the measure, not the picture, because the palette of PNG8
        // may already have changed some colours.
        const Image expected(reference);
        const auto read = readSmallPng(bytes);
        ASSERT_TRUE(read) << format;
        ASSERT_EQ(read->width(), 31);
        ASSERT_EQ(read->height(), 20);
        EXPECT_TRUE(std::equal(expected.pixels(), expected.pixels() + 31 * 20, read->pixels())) << format;
    }
}

TEST(PngReader, LeavesAllElseToTheLibrary) {
    const Image picture = photos::draw(31, 20);
    auto cut = encode(picture, "PNG32");
    cut.resize(cut.size() / 2);
    // Cut short, 16 bits a channel, another format, 3000 pixels wide, and no bytes at all.
    for (const auto& bytes :
         {cut, encode(picture, "PNG64"), encode(picture, "JPEG"), encode(Image(3000, 1), "PNG32"), {}})
        EXPECT_FALSE(readSmallPng(bytes));
}
