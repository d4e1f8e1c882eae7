// The commands that put content of the packages on a page.
#include "engine/commands/canvascmdapplytemplate.h"
#include "engine/commands/edits.h"
#include "engine/commands/mediaitemaddcmd.h"
#include "engine/editing/arranging.h"
#include "engine/media/store.h"
#include "engine/settings/appsettings.h"
#include "engine/templates/layouts.h"
#include "engine/values/rects.h"

using namespace Ov;

namespace {

const OvRect place(20, 30, 150, 100);

DroppedItemList itemsOf(const std::vector<wxString>& references) {
    Media::Store::instance().rescanPackages();
    DroppedItemList items;
    for (const wxString& reference : references) items.add(Media::Store::instance().getItemByText(reference));
    return items;
}

TEST(ApplyTemplate, IsOneStepAndKeepsPhotosOverTwoPages) {
    EditedBook book;
    book.add(2, "a", {0, 0, 60, 40});
    book.addSpanned(2, "s");
    ASSERT_TRUE(
        submit<CanvasCmdApplyTemplate>(book.spread, 2, makeTemplate({place, {200, 150, 20, 20}}), true));
    EXPECT_FALSE(overlaps(book.find(2, "a").getRect(), book.find(2, "s").getRect())) << "both are seen";
    EXPECT_TRUE(spansAreWhole(book.document));
    book.history.Undo();
    EXPECT_TRUE(isNear(book.find(2, "a").getRect(), {0, 0, 60, 40}));

    book.document.lockApplyTemplateToPage = true;
    EXPECT_FALSE(submit<CanvasCmdApplyTemplate>(book.spread, 2, makeTemplate({place}), false));
}

TEST(ApplyTemplate, ALockGivenAfterwardsStaysWhenThisAndAnOlderStepAreTakenBack) {
    EditedBook book;
    book.add(2, "a", {0, 0, 60, 40});
    book.add(2, "b", {100, 0, 60, 40});
    ASSERT_TRUE(changePages(book.spread, turnSelection, 90, true));
    ASSERT_TRUE(
        submit<CanvasCmdApplyTemplate>(book.spread, 2, makeTemplate({place, {200, 150, 20, 20}}), false));
    book.find(2, "a").lockMove = true;
    for (int step = 0; step < 2; ++step) {
        book.history.Undo();
        EXPECT_TRUE(book.find(2, "a").lockMove) << step;
        EXPECT_FALSE(book.find(2, "b").lockMove) << step;
    }
}

TEST(ApplyTemplate, OnACoverItChangesItsOwnHalfOnly) {
    for (const int half : {-1, 0}) {
        EditedBook book(makeBook(2), half);
        book.document.getPage(0).addObject(makePhoto("back", {-200, 0, 60, 40}));
        book.document.getPage(0).addObject(makePhoto("front", {100, 0, 60, 40}));
        submit<CanvasCmdApplyTemplate>(book.spread, half, makeTemplate({place}), false);
        EXPECT_EQ(book.document.getPage(0).getObjectCount(), 2);
        EXPECT_TRUE(isNear(book.find(0, "back").getRect(),
                           half ? OvRect(-277, 30, 150, 100) : OvRect(-200, 0, 60, 40)));
        EXPECT_TRUE(isNear(book.find(0, "front").getRect(), half ? OvRect(100, 0, 60, 40) : place));
    }
}

TEST(ApplyTemplate, TheUsersWordsGoOnlyForTheTemplatesAndOnlyWhenThatWasAgreed) {
    const struct {
        bool templateHasText, agreed;
        wxString expected;
    } cases[] = {{false, true, "mine"}, {true, false, "mine"}, {true, true, "theirs"}};
    for (const auto& [templateHasText, agreed, expected] : cases) {
        EditedBook book;
        book.add(2, makeText("mine", place));
        Template::Doc layout = makeTemplate({place});
        if (templateHasText) layout.page.addObject(makeText("theirs", place));
        EXPECT_EQ(CanvasCmdApplyTemplate::needsTextQuestion(book.document, 2, layout), templateHasText);
        AppSettings::getInstance().setReplaceTextOnPageWithTemplateText(agreed);
        submit<CanvasCmdApplyTemplate>(book.spread, 2, layout, false);
        EXPECT_EQ(book.names(2), expected);
    }
}

TEST(MediaItemAdd, EmbellishmentsLieAroundThePointAndABackgroundBehindThem) {
    EditedBook book;
    const DroppedItemList items =
        itemsOf({"pkg://Embellishments/cake.png", "pkg://Embellishments/compass.png",
                 "pkg://Backgrounds/14_bkg-dots.jpg"});
    ASSERT_TRUE(submit<MediaItemAddCmd>(book.spread, 2, items, Point{100, 90}));
    EXPECT_EQ(book.names(2), "14_bkg-dotscakecompass");
    const OvRect second = book.find(2, "compass").getRect();
    EXPECT_NEAR(second.x + second.w / 2, 110, 0.01);
    EXPECT_NEAR(second.y + second.h / 2, 100, 0.01);
    EXPECT_TRUE(book.find(2, "cake").isEmbellishment());
    EXPECT_EQ(book.countSteps(), 1);

    book.history.Undo();
    book.document.lockAddEmbToPage = true;
    EXPECT_TRUE(submit<MediaItemAddCmd>(book.spread, 3, items, Point{}));
    EXPECT_EQ(book.names(2) + book.names(3), "14_bkg-dots");
    book.document.lockApplyBackgroundToPage = true;
    EXPECT_FALSE(submit<MediaItemAddCmd>(book.spread, 2, items, Point{}));
}

}  // namespace
