/*
 * Drives the photo library of a real main window over a folder of small JPEGs that each test
 * writes for itself. Mouse events go straight to the grid's handlers and take effect at once,
 * while keys and some clicks come through the input simulator and have to be waited for. Folders
 * and thumbnails are read in the background, so what depends on them is polled with waitUntil.
 * What the grid shows or has selected is compared as a string of first letters, which is why the
 * photos in a test mostly differ in theirs.
 */
#include "app/library/library.h"

#include <gdk/gdkx.h>
#include <gtk/gtk.h>
#include <wx/filename.h>

#include "app/controller/testwindow.h"
#include "app/layout/canvaspanel.h"
#include "app/library/historycombo.h"
#include "app/library/librarypanel.h"
#include "app/widgets/commandid.h"
#include "engine/dibrenderer/caches/librarythumbcache.h"
#include "engine/editing/editedspread.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programenvironment.h"
#include "support/look.h"
#include "support/modaldialogs.h"
#include "support/photos.h"

using namespace Ov;

namespace {

class PhotoLibrary : public WindowTest {
protected:
    // The folder is named after the running test, so tests don't see one another's photos. Sorting
    // by name makes cell numbers predictable, and the tests that click on a numbered cell rely on
    // it.
    void SetUp() override {
        ProgramEnvironment::getInstance().createFolders();
        m_folder = wxGetHomeDir() + "/" + testing::UnitTest::GetInstance()->current_test_info()->name();
        wxMkdir(m_folder);
        AppSettings::getInstance().setStartTabSortType(ThumbList::byName);
        open(2);
    }
    LibraryPanel& panel() const { return *m_frame->getLibraryPanel(); }
    Library& grid() const { return *m_frame->getLibrary(); }

    // The picture is encoded once and written under whatever name is asked for, even one that
    // doesn't end in .jpg. Its shape matters: at 300 by 200 it leaves a free strip above it in a
    // cell, and half its width is the 150 that the large view is measured by. A subfolder in the
    // name has to exist already.
    void addPhoto(const wxString& name) const {
        static const auto jpeg = photos::makeJpeg({.width = 300, .height = 200});
        photos::save(m_folder + "/" + name, jpeg);
    }
    void show(const std::vector<wxString>& names) {
        for (const wxString& name : names) addPhoto(name);
        panel().setFolder(m_folder);
        // Before the background work has begun nothing is being thumbnailed either, so the first
        // thumbnail has to be there too. At least one of the names must therefore be a readable
        // photo. A failure here leaves this method but not the test that called it.
        ASSERT_TRUE(waitUntil([&] { return !grid().isThumbnailing() && grid().hasThumbnail(0); }));
        settle();
    }
    wxString location(const wxString& name) const { return "file://" + m_folder + "/" + name; }
    /// The first letters of the cells' names.
    wxString cells(bool selectedOnly = false) const {
        wxString letters;
        const ThumbList& thumbs = grid().getThumbs();
        // Goes through the cells in order, so the string tells the sorting as well, and it keeps
        // the case of the letters.
        for (int cell = 0; cell < thumbs.getCellCount(); ++cell) {
            const Thumb& thumb = *thumbs.getCell(cell);
            if (!selectedOnly || thumbs.isSelected(thumb)) letters += thumb.reference.name[0];
        }
        return letters;
    }
    // The offset counts from the top left corner of the cell. A cell number just past the last
    // photo is allowed and hits an empty place, as click(5) does with five photos.
    void send(wxEventType type, int cell, int modifiers = 0, const wxPoint& offset = {50, 60}) const {
        wxMouseEvent event(type);
        event.SetPosition(grid().getCellRect(cell).GetPosition() + offset);
        event.SetShiftDown(modifiers & wxMOD_SHIFT);
        event.SetControlDown(modifiers & wxMOD_CONTROL);
        grid().ProcessWindowEvent(event);
    }
    void click(int cell, int modifiers = 0, const wxPoint& offset = {50, 60}) const {
        send(wxEVT_LEFT_DOWN, cell, modifiers, offset);
        send(wxEVT_LEFT_UP, cell, modifiers, offset);
    }
    // The picture is put straight into the document, past the window's commands, so the set of
    // used photos has to be rebuilt by hand. Hiding used photos depends on that set.
    void place(const wxString& name, int page) const {
        addLibraryPicture(windowDocument()->getPage(page), ImageReference(location(name)), false);
        m_frame->rebuildUsedPhotoSet();
    }

    wxString m_folder;
};

// Offset in a cell of the icon that turns a photo clockwise by 90 degrees; it reacts once the
// photo has been selected.
const wxPoint rightIcon(92, 6);

}  // namespace

TEST_F(PhotoLibrary, ShowsWhatCanBeReadAndFollowsTheFolder) {
    // Neither of these two can be decoded, and d.gif holds a good JPEG under an ending that the
    // library doesn't take. That leaves three of five, with C.JPG sorted between a and f
    // regardless of case.
    photos::save(m_folder + "/broken.jpg", {1, 2, 3});
    photos::save(m_folder + "/empty.jpg", {});
    show({"C.JPG", "a.jpeg", "d.gif", "f.jpg"});
    EXPECT_EQ(cells(), "aCf");
    click(1);

    // One photo goes, one comes and the broken one becomes readable, all without the library being
    // told; activating the program has to make it look again. Cell 2 is then e.jpg, so its
    // thumbnail shows that new photos get theirs too.
    wxRemoveFile(m_folder + "/a.jpeg");
    addPhoto("e.jpg");
    addPhoto("broken.jpg");
    m_frame->onAppActivated();
    ASSERT_TRUE(waitUntil([&] { return cells() == "bCef" && grid().hasThumbnail(2); })) << cells();
    EXPECT_EQ(cells(true), "C");
}

TEST_F(PhotoLibrary, FindsPhotosThatCameWhileItWasHidden) {
    show({"a.jpg"});
    // The folder is reloaded while another tab hides the library, and b.jpg comes after that.
    // Activation happens while it is still hidden, so the change must be found by the time the
    // photos tab is back.
    choose(*m_frame, CommandId::backgroundsTab);
    panel().reloadFolder();
    addPhoto("b.jpg");
    m_frame->onAppActivated();
    choose(*m_frame, CommandId::photosTab);
    EXPECT_TRUE(waitUntil([&] { return cells() == "ab"; }));
}

TEST_F(PhotoLibrary, KeepsPixelsOnlyNearWhatIsSeen) {
    std::vector<wxString> names;
    // Padding with zeros makes the order by name the order by number, so cell 199 is 199.jpg.
    for (int i = 0; i < 200; ++i) names.push_back(wxString::Format("%03d.jpg", i));
    show(names);
    EXPECT_FALSE(grid().hasThumbnail(199));
    grid().locatePhoto(ImageReference(location("199.jpg")));
    // Moving to the end must also drop the thumbnail of the first cell; otherwise a large folder
    // would keep the pixels of all its photos. Going back has to make it again.
    EXPECT_TRUE(waitUntil([&] { return grid().hasThumbnail(199) && !grid().hasThumbnail(0); }));
    grid().locatePhoto(ImageReference(location("000.jpg")));
    EXPECT_TRUE(waitUntil([&] { return grid().hasThumbnail(0); }));
}

TEST_F(PhotoLibrary, PartsOfAWheelsStepsThatAddUpToOneMoveItByOneRow) {
    std::vector<wxString> names;
    for (int i = 0; i < 60; ++i) names.push_back(wxString::Format("%02d.jpg", i));
    show(names);
    GdkEvent* event = gdk_event_new(GDK_SCROLL);
    // Freeing the event gives up a reference to its window, so it needs one of its own; without it
    // the grid's window would lose one that it still counts on.
    event->scroll.window = GDK_WINDOW(g_object_ref(gtk_widget_get_window(grid().GetConnectWidget())));
    event->scroll.direction = GDK_SCROLL_SMOOTH;
    // The parts 0.3 and 0.7 add up to one step and move by one row, from 0 to 1. A whole step that
    // comes at once moves by three, from 1 to 4.
    for (const auto& [steps, row] : {std::pair{0.3, 0}, {0.7, 1}, {1.0, 4}}) {
        event->scroll.delta_y = steps;
        gtk_widget_event(grid().GetConnectWidget(), event);
        EXPECT_EQ(grid().GetViewStart().y, row);
    }
    gdk_event_free(event);
}

TEST_F(PhotoLibrary, FinerThumbnailsTakeThePlaceOfTheOthersOnAFinerScreen) {
    show({"a.jpg"});
    gdk_x11_display_set_window_scale(gdk_display_get_default(), 2);
    EXPECT_TRUE(waitUntil([&] {
        // Checked on every poll, so the coarse thumbnail must stay in view until the finer one
        // replaces it, with no empty cell in between.
        EXPECT_TRUE(grid().hasThumbnail(0));
        const auto made = LibraryThumbCache::instance().getThumbnail(ImageReference(location("a.jpg")));
        return made && made->width() == 2 * Thumb::side;
    }));
    // The scale belongs to the whole display, and later tests in the same process would otherwise
    // run with it.
    gdk_x11_display_set_window_scale(gdk_display_get_default(), 1);
}

TEST_F(PhotoLibrary, SelectsByClickShiftAndControl) {
    show({"a.jpg", "b.jpg", "c.jpg", "d.jpg", "e.jpg"});
    click(3);
    // Shift selects the range from the last plain click, cells 3 down to 1, which are b, c and d.
    // Control then takes out c, which was selected, and adds e, which was not.
    click(1, wxMOD_SHIFT);
    EXPECT_EQ(cells(true), "bcd");
    click(2, wxMOD_CONTROL);
    click(4, wxMOD_CONTROL);
    EXPECT_EQ(cells(true), "bde");
    // Pressing on a photo that is already selected leaves the others selected; the release without
    // a drag reduces the selection to that photo. Doing it on the press would make it impossible
    // to drag several.
    send(wxEVT_LEFT_DOWN, 1);
    EXPECT_EQ(cells(true), "bde") << "they may be about to be dragged";
    send(wxEVT_LEFT_UP, 1);
    EXPECT_EQ(cells(true), "b");
    // Cells count from 0, so with five photos this is the empty place behind the last, and a click
    // there clears the selection.
    click(5);
    EXPECT_EQ(cells(true), "");
}

TEST_F(PhotoLibrary, ATurnShowsAtOnceAndReachesNewAndPlacedPictures) {
    show({"a.jpg", "b.jpg"});
    place("a.jpg", 2);
    // A point in the strip that the wide photo leaves free. After a quarter turn the photo stands
    // upright and covers it, so a changed colour proves that the cell was redrawn turned.
    const wxPoint aboveWidePhoto = grid().getCellRect(0).GetPosition() + wxPoint(50, 6);
    const auto turnOf = [&](const char* name) { return getUserRotation(ImageReference(location(name))); };
    click(0, 0, rightIcon);
    EXPECT_EQ(turnOf("a.jpg"), 0) << "there was no icon yet";
    const wxColour ground = colourAt(look(grid()), aboveWidePhoto.x, aboveWidePhoto.y);

    // Cell 0 has been selected by the click before, so now both are, and the icon on one of them
    // turns both. The selection survives that click.
    click(1, wxMOD_CONTROL);
    click(0, 0, rightIcon);
    EXPECT_EQ(cells(true), "ab");
    EXPECT_EQ(turnOf("b.jpg"), 90);
    EXPECT_NE(colourAt(look(grid()), aboveWidePhoto.x, aboveWidePhoto.y), ground);
    EXPECT_EQ(windowDocument()->getPage(2).getObject(0)->getQuarterRotation(), 90);
    EXPECT_TRUE(windowDocument()->isModified());
    // Undo reaches the picture on the page, which goes from 90 back to 0.
    choose(*m_frame, wxID_UNDO);
    EXPECT_EQ(windowDocument()->getPage(2).getObject(0)->getQuarterRotation(), 0);

    // The page serves as a mere container here: it receives a new picture for both selected
    // photos. The second, b.jpg, was never placed, so its 90 degrees come from the turn kept for
    // the photo itself.
    OvPage all;
    grid().getSelectedPictures(all);
    ASSERT_EQ(all.getObjectCount(), 2);
    EXPECT_EQ(all.getObject(1)->getQuarterRotation(), 90);
    EXPECT_FALSE(static_cast<OvPicture*>(all.getObject(1))->updateTimestamp());
}

TEST_F(PhotoLibrary, HidesUsedPhotosUntilOneIsLookedFor) {
    show({"a.jpg", "b.jpg", "c.jpg"});
    panel().setHideUsed(true);
    place("b.jpg", 1);
    EXPECT_EQ(cells(), "ac");
    // Points at object 0 on page 1, the b.jpg just placed. Looking for it must bring the used
    // photos back, or there would be no cell to select.
    PageSelection placed;
    placed.add(1, 0);
    m_frame->getSpread().setSelection(placed);
    choose(*m_frame, CommandId::locatePhotoInLibrary);
    EXPECT_EQ(cells(), "abc");
    EXPECT_EQ(cells(true), "b");

    // This file shares its name with the c.jpg on show but lies in a subfolder. Photos are told
    // apart by their whole location, so nothing matches and b stays selected.
    wxMkdir(m_folder + "/other");
    addPhoto("other/c.jpg");
    grid().locatePhoto(ImageReference(location("other/c.jpg")));
    EXPECT_EQ(cells(true), "b");
}

TEST_F(PhotoLibrary, BeginsWithTheLatestFolderThatIsStillThere) {
    // The list holds one folder a line, the latest first. As /gone doesn't exist, the second entry
    // is opened, and the missing one is dropped from the history.
    AppSettings::getInstance().setRecentFolderList("/gone\n" + m_folder + "\n/tmp");
    open(2);
    panel().restoreLastFolder();
    EXPECT_EQ(grid().getCwd(), m_folder);
    const auto& history = *static_cast<HistoryCombo*>(panel().FindWindow(LibraryPanel::recentFolder));
    EXPECT_EQ(history.toText(), m_folder + "\n/tmp");
    panel().setFolder(m_folder);
    EXPECT_EQ(AppSettings::getInstance().getRecentFolderList(), m_folder + "\n/tmp") << "for the next start";
    // In capitals the path names no existing folder, and asking for that leaves the current one
    // open.
    panel().setFolder(m_folder.Upper());
    EXPECT_EQ(grid().getCwd(), m_folder);
    // The settings outlive the window, so the test's list is emptied for whatever runs next.
    AppSettings::getInstance().setRecentFolderList("");
}

// The list is filled anew each time, which disables the arrow beside it for a moment.
TEST_F(PhotoLibrary, ArrowKeysGoOnThroughTheRecentFolders) {
    wxMkdir(m_folder + "/other");
    // The empty string stands for the test's own folder. It is opened last and so heads the list,
    // with /other below it.
    for (const auto* folder : {"/other", ""}) panel().setFolder(m_folder + folder);
    simulator().MouseMove(panel().FindWindow(LibraryPanel::recentFolder)->GetScreenRect().GetBottomRight() -
                          wxPoint(9, 9));
    simulator().MouseClick();
    settle();
    // The click on the arrow opened the list; Escape closes it again but leaves the keyboard with
    // the control.
    simulator().Char(WXK_ESCAPE);
    // The first Down goes to /other. That makes it the latest folder, so the next Down comes back
    // to the one before; it arrives only if the refilled list still has the keyboard.
    for (const auto* folder : {"/other", ""}) {
        press(WXK_DOWN);
        EXPECT_TRUE(waitUntil([&] { return grid().getCwd() == m_folder + folder; })) << folder;
    }
}

// Without the focus they would move what is selected on the page.
TEST_F(PhotoLibrary, HearsTheKeysAfterAFolderWasChosenInTheOpenList) {
    wxMkdir(m_folder + "/other");
    for (const auto* folder : {"/other", ""}) panel().setFolder(m_folder + folder);
    const auto shows = [this](const char* folder) {
        return waitUntil([&] { return grid().getCwd() == m_folder + folder; });
    };
    const wxRect list = panel().FindWindow(LibraryPanel::recentFolder)->GetScreenRect();
    // The list can be opened at its text or at its arrow, and both ways have to hand the keyboard
    // to the grid after a choice.
    const std::pair<const char*, wxPoint> choices[] = {{"/other", list.GetTopLeft() + wxPoint(9, 9)},
                                                       {"", list.GetBottomRight() - wxPoint(9, 9)}};
    for (const auto& [folder, place] : choices) {
        simulator().MouseMove(place);
        simulator().MouseClick();
        settle();
        for (const int key : {WXK_DOWN, WXK_RETURN}) simulator().Char(key);
        EXPECT_TRUE(shows(folder)) << folder;
        EXPECT_TRUE(waitUntil([&] { return grid().HasFocus(); })) << folder;
    }

    m_frame->getCanvasPanel()->SetFocus();
    settle();
    // The pointer still stands where the last choice was clicked, so the wheel turns over the list
    // although the canvas has the focus. It changes the folder but must not draw the keyboard
    // away.
    std::ignore = std::system("xdotool click 5");  // the wheel, on the list's arrow
    EXPECT_TRUE(shows("/other"));
    settle();
    EXPECT_FALSE(grid().HasFocus()) << "the user is still at work on the page";
}

TEST_F(PhotoLibrary, ADoubleClickShowsThePhotoLargeUntilAKey) {
    show({"a.jpg"});
    ModalDialogs dialogs;
    dialogs.use([](wxDialog& dialog) {
        ASSERT_TRUE(waitUntil([&] { return dialog.IsActive() && dialog.IsMaximized(); }));
        // The photo is 300 wide and shown at its own size, so it reaches 150 to either side of the
        // middle: 148 is still photo and 152 is already the black around it.
        const auto colourBesideMiddle = [&](int distance) {
            const wxImage shown = look(*dialog.GetChildren()[0]);
            return colourAt(shown, shown.GetWidth() / 2 - distance, shown.GetHeight() / 2);
        };
        EXPECT_TRUE(waitUntil([&] { return colourBesideMiddle(148) != *wxBLACK; }))
            << "read in the background";
        EXPECT_EQ(colourBesideMiddle(152), *wxBLACK);
        simulator().Char('x');
    });
    click(0, 0, rightIcon);  // there was none yet
    send(wxEVT_LEFT_DCLICK, 0, 0, rightIcon);
    EXPECT_EQ(getUserRotation(ImageReference(location("a.jpg"))), 0);

    // Now the icon is there, and a quick second click on it counts as another turn, 0 to 90 to
    // 180, instead of opening the large view. No further dialog is prepared for it.
    click(0, 0, rightIcon);
    send(wxEVT_LEFT_DCLICK, 0, 0, rightIcon);
    EXPECT_EQ(getUserRotation(ImageReference(location("a.jpg"))), 180);
}

TEST_F(PhotoLibrary, TheKeyboardAloneBringsPhotosToThePage) {
    OvPage& page = windowDocument()->getPage(1);
    page.addObject(PageObjects::PicturePlaceHolder({30, 30, 40, 40}));
    show({"a.jpg", "b.jpg", "c.jpg"});
    panel().FindWindow(LibraryPanel::reloadButton)->SetFocus();
    press(WXK_TAB);
    ASSERT_TRUE(waitUntil([&] { return wxWindow::FindFocus() == &grid(); }));
    // Down and Return bring c.jpg, Home and Return a.jpg, Right and Return b.jpg. The first fills
    // the placeholder, which is why three objects are on the page in the end and not four.
    for (const int key : {WXK_DOWN, WXK_RETURN, WXK_HOME, WXK_RETURN, WXK_RIGHT, WXK_RETURN}) press(key);
    ASSERT_TRUE(waitUntil([&] { return page.getObjectCount() == 3; })) << page.getObjectCount();
    std::vector<wxString> photos;
    std::set<double> lefts;
    for (const OvPageObject& object : std::as_const(page).objects()) {
        ASSERT_TRUE(object.isPicture());
        photos.push_back(static_cast<const OvPicture&>(object).getImageReference().location);
        // Pictures at the same left edge would fall together in the set; three different edges
        // mean that none lies exactly on another.
        lefts.insert(object.getRect().x);
    }
    EXPECT_EQ(photos, (std::vector{location("c.jpg"), location("a.jpg"), location("b.jpg")}));
    EXPECT_EQ(lefts.size(), 3) << "each is seen";
}

TEST_F(PhotoLibrary, DeleteTakesNothingFromThePageButWhatReturnHasJustAdded) {
    show({"a.jpg", "b.jpg"});
    place("a.jpg", 1);
    const OvPage& page = windowDocument()->getPage(1);
    m_frame->getSpread().selectIndex(1, 0);
    click(1);
    ASSERT_TRUE(waitUntil([&] { return wxWindow::FindFocus() == &grid(); }));
    // The picture on the page is still selected there, but the grid has the keyboard, so none of
    // these keys may remove it. Nothing visible can be waited for; had a.jpg gone, the count after
    // Return would be 1 instead of 2.
    press(WXK_DELETE);
    press(WXK_DELETE, wxMOD_ALT);
    press('C', wxMOD_CONTROL);
    press(WXK_DELETE);
    press(WXK_RETURN);
    ASSERT_TRUE(waitUntil([&] { return page.getObjectCount() == 2; }));
    // Directly after Return, Delete takes back the picture just added, and a.jpg remains.
    press(WXK_DELETE);
    ASSERT_TRUE(waitUntil([&] { return page.getObjectCount() == 1; }));
    EXPECT_EQ(static_cast<const OvPicture*>(page.getObject(0))->getImageReference().location,
              location("a.jpg"));

    // Undo returns b.jpg. Moving on to another photo ends the link with what Return added, so this
    // Delete does nothing and the next undo takes back the adding, from 2 to 1. Had Delete removed
    // something, the undo would have restored that instead.
    press('Z', wxMOD_CONTROL);
    ASSERT_TRUE(waitUntil([&] { return page.getObjectCount() == 2; }));
    press(WXK_LEFT);
    press(WXK_DELETE);
    press('Z', wxMOD_CONTROL);
    ASSERT_TRUE(waitUntil([&] { return page.getObjectCount() == 1; })) << "there was one step to undo";
}

TEST_F(PhotoLibrary, SaysSoWhenTheFolderHasNoPhotos) {
    // Counting stops as soon as a second colour is found, so a result of 1 means that nothing is
    // drawn on the ground, neither photo nor message.
    const auto isBlank = [&] { return look(grid()).CountColours(1) == 1; };
    panel().setFolder(m_folder);
    EXPECT_TRUE(waitUntil([&] { return !isBlank(); }));
    grid().clearThumbs();  // as for an export, which says nothing about the folder
    EXPECT_TRUE(isBlank());
    grid().reload();
    EXPECT_TRUE(waitUntil([&] { return !isBlank(); }));
}
