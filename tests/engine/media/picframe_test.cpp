/*
 * Checks how picture frames are read from a package, reduced and kept in memory. A small package
 * written to a temporary data folder serves the whole suite, and each test begins with a rescan so
 * that no frame from the test before is reused. The tests compare pointers to tell a shared frame
 * from a newly read one; holding on to the old frame keeps its address from being given to the
 * new.
 */
#include "engine/media/picframe.h"

#include <gtest/gtest.h>
#include <wx/filename.h>
#include <wx/log.h>

#include "engine/image/image.h"
#include "engine/image/imagemask.h"
#include "engine/image/magickimage.h"
#include "engine/media/packagewriter.h"
#include "engine/media/store.h"
#include "engine/settings/programenvironment.h"

namespace Ov {
namespace {

/// A package with two frames, of which only one has a mask.
class PicFrameTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        root = wxFileName::CreateTempFileName("/tmp/orvela-frames-");
        // CreateTempFileName leaves an empty file behind, which must go before a folder can take
        // its name.
        wxRemoveFile(root);
        wxFileName::Mkdir(root + "/Packages", wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
        usualDataDir = ProgramEnvironment::getInstance().getDataDir();
        ProgramEnvironment::getInstance().setDir(ProgramEnvironment::Folder::Data, root);
        const std::string meta =
            "<package><name>Frames</name><version>1</version><items>"
            "<frame path='Gold' innerRect='30,30,60,60' outerRect='0,0,125,150' under='true' sortOrder='7'/>"
            "<frame path='Plain' innerRect='1,1,2,2' outerRect='0,0,4,4'/></items></package>";
        // The size is that of Gold's outerRect, and 125 divides neither by 6 nor by 2, so the
        // tests also see how sizes are rounded.
        const auto picture = MagickImage(Image(125, 150)).writeBlob("PNG");
        Media::PackageWriter writer(root + "/Packages/Frames.qpk");
        writer.add("meta.xml", {meta.begin(), meta.end()});
        writer.add("Gold/frame", picture);
        writer.add("Gold/mask", picture);
        writer.add("Plain/frame", picture);
        writer.finish();
    }
    static void TearDownTestSuite() {
        wxFileName::Rmdir(root, wxPATH_RMDIR_RECURSIVE);
        Media::Store::instance().rescanPackages();
        ProgramEnvironment::getInstance().setDir(ProgramEnvironment::Folder::Data, usualDataDir);
    }

    PicFrameTest() { Media::Store::instance().rescanPackages(); }  // which forgets the frames in memory

    static inline wxString root, usualDataDir;
    const wxString gold = "pkg://Frames/Gold", plain = "pkg://Frames/Plain";
    wxLogNull quiet;
};

TEST_F(PicFrameTest, IsSharedAtEachSizeButKeepsOnlyTheLastFullOne) {
    const auto small = PicFrame::get(gold, PicFrame::sixth);
    EXPECT_EQ(PicFrame::get(gold, PicFrame::sixth), small);
    EXPECT_NE(PicFrame::get(gold, PicFrame::fifteenth), small);
    EXPECT_EQ(PicFrame::get(gold, PicFrame::any), small) << "whatever is there";

    const auto full = PicFrame::get(gold, PicFrame::full);
    EXPECT_EQ(PicFrame::get(gold, PicFrame::any), full);
    PicFrame::get(plain, PicFrame::full);
    EXPECT_NE(PicFrame::get(gold, PicFrame::full), full);
    const auto last = PicFrame::get(gold, PicFrame::full);
    PicFrame::clearCache();
    EXPECT_NE(PicFrame::get(gold, PicFrame::full), last);
    EXPECT_TRUE(last->getImage()) << "who holds a frame keeps it";
    // clearCache drops the full frame but leaves the reduced one, which is still shared.
    EXPECT_EQ(PicFrame::get(gold, PicFrame::sixth), small);
}

TEST_F(PicFrameTest, HoldsTheItemsGeometryAtItsSize) {
    const auto frame = PicFrame::get(gold, PicFrame::sixth);
    // The rectangles' numbers are divided by 6 and cut to whole ones: 125 / 6 gives 20, 150 / 6
    // gives 25, and the inner 30 and 60 give 5 and 10. The sort order is not scaled.
    EXPECT_EQ(frame->outerRect, OvRect(0, 0, 20, 25));
    EXPECT_EQ(frame->innerRect, OvRect(5, 5, 10, 10));
    EXPECT_TRUE(frame->under);
    EXPECT_FALSE(frame->kritter);
    EXPECT_EQ(frame->sortOrder, 7);
    EXPECT_EQ(frame->getImage(), frame->getImage()) << "decoded once";
    EXPECT_EQ(frame->getMask()->width(), 20);
    EXPECT_FALSE(PicFrame::get(plain, PicFrame::sixth)->getMask());
}

TEST_F(PicFrameTest, IsHalvedUntilItIsJustAsWideAsItIsDrawn) {
    const auto frame = PicFrame::get(gold, PicFrame::full);
    // The width goes 125, 62, 31 and stops before it would fall below the drawn one. For 63 the
    // half is already too narrow, so 125 stays; for 1 the halving ends at 31 all the same.
    for (const auto& [drawn, expected] : {std::pair(63, 125), {62, 62}, {31, 31}, {1, 31}}) {
        EXPECT_EQ(frame->getImage(drawn)->width(), expected) << drawn;
        EXPECT_EQ(frame->getMask(drawn)->width(), expected) << drawn;
    }
    EXPECT_EQ(frame->getImageSize(), wxSize(125, 150));
}

TEST_F(PicFrameTest, IsReadFromThePackageThatReplacedItsOwn) {
    const auto old = PicFrame::get(gold, PicFrame::sixth);
    Media::Store::instance().rescanPackages();
    EXPECT_NE(PicFrame::get(gold, PicFrame::sixth), old);
}

TEST_F(PicFrameTest, KnowsOnlyFrames) {
    EXPECT_TRUE(PicFrame::isFrameReference(gold));
    // An item the package lacks, a reference of another kind and an empty one all give a null
    // frame and no exception.
    for (const wxString reference : {"pkg://Frames/Silver", "file:///tmp/a.jpg", ""}) {
        EXPECT_FALSE(PicFrame::isFrameReference(reference)) << reference;
        EXPECT_FALSE(PicFrame::get(reference, PicFrame::sixth)) << reference;
    }
}

}  // namespace
}  // namespace Ov
