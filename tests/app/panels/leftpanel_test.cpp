/*
 * Drives the left panel of a real main window with simulated clicks, keys and commands, then
 * checks what became of the page, the command history, the focus and the cells. The fixture opens
 * a document, puts two photos on page 1 and tells the frame about them. From there a test usually
 * shows a tab, waits until its grid is filled, acts on a cell and reads the outcome from
 * windowDocument(). Grids fill in the background and keys arrive through the event loop, so an
 * outcome has to be awaited before it is checked. Modal dialogs need their answer prepared before
 * the action that opens them.
 */
#include "app/panels/leftpanel.h"

#include <wx/cmdproc.h>
#include <wx/filename.h>
#include <wx/gauge.h>
#include <wx/log.h>

#include "app/controller/testwindow.h"
#include "app/dialogs/controls.h"
#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "app/library/library.h"
#include "app/panels/backgroundpanel.h"
#include "app/panels/embellishments/embellishmentdisplay.h"
#include "app/panels/embellishments/embellishmentpanel.h"
#include "app/panels/frames/framedisplay.h"
#include "app/panels/frames/framepanel.h"
#include "app/panels/layoutpanel.h"
#include "app/panels/rightpanel.h"
#include "app/panels/templates/grid.h"
#include "app/panels/templates/panel.h"
#include "app/widgets/combobox.h"
#include "app/widgets/commandid.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/editing/editedspread.h"
#include "engine/image/magickimage.h"
#include "engine/templates/savedtemplates.h"
#include "support/look.h"
#include "support/modaldialogs.h"
#include "support/photos.h"

using namespace Ov;

namespace {

// Looks at direct children alone, in their order, not at grandchildren. It throws where nothing
// fits, so that callers get a reference they need not check.
template <class Control>
Control& firstChild(wxWindow& parent) {
    for (wxWindow* child : parent.GetChildren()) {
        if (auto* found = dynamic_cast<Control*>(child)) return *found;
    }
    throw std::logic_error("no such control");
}

// Holds no data of its own: the accessors ask the frame and the current document anew at every
// call.
class LeftSide : public WindowTest {
protected:
    void SetUp() override {
        Media::Store::instance().rescanPackages();
        open(3);
        for (const double x : {10, 120}) {
            OvPicture photo("pkg://StartTabGraphics/dummy.jpg", 90, false);
            photo.setRect({x, 10, 0, 0});
            // Goes past the command processor, so the history is still empty when a test starts
            // and steps() counts just what the test does.
            page().addObject(photo);
        }
        // The frame has seen no command for the two photos, so it must be told that the document
        // is different now.
        m_frame->onProjectReplaced();
    }
    LeftPanel& panel() const { return *m_frame->getLeftPanel(); }
    Template::Panel& templates() const { return *panel().getLayoutPanel()->getTemplatePanel(); }
    FrameDisplay& frames() const { return *panel().getFramePanel()->getGrid(); }
    static OvPage& page() { return windowDocument()->getPage(1); }
    // wxCommandProcessor keeps undone commands in its list until another is stored, so Undo alone
    // doesn't lower this count.
    static int steps() { return int(windowDocument()->getCommandProcessor().GetCommands().size()); }

    // A failed ASSERT leaves this helper but not the test that called it; the checks there still
    // run.
    static void waitForCells(PanelGrid& grid) {
        ASSERT_TRUE(waitUntil([&] { return !grid.isFilling(); }));
    }
    // The tab comes first, because a grid that is hidden doesn't begin to fill and the wait would
    // have nothing to wait for.
    void show(int tab, PanelGrid& grid) {
        choose(*m_frame, tab);
        waitForCells(grid);
    }
    // Selecting an entry from code sends no event in wxWidgets, so the event that a user's choice
    // would cause is sent by hand. An entry that the list lacks fails the assertion and is named
    // in the message.
    void pickEntry(int id, const wxString& entry) {
        ASSERT_TRUE(control<ComboBox>(panel(), id).SetStringSelection(entry)) << entry;
        send(*panel().FindWindow(id), wxEVT_COMBOBOX);
    }
    // Cells lie in two columns, counted row by row: cell 11 is in column 1 of row 5. The point is
    // 20 pixels inside the cell and is converted from the whole content to the visible part, so it
    // also fits a scrolled grid.
    static void doubleClick(PanelGrid& grid, int cell) {
        wxMouseEvent event(wxEVT_LEFT_DCLICK);
        event.SetPosition(grid.CalcScrolledPosition(
            {cell % 2 * grid.getCellWidth() + 20, cell / 2 * grid.getCellHeight() + 20}));
        grid.GetEventHandler()->ProcessEvent(event);
        settle();
    }
};

TEST_F(LeftSide, ItsTabsFollowTheMainTabAndAllHaveOneWidth) {
    EXPECT_EQ(panel().getActiveTab(), LeftPanelTab::photos);
    const int width = panel().GetSize().x;
    // In a window 1280 wide, both side panels and 12 pixels more may take 560 at most, which
    // leaves 720 for the middle.
    EXPECT_LE(width + m_frame->getRightPanel()->GetSize().x + 12, 1280 - 720);
    for (const int tab : {CommandId::backgroundsTab, CommandId::embellishmentsTab, CommandId::layoutsTab,
                          CommandId::framesTab}) {
        choose(*m_frame, tab);
        // Sizes are brought up to date at once, or the width measured below could still be that of
        // the tab before.
        m_frame->Layout();
        EXPECT_EQ(panel().getCurrentTab(), tab);
        EXPECT_EQ(panel().GetSize().x, width);
    }
    m_frame->setActiveTab(MainTab::start);
    EXPECT_EQ(panel().getActiveTab(), LeftPanelTab::none);
    EXPECT_FALSE(panel().getFramePanel()->IsEnabled());
}

TEST_F(LeftSide, TheHintBelowTheCellsDoesNotFlashBeforeThem) {
    show(CommandId::framesTab, frames());
    look(frames());
    // Starts the fill again and paints before a first cell can arrive, which is the moment in
    // which a hint could flash.
    frames().restart();
    frames().Update();
    // Guards the check below, which tells something only while there are no cells.
    ASSERT_EQ(frames().getItemCount(), 0);
    // One colour means a bare background. Counting may stop soon after two, as more colours make
    // no difference.
    EXPECT_EQ(lookAtOnce(frames()).CountColours(2), 1u);
}

TEST_F(LeftSide, HiddenGridsDoNoWorkAndShownOnesDrawEveryCell) {
    // Gives the hidden grids time to do work, so that the zero below isn't just a matter of being
    // early. Counts can't be negative, so a sum of 0 means 0 for both.
    settle();
    EXPECT_EQ(frames().getItemCount() + templates().getGrid()->getItemCount(), 0);
    PanelGrid& embellishments = *panel().getEmbellishmentPanel()->getGrid();
    show(CommandId::embellishmentsTab, embellishments);
    ASSERT_GT(embellishments.getItemCount(), 10);
    // The last cell is looked at because it is the likeliest to be left undrawn; more than ten
    // colours tell a picture from an empty cell.
    const wxImage last = embellishments.getBitmap(embellishments.getItemCount() - 1).ConvertToImage();
    EXPECT_GT(last.CountColours(20), 10u);

    // The button writes its word into the search field, and that starts a second fill, which has
    // to be awaited like the first.
    send(*panel().FindWindow(EmbellishmentPanel::types), wxEVT_BUTTON);
    EXPECT_EQ(control<ComboBox>(panel(), EmbellishmentPanel::search).GetValue(), "Ribbons");
    waitForCells(embellishments);
    EXPECT_EQ(embellishments.getItemCount(), 4);
}

TEST_F(LeftSide, ReturnPutsEmbellishmentsOnThePageWhereEachIsSeen) {
    EmbellishmentDisplay& grid = *panel().getEmbellishmentPanel()->getGrid();
    show(CommandId::embellishmentsTab, grid);
    grid.selectItem(0);
    grid.SetFocus();
    // The second key works only if the first one left focus and selection in the grid.
    press(WXK_RETURN);
    press(WXK_RETURN);
    ASSERT_TRUE(waitUntil([] { return steps() == 2; }));
    // Two photos from the fixture and two embellishments, which have the indexes 2 and 3. Their
    // rectangles must differ, or the second would hide the first.
    ASSERT_EQ(page().getObjectCount(), 4);
    EXPECT_TRUE(page().getObject(3)->isEmbellishment());
    EXPECT_NE(page().getObject(3)->getRect(), page().getObject(2)->getRect());
}

TEST_F(LeftSide, OneStepBackLeadsFromThePageToTheGrid) {
    for (const int tab : {CommandId::layoutsTab, CommandId::backgroundsTab, CommandId::framesTab,
                          CommandId::embellishmentsTab}) {
        choose(*m_frame, tab);
        ASSERT_TRUE(repaint(panel()));
        m_frame->getCanvasPanel()->SetFocus();
        press(WXK_TAB, wxMOD_SHIFT);
        // FindFocus may return null while the focus moves; the cast then gives null too, and the
        // wait goes on.
        EXPECT_TRUE(waitUntil([] { return dynamic_cast<KeyboardGrid*>(wxWindow::FindFocus()); })) << tab;
    }
}

TEST_F(LeftSide, TheKeyboardGoesAlongToAnotherTabAndBackToThePage) {
    choose(*m_frame, CommandId::backgroundsTab);
    panel().getBackgroundPanel()->getLibrary()->SetFocus();
    choose(*m_frame, CommandId::framesTab);
    // The focus was inside the panel that gets hidden, so it has to move into the new one. Any
    // control in there will do.
    EXPECT_TRUE(waitUntil([&] { return panel().getFramePanel()->IsDescendant(wxWindow::FindFocus()); }));
    press(WXK_F3);
    EXPECT_TRUE(waitUntil([&] { return m_frame->getCanvasPanel()->getCurrentCanvas()->HasFocus(); }));
}

TEST_F(LeftSide, AFillOfNothingLeavesNoGauge) {
    EmbellishmentDisplay& grid = *panel().getEmbellishmentPanel()->getGrid();
    show(CommandId::embellishmentsTab, grid);
    wxGauge& gauge = firstChild<wxGauge>(*grid.GetParent());
    gauge.Show();  // as by a slow fill before
    // An empty list brings no cell whose arrival could hide the gauge, so the end of the fill
    // itself must do it.
    grid.setItems({}, true);
    waitForCells(grid);
    EXPECT_EQ(grid.getItemCount(), 0);
    EXPECT_FALSE(gauge.IsShown());
}

TEST_F(LeftSide, ABackgroundHasNoCornerThatTurnsItAndGoesToAllPagesInOneStep) {
    choose(*m_frame, CommandId::backgroundsTab);
    Library& grid = *panel().getBackgroundPanel()->getLibrary();
    ModalDialogs dialogs;
    // Set before the double click, since a modal dialog keeps ProcessWindowEvent from returning
    // until it is answered.
    dialogs.answer(wxID_CANCEL);  // its preview
    for (const wxEventType type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_UP, wxEVT_LEFT_DCLICK}) {
        wxMouseEvent event(type);
        // Six pixels from the corner of the first cell, where a click must count as one on the
        // cell and leave the rotation at 0.
        event.SetPosition(grid.getCellRect(0).GetPosition() + wxPoint(6, 6));
        grid.ProcessWindowEvent(event);
    }
    EXPECT_EQ(getUserRotation(grid.getThumbs().getCell(0)->reference), 0);

    wxCommandEvent toAll(wxEVT_MENU, BackgroundPanel::applyToAllLayouts);
    grid.ProcessWindowEvent(toAll);
    // One step for all pages together, and the cancelled preview has added none.
    EXPECT_EQ(steps(), 1);
    EXPECT_TRUE(windowDocument()->getPage(3).hasBackground());
}

TEST_F(LeftSide, AFrameGoesToAllPhotosAfterAQuestionAndTheGridStaysWhereItIs) {
    show(CommandId::framesTab, frames());
    ASSERT_EQ(frames().getItemCount(), 62);
    // Scrolled on purpose: the grid fills again after the frame is applied and must not jump back
    // to the top.
    frames().Scroll(0, 5);
    ModalDialogs dialogs;
    dialogs.answer(wxID_YES);
    doubleClick(frames(), 11);
    EXPECT_EQ(steps(), 1);
    for (const OvPageObject& photo : page().objects())
        EXPECT_EQ(photo.getFrameType().style, FrameType::image);
    waitForCells(frames());
    EXPECT_EQ(frames().GetViewStart().y, 5);
    EXPECT_TRUE(m_frame->isFrameUsed(page().getObject(0)->getFrameType()));
}

TEST_F(LeftSide, TheKeylineControlsFollowTheSelectedPhotoAlsoToAThicknessThatTheListLacks) {
    page().getObject(0)->setFrameType(FrameType(OvColour(200, 0, 0), 0.6));
    show(CommandId::framesTab, frames());
    auto& thickness = control<ComboBox>(panel(), FramePanel::thickness);
    // Taken before a photo is selected, to see later that the entry for 0.60 doesn't stay in the
    // list.
    const unsigned usual = thickness.GetCount();
    m_frame->getCanvasPanel()->getSpread().selectIndex(1, 0);
    settle();
    EXPECT_EQ(thickness.GetValue(), "0.60");
    // They come to rest, though the photos may be read only now, and are drawn once more then.
    EXPECT_TRUE(waitUntil([&] {
        settle();
        return !frames().isFilling();
    }));

    // Changes the thickness alone: the colour (200, 0, 0) must come through unchanged.
    pickEntry(FramePanel::thickness, "2.00");
    EXPECT_EQ(page().getObject(0)->getFrameType(), FrameType(OvColour(200, 0, 0), 2));
    m_frame->getCanvasPanel()->getSpread().clearSelection();
    settle();
    EXPECT_EQ(thickness.GetValue(), "0.50");
    EXPECT_EQ(thickness.GetCount(), usual);
    EXPECT_FALSE(thickness.IsEnabled());
}

TEST_F(LeftSide, ArrowsGoThroughAClosedListAndOnlyAChoiceLeadsBackToThePage) {
    // The first pair names its type because the loop can't deduce one from nested braces alone.
    for (const auto& [tab, id] : {std::pair<int, int>(CommandId::backgroundsTab, BackgroundPanel::filter),
                                  {CommandId::framesTab, FramePanel::category}}) {
        choose(*m_frame, tab);
        auto& list = control<ComboBox>(panel(), id);
        list.SetFocus();
        for (const int line : {1, 2}) {
            press(WXK_DOWN);
            EXPECT_TRUE(waitUntil([&] { return list.GetSelection() == line; })) << tab;
        }
        EXPECT_TRUE(list.HasFocus());
        list.Popup();
        settle();
        for (const int key : {WXK_UP, WXK_RETURN}) simulator().Char(key);
        EXPECT_TRUE(waitUntil([] { return dynamic_cast<Canvas*>(wxWindow::FindFocus()); })) << tab;
        EXPECT_EQ(list.GetSelection(), 1);
    }
}

TEST_F(LeftSide, TemplatesAreThoseForThePageAndOneIsAppliedInOneStep) {
    Template::Grid& grid = *templates().getGrid();
    show(CommandId::layoutsTab, grid);
    const OvRect before = page().getObject(0)->getRect();
    grid.selectItem(0);
    // Page 1 has two photos, so the templates offered have two places.
    EXPECT_EQ(grid.getSelectedTemplate()->countPhotoPlaces(), 2);
    grid.SetFocus();
    press(WXK_RETURN);
    EXPECT_TRUE(waitUntil([] { return steps() == 1; }));
    EXPECT_NE(page().getObject(0)->getRect(), before);
    // Applying a template fills the grid again; the selection must outlast that.
    waitForCells(grid);
    EXPECT_EQ(grid.getFirstSelected(), 0);
    doubleClick(grid, 1);
    EXPECT_EQ(steps(), 1) << "who looks for a template clicks on many";

    m_frame->goToPage(2);
    // Page 2 is empty, yet the filter asks for 1 photo, the lowest count that can be typed. The
    // selected template was one for two photos and is given up.
    EXPECT_EQ(grid.getFilter().count, 1);
    EXPECT_FALSE(grid.getSelectedTemplate());
}

TEST_F(LeftSide, CellsFollowAPhotoThatAnotherProgramChangesAndKeepTheirSelection) {
    const wxString path = wxFileName::CreateTempFileName(wxGetHomeDir() + "/photo") + ".jpg";
    // Writes a picture of one colour and sets its file times by hand. Two writes in quick
    // succession could otherwise carry nearly the same time and look like one unchanged file.
    const auto paint = [&](const OvColour& colour, time_t seconds) {
        Image image(900, 600);
        image.fill(colour);
        photos::save(path, MagickImage(image).writeJpeg(95));
        const wxDateTime time(seconds);
        wxFileName(path).SetTimes(&time, &time, nullptr);
    };
    paint({0, 0, 255}, 1000000);
    OvPicture photo("file://" + path, 90, false);
    photo.updateTimestamp();
    windowDocument()->getPage(2).addObject(photo);
    m_frame->goToPage(2);
    Template::Grid& grid = *templates().getGrid();
    show(CommandId::layoutsTab, grid);
    grid.selectItem(1);
    // JPEG doesn't keep colours exactly, so half of the range decides: the red value is near 0 for
    // blue and near 255 for red.
    const auto isRed = [&] { return grid.getBitmap(0).ConvertToImage().GetRed(50, 35) > 128; };
    EXPECT_FALSE(isRed());
    // The blue picture must be in the cache first. Otherwise the cells could turn red merely
    // because the file was read late.
    ASSERT_TRUE(waitUntil([&] { return CanvasImageCache::instance().findDecoded(photo) != nullptr; }));

    paint({255, 0, 0}, 2000000);
    // Called directly, in place of the user coming back from another program.
    m_frame->onAppActivated();
    EXPECT_TRUE(waitUntil(isRed));
    EXPECT_EQ(grid.getFirstSelected(), 1);
}

TEST_F(LeftSide, ATypedCountIsCheckedAsItWasTyped) {
    show(CommandId::layoutsTab, *templates().getGrid());
    ModalDialogs dialogs;
    const auto typeCount = [&](const wxString& text) {
        wxCommandEvent event(wxEVT_TEXT, Template::Panel::photoCount);
        event.SetString(text);
        templates().ProcessWindowEvent(event);
        settle();
        return templates().getGrid()->getFilter().count;
    };
    // An empty field falls back to the number of photos on the page.
    EXPECT_EQ(typeCount(""), 2);
    EXPECT_EQ(typeCount("24"), 24);
    dialogs.answer(wxID_OK);
    // 25 is just above the limit: the filter keeps the 24 from before, and the comparison below
    // also proves that neither earlier input caused a message.
    EXPECT_EQ(typeCount("25"), 24);
    EXPECT_EQ(dialogs.messages,
              std::vector<wxString>{"Invalid value. The number of placeholders must be between 1 and 24."});
}

TEST_F(LeftSide, APageIsSavedAsATemplateOfferedAtOnceAndDeletedAgain) {
    Template::Grid& grid = *templates().getGrid();
    show(CommandId::layoutsTab, grid);
    // Shows saved templates alone, so the counts of 1 and 0 below are about the one made here.
    pickEntry(Template::Panel::category, "Saved");
    ModalDialogs dialogs;
    dialogs.use([&](wxDialog& dialog) {
        ::press(dialog, wxID_OK);  // refused without a name
        firstChild<wxTextCtrl>(dialog).SetValue("Mine");
        ::press(dialog, wxID_OK);
    });
    dialogs.answer(wxID_OK);
    choose(*m_frame, CommandId::saveLayoutAsTemplate);
    // The path is made from the page format, the number of photos and the typed name.
    const wxString path = Template::savedTemplatePath(PageFormat::landscape, 2, "Mine");
    EXPECT_TRUE(wxFileExists(path));
    waitForCells(grid);
    EXPECT_EQ(grid.getItemCount(), 1);

    dialogs.use([&](wxDialog& dialog) {
        firstChild<wxListBox>(dialog).SetSelection(0);
        ::press(dialog, wxID_DELETE);
        ::press(dialog, wxID_CANCEL);
    });
    choose(*m_frame, CommandId::manageSavedTemplates);
    EXPECT_FALSE(wxFileExists(path));
    // The grid has to drop the deleted template by itself, without a change of tab or category.
    waitForCells(grid);
    EXPECT_EQ(grid.getItemCount(), 0);
}

TEST_F(LeftSide, AFailedWriteOfAllPagesIsShown) {
    // Keeps wxWidgets' own log messages quiet as long as it lives, since the failure is intended.
    const wxLogNull quiet;
    const wxString blocked = Template::savedTemplatePath(PageFormat::landscape, 2, "0010");
    // A directory in the place of the template file makes writing it fail.
    wxFileName::Mkdir(blocked, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
    ModalDialogs dialogs;
    dialogs.answer(wxID_OK);
    choose(*m_frame, CommandId::saveAllAsTemplates);
    // Exactly one message, though the command goes over all pages.
    EXPECT_EQ(dialogs.messages, std::vector<wxString>{"Error saving template"});
    // Removed again, or later saves under this name would fail as well.
    wxRmdir(blocked);
}

}  // namespace
