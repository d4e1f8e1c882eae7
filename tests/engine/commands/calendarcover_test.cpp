// The photo on the cover of a calendar, and the next one in its place.
#include <functional>

#include "engine/commands/dropactions.h"
#include "engine/commands/textediting.h"
#include "engine/editing/editedbook.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/textheight.h"
#include "engine/newproject/newproject.h"
#include "engine/values/rects.h"

using namespace Ov;

namespace {

// Each entry is both a folder and the file in it, as the fixture's constructor saves them. A shape
// added here needs an entry there too, or drop and make would point to a photo that isn't on the
// disk.
const wxString shapes[] = {"wide", "upright", "square", "screen", "phone"};

/// That of the project in the window, with its photo and the title above it.
class Cover : public EditedBook {
public:
    explicit Cover(const wxString& folder) : EditedBook(windowDocument(), 0, false), m_folder(folder) {}

    OvPage& page() { return document.getPage(0); }
    // Looked up by place in the stack at each call, so after a drop it is whatever has come to lie
    // at the bottom. The tests rely on the next photo taking over index 0 and the title keeping
    // index 1.
    OvPageObject& photo() { return *page().getObject(0); }
    OvPageObject& title() { return *page().getObject(1); }
    // Wraps the photo in a page of its own, since dropPhotos takes a page of photos, and drops
    // that on page 0. The path repeats the name because each photo has a folder to itself.
    void drop(const wxString& name) {
        OvPage photos;
        photos.addObject(OvPicture("file://" + m_folder + "/" + name + "/" + name + ".jpg",
                                   document.getDocType().getPageFormat()));
        dropPhotos(spread, 0, photos, {50, 50}, 0);
    }

private:
    const wxString m_folder;
};

class CalendarCover : public StartTab::NewProject {
protected:
    CalendarCover() {
        // The first entry spells out its type, as the bare braces after it have none from which
        // the list could be deduced. With orientation 6 the last photo is stored lying, 1920 by
        // 1080, but seen upright, 1080 by 1920.
        for (const auto& [name, photo] : {std::pair("wide", photos::Photo{.width = 1600, .height = 1200}),
                                          {"upright", {.width = 1200, .height = 1600}},
                                          {"square", {.width = 1400, .height = 1400}},
                                          {"screen", {.width = 1920, .height = 1080}},
                                          {"phone", {.width = 1920, .height = 1080, .orientation = 6}}}) {
            wxMkdir(folder.path + "/" + name);
            photos::save(folder.path + "/" + name + "/" + name + ".jpg", photos::makeJpeg(photo));
        }
    }
    // The project has to be created before its folder list is set and its pages are filled, and
    // the filled document is then what Cover opens. Cover is returned as a fresh value, so it is
    // built in place at the caller and not copied.
    Cover make(const wxString& product, const wxString& shape, const wxString& design,
               const wxString& photo) {
        create(product, shape, "a4", "Standard", design);
        // One folder with one photo in it, so it is certain which photo the filled cover shows.
        variables.add(std::make_shared<Script::VariableVectorString>("photoFolderList",
                                                                     std::vector{folder.path + "/" + photo}));
        fillWithChosenFolders();
        return Cover(folder.path);
    }

    // Members are built before the constructor's body runs, so the path exists when the photos are
    // saved into it.
    const PhotosInFolder folder{0};
};

}  // namespace

TEST_F(CalendarCover, ShowsTheNextPhotoWithAllItsPeopleBesideTheTitle) {
    for (const auto& [product, shape, design] : {std::tuple("Calendar::MonthPerPage", "Portrait", "Classic"),
                                                 {"Calendar::DesktopCalendar", "Square", "Classic Desk"}}) {
        for (const wxString& first : shapes) {
            Cover cover = make(product, shape, design, first);
            // A copy and not a reference, as the drops below change the page itself.
            const OvPage before = cover.page();
            for (const wxString& next : shapes) {
                // Dropping the first photo again after the next one makes every round start from
                // the same cover, and tests the way back as well. Where both names are equal, a
                // photo takes its own place.
                for (const wxString& name : {next, first}) {
                    SCOPED_TRACE(
                        wxString::Format("%s: %s, %s, %s", product, first, next, name).utf8_string());
                    cover.drop(name);
                    EXPECT_EQ(nameOf(cover.photo()), name);
                    // At most a fifth of the area may be lost: of a stored rectangle of 100 by 80,
                    // which is 8000, at least 6400 must be left.
                    EXPECT_GE(areaOf(cover.photo().getRect()), 0.8 * areaOf(cover.photo().getStoredRect()));
                    EXPECT_FALSE(overlaps(roomOf(cover.photo()), cover.title().getRect()));
                    // Grown by 0.01, so that rounding at the edge doesn't count as sticking out.
                    EXPECT_TRUE(encloses(grown(cover.document.getPageRectRelative(0, true), 0.01),
                                         roomOf(cover.photo())));
                }
            }
            while (cover.history.CanUndo()) cover.history.Undo();
            // Undoing must bring back the whole page, not just the photo, in case a drop has also
            // changed something beside it.
            EXPECT_TRUE(cover.page().hasSameContent(before));
        }
    }
}

TEST_F(CalendarCover, LeavesRoomForALongerTitleAndStaysWholeUnderASticker) {
    for (const auto& [product, shape, design] : {std::tuple("Calendar::MonthPerPage", "Portrait", "Classic"),
                                                 {"Calendar::DesktopCalendar", "Square", "Classic Desk"}}) {
        SCOPED_TRACE(product);
        Cover cover = make(product, shape, design, "wide");
        cover.drop("upright");
        // The height is fitted after the text is set, so that it goes by the longer title.
        editText(cover.spread, 0, 1, [](OvPageObject& title, OvPageObject*) {
            title.setText("Summer with grandma and grandpa 2027");
            fitTextHeight(title);
            return true;
        });
        // Measured by the words as drawn, not by the title's rectangle as in the test above.
        EXPECT_FALSE(overlaps(roomOf(cover.photo()), findDrawnWords(cover.title())));
        OvPicture sticker = makePhoto("sticker", shrunk(roomOf(cover.photo()), roomOf(cover.photo()), 0.2));
        sticker.setEmbellishment(true);
        cover.add(0, sticker);
        cover.drop("wide");
        // Index 0 still has to be the photo, so the drop must replace the one under the sticker,
        // not the sticker, and leave the order of the two alone.
        EXPECT_EQ(nameOf(cover.photo()), "wide");
        EXPECT_GE(areaOf(cover.photo().getRect()), 0.8 * areaOf(cover.photo().getStoredRect()));
    }
}

TEST_F(CalendarCover, FillsTheRoomThatTheUserHasGivenTheLastPhoto) {
    const struct {
        const char* name;
        std::function<void(Cover&)> arrange;
    } cases[] = {
        {"all over the cover",
         [](Cover& cover) { giveRoom(cover.photo(), cover.document.getPageRectRelative(0, true)); }},
        {"no title", [](Cover& cover) { cover.page().deleteObject(1); }},
        {"another photo",
         [](Cover& cover) {
             cover.add(0, "a", {5, 200, 30, 20});
         }},
        {"clearly smaller",
         [](Cover& cover) {
             const OvRect room = roomOf(cover.photo());
             giveRoom(cover.photo(), shrunk(room, room, 0.7));
         }},
        {"locked", [](Cover& cover) { cover.photo().lockMove = true; }},
    };
    for (const auto& [name, arrange] : cases) {
        SCOPED_TRACE(name);
        Cover cover = make("Calendar::MonthPerPage", "Portrait", "Classic", "wide");
        arrange(cover);
        // Taken after arrange and before the drop, since some of the cases change the room
        // themselves.
        const OvRect room = roomOf(cover.photo());
        cover.drop("upright");
        EXPECT_EQ(nameOf(cover.photo()), "upright");
        EXPECT_TRUE(isNear(roomOf(cover.photo()), room));
    }
    // Nothing is arranged here: in this product the room stays even when the user hasn't touched
    // the cover.
    Cover diary = make("Diary", "Portrait", "Classic", "wide");
    const OvRect room = roomOf(diary.photo());
    diary.drop("upright");
    EXPECT_TRUE(isNear(roomOf(diary.photo()), room)) << "which has layouts";
}
