/*
 * Tests what a book takes off its pages by itself: objects that lie beside the page before saving,
 * and content of absent packages or fonts on opening. Each test fills a small test book, runs one
 * of the book's repairs and compares the names left on the pages, the modified flag or the
 * notices. A repair is often run twice, as the second run must find nothing more to do.
 */
#include <gtest/gtest.h>
#include <wx/app.h>

#include "engine/model/document/currentdocument.h"
#include "engine/model/document/lostobjects.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/testbook.h"
#include "engine/platform/guithread.h"

namespace {

TEST(Repair, TakesOffWhatLiesBesideThePage) {
    auto book = makeBook(4);
    book->getPage(2).addObject(makePhoto("beside ", {400, 50, 50, 50}));
    // Reaches from 270 to 320, over the page's right side, and stays because a part of it still
    // shows.
    book->getPage(2).addObject(makePhoto("across ", {270, 50, 50, 50}));
    book->getPage(2).addObject(makePhoto("on ", {50, 50, 50, 50}));
    EXPECT_TRUE(book->repairBeforeSave());
    EXPECT_EQ(namesOn(book->getPage(2)), "across on ");
    EXPECT_FALSE(book->repairBeforeSave());
}

TEST(Repair, KeepsWhatLiesInTheMarginsUpToThePagesEdge) {
    auto book = makeBook(4);
    // Positions count from the margins, so negative ones can still be on the page, whose left edge
    // is at -10.
    book->getPage(2).addObject(makePhoto("upper left ", {-9.5, -9.5, 5, 5}));
    book->getPage(2).addObject(makePhoto("lower right ", {276.5, 194.5, 5, 5}));
    EXPECT_FALSE(book->repairBeforeSave());
    EXPECT_EQ(namesOn(book->getPage(2)), "upper left lower right ");
}

TEST(Repair, KeepsATextWhoseBoxAloneReachesOntoThePage) {
    auto book = makeBook(4);
    const Ov::WorkingDocument working(*book);
    OvText text;
    text.setText("Hi");
    text.setRect({-100, 50, 120, 10});
    // The box ends at 20, on the page, but the short text at its left end must be wholly outside
    // for this test to mean anything.
    ASSERT_LT(text.getBoundsAt({}).x + text.getBoundsAt({}).w, -10) << "its words are off the page";
    book->getPage(2).addObject(text);
    // This box ends at -20, so not even the box touches the page. Both texts read the same, and a
    // single "Hi" below shows that one is gone.
    text.setRect({-140, 50, 120, 10});
    book->getPage(2).addObject(text);
    EXPECT_TRUE(book->repairBeforeSave());
    EXPECT_EQ(namesOn(book->getPage(2)), "Hi");
    EXPECT_TRUE(book->getPage(2).getObject(0)->isCloseToPageEdge(*book, book->getMarginOrigin(2), 2, 1))
        << "its words will be missing in print";
}

TEST(Repair, TellsWhatItWillTakeAway) {
    auto book = makeBook(4);
    const Ov::WorkingDocument working(*book);
    book->getPage(2).addObject(makePhoto("beside", {400, 50, 50, 50}));
    book->getPage(3).addObject(makePhoto("on", {50, 50, 50, 50}));
    addSpannedPhoto(*book, 2, "wide");
    // Object 1 is the spanned photo's half, as each page already holds one photo.
    for (const int page : {2, 3}) book->getPage(page).getObject(1)->moveHorizontally(-150);
    // The wide photo is not listed although its half on page 3 has left the page, since page 2
    // still shows the photo.
    EXPECT_EQ(Ov::findLostObjects(*book), std::vector<wxString>{"Page 2: beside.jpg"});
    book->repairBeforeSave();
    EXPECT_TRUE(Ov::findLostObjects(*book).empty());
}

TEST(Repair, PhotoMovedToOnePageStaysThere) {
    for (const double shift : {-150, 150}) {
        auto book = makeBook(4);
        addSpannedPhoto(*book, 2, "a");
        // Both halves move alike: -150 leaves the photo on page 2 alone, 150 on page 3 alone.
        for (const int page : {2, 3}) book->getPage(page).getObject(0)->moveHorizontally(shift);
        EXPECT_TRUE(book->repairBeforeSave());
        EXPECT_EQ(namesOn(book->getPage(2)) + "|" + namesOn(book->getPage(3)), shift < 0 ? "a|" : "|a");
        // The half that stays must become an ordinary photo and no longer count as part of a span.
        EXPECT_FALSE(book->anyPageHasSpanFrom(1));
    }
}

TEST(Repair, DeletesNothingWhenThePageHasNoSize) {
    auto book = makeBook(4);
    book->getPage(2).addObject(makePhoto("a", {50, 50, 50, 50}));
    class Sizeless : public TestBook {
    public:
        // Lets a copy made through clone keep the empty page rectangle.
        std::unique_ptr<Base> clone() const override { return std::make_unique<Sizeless>(*this); }
        OvRect getFullPageRect(int) const override { return {}; }
    };
    book->setDocType(Sizeless());
    // Against an empty rectangle everything would seem to lie beside the page, so the repair has
    // to leave the objects alone.
    EXPECT_FALSE(book->repairBeforeSave());
    EXPECT_EQ(book->countObjects(), 1);
}

TEST(Repair, OnlySetsTheModifiedFlag) {
    auto book = makeBook(4);
    book->setModified(true);
    book->repairAndFlag();
    EXPECT_TRUE(book->isModified());
    book->setModified(false);
    // Nothing needs repair here, so the flag stays as it was, whether set or not; only the lost
    // photo below turns it on.
    book->repairAndFlag();
    EXPECT_FALSE(book->isModified());
    book->getPage(2).addObject(makePhoto("beside", {400, 50, 50, 50}));
    book->repairAndFlag();
    EXPECT_TRUE(book->isModified());
}

// Collects the notices shown during a test. The presenter holds a pointer to this object, so the
// destructor has to take it back.
class Notices {
public:
    Notices() {
        wxTheApp->ProcessPendingEvents();  // what an earlier test has left waiting is not for this one
        Ov::setNoticePresenter(
            [this](const wxString& text, const wxString&, Ov::NoticeKind) { told.push_back(text); });
    }
    ~Notices() { Ov::setNoticePresenter(nullptr); }
    std::vector<wxString> told;
};

OvPicture fromPackage(const char* package, const OvRect& rect) {
    OvPicture picture(wxString("pkg://") + package + "/picture.png", rect, false);
    picture.setRect(rect);
    return picture;
}

TEST(OpenChecks, OnlyContentOfPackagesIsRemovedAndToldOf) {
    const Notices notices;
    auto book = makeBook(4);
    for (const int page : {0, 2}) {
        book->getPage(page).addObject(fromPackage("Gone", {10, 10, 20, 20}));
        book->getPage(page).addObject(fromPackage("Coming", {10, 10, 20, 20}));
        book->getPage(page).addObject(makePhoto("unplugged", {10, 10, 20, 20}));
    }
    addSpannedPhoto(*book, 2, "s");
    // The list names packages whose content is to stay though they are absent; of the two pictures
    // on each page only the one from "Gone" is taken off.
    book->removeMissingPackageItems({"Coming"});
    // Notices arrive through pending events, so these have to run before told is read.
    wxTheApp->ProcessPendingEvents();
    EXPECT_EQ(namesOn(book->getPage(0)), "pictureunplugged");
    EXPECT_EQ(namesOn(book->getPage(2)),
              "pictureunplugged"
              "s");
    // One notice covers both pages, and page 0 is called Cover in it.
    ASSERT_EQ(notices.told.size(), 1u);
    EXPECT_TRUE(notices.told[0].Contains("on pages Cover, 2 have been removed"));
    EXPECT_TRUE(book->isModified());
    EXPECT_FALSE(book->repairSpans());

    book->setModified(false);
    // With nothing left to remove, the second run must neither mark the book as modified nor tell
    // of anything again.
    book->removeMissingPackageItems({"Coming"});
    wxTheApp->ProcessPendingEvents();
    EXPECT_FALSE(book->isModified());
    EXPECT_EQ(notices.told.size(), 1u);
}

TEST(OpenChecks, MissingFontsGiveWayToTheDefault) {
    auto book = makeBook(1);
    book->replaceMissingFonts();
    // The book's own fonts are all found, so the change seen below comes from the made-up face
    // alone.
    EXPECT_FALSE(book->isModified());
    book->getStyleSheet().getStyle("title").face = "No Such Face";
    book->replaceMissingFonts();
    EXPECT_TRUE(book->isModified());
    EXPECT_NE(book->getStyleSheet().find("title")->face, "No Such Face");
}

}  // namespace
