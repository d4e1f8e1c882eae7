// A photo that is put on a page by hand gets the line that the others have.
#include "engine/commands/dropactions.h"
#include "engine/editing/editedbook.h"
#include "engine/model/objects/pictureplaceholder.h"

using namespace Ov;

namespace {

// Apart from none, these are lines with a colour and a width, but torn is a picture that serves as
// the frame.
const FrameType none, white(OvColour(255, 255, 255), 2.5), black(OvColour(0, 0, 0), 1),
    thick(OvColour(255, 255, 255), 10), torn("pkg://Frames/torn");
const OvRect somewhere(20, 30, 90, 60);

OvPicture makeBackground(const wxString& location) {
    OvPicture background(location, {0, 0, 90, 60}, false);
    background.setBackground(true);
    return background;
}

/// Those of the first page have these frames, and all pages the same background.
class FramedBook : public EditedBook {
public:
    // The same paper on all pages, the cover included, keeps the background from being a reason to
    // leave the line out. It is object 0 of each page, so photos count from 1.
    explicit FramedBook(const std::vector<FrameType>& frames,
                        const wxString& background = "pkg://Papers/linen.jpg")
        : EditedBook(makeBook(6)) {
        for (int page = 0; page <= document.getNrPages(); ++page)
            document.getPage(page).addObject(makeBackground(background));
        for (const FrameType& frame : frames) {
            OvPicture photo = makePhoto("old", somewhere);
            photo.setFrameType(frame);
            document.getPage(1).addObject(photo);
        }
    }
    /// The last of so many.
    const OvPageObject& drop(int page, OvPicture photo, int count = 1, int replaced = -1) {
        // All copies are dropped in one go, with the page shown first. The index in replaced is
        // that of the object whose place the photo takes; -1 means none.
        OvPage photos;
        for (int i = 0; i < count; ++i) photos.addObject(photo);
        spread.showPage(page, true);
        dropPhotos(spread, page, photos, {100, 90}, replaced);
        return find(page, nameOf(photo));
    }
};

}  // namespace

TEST(AddedLine, IsAThinOneThatSeveralAndMostPhotosHave) {
    // A line has to be on at least two photos and on more than half of them: three white ones of
    // five are enough, two of four are not. A picture frame is not passed on even if all have it.
    const struct {
        const char* what;
        std::vector<FrameType> frames;
        FrameType expected;
    } cases[] = {
        {"a single one", {white}, none},
        {"both", {white, white}, white},
        {"half of them", {white, white, none, none}, none},
        {"most", {white, none, black, white, white}, white},
        {"a picture frame", {torn, torn, torn}, none},
        {"a thick line", {thick, thick, thick}, thick},
    };
    for (const auto& each : cases) {
        FramedBook book(each.frames);
        const OvPage before = book.document.getPage(2);
        const OvPageObject& photo = book.drop(2, makePhoto("new", somewhere), 3);
        EXPECT_EQ(photo.getFrameType(), each.expected) << each.what;
        const OvRect framed = photo.getFramedRect();
        // Only the size is compared, since the drop decides the position. Line and photo together
        // must still measure 90 by 60, so even the line of 10 may not make the photo larger on the
        // page.
        EXPECT_TRUE(isNear(framed, {framed.x, framed.y, somewhere.w, somewhere.h})) << "as it was dropped";
        // One step takes back all three photos and their lines.
        book.history.Undo();
        EXPECT_TRUE(book.document.getPage(2).hasSameContent(before));
    }
}

TEST(AddedLine, StaysAwayWhereItWouldBeOutOfPlace) {
    FramedBook thickLines({thick, thick, thick});
    // The same line of 10 that suits a photo of 90 by 60 is left out on one of 60 by 40.
    EXPECT_EQ(thickLines.drop(2, makePhoto("small", {0, 0, 60, 40})).getFrameType(), none);

    FramedBook book({white, white, white});
    EXPECT_EQ(book.drop(0, makePhoto("cover", somewhere)).getFrameType(), none);
    OvPicture framed = makePhoto("framed", somewhere);
    framed.setFrameType(black);
    // A photo that brings its own frame keeps it.
    EXPECT_EQ(book.drop(2, framed).getFrameType(), black);
    book.document.getPage(3).addObject(makePhoto("bare", somewhere));
    // Object 1 is the bare photo, and the new one takes over its lack of a line along with its
    // place.
    EXPECT_EQ(book.drop(3, makePhoto("next", somewhere), 1, 1).getFrameType(), none);
    book.document.getPage(4).deleteObject(0);
    EXPECT_EQ(book.drop(4, makePhoto("white", somewhere)).getFrameType(), none);
    // Object 0 is the paper from the constructor, so this page now has a photo as its background.
    book.document.getPage(5).replaceObject(0, makeBackground("file:///photos/dunes.jpg"), false);
    EXPECT_EQ(book.drop(5, makePhoto("dunes", somewhere)).getFrameType(), none);
}

TEST(AddedLine, PlacesThatWaitForPhotosHaveNoSay) {
    // The five places always have the opposite of the two photos. If they counted, they would
    // outvote them five to two, and the new photo would get the wrong frame in both rounds.
    for (const bool arePhotosFramed : {true, false}) {
        const FrameType frame = arePhotosFramed ? white : none;
        FramedBook book({frame, frame});
        PageObjects::PicturePlaceHolder place(somewhere);
        place.setFrameType(arePhotosFramed ? none : white);
        for (int i = 0; i < 5; ++i) book.document.getPage(3).addObject(place);
        EXPECT_EQ(book.drop(2, makePhoto("new", somewhere)).getFrameType(), frame);
    }
}
