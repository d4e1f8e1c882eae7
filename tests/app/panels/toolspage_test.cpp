/*
 * Works the controls for photo effects and layout on the tools page and compares them with the
 * photos, the command history, the settings and the menu. The fixture puts two photos on page 1; a
 * test selects them on the spread, sends the events that a user's hand would cause and reads the
 * effects straight from the document. A drag is a series of slide() calls closed by release(): the
 * photo changes during the former, the step is recorded by the latter. Undo and menu commands may
 * come in between, and several tests are about that order.
 */
#include <wx/cmdproc.h>
#include <wx/slider.h>

#include "app/controller/testwindow.h"
#include "app/dialogs/colour/colourchoicedialog.h"
#include "app/dialogs/controls.h"
#include "app/layout/canvaspanel.h"
#include "app/panels/rightpanel.h"
#include "app/panels/tools/imageeffectspanel.h"
#include "app/panels/tools/photoeffectssection.h"
#include "app/widgets/commandid.h"
#include "app/widgets/switchcheckbox.h"
#include "engine/editing/editedspread.h"
#include "engine/settings/appsettings.h"
#include "support/modaldialogs.h"

using namespace Ov;

namespace {

// The ids are consecutive, so the order here must be that of the sliders in the section.
enum { hue = PhotoEffectsSection::firstSliderId, saturation, opacity };
enum { fullColour = PhotoEffectsSection::firstToneId, greyscale, warm, twoColours };

class ToolsPage : public WindowTest {
protected:
    void SetUp() override {
        open(3);
        choose(*m_frame, CommandId::toolsTab);
        // Added past the command processor, so that steps() starts from 0.
        for (const double x : {10, 120})
            windowDocument()->getPage(1).addObject(makePhoto("a", {x, 10, 90, 60}));
    }
    ImageEffectsPanel& tools() const { return *m_frame->getRightPanel()->getTools(); }
    EditedSpread& spread() const { return m_frame->getCanvasPanel()->getSpread(); }
    // The controls take over the values of the selection when events are handled, so this waits
    // before a test moves them.
    void select(int index) {
        spread().selectIndex(1, index);
        settle();
    }
    // The cast isn't checked and relies on the fixture putting nothing but photos on page 1. The
    // reference lets a test set a value without making a step.
    static ImageEffects& effectsOf(int index) {
        return static_cast<OvPicture*>(windowDocument()->getPage(1).getObject(index))->imageEffects;
    }
    static int steps() { return int(windowDocument()->getCommandProcessor().GetCommands().size()); }
    bool isUsable(int id) const { return tools().FindWindow(id)->IsEnabled(); }

    // SetValue sends no event, so the slider event follows by hand. Without a release() after it,
    // the drag stays open.
    void slide(int id, int value) {
        control<wxSlider>(tools(), id).SetValue(value);
        send(*tools().FindWindow(id), wxEVT_SLIDER, value);
        settle();
    }
    // The event that wxWidgets sends once when a movement of the slider is over.
    void release(int id) {
        wxScrollEvent event(wxEVT_SCROLL_CHANGED, id);
        tools().FindWindow(id)->ProcessWindowEvent(event);
        settle();
    }
};

TEST_F(ToolsPage, ADragShowsEachValueAndIsOneStepOrNone) {
    effectsOf(1).hue = -70;
    select(0);
    select(1);
    // The drag ends at 0, yet photo 1 must be back at its own hue of -70. As nothing has changed
    // in the end, there is neither a step nor a mark of modification.
    for (const int value : {10, 25, 0}) slide(hue, value);
    release(hue);
    EXPECT_EQ(effectsOf(1).hue, -70);
    EXPECT_EQ(steps(), 0);
    EXPECT_FALSE(windowDocument()->isModified());

    for (const int value : {90, 60}) slide(opacity, value);
    // Full opacity is 256, so 60 percent is 153.6, rounded to 154. The photo has it before the
    // release, while the history is still empty.
    EXPECT_EQ(effectsOf(1).opacity, 154);
    EXPECT_EQ(steps(), 0);
    release(opacity);
    EXPECT_EQ(steps(), 1);
    EXPECT_EQ(std::pair(effectsOf(1).opacity, effectsOf(1).hue), std::pair(154, -70));

    windowDocument()->getCommandProcessor().Undo();
    settle();
    EXPECT_EQ(effectsOf(0).opacity, 256);
    // Undo must reach the slider as well as the photo.
    EXPECT_EQ(control<wxSlider>(tools(), opacity).GetValue(), 100);
}

TEST_F(ToolsPage, ACommandDuringADragComesAfterIt) {
    select(0);
    slide(saturation, -50);
    // Comes while the drag is open. The drag has to be recorded first, and the late release must
    // not add a third step.
    choose(*m_frame, CommandId::rotateRight);
    release(saturation);
    EXPECT_EQ(steps(), 2);
    windowDocument()->getCommandProcessor().Undo();
    // Undo takes back the rotation, the later of the two steps, and leaves the saturation.
    EXPECT_EQ(effectsOf(0).saturation, -50);
}

TEST_F(ToolsPage, UndoDuringADragTakesBackTheDragAndNoOtherStepReturns) {
    select(0);
    slide(saturation, -50);
    release(saturation);
    slide(hue, 90);
    // The open hue drag is what goes first; the finished saturation step before it stays until the
    // second Undo.
    choose(*m_frame, wxID_UNDO);
    EXPECT_EQ(std::pair(effectsOf(0).saturation, effectsOf(0).hue), std::pair(-50, 0));
    choose(*m_frame, wxID_UNDO);
    // The button is released after all was taken back, and this must not bring the hue of 90 in
    // again.
    release(hue);
    EXPECT_EQ(std::pair(effectsOf(0).saturation, effectsOf(0).hue), std::pair(0, 0));
}

TEST_F(ToolsPage, TheRealWheelMovesNoSliderAndAKeyIsAStep) {
    select(0);
    auto& slider = control<wxSlider>(tools(), hue);
    ASSERT_TRUE(waitUntil([&] { return m_frame->IsActive(); }));
    bool turned = false;
    // Proves that the wheel really reached the slider, without which an unchanged value would say
    // nothing. Skip passes the event on to the regular handlers.
    slider.Bind(wxEVT_MOUSEWHEEL, [&](wxMouseEvent& event) { turned = true, event.Skip(); });
    // Again and again: the window may still be on its way to its place.
    EXPECT_TRUE(waitUntil([&] {
        simulator().MouseMove(slider.GetScreenPosition() + slider.GetSize() / 2);
        // Button 4 is a turn of the wheel upwards in X11.
        EXPECT_EQ(std::system("xdotool click 4"), 0);  // wxExecute would disable the window meanwhile
        return turned;
    }));
    EXPECT_EQ(slider.GetValue(), 0);

    slider.SetFocus();
    ASSERT_TRUE(waitUntil([&] { return slider.HasFocus(); }));
    press(WXK_RIGHT);
    EXPECT_TRUE(waitUntil([] { return steps() == 1; }));
    EXPECT_EQ(effectsOf(0).hue, 1);
    // After its step the key leads back to the canvas, so the next one goes to the page.
    EXPECT_TRUE(waitUntil([&] { return m_frame->getCanvasPanel()->IsDescendant(wxWindow::FindFocus()); }));
}

TEST_F(ToolsPage, WhatDoesNotApplyIsDimmed) {
    const int swatch = PhotoEffectsSection::firstSwatchId;
    // One character for each control in the order of the list, x for usable: "x-xxx-" means that
    // the swatch and adjusting as a group are dimmed.
    const auto usable = [&] {
        settle();
        std::string flags;
        for (const int id : {int(warm), swatch, int(hue), int(opacity), int(CommandId::rotateLeft),
                             ImageEffectsPanel::adjustAsGroupId})
            flags += isUsable(id) ? 'x' : '-';
        return flags;
    };
    EXPECT_EQ(usable(), "------");
    select(0);
    EXPECT_EQ(usable(), "x-xxx-");
    ::press(tools(), twoColours);
    select(1);
    // With two colours the swatch comes alive and the hue slider is dimmed.
    EXPECT_EQ(usable(), "xx-xxx");
    EXPECT_TRUE(control<SwitchStateButton>(tools(), twoColours).getValue());
    // Set in the photos directly, so the page has to notice it while usable() settles. The effects
    // are dimmed; rotating isn't an effect and stays.
    for (const int index : {0, 1}) windowDocument()->getPage(1).getObject(index)->lockEffects = true;
    EXPECT_EQ(usable(), "----xx");
}

TEST_F(ToolsPage, ASwatchChangesItsOwnColourOnly) {
    select(0);
    ::press(tools(), twoColours);
    settle();
    ::press(tools(), PhotoEffectsSection::firstSwatchId + 1);
    // A new window is added at the end of its parent's children, so the dialog just opened is the
    // last one.
    auto* dialog = dynamic_cast<ColourChoiceDialog*>(m_frame->GetChildren().back());
    ASSERT_TRUE(dialog);
    ::press(*dialog, ColourChoiceDialog::firstSuggestedId + 27);
    ::press(*dialog, wxID_OK);
    settle();
    EXPECT_EQ(effectsOf(0).duotoneClr2, OvColour(255, 197, 13));
    EXPECT_EQ(effectsOf(0).duotoneClr1, OvColour(0, 0, 0));
    // The index of the two-colour tone, counted from 0 in the order of the tone ids.
    EXPECT_EQ(effectsOf(0).greyIndex, 3);
}

TEST_F(ToolsPage, ButtonsSpeakAndFollowTheMenus) {
    EXPECT_EQ(tools().FindWindow(CommandId::alignToPageTopLeft)->GetToolTipText(),
              "Align to page: Top Left (Alt+Num 7)");
    m_frame->goToPage(2);
    windowDocument()->getPage(2).addObject(makePhoto("wide", {10, 10, 150, 80}));
    spread().selectIndex(2, 0);
    ::press(tools(), CommandId::spanPages);
    settle();
    EXPECT_TRUE(control<SwitchStateButton>(tools(), CommandId::spanPages).getValue());

    auto& snapping = control<SwitchCheckBox>(tools(), CommandId::snapDragging);
    // Snapping is on at first, so one click turns it off and the next turns it on. The test thus
    // leaves the stored setting as it found it.
    for (const bool on : {false, true}) {
        for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_UP}) {
            wxMouseEvent click(type);
            click.SetPosition({2, 2});
            snapping.ProcessWindowEvent(click);
        }
        settle();
        EXPECT_EQ(snapping.getValue(), on);
        EXPECT_EQ(AppSettings::getInstance().getSnapDraggingState(), on);
        EXPECT_EQ(m_frame->GetMenuBar()->IsChecked(CommandId::snapDragging), on);
    }
}

}  // namespace
