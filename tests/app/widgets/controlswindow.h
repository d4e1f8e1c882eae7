#pragma once

#include <gtest/gtest.h>
#include <wx/frame.h>
#include <wx/panel.h>
#include <wx/utils.h>

#include <cstdlib>
#include <filesystem>

#include "support/window.h"

/// A window for controls, in its place and active.
class ControlsWindow : public testing::Test {
protected:
    void SetUp() override {
        m_frame = new wxFrame(nullptr, wxID_ANY, "", wxPoint(0, 0), wxSize(400, 300));
        m_panel = new wxPanel(m_frame);  // a frame's only child would fill it
        m_frame->Show();
        EXPECT_TRUE(waitUntil([&] { return m_frame->IsActive(); }));
        settle();
    }
    void TearDown() override {
        simulator().MouseMove(700, 500);  // the next window may not notice a mouse that is there before it
        settle();
        m_frame->Destroy();
        settle();
    }

    /// With the real mouse: not every window of the desktop gets it.
    static void moveTo(wxWindow& window, const wxPoint& place = {1, 1}) {
        simulator().MouseMove(window.ClientToScreen(place));
        settle();
    }

    /// Under X11 the test runs once more, in a Wayland session.
    static bool isUnderWayland() {
        wxString desktop;
        if (wxGetEnv("GDK_BACKEND", &desktop) && desktop == "wayland") return true;
        const std::string program = std::filesystem::read_symlink("/proc/self/exe");
        const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
        const std::string again =
            "\"" ORVELA_TEST_SUPPORT "/wayland\" \"" + program + "\" --gtest_filter=*." + test;
        EXPECT_EQ(std::system(again.c_str()), 0);
        return false;
    }

    wxFrame* m_frame;
    wxPanel* m_panel;
};
