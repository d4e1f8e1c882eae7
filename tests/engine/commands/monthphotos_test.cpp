// The photo that a month of a calendar shows, and the next one in its place.
#include <wx/filename.h>

#include <functional>

#include "engine/commands/canvascmddelete.h"
#include "engine/commands/canvascmdmovepageobjects.h"
#include "engine/commands/dropactions.h"
#include "engine/commands/edits.h"
#include "engine/core/xmldocument.h"
#include "engine/editing/arranging.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/missingcontent.h"
#include "engine/editing/placing.h"
#include "engine/editing/selecting.h"
#include "engine/media/store.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/newproject/product.h"
#include "engine/settings/appsettings.h"
#include "engine/values/rects.h"
#include "support/photos.h"

using namespace Ov;

namespace {

// Walks the tree depth first, in document order, and looks below a match too. The node it is
// called with is not tested itself, only what lies under it.
void collectDesigns(const XmlNode& node, std::vector<XmlNode>& designs) {
    for (auto child = node.firstChild(); child; child = child->nextSibling()) {
        // Texts and comments between the elements are nodes as well, and have neither a product
        // name nor children of interest.
        if (child->type() != XmlNode::element) continue;
        if (child->getName() == "create-doc" && child->getAttribute("productName").StartsWith("Calendar::"))
            designs.push_back(*child);
        collectDesigns(*child, designs);
    }
}

// Each photo has a folder to itself, as a calendar is given folders, not files: "wide" lies in
// months/wide/wide.jpg, so handing over its folder adds just this one photo.
wxString folderOf(const wxString& name) {
    return wxGetHomeDir() + "/months/" + name;
}

wxString pathOf(const wxString& name) {
    return folderOf(name) + "/" + name + ".jpg";
}

/// A month as the start tab makes it, with this photo.
std::shared_ptr<OvDoc> makeCalendar(const XmlNode& design, const wxString& photo) {
    Script::Engine engine;
    // The variables have to be set before the product is created, since the engine that holds them
    // is all that create() gets besides the design. A single month is enough, as the tests look at
    // page 1 only.
    for (const auto& [name, value] : {std::pair{"startMonth", 5}, {"startYear", 2027}, {"months", 1}})
        engine.getVariables().setInt(name, value);
    const std::shared_ptr<OvDoc> calendar = StartTab::Product::create(engine, design);
    setWindowDocument(calendar);
    if (!photo.empty()) calendar->getDocType().addPhotosToDocument({folderOf(photo)}, 1, 1, 1);
    return calendar;
}

/// The lowest object, below the month and its days.
constexpr int photoIndex = 0;

// A calendar of one month whose changes go through the same drops and commands as those of a user,
// so that its history can take them back. The methods address objects of page 1 by their index.
class Month : public EditedBook {
public:
    Month(const XmlNode& design, const wxString& photo) : EditedBook(makeCalendar(design, photo), 1, false) {}

    // Looked up at each call, because a drop or a removal may put another object at this index. A
    // reference kept across one of them may no longer be valid.
    OvPageObject& photo() { return *document.getPage(1).getObject(photoIndex); }
    // The photos travel on a page of their own, in the order of the names. The first name is the
    // one that the tests expect in the month's place afterwards; further ones come to lie
    // elsewhere.
    void drop(const std::vector<wxString>& names) {
        OvPage photos;
        for (const wxString& name : names)
            photos.addObject(OvPicture("file://" + pathOf(name), document.getDocType().getPageFormat()));
        dropPhotos(spread, 1, photos, {50, 50}, photoIndex);
    }
    void removePhoto() {
        // Whatever an earlier step has left selected would be deleted along with the photo.
        spread.clearSelection();
        spread.selectIndex(1, photoIndex);
        submit<CanvasCmdDelete>(spread, false);
    }
    // Both numbers are indexes of objects on page 1. The spread has to know about the Alt key
    // before the command is made from it.
    void move(int source, int target, bool isAltDrag) {
        spread.setAltDrag(isAltDrag);
        auto command = std::make_unique<CanvasCmdMovePageObjects>(spread);
        command->setSource(1, source);
        command->setDestination(1, target);
        submitCommand(std::move(command));
    }
};

// Sets up what each test needs: the designs that the start script offers and four photos on disk.
// The package lists are reloaded before the script is fetched, since it comes from a package
// itself.
class MonthPhotos : public testing::Test {
protected:
    MonthPhotos() {
        registerPersistFactories();
        Media::Store::instance().reloadPackageLists(AppSettings::getInstance().getSoftwareCode());
        collectDesigns(
            *Media::Store::instance().getXmlItem("pkg://StartTab/start-script.xml")->getDocument()->root(),
            designs);
        // Two photos lie across, 4:3 and 16:9, and two stand upright. "coarse" has the 3:4 of
        // "upright" but only 480 pixels in its width instead of 1200, so a difference between
        // these two comes from the resolution and not from the shape.
        for (const auto& [name, width, height] : {std::tuple{"wide", 1600, 1200},
                                                  {"upright", 1200, 1600},
                                                  {"screen", 1600, 900},
                                                  {"coarse", 480, 640}}) {
            // Makes the folder of the file, with its parents. As this runs again for each test,
            // folders that exist already must not be an error, which the full mode sees to.
            wxFileName(pathOf(name)).Mkdir(wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
            photos::save(pathOf(name), photos::makeJpeg({.width = width, .height = height}));
        }
    }

    std::vector<XmlNode> designs;
};

}  // namespace

// Compares a place that has been filled again and again with calendars that were made with each
// photo from the start. Nothing of a former photo, such as its shape or its coarseness, may linger
// in the place.
TEST_F(MonthPhotos, TheNextOneLooksAsInANewCalendar) {
    // Without a fixed number, a script that was not found or read in part would let the loops
    // below pass with little or nothing tested.
    ASSERT_EQ(designs.size(), 40u);
    for (const XmlNode& design : designs) {
        SCOPED_TRACE((design.getAttribute("style") + " " + design.getAttribute("pageSize")).utf8_string());
        std::map<wxString, std::unique_ptr<OvPageObject>> expected;
        // Cloned, because the calendar that owns the object is gone at the end of the statement.
        for (const wxString name : {"wide", "upright", "screen", "coarse"})
            expected[name] = makeCalendar(design, name)->getPage(1).getObject(photoIndex)->clone();
        Month month(design, "upright");
        // A copy, not a reference, as the page itself changes with each drop.
        const OvPage before = month.document.getPage(1);
        // An empty name stands for removing the photo. The order lets a photo follow one of
        // another shape, a coarse one and an empty place, and the empty place is left once by
        // "screen" and once by "coarse".
        for (const wxString name :
             {"wide", "upright", "coarse", "screen", "", "upright", "coarse", "", "wide"}) {
            if (name.empty()) {
                month.removePhoto();
                continue;
            }
            month.drop({name});
            EXPECT_TRUE(isNear(month.photo().getRect(), expected[name]->getRect())) << name;
            // The first rectangle is what is seen of the photo, the stored one the whole photo.
            // Comparing both also finds a photo that has the right place but is cropped
            // differently.
            EXPECT_TRUE(isNear(month.photo().getStoredRect(), expected[name]->getStoredRect())) << name;
        }
        while (month.history.CanUndo()) month.history.Undo();
        // Seven drops and two removals have to be undone without a trace.
        EXPECT_TRUE(month.document.getPage(1).hasSameContent(before));
    }
}

// The counterpart to the test above: once the user has arranged something, the place keeps its
// room, and the next photo has to fit into it instead of taking the room that a new calendar would
// give it.
TEST_F(MonthPhotos, TheNextOneKeepsWhatTheUserHasArranged) {
    // Narrow enough to lie in the free strip at the left of an upright photo, while a wide photo
    // reaches under it. The same rectangle thus serves for things beside a photo and on it.
    const OvRect besideUpright{5, 8, 30, 10};
    // The calendar starts with the photo "first", is changed by "arrange" and then gets all of
    // "next" in one drop.
    struct Case {
        const char* name;
        const char* first;
        std::function<void(Month&)> arrange;
        std::vector<wxString> next;
    };
    const Case cases[] = {
        {"locked", "upright", [](Month& month) { month.photo().lockMove = true; }, {"wide"}},
        {"moved", "upright", [](Month& month) { month.photo().moveHorizontally(5); }, {"wide"}},
        {"tilted", "upright", [](Month& month) { month.photo().setFineRotation(5); }, {"wide"}},
        {"a text beside it",
         "upright",
         [&](Month& month) { month.add(1, makeText("May", besideUpright)); },
         {"wide"}},
        {"a text on it",
         "wide",
         [&](Month& month) { month.add(1, makeText("May", besideUpright)); },
         {"upright"}},
        {"a photo beside it", "upright", [&](Month& month) { month.add(1, "a", besideUpright); }, {"screen"}},
        {"others come, too", "upright", [](Month&) {}, {"wide", "upright"}},
        {"no style",
         "upright",
         [](Month& month) {
             // Taking the style from the grid leaves no design to tell where the photo would lie
             // in a new calendar. Other objects give null here and are passed over.
             for (OvPageObject& object : month.document.getPage(1).objects())
                 if (auto* grid = asExactly<PageObjects::CalendarGrid>(object)) grid->styleID = "";
         },
         {"wide"}},
        {"its own place, cropped by the user",
         "wide",
         [](Month& month) {
             // Takes 40 off the left and 40 off the right, hence 80 off the width, and then
             // empties the place. The same photo must come back in the cropped room although it
             // would be whole in a new calendar.
             const OvRect crop = month.photo().getLocalRect();
             month.photo().setSize({crop.x + 40, crop.y, crop.w - 80, crop.h});
             replaceWithPlaceholders(month.document, {1, 1}, "file://" + pathOf("wide"), true);
         },
         {"wide"}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        Month month(designs.front(), each.first);
        each.arrange(month);
        // Measured after the arranging and before the drop, so it is the user's room and not that
        // of the design.
        const OvRect room = roomOf(month.photo());
        month.drop(each.next);
        EXPECT_TRUE(isNear(roomOf(month.photo()), room));
        EXPECT_EQ(nameOf(month.photo()), each.next.front());
    }
}

// A size that was given by hand holds for all photos that follow directly. Once the place has been
// emptied, it holds only if it is larger than the design's own.
TEST_F(MonthPhotos, TheNextOnesAreAsLargeAsTheUserHasMadeTheFirst) {
    for (const XmlNode& design : designs) {
        SCOPED_TRACE((design.getAttribute("style") + " " + design.getAttribute("pageSize")).utf8_string());
        for (const double share : {0.75, 1.03}) {
            for (const FrameType& frame : {FrameType(), FrameType("pkg://StandardFrames1/Polaroid")}) {
                Month month(design, "upright");
                // The frame comes first, as the room is measured and changed with the frame around
                // the photo.
                dropFrame(month.spread, 1, photoIndex, frame);
                const OvRect before = roomOf(month.photo());
                // Three quarters of the room in one round, slightly more than all of it in the
                // other.
                giveRoom(month.photo(), shrunk(before, before, share));
                const OvRect room = roomOf(month.photo());
                for (const wxString name : {"wide", "upright", "screen"}) {
                    month.drop({name});
                    EXPECT_TRUE(isNear(roomOf(month.photo()), room)) << name << share << frame.path;
                }
                month.removePhoto();
                month.drop({"wide"});
                // Equal in both directions: at 1.03 the room must be kept, at 0.75 it must not. An
                // empty place that is too small may be the trace of a photo with few pixels, but
                // none of those makes it larger.
                EXPECT_EQ(isNear(roomOf(month.photo()), room), share > 1)
                    << "a coarse photo may have left it";
            }
        }
    }
}

TEST_F(MonthPhotos, TheNextOneIsWholeInItsFrameToo) {
    for (const FrameType& frame :
         {FrameType(OvColour(9, 9, 9), 2), FrameType("pkg://StandardFrames1/Polaroid")}) {
        Month month(designs.front(), "wide");
        dropFrame(month.spread, 1, photoIndex, frame);
        // The room that the frame gives to a wide photo. After an upright one has been there,
        // another wide one must get exactly this again.
        const OvRect framed = roomOf(month.photo());
        month.drop({"upright"});
        EXPECT_TRUE(month.photo().hasFrame());
        EXPECT_LT(month.photo().getRect().w, month.photo().getRect().h);
        month.drop({"wide"});
        EXPECT_TRUE(isNear(roomOf(month.photo()), framed));
    }
}

// The design is written out here instead of taken from the start script, with the grid and the
// photo's place given as rectangles.
TEST_F(MonthPhotos, TheNextOneIsWholeInCalendarsOfEarlierVersions) {
    XmlDocument element;
    element.parse(
        "<create-doc productName='Calendar::MonthPerPage' pageFormat='Portrait' pageSize='a4' "
        "exportSize='Standard' style='Classic' gridRect='0,135,190,142' placeHolderList='0,5,190,125'/>");
    Month month(*element.root(), "upright");
    // Saved and loaded again, so that the drop meets a calendar as it comes from a file and not
    // one that still has what its making left in memory.
    const wxString project = folderOf("wide") + "/Year.qbk";
    month.document.saveAs(project);
    ASSERT_TRUE(month.document.load(project));
    month.drop({"wide"});
    const OvRect room = roomOf(month.photo());
    EXPECT_GT(room.w, room.h);
    // The grid starts at 135, so a photo of the full width of 190 has to end there at the latest.
    EXPECT_TRUE(encloses({0, 0, 190, 135}, room)) << "above the month";
}

TEST_F(MonthPhotos, OneThatIsMovedIntoTheEmptyPlaceIsWhole) {
    for (const bool isAltDrag : {false, true}) {
        Month month(designs.front(), "upright");
        month.removePhoto();
        // Counted with the empty place. One photo is added and then takes that place, so the
        // number must be the same in the end; one more would mean that the place is still there.
        const int objects = month.document.getPage(1).getObjectCount();
        const OvPageObject& wide =
            month.add(1, OvPicture("file://" + pathOf("wide"), month.document.getDocType().getPageFormat()));
        // The index is looked up just before the move, as adding the photo decides where it lies
        // among the objects.
        month.move(indexOf(month.document.getPage(1), &wide), photoIndex, isAltDrag);
        EXPECT_GT(month.photo().getRect().w, month.photo().getRect().h) << isAltDrag;
        EXPECT_EQ(month.document.getPage(1).getObjectCount(), objects) << "no empty place lies on it";
    }
}

TEST_F(MonthPhotos, ThoseOfDaysLeaveTheirPlacesToOthers) {
    // The indexes of the days' places, whether filled or empty, from the lowest to the highest.
    const auto placesOfDays = [](const OvPage& page) {
        std::vector<int> indexes;
        for (int i = 0; i < page.getObjectCount(); ++i)
            if (page.getObject(i)->getObjectType() == ObjectType::smallPhoto) indexes.push_back(i);
        return indexes;
    };
    for (const bool isAltDrag : {false, true}) {
        Month month(designs.front(), "upright");
        // A reference to the page in the document, so that the checks below see each move and each
        // undoing.
        const OvPage& page = month.document.getPage(1);
        const std::vector<int> days = placesOfDays(page);
        const OvRect place = roomOf(*page.getObject(days[3]));
        month.removePhoto();
        // An empty day, a day that has a photo, and the empty place of the month.
        for (const int target : {days[9], days[14], photoIndex}) {
            SCOPED_TRACE(target);
            for (const auto& [index, name] : {std::pair(days[3], "wide"), {days[14], "screen"}}) {
                replaceWithObject(
                    month.spread, 1, index,
                    OvPicture("file://" + pathOf(name), month.document.getDocType().getPageFormat()));
            }
            const OvPage before = page;
            month.move(days[3], target, isAltDrag);
            EXPECT_EQ(nameOf(*page.getObject(target)), "wide");
            // Two days exchange their photos. If the target was empty, an empty place stays
            // behind, and an empty place has no name.
            EXPECT_EQ(nameOf(*page.getObject(days[3])), target == days[14] ? "screen" : "");
            EXPECT_EQ(placesOfDays(page), days);
            EXPECT_TRUE(isNear(roomOf(*page.getObject(days[3])), place));
            if (target == photoIndex) {
                EXPECT_GT(month.photo().getRect().w, month.photo().getRect().h) << "whole";
            }
            // Puts both photos back for the next target. One step has to be enough, even where two
            // photos have changed places.
            month.history.Undo();
            EXPECT_TRUE(page.hasSameContent(before));
        }
    }
}

// Neither a quarter turn by the user nor a file that cannot be found may shape the place for the
// photo that follows.
TEST_F(MonthPhotos, TheNextOneIsWholeAfterOneThatWasTurnedOrIsAway) {
    for (const XmlNode& design : designs) {
        SCOPED_TRACE((design.getAttribute("style") + " " + design.getAttribute("pageSize")).utf8_string());
        const OvRect expected = roomOf(*makeCalendar(design, "upright")->getPage(1).getObject(photoIndex));
        for (const wxString first : {"wide", "upright"}) {
            for (const bool isDeleted : {false, true}) {
                Month month(design, first);
                month.spread.clearSelection();
                month.spread.selectIndex(1, photoIndex);
                // The turned photo has its width and height exchanged, which a place that took
                // over its room would pass on.
                changePages(month.spread, turnSelection, 90, true);
                if (isDeleted) month.removePhoto();
                month.drop({"upright"});
                EXPECT_TRUE(isNear(roomOf(month.photo()), expected)) << first << isDeleted;
            }
        }
        Month month(design, "coarse");
        const wxString project = folderOf("wide") + "/Year.qbk";
        month.document.saveAs(project);
        // Renamed between saving and loading, so the calendar opens with a photo whose file is not
        // there.
        wxRenameFile(pathOf("coarse"), pathOf("coarse") + "x");
        ASSERT_TRUE(month.document.load(project));
        month.drop({"upright"});
        EXPECT_TRUE(isNear(roomOf(month.photo()), expected)) << "away";
        // The photos are written once for the whole test, and the next design needs this one
        // again.
        wxRenameFile(pathOf("coarse") + "x", pathOf("coarse"));
    }
}

// Locating a missing photo and dropping another one on it have to lead to the same result, in each
// kind of frame.
TEST_F(MonthPhotos, OneThatReplacesAMissingOneLiesAsIfItHadBeenDroppedThere) {
    const auto relink = [](Month& month) {
        relinkPhoto(month.document, "file://" + pathOf("upright"), "file://" + pathOf("wide"));
    };
    for (const FrameType& frame :
         {FrameType(), FrameType(OvColour(9, 9, 9), 2), FrameType("pkg://StandardFrames1/Polaroid")}) {
        // Each way starts from a calendar of its own. The photo is cloned because that calendar
        // ends with the call.
        const auto replaceBy = [&](const std::function<void(Month&)>& how) {
            Month month(designs.front(), "upright");
            dropFrame(month.spread, 1, photoIndex, frame);
            how(month);
            return month.photo().clone();
        };
        const auto dropped = replaceBy([](Month&month) { month.drop({"wide"}); }),
                   located = replaceBy(relink);
        EXPECT_TRUE(isNear(located->getRect(), dropped->getRect()));
        EXPECT_TRUE(isNear(located->getStoredRect(), dropped->getStoredRect()));
        EXPECT_EQ(located->getFrameType(), frame);
    }

    // The month shows "screen" here, so that the relinking of "upright" concerns only the photo of
    // the day.
    Month month(designs.front(), "screen");
    const OvPage& page = month.document.getPage(1);
    int day = 0;
    while (page.getObject(day)->getObjectType() != ObjectType::smallPhoto) ++day;
    const OvRect cell = roomOf(*page.getObject(day));
    replaceWithObject(month.spread, 1, day, OvPicture("file://" + pathOf("upright"), 90, false));
    relink(month);
    EXPECT_EQ(nameOf(*page.getObject(day)), "wide");
    // A day's photo is fitted to its cell, unlike that of the month, which takes a room by its own
    // shape.
    EXPECT_TRUE(isNear(roomOf(*page.getObject(day)), cell));
}
