/*
 * Checks that a frame survives the way through an archive and that older or odd content is brought
 * into the present form or refused. The round trip stores and reads a whole object; the other
 * cases hand crafted members to loaded.
 */
#include "engine/values/frametype.h"

#include "engine/persist/archivefixture.h"

namespace {

const char* const black = "<colour><r>0</r><g>0</g><b>0</b></colour>";

class FrameTypeTest : public ArchiveTest {
protected:
    // The content is the frame's members without an element around them, since serialize is called
    // directly. An exception from reading passes through to the test.
    Ov::FrameType loaded(const wxString& content) {
        craft(content);
        Ov::FrameType frame;
        load([&](persist::ArchiveCursor& archive) { frame.serialize(archive); });
        return frame;
    }
};

}  // namespace

TEST_F(FrameTypeTest, ComesBackAsItWasStored) {
    for (const Ov::FrameType& frame :
         {Ov::FrameType(), Ov::FrameType({10, 20, 30}, 1.2), Ov::FrameType("pkg://Frames/<oval>")}) {
        store([&](persist::ArchiveCursor& archive) { archive.writeObject("frame", frame); });
        // Starts with a colour and width of its own, so that a member which isn't read shows in
        // the comparison.
        Ov::FrameType back({1, 2, 3}, 9);
        load([&](persist::ArchiveCursor& archive) { archive.readObject("frame", back); });
        EXPECT_EQ(back, frame);
    }
}

TEST_F(FrameTypeTest, ReadsOlderAndOddFiles) {
    const auto member = [](const wxString& path) { return "<path><value>" + path + "</value></path>"; };
    // Style 3 becomes 0. A file without a version counts as version 1, its frame name gets the
    // prefix and its width of 4 becomes 0.5. Where version 1 is written, both stay as they are. A
    // width of nan becomes 0.
    const struct {
        wxString content;
        int style;
        wxString path;
        double width;
        int version;
    } cases[] = {
        {wxString("<style>3</style>") + black + "<width>1</width><version>2</version>", 0, "", 1, 2},
        // before there were versions, frames were stored by name and keylines had one width
        {"<style>2</style>" + member("Bevel") + black + "<width>4</width>", 2, "pkg://StandardFrames1/Bevel",
         0.5, 1},
        {"<style>2</style>" + member("bevel") + black + "<width>4</width><version>1</version>", 2, "bevel", 4,
         1},
        {"<style>2</style>" + member("pkg://X/Bevel") + black + "<width>nan</width><version>2</version>", 2,
         "pkg://X/Bevel", 0, 2},
    };
    for (const auto& c : cases) {
        const Ov::FrameType frame = loaded(c.content);
        EXPECT_EQ(frame.style, c.style) << c.content;
        EXPECT_EQ(frame.path, c.path) << c.content;
        EXPECT_EQ(frame.width, c.width) << c.content;
        EXPECT_EQ(frame.version, c.version) << c.content;
    }
    // Style 2 can't do without a path, and the colour is needed even with style 0.
    EXPECT_THROW(loaded(wxString("<style>2</style>") + black + "<width>1</width>"), persist::exception);
    EXPECT_THROW(loaded("<style>0</style><width>1</width>"), persist::exception);
}
