// Places know the photo that was there, and what the user had done with it.
#include <wx/filename.h>

#include "engine/commands/bookbackgroundscmd.h"
#include "engine/commands/canvascmdapplytemplate.h"
#include "engine/commands/canvascmddelete.h"
#include "engine/commands/canvascmdmovepageobjects.h"
#include "engine/commands/deletepagescmd.h"
#include "engine/commands/dropactions.h"
#include "engine/commands/edits.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/locks.h"
#include "engine/editing/missingcontent.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/spanned.h"
#include "engine/templates/layouts.h"
#include "engine/values/rects.h"
#include "support/photos.h"

using namespace Ov;

namespace {

// Every test starts with photo "a" alone on page 2, cropped, turned, tilted, drained of colour and
// with words below it. A copy is kept outside the book, so that it survives whatever the test does
// to the page and can be compared with what comes back.
class KeptPhotos : public testing::Test {
protected:
    KeptPhotos() {
        // Written anew for each test, as one of them renames a file.
        for (const char* name : {"a", "b", "upright"}) write(name);
        OvPicture photo = load("a");
        // The values differ from those of a freshly loaded photo, so that any that isn't kept is
        // noticed.
        photo.setSize({10, 20, 60, 30});
        photo.setRect({40, 50, 60, 30});
        photo.setQuarterRotation(90);
        photo.setFineRotation(4);
        photo.imageEffects.saturation = -128;
        photo.setText("Dawn");
        book.add(2, photo);
        before = photo.clone();
    }
    static wxString pathOf(const wxString& name) { return wxGetHomeDir() + "/kept/" + name + ".jpg"; }
    static void write(const wxString& name) {
        wxFileName(pathOf(name)).Mkdir(wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
        // Only "upright" is higher than wide; the others have the proportions 3 : 2.
        photos::save(pathOf(name), name == "upright" ? photos::makeJpeg({.width = 40, .height = 60})
                                                     : photos::makeJpeg({.width = 60, .height = 40}));
    }
    static OvPicture load(const wxString& name) { return {"file://" + pathOf(name), 120, false}; }
    void lose(const wxString& name) {
        // With false, the words are left to whatever photo takes the place; with true, only the
        // photo itself gets them back.
        replaceWithPlaceholders(book.document, {0, 6}, "file://" + pathOf(name), false);
    }
    /// As from the library onto the page's object.
    const OvPageObject& drop(const wxString& name, int onto = 0) {
        OvPage photos;
        photos.addObject(load(name));
        dropPhotos(book.spread, 2, photos, {50, 50}, onto);
        // The new photo has the index of the object it replaced. The reference is into the page,
        // so it is to be used before the next edit or Undo.
        return *book.spread.getObject(2, onto);
    }
    void expectAsBefore(const OvPageObject& object) const {
        // The cast to a reference throws if something other than a picture is there, which fails
        // the test.
        const auto& photo = dynamic_cast<const OvPicture&>(object);
        EXPECT_TRUE(isNear(photo.getRect(), before->getRect()));
        EXPECT_TRUE(isNear(photo.getLocalRect(), before->getLocalRect()));
        EXPECT_EQ(photo.getRotation(), before->getRotation());
        EXPECT_EQ(photo.imageEffects.saturation, -128);
        EXPECT_EQ(photo.getText(), "Dawn");
    }

    EditedBook book;
    std::unique_ptr<OvPageObject> before;
};

}  // namespace

TEST_F(KeptPhotos, ComeBackToTheirPlaceAsTheyWere) {
    lose("a");
    EXPECT_EQ(book.spread.getObject(2, 0)->getText(), "") << "nothing is printed below an empty place";
    const wxString project = wxGetHomeDir() + "/kept/Trip.qbk";
    // What the place knows about its photo has to survive in the project file as well, not just in
    // memory.
    book.document.saveAs(project);
    ASSERT_TRUE(book.document.load(project));
    // Now the name differs in its case only, and the photo still has to be recognised as the one
    // that was there.
    wxRenameFile(pathOf("a"), wxGetHomeDir() + "/kept/A.JPG");
    OvPage photos;
    photos.addObject(OvPicture("file://" + wxGetHomeDir() + "/kept/A.JPG", 120, false));
    dropPhotos(book.spread, 2, photos, {50, 50}, 0);
    expectAsBefore(*book.spread.getObject(2, 0));
    book.history.Undo();
    EXPECT_TRUE(book.spread.getObject(2, 0)->isPlaceholder());
    book.history.Redo();
    expectAsBefore(*book.spread.getObject(2, 0));
}

TEST_F(KeptPhotos, LeaveTheirWordsToTheOneThatIsPutInPlaceOfAMissingOne) {
    lose("a");
    const OvPageObject& other = drop("b");
    EXPECT_EQ(other.getText(), "Dawn");
    // Compared by their outer bounds, as the other photo takes the area of the lost one but
    // needn't take its turn. The effects belonged to the old picture and aren't handed on.
    EXPECT_TRUE(isNear(other.getRotatedBounds(), before->getRotatedBounds()));
    EXPECT_EQ(dynamic_cast<const OvPicture&>(other).imageEffects.saturation, 0);
}

TEST_F(KeptPhotos, TakeTheirWordsAlongWhenMissingOnesAreRemoved) {
    replaceWithPlaceholders(book.document, {0, 6}, "file://" + pathOf("a"), true);
    ASSERT_TRUE(book.spread.getObject(2, 0)->isPlaceholder());
    // Another photo gets no words here, yet after Undo the place must still know them for "a"
    // itself.
    EXPECT_EQ(drop("b").getText(), "");
    book.history.Undo();
    expectAsBefore(drop("a"));
}

TEST_F(KeptPhotos, StartAfreshWhenTheUserHasDeletedThem) {
    // Makes deleting leave an empty place instead of nothing. Unlike after lose(), the same file
    // then comes in like any new photo, without turn, effects or words.
    book.spread.getObject(2, 0)->neverDeletePlaceholder = true;
    submit<CanvasCmdDelete>(book.spread, false);
    ASSERT_TRUE(book.spread.getObject(2, 0)->isPlaceholder());
    const auto& photo = dynamic_cast<const OvPicture&>(drop("a"));
    EXPECT_EQ(photo.getQuarterRotation(), 0);
    EXPECT_EQ(photo.imageEffects.saturation, 0);
    EXPECT_EQ(photo.getText(), "");
}

TEST_F(KeptPhotos, FindTheirOwnPlacesWhateverTheirOrder) {
    for (const char* name : {"upright", "b"}) {
        // Each place gets its photo's name as words, so the words tell below which photo they
        // ended up.
        book.add(2, load(name)).setText(name);
        lose(name);
    }
    lose("a");
    OvPage photos;
    for (const char* name : {"b", "upright"}) photos.addObject(load(name));
    // No target is given and the order is the reverse of the places', so each photo has to be
    // matched with the place that it left. That of "a" must not be filled by either.
    addPhotos(book.spread, 2, photos);
    EXPECT_TRUE(book.spread.getObject(2, 0)->isPlaceholder()) << "it waits for another one";
    EXPECT_EQ(book.find(2, "b").getText(), "b");
    EXPECT_EQ(book.find(2, "upright").getText(), "upright");
}

TEST_F(KeptPhotos, LeaveTheirWordsOnceToAPhotoThatIsMovedThere) {
    for (const bool swaps : {true, false}) {
        for (const int page : {2, 3}) {
            book.document.getPage(2).flush();
            book.document.getPage(3).flush();
            book.add(2, *before);
            lose("a");
            book.add(page, load("b"));
            book.spread.setAltDrag(!swaps);
            auto command = std::make_unique<CanvasCmdMovePageObjects>(book.spread);
            // On page 2 the photo lies above the empty place and so has index 1; page 3 has been
            // emptied and it is the only object there.
            command->setSource(page, page == 2 ? 1 : 0);
            command->setDestination(2, 0);
            submitCommand(std::move(command));
            EXPECT_EQ(book.find(2, "b").getText(), "Dawn") << swaps << page;
            // Only a swap sends the empty place to where the photo came from. As the photo took
            // the words, that place must have none left for the next one.
            if (!swaps) continue;
            const auto& place = dynamic_cast<const PageObjects::PicturePlaceHolder&>(
                *book.spread.getObject(page, page == 2 ? 1 : 0));
            OvPicture next = load("upright");
            place.giveWordsTo(next);
            EXPECT_EQ(next.getText(), "") << page;
        }
    }
}

TEST_F(KeptPhotos, AreArrangedByTemplatesAsIfTheyWereThere) {
    book.add(2, load("b"));
    lose("a");
    for (const int places : {3, 2, 1}) {
        std::vector<OvRect> rects;
        for (int i = 0; i < places; ++i) rects.emplace_back(10 + 70 * i, 20, 60, 40);
        ASSERT_TRUE(submit<CanvasCmdApplyTemplate>(book.spread, 2, makeTemplate(rects), false));
        // The page has two photos to arrange, "b" and the lost "a", so a template with fewer
        // places may not drop one: 3, 2 and 1 places give 3, 2 and 2. The spare place of the first
        // template has to go with the second.
        EXPECT_EQ(book.document.getPage(2).countPlaceholders(), std::max(places, 2));
        // Ends only because there is at least one such place; the loop has no other limit.
        int index = 0;
        while (!book.spread.getObject(2, index)->placeholderFlag()) ++index;
        EXPECT_EQ(drop("a", index).getText(), "Dawn") << places;
        // Takes back the drop but not the template, so the next one is applied to the page as this
        // one arranged it, with "a" missing again.
        book.history.Undo();
    }
}

TEST_F(KeptPhotos, KeepTheirPagesWhenAllOthersGetABackground) {
    book.find(2, "a").setBackground(true);
    lose("a");
    // Page 3 gets the new background, while the empty place on page 2 counts as the background of
    // its page and isn't replaced.
    submit<BookBackgroundsCmd>(book.spread, OvPicture("pkg://Papers/new.jpg", {0, 0, 9, 6}, false));
    EXPECT_EQ(book.names(3), "new");
    const OvPageObject& photo = drop("a");
    EXPECT_EQ(nameOf(photo), "a");
    EXPECT_EQ(photo.getText(), "Dawn");
    EXPECT_TRUE(photo.isBackground());
}

TEST_F(KeptPhotos, OverTwoPagesHaveTheirPlaceOnOneThatIsParted) {
    book.document.spanObject(4, book.document.getPage(4).addObject(load("b")), true, false);
    lose("b");
    // Pages 4 and 5 become 3 and 4, which don't face each other. The place can't go over the
    // gutter any more and has to lie within page 3.
    submit<DeletePagesCmd>(book.spread, 1, 1);
    const OvRect place = book.spread.getObject(3, 0)->getRotatedBounds();
    EXPECT_TRUE(encloses(book.document.getPageRectRelative(3), place)) << place.toText();
    book.history.Undo();
    // This time they become 2 and 3, a spread again, so the photo has to come back over both
    // pages.
    submit<DeletePagesCmd>(book.spread, 1, 2);
    book.spread.showPage(2, true);
    drop("b");
    EXPECT_TRUE(isSpanned(*book.spread.getObject(2, 0))) << "its pages still face each other";
}

TEST_F(KeptPhotos, AreSavedWithEachCopyOfTheirPlace) {
    lose("a");
    // The copy is made of the empty place, not of the photo, and must bring the photo back just as
    // completely.
    book.add(2, *book.spread.getObject(2, 0));
    const wxString project = wxGetHomeDir() + "/kept/Copies.qbk";
    book.document.saveAs(project);
    ASSERT_TRUE(book.document.load(project));
    for (const int place : {0, 1}) expectAsBefore(drop("a", place));
}

TEST_F(KeptPhotos, StayOutOfTemplates) {
    lose("a");
    // Turning a book into a template also empties the places of missing photos of what they knew,
    // or the words would get into each book made from it.
    book.document.replaceUserPhotosWithPlaceholders();
    EXPECT_EQ(drop("a").getText(), "");
}

TEST_F(KeptPhotos, OverTwoPagesLeaveATemplateTwoPlacesThatTheNextOneTakesTogether) {
    OvDoc& document = book.document;
    OvPage photos;
    photos.addObject(load("b"));
    // From one page to the other of the spread: 5 - page turns 2 into 3 and 3 into 2.
    const auto drag = [&](int page, int from, int to, bool swaps) {
        book.spread.setAltDrag(!swaps);
        auto command = std::make_unique<CanvasCmdMovePageObjects>(book.spread);
        command->setSource(page, from);
        command->setDestination(5 - page, to);
        submitCommand(std::move(command));
    };
    const auto expectBelowAll = [&](const char* how) {
        for (const int side : {2, 3}) {
            EXPECT_EQ(nameOf(*book.spread.getObject(side, 0)), "b") << how << side;
            EXPECT_EQ(book.names(side), "b") << how << side;
        }
        EXPECT_TRUE(spansAreWhole(document)) << how;
        // Each call takes back one step, so it has to follow exactly one edit; the next case then
        // starts from the same pages.
        book.history.Undo();
    };
    for (const int page : {2, 3}) {
        for (const int side : {2, 3}) document.getPage(side).flush();
        addSpannedPhoto(document, 2, "wide");
        for (const int side : {2, 3}) document.getPage(side).addObject(makePhoto("small", {60, 80, 40, 30}));
        // Leaves two places on each page: half of the wide one at index 0 and the small one above
        // it at index 1.
        document.replaceUserPhotosWithPlaceholders();
        const OvPage left = document.getPage(2), right = document.getPage(3);
        addPhotos(book.spread, page, photos, 0);
        expectBelowAll("dropped on ");
        addPhotos(book.spread, page, photos);
        expectBelowAll("added to ");
        EXPECT_TRUE(document.getPage(2).hasSameContent(left) && document.getPage(3).hasSameContent(right));
        // Not taken back by expectBelowAll(), as this photo is what the drags below start from.
        addPhotos(book.spread, page, photos, 1);
        for (const bool swaps : {true, false}) {
            drag(page, 1, 0, swaps);
            expectBelowAll("dragged from ");
        }
        drag(page, 0, 1, true);  // from place to place nothing comes in
        EXPECT_EQ(document.getPage(2).getObjectCount() + document.getPage(3).getObjectCount(), 4);
    }
}

TEST_F(KeptPhotos, TakeBothPlacesOverTwoPagesAlsoWhereTheseAreLocked) {
    addSpannedPhoto(book.document, 4, "wide");
    book.document.replaceUserPhotosWithPlaceholders();
    book.spread.showPage(4, true);
    // The locks are set by what the spread shows, hence the turn to page 4 before. They must not
    // keep the photo from taking the second half of the place on page 5.
    setLocksInPage(book.spread, LockedKind::placeholders, true);
    OvPage photos;
    photos.addObject(load("b"));
    addPhotos(book.spread, 4, photos, 0);
    EXPECT_EQ(book.names(4) + "|" + book.names(5), "b|b");
    EXPECT_TRUE(spansAreWhole(book.document));
}
