#include "app/widgets/tooltips.h"

#include <wx/button.h>

#include <cstdlib>

#include "app/widgets/controlswindow.h"

using namespace Ov;

namespace {

using ToolTips = ControlsWindow;

TEST_F(ToolTips, LetClicksThroughToWhatTheyCover) {
    letClicksThroughToolTips();
    auto* button = new wxButton(m_panel, wxID_ANY, "button", wxPoint(0, 0), wxSize(100, 40));
    button->SetToolTip("one\ntwo\nthree\nfour\nfive\nsix\nseven\neight");
    auto* covered = new wxButton(m_panel, wxID_ANY, "covered", wxPoint(0, 45), wxSize(300, 150));
    int pressed = 0;
    covered->Bind(wxEVT_BUTTON, [&](wxCommandEvent&) { ++pressed; });
    moveTo(*button, {40, 20});
    moveTo(*button, {50, 20});
    for (int i = 0; i < 100; ++i) {  // it comes up after half a second
        settle();
        wxMilliSleep(10);
    }
    // At once: the simulator would give the tool tip time to close.
    const wxPoint place = covered->ClientToScreen(wxPoint(70, 40));
    ASSERT_EQ(std::system(wxString::Format("xdotool mousemove %d %d click 1", place.x, place.y).c_str()), 0);
    EXPECT_TRUE(waitUntil([&] { return pressed == 1; }));
}

}  // namespace
