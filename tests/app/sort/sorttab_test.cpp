/*
 * Tests the tab where a book is sorted as a list of photos and page breaks. The list is a working
 * copy: list() describes what the panel shows, pagesOf what the document holds, and the two may
 * differ until the tab is left or the book is saved. Leaving brings up the wizard for the pages
 * that need a layout, so a test prepares the answers to dialogs before the action that opens them.
 * In the descriptions "|" parts the pages, "*" marks a page that waits for its layout, "_" is an
 * empty page and a capital letter a background.
 */
#include <wx/filename.h>
#include <wx/radiobox.h>

#include "app/controller/autosavefiles.h"
#include "app/library/library.h"
#include "app/library/librarypanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/sort/repaginatedialog.h"
#include "app/sort/sortwizard.h"
#include "app/sort/sortwizardstatus.h"
#include "app/widgets/bitmaptogglebutton.h"
#include "engine/commands/bookbackgroundscmd.h"
#include "engine/commands/edits.h"
#include "engine/core/files.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/editing/arranging.h"
#include "engine/model/objects/spinetext.h"
#include "engine/platform/guithread.h"
#include "sortwindow.h"

using namespace Ov;

namespace {

class SortTab : public SortWindow {
protected:
    SortTab() {
        // Notices are collected here instead of being shown. The presenter holds this fixture, so
        // the destructor has to take it out again.
        setNoticePresenter([this](const wxString& text, const wxString&, NoticeKind) { notices += text; });
        // Books without a name share this path, and tests wait for the file to appear; one left
        // from before would end that wait at once.
        removeFileIfThere(findAutoSave(""));
    }
    ~SortTab() override { setNoticePresenter({}); }

    static std::string pagesOf(const OvDoc& document) { return describe(SortDoc::convertFrom(document)); }
    void switchWizardOff() const { find<BitmapToggleButton>(panel())->setValue(false); }
    void leave() const { choose(*m_frame, CommandId::layoutTab); }

    wxString notices;
};

TEST_F(SortTab, AVisitChangesNothingAndTheSelectionComesBack) {
    openBook("a|1bc|d");
    const OvDoc before(book());
    m_frame->goToPage(2);
    m_frame->getSpread().selectIndex(2, 0);
    choose(*m_frame, CommandId::sortTab);
    // The list counts its items from 0 through all pages, while the objects of a page run against
    // the letters: c is object 0 of page 2 but item 3. Item 4 is d, the sole object of page 3.
    EXPECT_EQ(view().getSelection(), SortDoc::Positions{3});
    EXPECT_FALSE(m_frame->getSpread().hasSelection());

    view().setSelection({4});
    leave();
    EXPECT_EQ(m_frame->getCurrentPageIndex(), 3);
    EXPECT_TRUE(m_frame->getSpread().getSelection(3).contains(0));
    EXPECT_TRUE(book().getPage(2).hasSameContent(before.getPage(2)));
    EXPECT_FALSE(book().isModified());
}

TEST_F(SortTab, TheWizardLeavesAPageAloneThatHasBeenArrangedByHand) {
    openBook("ab|c");
    book().getPage(1).setNeedsLayout(true);  // as a save on this tab leaves new photos
    m_frame->goToPage(1);
    m_frame->getSpread().selectIndex(1, 0);
    // Turning the photo by hand has to withdraw the mark set above. Otherwise leaving the tab
    // would lay the page out anew and the comparison at the end would fail.
    changePages(m_frame->getSpread(), turnSelection, 10.0, true);
    const OvPage arranged = book().getPage(1);
    choose(*m_frame, CommandId::sortTab);
    leave();
    EXPECT_TRUE(book().getPage(1).hasSameContent(arranged));
}

TEST_F(SortTab, TheWizardLaysOutTheChangedPages) {
    openSorted("ab|cde");
    // Item 4 is e, so page 2 alone is changed. Page 1 keeps its two photos in the same box, just
    // as the test book made them, which shows that the wizard passed it by.
    view().setSelection({4});
    choose(*m_frame, wxID_CLEAR);
    dialogs.use([](wxDialog& wizard) {
        ::press(wizard, wxID_FORWARD);
        EXPECT_TRUE(pick(wizard, "Grid"));
        ::press(wizard, wxID_FORWARD);
        ::press(wizard, wxID_FORWARD);
    });
    leave();
    ASSERT_EQ(m_frame->getActiveTab(), MainTab::layout);
    EXPECT_EQ(pagesOf(book()), "ab|cd");
    EXPECT_EQ(book().getPage(1).getObject(0)->getRect(), book().getPage(1).getObject(1)->getRect());
    // Object 0 is d, the later letter, so it has to stand to the right of c.
    EXPECT_GT(book().getPage(2).getObject(0)->getRect().x, book().getPage(2).getObject(1)->getRect().x + 100);
    EXPECT_EQ(countSteps(), 0);
}

TEST_F(SortTab, TheWizardAsksOnlyWhatItsAnswersNeed) {
    openBook("a");
    const auto answer = [&](bool allMedium, std::vector<wxString> choices) {
        dialogs.use([choices](wxDialog& wizard) {
            for (const wxString& choice : choices) {
                // A question too few is noticed here, as the wizard is no longer modal. A question
                // too many is cancelled below, and then value() throws because run gives no
                // options.
                EXPECT_TRUE(wizard.IsModal() && pick(wizard, choice)) << choice;
                ::press(wizard, wxID_FORWARD);
            }
            if (!wizard.IsShown()) return;
            wizard.EndModal(wxID_CANCEL);
        });
        return SortWizard(m_frame, wxID_ANY).run(allMedium).value();
    };
    EXPECT_TRUE(answer(true, {"Proceed"}).none);
    EXPECT_TRUE(answer(true, {"Create layouts for all", "Templates"}).allPages);
    const LayoutOptions byLot =
        answer(true, {"Create layouts for changed", "ACE", "Set photo", "Don't reduce"});
    EXPECT_EQ(std::tuple(byLot.kind, byLot.randomize, byLot.resizeLowRes),
              std::tuple(LayoutOptions::Kind::ace, true, false));
    // Without allMedium the question about photo sizes is left out, so three answers are enough
    // where the case before needed four.
    const LayoutOptions sized = answer(false, {"Create layouts for changed", "ACE", "Reduce"});
    EXPECT_EQ(std::tuple(sized.allPages, sized.randomize, sized.resizeLowRes),
              std::tuple(false, false, true));
}

TEST_F(SortTab, CancelInCreatingLayoutsReachesTheWorkerAndTheDialogWaitsForIt) {
    openBook("a");
    SortWizardStatus status(m_frame, 2);
    dialogs.use([](wxDialog& dialog) {
        ::press(dialog, wxID_CANCEL);
        EXPECT_TRUE(dialog.IsShown());
    });
    // The work ends only once it sees the cancellation, so the test would hang if the button
    // didn't reach it. The handler above checks that the dialog is still there after the press.
    status.runWork([&progress = static_cast<LayoutProgress&>(status)] {
        progress.pageDone();
        progress.reportProgress(20);
        while (!progress.isCancelled()) wxMilliSleep(1);
    });
    EXPECT_FALSE(status.IsShown());
}

TEST_F(SortTab, ACancelledWizardOrTooManyPagesLeaveListAndHistory) {
    TestBook thin;
    thin.maximum = 2;
    openSorted("ab|cd", thin);
    // This click puts a page break before b and makes three pages, one more than the product
    // allows. Both leaving and saving have to refuse that, and the refused save may not write a
    // file.
    click(1, 15, 5);
    leave();
    EXPECT_TRUE(notices.Contains("page limit is 2"));
    const wxString path = wxGetHomeDir() + "/thick.qbk";
    book().setFilePath(path);
    choose(*m_frame, wxID_SAVE);
    EXPECT_EQ(notices.Replace("page limit is 2", ""), 2u);
    EXPECT_FALSE(wxFileExists(path));
    // A click to the left of an item removes it. d goes before c, as removing c first would change
    // the number of d.
    click(3, -10, 15);
    click(2, -10, 15);
    dialogs.answer(wxID_CANCEL);
    choose(*m_frame, CommandId::exportTab);

    EXPECT_EQ(m_frame->getActiveTab(), MainTab::sort);
    EXPECT_EQ(list(), "a*|b*|");
    // One break and two removals make the three steps; neither the refusals nor the cancelled
    // wizard add or drop one.
    EXPECT_EQ(countSteps(), 3);
    EXPECT_EQ(pagesOf(book()), "ab|cd");
}

TEST_F(SortTab, AMissingThemeIsToldOnceAndTheWizardAsks) {
    openSorted("ab");
    book().setThemeId("Gone");
    click(0, -10, 15);
    // Cancelling keeps the tab open, so the second leave goes through the same check again and
    // must not repeat the notice.
    for (int i = 0; i < 2; ++i) {
        dialogs.answer(wxID_CANCEL);
        leave();
    }
    EXPECT_EQ(notices.Replace("Gone", ""), 1u);
}

TEST_F(SortTab, AddAllAddsWhatIsMissingAndMarksItAsUsed) {
    openSorted("a|_");
    for (char name : std::string("bcdex")) photoNamed(name);
    m_frame->getLibrary()->setSortOrder(ThumbList::byName);
    m_frame->getLibraryPanel()->setFolder(folder());  // at once: it waits for the list of photos
    // The second turn finds nothing missing and may add neither photos nor a step. Sorted by name,
    // b to e fill the empty page and x goes to a new one.
    for (int i = 0; i < 2; ++i) {
        dialogs.answer(wxID_OK);
        choose(*m_frame, LibraryPanel::addAll, wxEVT_BUTTON);
    }
    EXPECT_EQ(list(), "a|bcde*|x*");
    EXPECT_EQ(countSteps(), 1);
    EXPECT_EQ(panel().countPages(), 3);
    EXPECT_TRUE(m_frame->isPhotoUsed(folder() + "/x.jpg"));
    // False means that the photo's time was already taken when it was added. The check works on a
    // copy because the call may change the picture.
    EXPECT_FALSE(OvPicture(*view().getList().getItem(1).getPicture()).updateTimestamp());
    choose(*m_frame, wxID_UNDO);
    EXPECT_FALSE(m_frame->isPhotoUsed(folder() + "/x.jpg"));
}

TEST_F(SortTab, AddAllFillsTheEmptyPagesAtTheEndAndUndoEmptiesThem) {
    openSorted("a|_|_|_");
    for (char name : std::string("bc")) photoNamed(name);
    m_frame->getLibrary()->setSortOrder(ThumbList::byName);
    m_frame->getLibraryPanel()->setFolder(folder());
    dialogs.answer(wxID_OK);
    choose(*m_frame, LibraryPanel::addAll, wxEVT_BUTTON);
    // Each photo gets an empty page of its own, so of three one is left. It has to stay, after
    // redo too.
    EXPECT_EQ(list(), "a|b*|c*|_");
    choose(*m_frame, wxID_UNDO);
    EXPECT_EQ(list(), "a|_|_|_");
    choose(*m_frame, wxID_REDO);
    EXPECT_EQ(list(), "a|b*|c*|_");
}

TEST_F(SortTab, AVisitWithoutAChangeLeavesWhatCanBeTakenBack) {
    openBook("ab|c");
    m_frame->goToPage(1);
    m_frame->getSpread().selectIndex(1, 0);
    choose(*m_frame, CommandId::setAsBackground);
    ASSERT_EQ(countSteps(), 1);
    choose(*m_frame, CommandId::sortTab);
    choose(*m_frame, CommandId::layoutTab);
    // As nothing was changed in the list, the step from before the visit must still be there and
    // work.
    ASSERT_EQ(countSteps(), 1);
    EXPECT_TRUE(book().getPage(1).hasBackground());
    choose(*m_frame, wxID_UNDO);
    EXPECT_FALSE(book().getPage(1).hasBackground());
}

TEST_F(SortTab, TheToolBarAsksWhetherAllOrTheSelectedAreMeant) {
    openSorted("ab|#c");
    view().setSelection({0});
    EXPECT_FALSE(isEnabled(*m_frame, CommandId::rotateLeftFinely));
    // OK without a choice takes what the dialog offers first, the selection: a is turned to 270
    // degrees and the page of c gets no star. The second choice further down means all items.
    dialogs.answer(wxID_OK);
    choose(*m_frame, CommandId::rotateLeft);
    EXPECT_EQ(view().getList().getItem(0).getPicture()->getRotation(), 270);
    EXPECT_EQ(list(), "ab*|#c");

    dialogs.use([](wxDialog& dialog) {
        find<wxRadioBox>(dialog)->SetSelection(1);
        ::press(dialog, wxID_OK);
    });
    ::press(panel(), SortPanel::deleteItems);
    EXPECT_EQ(list(), "_*|#*");
}

TEST_F(SortTab, TheMenusWorkOnTheListAndLeaveTheHiddenPagesAlone) {
    using namespace CommandId;
    openBook("ab|c");
    m_frame->goToPage(1);
    m_frame->getSpread().selectIndex(1, 0);
    choose(*m_frame, sortTab);
    // These commands need a page with its layout. Although a photo is selected, they have to be
    // off while the list is shown.
    for (const int command :
         {resetRotation, deleteWithPlaceholder, centreOnPage, fitPage, spanPages, newPageAtEnd})
        EXPECT_FALSE(isEnabled(*m_frame, command)) << command;

    view().setSelection({0});
    EXPECT_FALSE(isEnabled(*m_frame, clearBackgroundImage));
    choose(*m_frame, setAsBackground);
    EXPECT_EQ(list(), "Ab*|c");
    EXPECT_FALSE(isEnabled(*m_frame, setAsBackground));
    choose(*m_frame, clearBackgroundImage);
    EXPECT_EQ(list(), "ab*|c");
    for (const int command : {enhanceAll, enhanceNone}) {
        dialogs.answer(wxID_OK);
        choose(*m_frame, command);
        EXPECT_EQ(view().getList().getItem(2).getPicture()->getAutoColourCorrection(), command == enhanceAll);
    }
    view().setSelection({0});
    choose(*m_frame, wxID_CUT);
    EXPECT_EQ(view().getList().getCount(), 2);
    EXPECT_TRUE(isEnabled(*m_frame, wxID_PASTE));
    // All of the above happened in the list; the document still has its pages as they were opened.
    EXPECT_EQ(pagesOf(book()), "ab|c");
}

TEST_F(SortTab, ResetTakesOneToTwentyFourPhotosAPage) {
    openSorted("abcde");
    // 25 and 0 are refused with a notice and leave no step. With 2 the five photos are divided
    // into pages of two, two and one.
    for (int count : {25, 0, 2}) {
        dialogs.use([count](wxDialog& dialog) {
            static_cast<RepaginateDialog&>(dialog).setPhotosPerPage(count);
            ::press(dialog, wxID_OK);
        });
        ::press(panel(), SortPanel::resetBreaks);
    }
    EXPECT_EQ(notices.Replace("A page can have up to 24 photos", ""), 2u);
    EXPECT_EQ(list(), "ab*|cd*|e*");
    EXPECT_EQ(countSteps(), 1);
}

TEST_F(SortTab, TheAutoSaveTakesTheListAndLeavesDocumentAndEditorAlone) {
    openSorted("ab|c");
    book().setDocType(DocType::Photobook());  // one that can be read back
    click(0, -10, 15);
    // Opens the editor for a caption. What is typed there but not yet confirmed has to be in the
    // automatic save, while the editor stays open and the document keeps its old pages.
    click(0, 300, 43);
    find<wxTextCtrl>(view())->SetValue("Half typ");
    m_frame->autoSave();
    ASSERT_TRUE(waitUntil([] { return wxFileExists(findAutoSave("")); }));
    EXPECT_TRUE(find<wxTextCtrl>(view()));
    EXPECT_EQ(pagesOf(book()), "ab|c");

    OvDoc saved(book());
    ASSERT_TRUE(saved.load(findAutoSave("")));
    EXPECT_EQ(pagesOf(saved), "b*|c");
    EXPECT_EQ(saved.getPage(1).getObject(0)->getText(), "Half typ");
}

TEST_F(SortTab, AListLongerThanItsProductIsRefusedAndTheAutoSaveBringsItBack) {
    std::string pages = "ab";
    // "ab" and 998 times "|c" make 999 pages. The click that parts a from b adds the thousandth
    // and moves the background from page 999 to it.
    for (int i = 1; i < 999; ++i) pages += "|c";
    openBook(pages);
    book().getPage(999).getObject(0)->setBackground(true);
    choose(*m_frame, CommandId::sortTab);
    book().setDocType(DocType::Photobook());
    click(1, 15, 5);  // the background has to fit page 1000
    m_frame->autoSave();
    ASSERT_TRUE(waitUntil([] { return wxFileExists(findAutoSave("")); }));
    OvDoc saved(book());
    ASSERT_TRUE(saved.load(findAutoSave("")));
    EXPECT_NO_THROW(saved.repairAndFlag()) << "as when it is opened";
    // The list comes back from the file just as it is shown, although leaving the tab with it is
    // refused.
    EXPECT_EQ(describe(SortDoc::convertFrom(saved)), list());
    leave();
    EXPECT_TRUE(notices.Contains("page limit is 200")) << notices;
    EXPECT_EQ(m_frame->getActiveTab(), MainTab::sort);
}

TEST_F(SortTab, SavingStoresTheListAndOpeningForgetsIt) {
    openSorted("ab|c");
    book().setDocType(DocType::Photobook());
    const wxString path = wxGetHomeDir() + "/sorted.qbk";
    book().setFilePath(path);
    click(0, -10, 15);
    choose(*m_frame, wxID_SAVE);
    // This removal comes after the save, so opening the file has to bring b back. The first page
    // was left with nothing and is gone from the list.
    click(0, -10, 15);
    EXPECT_EQ(list(), "c");

    ASSERT_TRUE(m_frame->openBook(path, true, false));
    EXPECT_EQ(pagesOf(book()), "b*|c");
    EXPECT_EQ(list(), "b*|c") << "whose pages still wait for their layout";
    EXPECT_FALSE(book().isModified());
    // With the wizard off the tab can be left without an answer. The save after that is made on
    // the layout tab, and this is where the project then opens.
    switchWizardOff();
    choose(*m_frame, wxID_SAVE);
    leave();
    choose(*m_frame, wxID_SAVE);
    ASSERT_TRUE(m_frame->openBook(path, true, false));
    EXPECT_EQ(m_frame->getActiveTab(), MainTab::layout);
}

TEST_F(SortTab, AProjectThatWasSavedThereLosesItsPhotosAsATemplateAndIsNoBookForABatch) {
    openSorted("ab|c");
    book().setDocType(DocType::Photobook());
    wxMkdir(folder() + "/projects");
    book().setFilePath(folder() + "/projects/sorted.qbk");
    click(0, -10, 15);
    // Saved on this tab, the project has a page that still waits for its layout. The batch has to
    // pass it over without a question and without writing a book.
    choose(*m_frame, wxID_SAVE);
    dialogs.use([](wxDialog& progress) { EXPECT_TRUE(progress.IsShown()); });
    m_frame->batchExportFolder(folder() + "/projects");
    EXPECT_TRUE(dialogs.messages.empty()) << "nobody sits before the screen";
    EXPECT_EQ(m_frame->getActiveTab(), MainTab::sort);
    EXPECT_FALSE(wxFileExists(folder() + "/projects/sorted MASTER.qbf"));

    dialogs.chooseFile(folder() + "/projects/sorted.qbk");
    choose(*m_frame, CommandId::openProjectAsTemplate);
    EXPECT_EQ(view().getPicCount(), 0);
}

TEST_F(SortTab, TheTextOnTheSpineFollowsTheNumberOfPagesThatAreLeft) {
    // One photo and 149 breaks give 150 pages, enough for a spine that is clearly thicker than
    // that of the single page left at the end.
    openBook("a" + wxString('|', 149));
    book().setDocType(DocType::Photobook());
    book().getPage(0).addObject(PageObjects::SpineText("Trip", OvRect()));
    book().checkSpineAndMargins();
    const auto spine = [](const OvDoc& document) { return document.getPage(0).getObject(0)->getRect(); };
    const OvRect thick = spine(book());
    choose(*m_frame, CommandId::sortTab);
    SortDoc::Positions pages = view().getList().getAllItemIndexes();
    pages.erase(0);
    view().setSelection(pages);
    view().deleteSelection();
    panel().storeInDocument();
    OvDoc measured(book());
    measured.checkSpineAndMargins();
    // The copy is measured afresh, so equal boxes prove that storing the list has already fitted
    // the spine to the new number of pages.
    EXPECT_EQ(spine(book()), spine(measured));
    EXPECT_LT(spine(book()).w, thick.w);
}

TEST_F(SortTab, OneBackgroundForAllPagesIsAStepBetweenTheOthers) {
    openSorted("ab|c");
    click(0, -10, 15);
    // The command is given to the spread, yet it has to become a step of the list, between those
    // made there. Undo therefore takes back the backgrounds first and then the removal of a.
    submit<BookBackgroundsCmd>(m_frame->getSpread(), photoNamed('x'));
    EXPECT_EQ(list(), "bX*|cX");
    choose(*m_frame, wxID_UNDO);
    EXPECT_EQ(list(), "b*|c");
    choose(*m_frame, wxID_UNDO);
    switchWizardOff();
    leave();
    EXPECT_EQ(pagesOf(book()), "ab|c");
}

TEST_F(SortTab, SavingBetweenTheStepsDoesNotChangeWhatRedoBrings) {
    openSorted("ab|c");
    submit<BookBackgroundsCmd>(m_frame->getSpread(), photoNamed('x'));
    click(0, -10, 15);
    panel().storeInDocument();
    // Undo takes back the removal, then the backgrounds, and redo brings the backgrounds alone. If
    // storing had changed the kept steps, a would be missing or a star would appear.
    for (int command : {wxID_UNDO, wxID_UNDO, wxID_REDO}) choose(*m_frame, command);
    EXPECT_EQ(list(), "abX|cX");
}

TEST_F(SortTab, PicturesOfThePagesAsTheyWereAreNotSavedWithTheList) {
    openBook("ab|c");
    // Opens a protected method to the test. The pointer taken through Strip has the type of a
    // member of PageThumbPanel, so it can be called on the real panel without a cast.
    struct Strip : PageThumbPanel {
        using PageThumbPanel::isComplete;
    };
    PageThumbPanel& strip = *m_frame->getCanvasPanel()->getPageThumbs();
    const auto isComplete = [&] { return (strip.*&Strip::isComplete)(); };
    strip.refreshAll();
    // The pictures have to be complete first, or the check at the end would hold even if storing
    // the list left them alone.
    ASSERT_TRUE(waitUntil(isComplete));
    choose(*m_frame, CommandId::sortTab);
    click(0, -10, 15);
    panel().storeInDocument();
    EXPECT_FALSE(isComplete());
}

TEST_F(SortTab, ComingBackFromAnotherProgramFollowsAChangedPhoto) {
    openBook("ab|a");
    // std::ref lets the loop change the pages themselves; a plain list would hold copies. With the
    // times taken beforehand, the first activation finds no photo changed.
    for (OvPage& page : {std::ref(book().getPage(1)), std::ref(book().getPage(2))}) {
        for (OvPageObject& photo : page.objects()) static_cast<OvPicture&>(photo).updateTimestamp();
    }
    choose(*m_frame, CommandId::sortTab);
    m_frame->onAppActivated();
    settle();
    EXPECT_FALSE(book().isModified());

    const OvPicture before = *view().getList().getItem(0).getPicture();
    // Puts a preview in landscape format into the cache, so that one kept by mistake can be told
    // from the new photo in portrait format.
    PictureCache::instance().insert(before, photos::draw(90, 60), false);
    const wxFileName file(folder() + "/a.jpg");
    photos::save(file.GetFullPath(), photos::makeJpeg({.width = 60, .height = 90}));
    // The file time is moved an hour ahead, as a file written moments after the first might not
    // differ in time.
    const wxDateTime later = wxDateTime::Now() + wxTimeSpan::Hour();
    file.SetTimes(nullptr, &later, nullptr);
    m_frame->onAppActivated();

    EXPECT_TRUE(waitUntil([] { return book().isModified(); }));
    ASSERT_TRUE(waitUntil([&] { return !notices.empty(); }));
    // The photo is in the book twice but may be reported once.
    EXPECT_EQ(notices.Replace("dimensions of this photo have changed", ""), 1u);
    const auto preview = PictureCache::instance().find(before);
    EXPECT_TRUE(!preview || preview->width() < preview->height());
    leave();
    // The box has to take the new proportions, 60 / 90 or about 0.67, where the old photo in
    // landscape format was wider than high.
    const OvRect rect = book().getPage(2).getObject(0)->getRect();
    EXPECT_NEAR(rect.w / rect.h, 60.0 / 90, 0.01);
}

TEST_F(SortTab, APhotoTurnedInTheLibraryTurnsInItsBoxAndNeedsNoLayout) {
    openSorted("ab|a");
    const OvRect box = book().getPage(2).getObject(0)->getRotatedBounds();
    m_frame->turnPhotos({{"file://" + folder() + "/a.jpg", 90}});
    // No star: turning in the library must not ask for a new layout. The photo on page 2 turns by
    // 90 degrees and still fills the same box on the page.
    EXPECT_EQ(list(), "ab|a");
    leave();
    const OvPageObject& turned = *book().getPage(2).getObject(0);
    EXPECT_EQ(turned.getRotation(), 90);
    EXPECT_NEAR(turned.getRotatedBounds().w, box.w, 0.01);
    EXPECT_NEAR(turned.getRotatedBounds().h, box.h, 0.01);
    // Object 0 of page 1 is b, which wasn't turned; a is object 1 there.
    EXPECT_EQ(book().getPage(1).getObject(0)->getRotation(), 0);
}

}  // namespace
