// Every command of the Edit, Page, Photos, Layout and Lock menus, sent to the real window.
#include <wx/cmdproc.h>
#include <wx/textctrl.h>

#include "app/controller/testwindow.h"
#include "app/dialogs/pages/fillpagedialog.h"
#include "app/widgets/commandid.h"
#include "engine/editing/editedspread.h"
#include "engine/editing/queries.h"
#include "engine/editing/selecting.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "support/modaldialogs.h"

using namespace Ov;
namespace Id = Ov::CommandId;

namespace {

OvDoc& book() {
    return *windowDocument();
}

// One letter for each object in stacking order, the rearmost first: "gabcd" after SetUp().
wxString names(int page = 2) {
    return namesOn(book().getPage(page));
}

// Searches by name on every call, because commands change the order of the objects. A name that is
// gone throws, which fails the test instead of reading another object.
OvPageObject& photo(const wxString& name) {
    for (OvPageObject& object : book().getPage(2).objects()) {
        if (nameOf(object) == name) return object;
    }
    throw std::out_of_range(name.ToStdString());
}

/// With its frame, in whole millimetres.
wxString placeOf(const wxString& name) {
    // Rounding hides halves and small fractions: b, 60 wide and centred on a page of 277, lies at
    // (277 - 60) / 2 = 108.5 and is given as 109.
    const OvRect rect = photo(name).getFramedRect();
    return wxString::Format("%ld %ld %ld %ld", std::lround(rect.x), std::lround(rect.y), std::lround(rect.w),
                            std::lround(rect.h));
}

wxString allPages() {
    wxString pages;
    // Starts at page 1, so the cover is left out. A bar follows every page, empty or not: four
    // pages with objects on 2 and 4 give "|gabcd||z|".
    for (int page = 1; page <= book().getNrPages(); ++page) pages += names(page) + "|";
    return pages;
}

bool haveSameContent(const PageList& a, const PageList& b) {
    // Lists of different lengths are unequal too, so an added or lost page is noticed.
    return std::ranges::equal(a, b, &OvPage::hasSameContent);
}

// Fields that are not named keep what they hold. The names must belong to text controls, as the
// cast doesn't check it.
void enter(wxDialog& dialog, const std::map<wxString, wxString>& entries) {
    for (const auto& [name, text] : entries)
        static_cast<wxTextCtrl*>(dialog.FindWindow(name))->SetValue(text);
    press(dialog, wxID_OK);
}

class EditingCommands : public WindowTest {
protected:
    /// Page 2 of four, in its spread: g is its background; a has a frame and is enhanced, b is cropped, d
    /// turned, and c nearly in line with a.
    void SetUp() override {
        AppSettings::getInstance().setDefaultDoublePageView(true);
        open(4);
        // Notices are collected instead of shown. File load errors are left out, so that m_notices
        // holds only what the commands themselves report.
        setNoticePresenter([this](const wxString&, const wxString& caption, NoticeKind) {
            if (caption != "File load error") m_notices.push_back(caption);
        });
        book().setExportSize(ExportSize::a4);
        // The size was set in the document directly and not by a command, so the window has to be
        // told.
        m_frame->onProductChanged();
        // The width of 3 differs from the 1 that a gets below, so applyLastFrame can be recognised
        // by it.
        m_frame->setLastFrame({OvColour(0, 0, 0), 3});
        OvPage& page = book().getPage(2);
        // The order of adding is the stacking order, from g at the back to d at the front. The
        // expected strings of the table rely on it.
        page.addObject(makePhoto("g", {-13, -13, 300, 216}));
        page.addObject(makePhoto("a", {20, 30, 40, 20}));
        page.addObject(makePhoto("b", {100, 90, 80, 40}));
        page.addObject(makePhoto("c", {200, 31, 30, 60}));
        page.addObject(makePhoto("d", {20, 150, 20, 20}));
        photo("g").setBackground(true);
        photo("a").applyFrameType({OvColour(0, 0, 0), 1}, false);
        photo("a").setAutoColourCorrection(true);
        // Cuts b from 80 to 60 wide. The commands that place it therefore expect 60 by 40, and
        // only clearCropping brings back the 80.
        photo("b").setSize({0, 0, 60, 40});
        // With a enhanced and c not, the two together are a mixed selection, which the command has
        // to turn on for both.
        photo("c").setAutoColourCorrection(false);
        photo("d").setFineRotation(10);
        // Shows where the last page ends up when pages are inserted or deleted before it.
        book().getPage(4).addObject(makePhoto("z", {20, 30, 40, 20}));
        m_frame->goToPage(2);
    }
    void TearDown() override {
        // The presenter holds a pointer to this fixture and must not outlive it.
        setNoticePresenter({});
        WindowTest::TearDown();
    }

    // Each letter is the name of one object on page 2, so names here can have only one character.
    // An empty string just clears the selection.
    void select(const wxString& selected) {
        m_frame->getSpread().clearSelection();
        for (const auto name : selected)
            selectObject(m_frame->getSpread(), 2, indexOf(book().getPage(2), &photo(name)));
    }
    // A click on a menu item that can be ticked carries its new state in the event, so the state
    // is set here by hand. The event goes straight to the frame, past the menu and its greyed
    // items.
    void tick(int command, bool on) {
        wxCommandEvent event(wxEVT_MENU, command);
        event.SetInt(on);
        m_frame->ProcessWindowEvent(event);
    }
    // Asks the frame's update handler and not the menu. If no handler sets a tick, the answer is
    // false.
    bool isTicked(int command) {
        wxUpdateUIEvent event(command);
        m_frame->ProcessWindowEvent(event);
        return event.GetChecked();
    }

    ModalDialogs m_dialogs;
    std::vector<wxString> m_notices;
};

using Look = std::function<wxString()>;

// The table of steps is built before there is any window. A Look therefore keeps only the name, a
// literal that lives as long as the program, and searches for the object when it is called.
Look place(const char* name) {
    return [name] { return placeOf(name); };
}
Look turn(const char* name) {
    // Quarter turns and fine turns add up: d starts at 10, so a turn to the right gives 90 + 10 =
    // 100 and one to the left 270 + 10 = 280.
    return [name] { return wxString() << photo(name).getRotation(); };
}
Look frameWidth(const char* name) {
    return [name] { return wxString() << photo(name).getFrameType().width; };
}
Look enhanced(const char* name) {
    return [name] { return photo(name).getAutoColourCorrection() ? "on" : "off"; };
}
// Type and size in one string, for the commands that change the product and need not touch any
// object.
wxString product() {
    return book().getDocType().getTypeName() + " " + book().describeSize();
}

// One command with the selection it works on and what is read afterwards. A selection that isn't
// empty also claims that the command is disabled while nothing is selected.
struct Row {
    int command;
    const char* selected;
    Look look;
    const char* expected;
    int answer = wxID_NONE;  ///< to the dialog that comes
};

// Each row starts from the state of SetUp(), because the test undoes the one before. Only the
// clipboard carries over: paste inserts the a that the first row cut, so these two must stay in
// order. Resizing keeps centre and proportions: c, 30 by 60 around (215, 61), becomes 60 by 120 at
// y = 61 - 60 = 1. Spacing counts the turned d with its bounding box, which ends at 41.6, so b
// goes to 41.6 + (200 - 41.6 - 60) / 2 = 90.8, given as 91.
const Row steps[]{
    {wxID_CUT, "a", allPages, "|gbcd||z|"},
    {wxID_PASTE, "", allPages, "|gabcda||z|"},
    {wxID_CLEAR, "ab", allPages, "|gcd||z|"},
    {Id::deleteWithPlaceholder, "c", allPages, "|gabd||z|"},

    {Id::newPageAtEnd, "", allPages, "|gabcd||z|||"},
    {Id::insertNewPages, "", allPages, "|gabcd||||z|", wxID_OK},
    {Id::deletePages, "", allPages, "||z|", wxID_OK},
    {Id::layflatPhotobook, "", product, "LayflatPhotobook Regular Landscape"},
    {Id::pageSizeA3, "", product, "Photobook Large Landscape"},

    {Id::enhanced, "ac", enhanced("c"), "on"},
    {Id::enhanced, "a", enhanced("a"), "off"},
    {Id::enhanceAll, "", enhanced("c"), "on", wxID_OK},
    {Id::enhanceNone, "", enhanced("a"), "off", wxID_OK},
    {Id::applyLastFrame, "b", frameWidth("b"), "3"},
    {Id::clearFrame, "a", frameWidth("a"), "0"},
    {Id::clearCropping, "b", place("b"), "100 90 80 40"},
    {Id::spanPages, "b", allPages, "|gabcd|b|z|"},

    {Id::rotateRight, "d", turn("d"), "100"},
    {Id::rotateLeft, "d", turn("d"), "280"},
    {Id::rotateRightFinely, "d", turn("d"), "11"},
    {Id::rotateLeftFinely, "d", turn("d"), "9"},
    {Id::resetRotation, "d", turn("d"), "0"},
    {Id::bringToFront, "a", allPages, "|gbcda||z|"},
    {Id::bringForward, "a", allPages, "|gbacd||z|"},
    {Id::sendBackward, "d", allPages, "|gabdc||z|"},
    {Id::sendToBack, "d", allPages, "|gdabc||z|"},
    {Id::alignToPageTopLeft, "b", place("b"), "0 0 60 40"},
    {Id::alignToPageTopRight, "b", place("b"), "217 0 60 40"},
    {Id::alignToPageBottomLeft, "b", place("b"), "0 150 60 40"},
    {Id::alignToPageBottomRight, "b", place("b"), "217 150 60 40"},
    {Id::centreOnPageVertically, "b", place("b"), "100 75 60 40"},
    {Id::centreOnPageHorizontally, "b", place("b"), "109 90 60 40"},
    {Id::centreOnPage, "b", place("b"), "109 75 60 40"},
    {Id::alignToPageTop, "b", place("b"), "100 0 60 40"},
    {Id::alignToPageBottom, "b", place("b"), "100 150 60 40"},
    {Id::alignToPageLeft, "bc", place("c"), "100 31 30 60"},
    {Id::alignToPageRight, "b", place("b"), "217 90 60 40"},
    {Id::alignTop, "ab", place("b"), "100 30 60 40"},
    {Id::alignLeft, "ab", place("b"), "20 90 60 40"},
    {Id::alignRight, "ab", place("a"), "120 30 40 20"},
    {Id::alignBottom, "ab", place("a"), "20 110 40 20"},
    {Id::centreVertically, "ab", place("b"), "100 60 60 40"},
    {Id::centreHorizontally, "ab", place("b"), "60 90 60 40"},
    {Id::fillPage, "b", place("b"), "-13 -13 298 216", FillPageDialog::fillPage},
    {Id::fillPage, "b", allPages, "|bacd||z|", FillPageDialog::setAsBackground},
    {Id::fitPage, "c", place("c"), "85 -13 108 216"},
    {Id::fillSafeArea, "b", place("b"), "0 0 277 190"},
    {Id::fitSafeArea, "c", place("c"), "91 0 95 190"},
    {Id::sizeToLargest, "bc", place("c"), "185 41 60 40"},
    {Id::sizeToSmallest, "bc", place("b"), "115 80 30 60"},
    {Id::sizeToWidest, "bc", place("c"), "185 1 60 120"},
    {Id::sizeToNarrowest, "bc", place("b"), "115 100 30 20"},
    {Id::sizeToTallest, "bc", place("b"), "85 80 90 60"},
    {Id::sizeToShortest, "bc", place("c"), "205 41 20 40"},
    {Id::equalHorizontalSpacing, "bcd", place("b"), "91 90 60 40"},
    {Id::equalVerticalSpacing, "abc", place("c"), "200 40 30 60"},
    {Id::clearHorizontalSpacing, "ab", place("b"), "60 90 60 40"},
    {Id::clearVerticalSpacing, "ab", place("b"), "100 50 60 40"},
    {Id::snapAll, "",
     [] {
         // Drops x and compares the next three characters, which are a y of two digits and the
         // blank after it. Before snapping they are "30 " and "31 ".
         return placeOf("a").AfterFirst(' ').Left(3) == placeOf("c").AfterFirst(' ').Left(3) ? "in line" : "";
     },
     "in line"},
    {Id::setAsBackground, "c", allPages, "|cabd||z|"},
    {Id::clearBackgroundImage, "", allPages, "|abcdg||z|"},
    {Id::mirrorLayout, "", place("b"), "117 90 60 40"},
};

}  // namespace

TEST_F(EditingCommands, EachChangesWhatItSaysInOneStepThatIsUndoneAndRedone) {
    for (const Row& row : steps) {
        SCOPED_TRACE(wxString::Format("command %d", row.command).utf8_string());
        if (*row.selected) {
            select("");
            EXPECT_FALSE(isEnabled(*m_frame, row.command));
        }
        select(row.selected);
        // Cleared so that the flag checked below can only come from this command.
        book().setModified(false);
        const PageList before = book().getPages();
        // Pages alone don't tell whether a change of type or size was undone, so the product is
        // compared separately.
        const wxString productBefore = product();
        // Has to be set up first, since choose() doesn't return before a modal dialog is closed.
        if (row.answer != wxID_NONE) m_dialogs.answer(row.answer);
        choose(*m_frame, row.command);
        EXPECT_EQ(row.look().ToStdString(), row.expected);
        // Stops the whole test, because a command without effect would leave the undo below
        // nothing to take back, and later rows would start from a wrong state.
        ASSERT_TRUE(book().isModified());
        const PageList after = book().getPages();

        choose(*m_frame, wxID_UNDO);
        // A single undo must use up the history. A command that recorded two steps would leave the
        // item enabled.
        EXPECT_FALSE(isEnabled(*m_frame, wxID_UNDO));
        choose(*m_frame, wxID_REDO);
        EXPECT_TRUE(haveSameContent(book().getPages(), after));
        // Lets pending work run after the redo; the second undo must still lead back to exactly
        // the same pages.
        settle();
        choose(*m_frame, wxID_UNDO);
        ASSERT_TRUE(haveSameContent(book().getPages(), before));
        ASSERT_EQ(product(), productBefore);
        // Rows that add or remove pages must lead back here as well, since the next row selects on
        // page 2.
        ASSERT_EQ(m_frame->getCurrentPageIndex(), 2);
    }
}

TEST_F(EditingCommands, SelectingCopyingAndPreferencesAreNoSteps) {
    choose(*m_frame, Id::selectAll);
    // Four of the five objects: the background g is not taken along.
    EXPECT_EQ(countSelected(m_frame->getSpread()), 4);
    // Nothing has been copied yet, so this also needs a clipboard without objects from earlier
    // tests.
    EXPECT_FALSE(isEnabled(*m_frame, wxID_PASTE));
    choose(*m_frame, wxID_COPY);
    EXPECT_TRUE(isEnabled(*m_frame, wxID_PASTE));
    choose(*m_frame, Id::deselectAll);
    EXPECT_FALSE(m_frame->getSpread().hasSelection());

    const std::pair<int, bool (AppSettings::*)() const> preferences[]{
        {Id::replaceMode, &AppSettings::getReplaceMode},
        {Id::alwaysDeletePlaceholder, &AppSettings::getDeletePlaceholders},
        {Id::snapDragging, &AppSettings::getSnapDraggingState},
        {Id::enhanceNewPhotos, &AppSettings::getACCApplyToNewPhotos}};
    for (const auto& [command, isOn] : preferences) {
        const bool was = (AppSettings::getInstance().*isOn)();
        tick(command, !was);
        EXPECT_NE((AppSettings::getInstance().*isOn)(), was) << command;
        // The settings are shared by the whole program, so each one is put back before the next.
        tick(command, was);
    }
    EXPECT_FALSE(isEnabled(*m_frame, wxID_UNDO));
    EXPECT_FALSE(book().isModified());
}

TEST_F(EditingCommands, EachLockTicksItsOwnItemAndMarksTheProjectAsModified) {
    // Looks at the whole range of ids and not just the one that was sent, so a lock that ticks a
    // neighbour as well is found.
    const auto ticked = [this] {
        std::set<int> ids;
        for (int id = Id::lockSelect; id <= Id::lockPageSize; ++id) {
            if (isTicked(id)) ids.insert(id);
        }
        return ids;
    };
    select("a");
    // The ids between lockFont and lockNewPage are not sent, though ticked() still looks at them.
    for (int id = Id::lockSelect; id <= Id::lockPageSize;
         id = id == Id::lockFont ? Id::lockNewPage : id + 1) {
        book().setModified(false);
        tick(id, true);
        std::set<int> expected{id};
        // Two locks bring another with them: deleting also locks the replace mode, and moving also
        // locks resizing.
        if (id == Id::lockDelete) expected.insert(Id::lockReplacemode);
        if (id == Id::lockMove) expected.insert(Id::lockResize);
        EXPECT_EQ(ticked(), expected);
        EXPECT_TRUE(book().isModified());
        tick(id, false);
        // Unlocking the move leaves resizing locked. Without this line it would still be ticked in
        // the next round.
        if (id == Id::lockMove) tick(Id::lockResize, false);
    }
    choose(*m_frame, Id::lockBackgroundInPage);
    EXPECT_TRUE(photo("g").lockMove && !photo("a").lockMove);
    choose(*m_frame, Id::lockAllInPage);
    choose(*m_frame, Id::unlockAllPhotosInPage);
    // Unlocking the photos leaves the background locked, though lockAllInPage had locked both.
    EXPECT_TRUE(photo("g").lockMove && !photo("a").lockMove);
    // Locks mark the project as modified but can't be undone.
    EXPECT_FALSE(isEnabled(*m_frame, wxID_UNDO));
}

TEST_F(EditingCommands, APageDialogKeepsItsEntriesUntilTheyMakeSense) {
    m_dialogs.use([](wxDialog& dialog) {
        // "four" is no number, so OK must leave the dialog open with the other entries as they
        // are.
        enter(dialog, {{"from", "4"}, {"to", "four"}, {"target", "0"}});
        ASSERT_TRUE(dialog.IsShown());
        settle();
        // Corrects one field only, with a blank that has to be tolerated. The move then works with
        // the 4 and the 0 entered before: page 4 goes right behind the cover and becomes page 1.
        enter(dialog, {{"to", " 4"}});
    });
    choose(*m_frame, Id::movePages);
    EXPECT_EQ(m_notices, std::vector<wxString>{"Error"});
    EXPECT_EQ(allPages(), "z||gabcd||");
    EXPECT_EQ(m_frame->getCurrentPageIndex(), 1);
}

TEST_F(EditingCommands, TheCoverIsNeverDeletedAndTheWiderRangeIsCheckedAgain) {
    m_frame->goToPage(0);
    book().getPage(0).addObject(makePhoto("cover", {0, 0, 50, 50}));
    m_dialogs.answer(wxID_OK);
    choose(*m_frame, Id::deletePages);
    // allPages() leaves out the cover, so it is put in front. Confirming the dialog on page 0 has
    // deleted nothing.
    EXPECT_EQ(names(0) + "|" + allPages(), "cover|gabcd||z|");

    addSpannedPhoto(book(), 2, "s");
    // The lock is on page 3, outside the single page that the dialog proposes. It matters only
    // once the range is widened for the photo that spans both pages.
    book().getPage(3).getObject(0)->lockDelete = true;
    m_frame->goToPage(2);
    m_dialogs.answer(wxID_OK);
    m_dialogs.use([](wxDialog& dialog) { ::press(dialog, 10001); });
    choose(*m_frame, Id::deletePages);
    EXPECT_EQ(m_notices, std::vector<wxString>{"Error"});
    EXPECT_EQ(book().getNrPages(), 3);
}

TEST_F(EditingCommands, TheMenusFollowTheProduct) {
    // The reference is used across all changes of product, so items may come and go but the bar
    // itself must stay.
    const wxMenuBar& bar = *m_frame->GetMenuBar();
    ASSERT_TRUE(bar.FindItem(Id::pageSizeA3) && bar.FindItem(Id::pageNumbering) &&
                bar.FindItem(Id::layflatPhotobook));
    choose(*m_frame, Id::layflatPhotobook);
    EXPECT_TRUE(bar.IsChecked(Id::layflatPhotobook));
    choose(*m_frame, wxID_UNDO);
    EXPECT_TRUE(bar.IsChecked(Id::standardPhotobook));

    // Set without a command, so the window learns of it only through the call below.
    book().setDocType(*DocType::Base::docType("Generic::MouseMat", PageFormat(), PhotoSortOrder::none));
    m_frame->onProductChanged();
    EXPECT_FALSE(bar.FindItem(Id::productTypeMenu) || bar.FindItem(Id::pageNumbering));
    book().setDocType(TestBook());
}

TEST_F(EditingCommands, AKeyWorksThoughItsMenuWasLastOpenWithNothingSelected) {
    // Leaves the item as a menu does that was opened without a selection. The key must go by the
    // present selection and not by this old state.
    m_frame->GetMenuBar()->FindItem(Id::rotateRightFinely)->Enable(false);
    select("d");
    press(']', wxMOD_CONTROL | wxMOD_SHIFT);
    EXPECT_TRUE(waitUntil([] { return photo("d").getRotation() == 11; }));
}
