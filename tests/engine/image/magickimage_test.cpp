/*
 * Checks how photos are read, measured, converted, composed and written through the image library,
 * and how threads share the room for decoding. The tests make their own files, often by encoding a
 * drawn picture and then damaging chosen bytes, and read them from disk, from memory or both, as
 * the two ways must agree. What can't be read has to end in the library's exception, with the
 * process alive. The tests of decoding room need no pictures: they reserve sizes and watch which
 * thread goes on first.
 */
#include "engine/image/magickimage.h"

#include <gtest/gtest.h>
#include <wx/filename.h>
#include <wx/log.h>
#include <wx/mstream.h>

#include <atomic>
#include <list>
#include <thread>

#include "engine/image/colourprofilestore.h"
#include "engine/image/decodingroom.h"
#include "engine/image/image.h"
#include "engine/image/imagemask.h"
#include "engine/image/jngdecoder.h"
#include "engine/image/pixeleffects.h"
#include "engine/platform/screenfigures.h"
#include "engine/values/ovrect.h"
#include "support/photos.h"

namespace Ov {
namespace {

using photos::Photo;

class MagickImageTest : public testing::Test {
protected:
    MagickImageTest() {
        m_folder = wxFileName::CreateTempFileName("photos");
        // The call above has created a file of that name, which must go before a folder can take
        // its place.
        wxRemoveFile(m_folder);
        wxFileName::Mkdir(m_folder);
    }
    ~MagickImageTest() override { wxFileName::Rmdir(m_folder, wxPATH_RMDIR_RECURSIVE); }

    wxString save(const wxString& name, const std::vector<uint8_t>& bytes) {
        const wxString path = m_folder + "/" + name;
        photos::save(path, bytes);
        return path;
    }

    wxString m_folder;
    wxLogNull m_quiet;
};

std::vector<uint8_t> encode(const Image& image, const char* format) {
    return MagickImage(image).writeBlob(format);
}

std::vector<uint8_t> bytesOf(const std::string& text) {
    return {text.begin(), text.end()};
}

TEST_F(MagickImageTest, ReadsPhotosUnderAnyName) {
    const std::vector<uint8_t> jpeg =
        photos::makeJpeg({.width = 60, .height = 40, .dateTaken = "2024:07:31 18:05:09"});
    // The library itself reads meaning into such names: %d is a number to fill in, brackets choose
    // a frame or size, a prefix with a colon sets the format, | starts a command and @ names a
    // list. The wrong endings make sure that the content decides.
    const wxString names[] = {"plain.jpg",     "no ending",
                              "100%d.jpg",     "a[1].jpg",
                              "b[20x20].jpg",  "png:x.jpg",
                              "|ls.jpg",       "@list.jpg",
                              "~.jpg",         wxString::FromUTF8("été.jpg"),
                              "%03d[0-3].jpg", wxString::FromUTF8("写真 Ω 😀.jpg"),
                              "wrong.png",     "x.svg",
                              "x.mvg"};
    for (const wxString& name : names) {
        const wxString path = save(name, jpeg);
        MagickImage pinged, read;
        ASSERT_NO_THROW(pinged.ping(path)) << name;
        // Pinging reads just the header, but must already give the size and the date taken.
        EXPECT_EQ(pinged.columns(), 60u) << name;
        EXPECT_EQ(pinged.getAttribute("EXIF:DateTimeOriginal"), "2024:07:31 18:05:09") << name;
        ASSERT_NO_THROW(read.read(path)) << name;
        EXPECT_EQ(read.rows(), 40u) << name;
    }
}

TEST_F(MagickImageTest, TellsFormatsByTheirFirstBytes) {
    const Image photo = photos::draw(30, 20);
    for (const char* format : {"JPEG", "PNG", "TIFF", "GIF", "BMP", "WEBP", "JNG"}) {
        MagickImage image;
        ASSERT_NO_THROW(image.readBlob(encode(photo, format))) << format;
        EXPECT_EQ(image.columns(), 30u) << format;
        EXPECT_EQ(image.rows(), 20u) << format;
    }
}

TEST_F(MagickImageTest, ASelectionThatWasSavedInATiffHidesNothing) {
    Image photo = photos::draw(30, 20);
    photo.multiplyAlpha(0.4F);
    // Taken from the picture instead of calculated, as multiplying the opacity rounds.
    const int faint = alphaOf(photo.row(5)[5]);
    // In a TIFF an extra channel of unspecified meaning may be a saved selection, so it is ignored
    // and the photo is opaque. One declared as opacity counts. A PNG has no such doubt, and its
    // opacity is kept.
    const struct {
        const char *format, *channel;
        int alpha;
    } cases[] = {
        {"TIFF", "unspecified", 255}, {"TIFF", "unassociated", faint}, {"PNG", "unspecified", faint}};
    for (const auto& [format, channel, alpha] : cases) {
        MagickImage image(photo);
        image.defineValue("tiff", "alpha", channel);
        image.attribute("tiff:alpha", channel);
        const std::vector<uint8_t> bytes = image.writeBlob(format);
        MagickImage fromFile, fromMemory;
        fromFile.read(save("a", bytes));
        fromMemory.readBlob(bytes);
        for (const MagickImage& read : {fromFile, fromMemory})
            EXPECT_EQ(alphaOf(Image(read).row(5)[5]), alpha) << format << " " << channel;
    }
}

TEST_F(MagickImageTest, RefusesWhatIsNoPhoto) {
    // Cut to 60 bytes further down, this keeps its signature and header, 33 bytes together, so the
    // size is known but the pixels are missing.
    std::vector<uint8_t> png = encode(photos::draw(200, 200), "PNG");
    std::vector<uint8_t> hugeJng = encode(photos::draw(30, 20), "JNG");
    // Behind the signature of 8 bytes and the chunk's length and name, 4 each, the width starts at
    // 16 and the height at 20. They begin with the highest byte, so both become over two thousand
    // million.
    hugeJng[16] = hugeJng[20] = 0x7f;  // the first bytes of width and height
    std::vector<uint8_t> headlessJng = encode(photos::draw(30, 20), "JNG");
    headlessJng[12] = 'j';  // JHDR becomes a chunk that may be skipped
    png.resize(60);
    std::vector<uint8_t> hugeBmp = encode(photos::draw(30, 20), "BMP");
    hugeBmp[20] = hugeBmp[24] = 1;  // the third bytes of width and height: 65,566 and 65,556
    // The script and the drawing are formats the library might know by their text. They must be
    // refused whether the name admits it or claims to be a JPEG.
    const struct {
        const char* name;
        std::vector<uint8_t> bytes;
    } cases[] = {
        {"empty.jpg", {}},
        {"cut.png", png},
        {"text.jpg", bytesOf("just some words")},
        {"script.jpg", bytesOf("push graphic-context\nviewbox 0 0 9 9\nfill 'url(x)'\npop graphic-context")},
        {"drawing.svg", bytesOf("<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/>")},
        {"start only.jpg", {0xff, 0xd8, 0xff}},
        {"huge.jng", hugeJng},
        {"headless.jng", headlessJng},
        {"huge.bmp", hugeBmp}};
    for (const auto& c : cases) {
        const wxString path = save(c.name, c.bytes);
        MagickImage image;
        EXPECT_THROW(image.read(path), Magick::Exception) << c.name;
        // Without a name there is only the content to go by, and an empty block of memory must
        // throw as an empty file does.
        EXPECT_THROW(MagickImage().readBlob(c.bytes), Magick::Exception) << c.name;
    }
    EXPECT_THROW(MagickImage().read(m_folder + "/missing.jpg"), Magick::Exception);
    EXPECT_THROW(MagickImage().read(m_folder), Magick::Exception) << "a folder";
}

TEST_F(MagickImageTest, AJngIsReadInSpiteOfADamagedText) {
    std::vector<uint8_t> jng = encode(photos::draw(30, 20), "JNG");
    // Its name has no end, but the checksum behind it begins with a zero.
    const uint8_t text[] = {0, 0, 0, 3, 't', 'E', 'X', 't', 'a', 'p', 'p', 0x00, 0xCF, 0xAA, 0x85};
    // The signature has 8 bytes. The header chunk has 28: length, name and checksum with 4 each,
    // and 16 of data.
    constexpr long behindHeader = 8 + 28;
    jng.insert(jng.begin() + behindHeader, std::begin(text), std::end(text));
    // In a process of its own, as it may end there.
    EXPECT_EXIT(std::_Exit(JngDecoder::decode(jng.data(), jng.size()).width()), testing::ExitedWithCode(30),
                "");
}

TEST_F(MagickImageTest, ShowsWhatACutJpegStillHolds) {
    std::vector<uint8_t> jpeg = photos::makeJpeg({.width = 300, .height = 200});
    jpeg.resize(jpeg.size() / 2);
    MagickImage image;
    ASSERT_NO_THROW(image.read(save("cut.jpg", jpeg)));
    const Image shown(image), whole(photos::draw(300, 200));
    // Row 10 of 200 comes early in the file, so it must be there in spite of the cut. The margin
    // allows for the losses of JPEG.
    EXPECT_NEAR(greenOf(shown.row(10)[10]), greenOf(whole.row(10)[10]), 40);
}

/// As programs do that save it again. A file mapped into memory would end this one.
TEST_F(MagickImageTest, APhotoMayShrinkWhileItIsRead) {
    for (const char* format : {"JPEG", "PNG", "TIFF"}) {
        wxString path = save("a", encode(photos::draw(1500, 1000), format));
        MagickImage image;
        // The library takes a plain function pointer, so the lambda can't capture anything and
        // gets the path through the last argument.
        image.setProgressMonitor(
            [](const char*, MagickCore::MagickOffsetType, MagickCore::MagickSizeType, void* file) {
                // Opening the file for writing empties it, in the middle of the reading.
                wxFile(*static_cast<wxString*>(file), wxFile::write);
                return MagickCore::MagickTrue;
            },
            &path);
        // Nothing is expected of the picture: a part of it or an exception will do, as long as the
        // process goes on.
        try {
            image.read(path);
        } catch (const Magick::Exception&) {
            // What can't be read any more is an error like any other.
        }
    }
}

TEST(DecodingRoom, LargePicturesWaitForEachOther) {
    constexpr size_t huge = size_t(1) << 40;
    std::atomic<bool> hasRoom = false;
    // Declared outside the block because its destructor joins. Inside, it would wait for a thread
    // that itself waits for the two rooms, and neither would ever end.
    std::jthread other;
    {
        const DecodingRoom first(huge);
        const DecodingRoom second(huge);  // who waited for itself would never go on
        other = std::jthread([&] {
            const DecodingRoom room(huge);
            hasRoom = true;
        });
        // Time for the thread to get through if nothing held it. A slow machine can hide a mistake
        // here but can't cause a false alarm.
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        EXPECT_FALSE(hasRoom);
    }
    other.join();
    EXPECT_TRUE(hasRoom);
}

TEST(DecodingRoom, WhatTheUserLooksAtDoesNotWaitBehindThumbnails) {
    constexpr size_t small = size_t(1) << 20;
    // A list builds each room in place and never moves it. This thread takes them all without
    // waiting, since whoever holds room already isn't made to wait.
    std::list<DecodingRoom> thumbnails;
    for (int i = 0; i < 1000; ++i) thumbnails.emplace_back(small);  // more than there is room for
    std::jthread([] {
        // Must exist before the room is asked for. If urgency didn't count, this thread would wait
        // for the thumbnails, which stay until it has been joined, and the test would hang.
        const UrgentReading urgent;
        const DecodingRoom room(small);
    }).join();
}

TEST(DecodingRoom, OfPicturesTooLargeForTheMachineOneIsReadAtATimeThePagesFirst) {
    std::vector<std::string> order;
    // The vector needs no lock: rooms of this size are given to one thread at a time, and the name
    // is added while the room is still held.
    const auto read = [&order](const char* name) {
        const DecodingRoom room(size_t(1) << 40);
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        order.push_back(name);
    };
    std::atomic<bool> isPageThere = false;
    std::jthread thumbnail, page;
    {
        const DecodingRoom first(size_t(1) << 40);
        thumbnail = std::jthread([&] { read("thumbnail"); });
        page = std::jthread([&] {
            const UrgentReading urgent;
            isPageThere = true;
            // Tells that the page's thread is running, not yet that it waits for room. The second
            // of sleep below is there for that, and lets the thumbnail queue up as well.
            isPageThere.notify_one();
            read("page");
        });
        isPageThere.wait(false);
        std::this_thread::sleep_for(std::chrono::seconds(1));
        // Added before the block ends and gives the room back, so nobody else can be ahead of it.
        order.push_back("first");
    }
    thumbnail.join();
    page.join();
    // The thumbnail's thread was started before the page's, so only urgency can explain this
    // order.
    EXPECT_EQ(order, (std::vector<std::string>{"first", "page", "thumbnail"}));
}

TEST_F(MagickImageTest, ACameraSetToAdobeRgbNeedsNoProfile) {
    const wxString path =
        save("a.jpg", photos::makeJpeg({.dateTaken = "2024:07:31 18:05:09", .isAdobeRgb = true}));
    MagickImage header, photo;
    header.ping(path);
    photo.read(path);
    // The file has no profile of its own. The one returned must follow from what the camera noted
    // in the Exif data, after a ping as well as a full read.
    for (const MagickImage& image : {header, photo})
        EXPECT_TRUE(ColourProfile(image.getIccProfile()).isAdobeRGB);
}

TEST_F(MagickImageTest, APhotoThatWasConvertedToSrgbIsNotInAdobeRgb) {
    std::vector<uint8_t> jpeg = photos::makeJpeg({.dateTaken = "2024:07:31 18:05:09", .isAdobeRgb = true});
    // The Exif entry for the colour space, lowest byte first: tag 0xA001, type 3 for a short
    // number, a count of 1 and the value 0xFFFF, uncalibrated.
    const uint8_t uncalibrated[] = {0x01, 0xA0, 3, 0, 1, 0, 0, 0, 0xFF, 0xFF};
    const auto found = std::ranges::search(jpeg, uncalibrated);
    // Without a match the two assignments below would write beyond the end.
    ASSERT_FALSE(found.empty());
    // The value becomes 1, which is sRGB. The rest of what marks the photo as Adobe RGB stays in
    // the file and must not outweigh it.
    found[8] = 1;
    found[9] = 0;
    MagickImage photo;
    photo.read(save("a.jpg", jpeg));
    EXPECT_TRUE(photo.getIccProfile().empty());
}

TEST_F(MagickImageTest, PanoramasAreAsWideOnTheScreenAsSizeOnScreenSays) {
    for (const wxSize size : {wxSize(8000, 777), wxSize(777, 8000)}) {
        MagickImage panorama(Image(size.x, size.y));
        panorama.fitToScreen();
        // Layout may ask for the size before the picture is there, so both ways must round to the
        // same pixel.
        EXPECT_EQ(wxSize(int(panorama.columns()), int(panorama.rows())), MagickImage::sizeOnScreen(size));
    }
}

TEST_F(MagickImageTest, PrintPagesAndPanoramasMayBeLargerThanTheSystemAllows) {
    // Very wide but only 8 high, so the test needs little memory.
    EXPECT_EQ(MagickImage(Image(20000, 8)).columns(), 20000u);
}

TEST_F(MagickImageTest, DecodesJpegsOnlyAsLargeAsNeeded) {
    const wxString path = save("a.jpg", photos::makeJpeg({.width = 1600, .height = 1200}));
    MagickImage image;
    // Has to be set before reading, as the decoder picks its scale then. A quarter of 1600 by 1200
    // is 400 by 300, just enough for 390 by 292; an eighth would be too small.
    image.setTargetSize(wxSize(390, 292));
    image.read(path);
    EXPECT_EQ(image.columns(), 400u);
    EXPECT_EQ(image.rows(), 300u);
}

TEST_F(MagickImageTest, AMonitorCanStopTheReading) {
    for (const char* format : {"JPEG", "PNG", "TIFF"}) {
        const wxString path = save("a", encode(photos::draw(1600, 1200), format));
        int calls = 0;
        MagickImage image;
        image.setProgressMonitor(
            [](const char*, MagickCore::MagickOffsetType, MagickCore::MagickSizeType, void* data) {
                // Agrees twice and refuses at the third call.
                return ++*static_cast<int*>(data) < 3 ? MagickCore::MagickTrue : MagickCore::MagickFalse;
            },
            &calls);
        try {
            image.read(path);
        } catch (const Magick::ErrorCorruptImage&) {
            EXPECT_EQ(image.columns(), 0u) << "some formats give no part of a picture";
        }
        // Exactly 3: the monitor isn't called again once it has refused, whether the reading ends
        // with an exception or with part of a picture.
        EXPECT_EQ(calls, 3) << format;
    }
}

TEST_F(MagickImageTest, ABlackPictureKeepsItsTransparency) {
    Image ink(8, 8);  // the library stores this one as grey
    // The other pixels are left unset and so fully transparent. Opacity is all that tells them
    // from the ink, as every pixel is black.
    ink.row(3)[3] = 0xff000000;
    ink.row(3)[4] = 0x80000000;
    MagickImage image;
    image.readBlob(encode(ink, "PNG"));
    image.convertForDisplay();
    const Image shown(image);
    EXPECT_EQ(alphaOf(shown.row(0)[0]), 0);
    EXPECT_EQ(shown.row(3)[3], 0xff000000);
    EXPECT_EQ(shown.row(3)[4], 0x80000000);
    // Printing takes another path through the colour profiles, so it is tried with a fresh copy.
    MagickImage printed;
    printed.readBlob(encode(ink, "PNG"));
    printed.convertColourSpace(ColourProfileStore::instance().getSharedProfile(0).get());
    EXPECT_EQ(alphaOf(Image(printed).row(0)[0]), 0);
}

TEST_F(MagickImageTest, FitsTheScreen) {
    // Goes back to the default figures, on which the expected sizes depend.
    ScreenFigures::set({});
    // Wide photos end at a width of 1440 here, upright and square ones at a height of 810.
    // Fractions are cut: 3000 * 810 / 4000 is 607.5 and gives 607. Smaller photos aren't enlarged.
    const struct {
        wxSize photo, shown;
    } cases[] = {{{4000, 3000}, {1440, 1080}},
                 {{1000, 800}, {1000, 800}},
                 {{3000, 4000}, {607, 810}},
                 {{6000, 4000}, {1440, 960}},
                 {{900, 900}, {810, 810}}};
    for (const auto& c : cases) EXPECT_EQ(MagickImage::sizeOnScreen(c.photo), c.shown) << c.photo.x;
}

TEST_F(MagickImageTest, ComposesWithinItsEdges) {
    MagickImage page(Image(10, 10));
    page.backgroundColor("white");
    // Fills the page with the background colour, so that must be set first.
    page.erase();
    Image stamp(20, 5);
    for (int x = 0; x < 20; ++x) {
        for (int y = 0; y < 5; ++y) stamp.setPixel(x, y, uint8_t(x), 0, 0);
    }
    stamp.row(0)[10] = 0x80000000;
    // The page is 10 wide, so this stamp starts right behind its edge. The next one, 5 high, ends
    // right above it. Touching without overlap counts as nothing drawn.
    EXPECT_FALSE(page.composeOver(MagickImage(stamp), 10, 0));
    EXPECT_FALSE(page.composeOver(MagickImage(stamp), 0, -5));
    // Ten columns are cut off at the left and two rows at the bottom, so the stamp's row 0 lands
    // on row 7.
    EXPECT_TRUE(page.composeOver(MagickImage(stamp), -10, 7));
    const Image result(page);
    EXPECT_EQ(redOf(result.row(8)[0]), 10) << "the source's eleventh column";
    EXPECT_EQ(redOf(result.row(7)[0]), 127) << "half transparent black on white";
    EXPECT_EQ(redOf(result.row(6)[0]), 255);
}

TEST_F(MagickImageTest, MasksAndOpacityMultiply) {
    Image grey(2, 1);
    grey.pixels()[0] = 0xff000000;  // black shows
    grey.pixels()[1] = 0xffffffff;
    // Braces, since with parentheses this line would declare a function.
    const ImageMask mask{MagickImage(grey)};
    EXPECT_EQ(mask.at(0, 0), 255);
    EXPECT_EQ(mask.at(1, 0), 0);

    Image red(2, 1);
    red.fill(OvColour(255, 0, 0));
    MagickImage image(red);
    image.multiplyAlphaByMask(MagickImage(mask, true));
    image.applyEffects(ImageEffects(0, 0, 0, 128));
    // Black in the mask gives 255, and an opacity of 128 out of 256 halves that to 127, or 0x7f.
    // The colour itself stays untouched.
    EXPECT_EQ(Image(image).pixels()[0], 0x7fff0000u);
    EXPECT_EQ(alphaOf(Image(image).pixels()[1]), 0);
    // Without the flag the mask becomes an opaque picture instead of a transparent one.
    EXPECT_EQ(alphaOf(Image(MagickImage(mask, false)).pixels()[1]), 255);
}

TEST_F(MagickImageTest, CountsColours) {
    Image image(3, 1);
    image.pixels()[0] = 0xff000001;
    image.pixels()[1] = 0x10000001;  // opacity is no colour
    image.pixels()[2] = 0xff000002;
    EXPECT_TRUE(MagickImage(image).hasMoreColoursThan(1));
    EXPECT_FALSE(MagickImage(image).hasMoreColoursThan(2));
}

TEST_F(MagickImageTest, ResizesToMillimetresWithoutKeepingProportions) {
    MagickImage image(photos::draw(100, 100));
    // At 50 dots per inch, 25.4 mm are 50 pixels and 50.8 mm are 100. The result is the factor of
    // the width, 50 / 100; the height keeps its size.
    EXPECT_DOUBLE_EQ(image.resizeToMillimetres(OvRect(0, 0, 25.4, 50.8), 50), 0.5);
    EXPECT_EQ(image.columns(), 50u);
    EXPECT_EQ(image.rows(), 100u);
}

TEST_F(MagickImageTest, WritesWhatItsNameSays) {
    MagickImage image(photos::draw(30, 20));
    const wxString path = m_folder + "/" + wxString::FromUTF8("100%d Ω.png");
    // The ending sets the format, and %d must stay in the name as it is, or the reading below
    // finds no file.
    image.write(path);
    MagickImage read;
    read.read(path);
    EXPECT_EQ(read.magick(), "PNG");
    EXPECT_THROW(image.write(m_folder + "/missing/a.png"), Magick::Exception);
}

TEST_F(MagickImageTest, ReadsStreams) {
    const std::vector<uint8_t> png = encode(photos::draw(300, 200), "PNG");
    // The stream reads from the vector without copying it, so the vector must outlive it.
    wxMemoryInputStream stream(png.data(), png.size());
    EXPECT_EQ(MagickImage(stream).columns(), 300u);
}

}  // namespace
}  // namespace Ov
