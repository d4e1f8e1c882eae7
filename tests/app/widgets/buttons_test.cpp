/*
 * Puts the program's own buttons, tabs and check boxes on a real window and checks how they look,
 * how large they are and when they report a click. Looks are mostly judged by one corner pixel,
 * which shows the background and thus how far the state has brightened it. Where only the handlers
 * matter, mouse events are passed straight to the control; where focus, hovering or capture
 * matter, the real pointer and keyboard are driven, and the test has to wait for the effect. Tests
 * that change the screen scale or the partner set it back themselves, as these are shared by all
 * tests.
 */
#include <wx/dialog.h>
#include <wx/textctrl.h>
#include <wx/tglbtn.h>

#include <cstring>

#include "app/widgets/bitmapbutton.h"
#include "app/widgets/bitmaptogglebutton.h"
#include "app/widgets/buttonfaces.h"
#include "app/widgets/controlswindow.h"
#include "app/widgets/messageicon.h"
#include "app/widgets/savebutton.h"
#include "app/widgets/switchcheckbox.h"
#include "app/widgets/switchstaticbitmap.h"
#include "app/widgets/switchtabbitmapbutton.h"
#include "engine/image/brandingimage.h"
#include "engine/platform/screenfigures.h"
#include "engine/settings/appsettings.h"
#include "support/look.h"
#include "support/secondpartner.h"

using namespace Ov;

namespace {

// Registered before `main` starts, so it is set up ahead of the first test. The framework owns the
// object and deletes it.
const testing::Environment* const secondPartner = testing::AddGlobalTestEnvironment(new SecondPartner);

class Buttons : public ControlsWindow {
protected:
    /// The last pixel of the first line.
    static wxColour corner(wxWindow& window) {
        const wxImage shown = look(window);
        return colourAt(shown, shown.GetWidth() - 1, 0);
    }
    // Hands the event directly to the window: the pointer does not move, and neither hovering nor
    // focus follows from the desktop. The place is relative to the window, and the default lies
    // just inside it.
    static void mouse(wxWindow& window, wxEventType type, const wxPoint& place = {1, 1}) {
        wxMouseEvent event(type);
        event.SetEventObject(&window);
        event.SetPosition(place);
        window.ProcessWindowEvent(event);
    }
    static void click(wxWindow& window) {
        mouse(window, wxEVT_LEFT_DOWN);
        mouse(window, wxEVT_LEFT_UP);
    }
};

wxColour brighter(const wxColour& colour, int amount) {
    return OvColour(colour).adjusted(amount);
}

// The corner pixel has to be background for `corner` to tell the state, so a picture that covers
// its corners would not do here.
const wxString picture = "tab-icon-folder.png";  // with clear corners
constexpr auto style = SwitchTextStyleId::panelTitle;
constexpr auto background = SwitchColourId::middlePanelBar;

TEST_F(Buttons, LookLikeTheirState) {
    const wxColour plain = SwitchObject::getColour(background);
    auto* button = new SwitchBitmapButton(m_panel, wxID_ANY, picture, "", "", "", "", style, background);
    EXPECT_EQ(corner(*button), plain);
    moveTo(*button);
    EXPECT_TRUE(waitUntil([&] { return corner(*button) == brighter(plain, 25); }));
    // The pointer has to leave first, or hovering could have a part in the brightness measured
    // next.
    moveTo(*m_frame, {300, 200});
    button->setToggled(true);
    EXPECT_EQ(corner(*button), brighter(plain, 50));
    button->Disable();
    // Disabled wins over toggled, but the toggled state is kept and shows again when the button is
    // enabled.
    EXPECT_EQ(corner(*button), plain);
    button->Enable();
    EXPECT_EQ(corner(*button), brighter(plain, 50));
    // Disabling the parent has to dim the button as well, although the button itself was never
    // told to.
    m_panel->Disable();
    EXPECT_EQ(corner(*button), plain);
    m_panel->Enable();

    auto* text = new SwitchBitmapButton(m_panel, wxID_ANY, "Sort", {80, 20}, style, background,
                                        wxALIGN_CENTRE_VERTICAL, 0);
    text->setToggled(true);
    // With a last argument of 0, the button does not brighten even when toggled.
    EXPECT_EQ(corner(*text), plain);
    EXPECT_EQ(text->GetSize(), wxSize(80, 20));
}

TEST_F(Buttons, TheSaveButtonKeepsItsLabelWhileItShinesAndWhenTheSkinChanges) {
    auto* button = new SaveButton(m_panel, 5, "main-butt-save.png", "Save", style, background);
    const wxSize size = button->GetSize();
    button->setHighlighted(true);
    // The skin changes while the button shines, the moment at which both could disturb its size.
    SwitchObject::switchAllObjects();
    EXPECT_EQ(button->GetSize(), size);
    EXPECT_EQ(corner(*button), SwitchObject::getColour(SwitchColourId::saveButton));
    button->setHighlighted(false);
    EXPECT_EQ(corner(*button), SwitchObject::getColour(background));
}

TEST_F(Buttons, KeepTheirSizeAtDoubleScaleAndShowMore) {
    // Creates new controls on each call, so that each set is built from pictures for the scale in
    // force at that time.
    const auto sizes = [&] {
        const SwitchBitmapButton::ThreeImages bar{"standard-button-h48-l.png", "standard-button-h48-c.png",
                                                  "standard-button-h48-r.png"};
        return std::vector{
            (new SwitchBitmapButton(m_panel, wxID_ANY, picture, "", "", "Save", "", style, background))
                ->GetSize(),
            (new SwitchBitmapButton(m_panel, wxID_ANY, bar, "Go", "", style, background))->GetSize(),
            (new SwitchTabBitmapButton(m_panel, wxID_ANY, picture, background, "Themes", style, ""))
                ->GetSize(),
            (new SwitchStaticBitmap(m_panel, wxID_ANY, picture, "", background))->GetMinSize(),
            makeMessageIcon(m_panel, MessageIcon::done)->GetBestSize(),
            getBrandingBitmap(picture).GetLogicalSize(),
            getBrandingBitmap("barcode.png").GetLogicalSize(),  // of one size, like those of a partner
        };
    };
    const std::vector<wxSize> single = sizes();
    const wxImage coarse = getBrandingBitmap(picture).ConvertToImage();
    ScreenFigures::set({.profilePath = {}, .iconScale = 2});
    // Sizes are compared in logical units, in which a picture with twice the pixels at double
    // scale is as large as before.
    EXPECT_EQ(sizes(), single);
    const wxImage fine = getBrandingBitmap(picture).ConvertToImage();
    // Set back before the assertion below, which leaves the test at once when it fails and would
    // pass the double scale on to later tests.
    ScreenFigures::set({});

    ASSERT_EQ(fine.GetSize(), coarse.GetSize() * 2);
    const wxImage enlarged = coarse.Scale(fine.GetWidth(), fine.GetHeight());
    // Same size but different transparency: the fine picture has detail of its own and is not the
    // coarse one enlarged. One byte per pixel is compared, so both must have the size asserted
    // above.
    EXPECT_NE(std::memcmp(fine.GetAlpha(), enlarged.GetAlpha(), fine.GetWidth() * fine.GetHeight()), 0);
}

TEST_F(Buttons, LoseNoLinesOnTheCoarserOfTwoScreens) {
    wxImage lines(2, 2);
    // The right column is white and the left stays black. At scale 2 the four pixels make one
    // logical pixel, which must come out as the mean, (0 + 255) / 2, about 128. Picking a single
    // pixel would give 0 or 255 and lose a line.
    lines.SetRGB({1, 0, 1, 2}, 255, 255, 255);
    wxBitmap shown(1, 1);
    wxMemoryDC dc(shown);
    drawIcon(dc, wxBitmap(lines, wxBITMAP_SCREEN_DEPTH, 2), {0, 0});
    // The bitmap has to be released from the drawing context before its content is read.
    dc.SelectObject(wxNullBitmap);
    EXPECT_NEAR(shown.ConvertToImage().GetRed(0, 0), 128, 2);
}

TEST_F(Buttons, ADimmedBoxKeepsItsTick) {
    auto* box = new SwitchCheckBox(m_panel, wxID_ANY, "", "", style, background);
    box->Disable();
    // A point within the box where the tick passes. Both readings are taken while disabled, so the
    // tick alone can make the difference.
    const auto inside = [&] { return colourAt(look(*box), 6, box->GetSize().y / 2 - 3); };
    const wxColour empty = inside();
    box->setValue(true);
    EXPECT_NE(inside(), empty);
}

TEST_F(Buttons, ATabIsSelectedByItsLookAlone) {
    auto* tab = new SwitchTabBitmapButton(m_panel, wxID_ANY, picture, background, "Themes", style, "");
    const wxColour plain = SwitchObject::getColour(background);
    tab->setSelected(true);
    EXPECT_EQ(corner(*tab), brighter(plain, 25));
    tab->Disable();
    EXPECT_EQ(corner(*tab), plain);
    tab->Enable();
    EXPECT_EQ(corner(*tab), brighter(plain, 25));
}

TEST_F(Buttons, AreClickedByPressingAndReleasingOnThem) {
    auto* button = new BitmapButton(m_panel, 7, picture, OvColour(10, 20, 30), "");
    int clicks = 0;
    m_frame->Bind(
        wxEVT_BUTTON, [&](wxCommandEvent&) { ++clicks; }, 7);
    click(*button);
    EXPECT_EQ(clicks, 1);
    mouse(*button, wxEVT_LEFT_DOWN);
    // The release is far to the right of the button, so the press does not count and the number
    // stays at 1.
    mouse(*button, wxEVT_LEFT_UP, {500, 1});
    EXPECT_EQ(clicks, 1);
}

TEST_F(Buttons, ArePressedByTheKeyboardThatAClickLeavesWhereItIs) {
    auto* field = new wxTextCtrl(m_panel, wxID_ANY, "", {0, 100});
    auto* button = new BitmapButton(m_panel, 7, picture, OvColour(10, 20, 30), "");
    int clicks = 0;
    m_frame->Bind(
        wxEVT_BUTTON, [&](wxCommandEvent&) { ++clicks; }, 7);
    field->SetFocus();
    moveTo(*button);
    simulator().MouseClick();
    EXPECT_TRUE(waitUntil([&] { return clicks == 1; }));
    // A click with the mouse must not take the focus from the field in which the user is typing.
    EXPECT_TRUE(field->HasFocus());
    // Takes the pointer off the button, so that the pictures compared below differ by the focus
    // only.
    moveTo(*field);

    const auto pixels = [&] {
        const wxImage image = look(*button);
        // Copied with its length, since the bytes belong to an image that ends with this function:
        // three per pixel, and zeros among them.
        return std::string(reinterpret_cast<char*>(image.GetData()),
                           3 * image.GetWidth() * image.GetHeight());
    };
    const std::string plain = pixels();
    button->SetFocus();
    ASSERT_TRUE(waitUntil([&] { return button->HasFocus(); }));
    EXPECT_NE(pixels(), plain);
    for (const int key : {WXK_SPACE, WXK_RETURN}) simulator().Char(key);
    // One click from the mouse and one each from Space and Return.
    EXPECT_TRUE(waitUntil([&] { return clicks == 3; }));
    field->SetFocus();
    settle();
    EXPECT_EQ(pixels(), plain);
}

TEST_F(Buttons, GrowWithTheirLabel) {
    const SwitchBitmapButton::ThreeImages bar{"standard-button-h48-l.png", "standard-button-h48-c.png",
                                              "standard-button-h48-r.png"};
    const wxString label("Upload your Master File now, or tomorrow, or whenever you like");
    const wxSize text = measureLabel(label, SwitchObject::getTextStyle(style));
    EXPECT_GE((new SwitchBitmapButton(m_panel, wxID_ANY, bar, label, "", style, background))->GetSize().x,
              text.x);
    // The 20 by 5 asked for is too small for the text, so the button takes exactly the measured
    // size.
    EXPECT_EQ((new SwitchBitmapButton(m_panel, wxID_ANY, label, {20, 5}, style, background, 0, 0))->GetSize(),
              text);
}

TEST_F(Buttons, LetTheMouseGoWhenTheyAreDisabled) {
    const OvColour plain(10, 20, 30);
    auto* box = new wxPanel(m_panel, wxID_ANY, {0, 0}, {100, 100});
    auto* button = new BitmapButton(box, wxID_ANY, picture, plain, "");
    moveTo(*button);
    ASSERT_TRUE(waitUntil([&] { return corner(*button) == brighter(plain, 25); })) << "it is on the screen";
    // Once the button itself is disabled and once the panel around it; in both cases the mouse
    // must be free again although its key is still down.
    for (wxWindow* disabled : std::initializer_list<wxWindow*>{button, box}) {
        moveTo(*button);
        simulator().MouseDown();
        EXPECT_TRUE(waitUntil([&] { return button->HasCapture(); }));
        disabled->Disable();
        settle();
        EXPECT_FALSE(button->HasCapture());
        // Brings the real mouse key up again, or the next round could not press it.
        simulator().MouseUp();
        disabled->Enable();
        settle();
    }
}

TEST_F(Buttons, DoNotStayLitAfterADialog) {
    const OvColour plain(10, 20, 30);
    auto* button = new BitmapButton(m_panel, wxID_ANY, picture, plain, "");
    moveTo(*button);
    EXPECT_TRUE(waitUntil([&] { return corner(*button) == brighter(plain, 25); }));
    wxDialog dialog(m_frame, wxID_ANY, "", wxPoint(600, 400), wxSize(200, 200));
    // Queued before the dialog opens and carried out by its own event loop, since `ShowModal` does
    // not return until the dialog ends.
    dialog.CallAfter([&] {
        waitUntil([&] { return dialog.IsActive(); });
        // The pointer goes from the button straight onto the dialog, so when the dialog closes it
        // is no longer over the button.
        moveTo(dialog, {50, 50});
        dialog.EndModal(wxID_OK);
    });
    dialog.ShowModal();
    EXPECT_EQ(corner(*button), plain);
}

TEST_F(Buttons, WithoutASkinKeepTheirPicturesWhenItChanges) {
    const OvColour plain(10, 20, 30);
    const auto make = [&](int x) {
        auto* button = new BitmapButton(m_panel, wxID_ANY, picture, plain, "");
        button->Move(x, 0);
        return button;
    };
    const auto hovered = [&](BitmapButton& button) {
        moveTo(button);
        EXPECT_TRUE(waitUntil([&] { return corner(button) == brighter(plain, 25); }));
        const wxImage shown = look(button);
        return std::vector(shown.GetData(), shown.GetData() + 3 * shown.GetWidth() * shown.GetHeight());
    };
    // One button is hovered before the partner changes and the other for the first time after it.
    // Equal pixels mean that even a picture not yet shown belongs to the skin the button was made
    // with.
    BitmapButton* seen = make(0);
    BitmapButton* unseen = make(100);
    const auto before = hovered(*seen);
    AppSettings::getInstance().setSoftwareCode("TWO");
    // Drops the instance, so that the next access builds the settings anew.
    AppSettings::destroyInstance();
    EXPECT_TRUE(hovered(*unseen) == before);
    // Later tests share the settings and need the first partner again.
    AppSettings::getInstance().setSoftwareCode("ORV");
    AppSettings::destroyInstance();
}

TEST_F(Buttons, AToggleButtonTellsWhatItHasBecome) {
    auto* button =
        new BitmapToggleButton(m_panel, 8, {"checkbox-off.png", "checkbox-on.png", {}, "Wizard", {}}, "");
    std::vector<bool> told;
    m_frame->Bind(wxEVT_TOGGLEBUTTON, [&](wxCommandEvent& event) { told.push_back(event.IsChecked()); });
    const wxImage off = look(*button);
    // Setting the value changes the look but sends no event, so the list holds the two clicks
    // only: from on to off, and back to on.
    button->setValue(true);
    EXPECT_NE(memcmp(look(*button).GetData(), off.GetData(), 3 * off.GetWidth() * off.GetHeight()), 0);
    click(*button);
    click(*button);
    EXPECT_EQ(told, (std::vector<bool>{false, true}));
}

class Skinned : public SwitchObject {
public:
    // The count lives outside the object, so it can still be read after the object is gone.
    explicit Skinned(int& switches) : m_switches(switches) {}
    void onSwitch() override { ++m_switches; }

private:
    int& m_switches;
};

TEST(SwitchObjects, AreToldOfANewSkinWhileTheyLive) {
    int gone = 0, there = 0;
    // Nobody hands the objects over: through its base each is reached while it lives, and the one
    // in the inner block must be forgotten at the closing brace, or the switch would call a dead
    // object.
    const Skinned survivor(there);
    { const Skinned other(gone); }
    SwitchObject::switchAllObjects();
    EXPECT_EQ(gone, 0);
    EXPECT_EQ(there, 1);
    EXPECT_EQ(SwitchObject::getColour(SwitchColourId(16)), *wxRED);
}

}  // namespace
