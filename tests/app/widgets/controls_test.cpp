/*
 * Puts the app's small widgets into a live window and checks what a user would notice: selections,
 * pixels, sizes, colours and events. The base fixture has already shown and activated the frame,
 * so a test only adds its widget to m_panel and then acts on it with simulated input or direct
 * calls. Input takes effect only when the event loop runs, so outcomes are awaited with waitUntil,
 * and looks are judged from a picture of the widget. The panel owns the widgets, which go with the
 * frame in TearDown.
 */
#include <wx/button.h>

#include <thread>

#include "app/widgets/bitmapbackedstatictext.h"
#include "app/widgets/combobox.h"
#include "app/widgets/controlswindow.h"
#include "app/widgets/hyperlinkctrl.h"
#include "app/widgets/messageicon.h"
#include "app/widgets/progressbarpanel.h"
#include "app/widgets/safegauge.h"
#include "app/widgets/staticbitmap.h"
#include "app/widgets/wxcustomlistctrl.h"
#include "engine/values/textstyledef.h"
#include "support/look.h"

using namespace Ov;

namespace {

class Controls : public ControlsWindow {
protected:
    // The place counts from the window's client corner. The pointer has to move first, because
    // MouseClick presses wherever it is.
    static void clickAt(wxWindow& window, const wxPoint& place) {
        moveTo(window, place);
        simulator().MouseClick();
        settle();
    }
};

// The one odd pixel at (0, 0) marks where a copy of the tile begins.
wxBitmap makeTile(const wxColour& first, const wxColour& rest) {
    wxBitmap tile(10, 10);
    wxMemoryDC dc(tile);
    dc.SetBackground(wxBrush(rest));
    dc.Clear();
    dc.SetPen(wxPen(first));
    dc.DrawPoint(0, 0);
    return tile;
}

TEST_F(Controls, TheWholeBoxOpensItsList) {
    auto* box = new ComboBox(m_panel, wxID_ANY, wxSize(150, -1));
    box->Append("first");
    box->Append("second");
    settle();
    int opened = 0;
    box->Bind(wxEVT_COMBOBOX_DROPDOWN, [&](wxCommandEvent&) { ++opened; });
    clickAt(*box, {40, box->GetSize().y / 2});
    EXPECT_TRUE(waitUntil([&] { return opened == 1; }));
    // End goes to the last line, index 1, whichever line was marked before.
    simulator().Char(WXK_END);  // the pointer may have chosen a line already
    simulator().Char(WXK_RETURN);
    EXPECT_TRUE(waitUntil([&] { return box->GetSelection() == 1; })) << "it stays open";
}

TEST_F(Controls, AClickThatSlipsOnALongListChoosesNoOtherLine) {
    auto* box = new ComboBox(m_panel, wxID_ANY, wxSize(150, -1));
    for (int i = 0; i < 60; ++i) box->Append(wxString::Format("line %d", i));  // higher than the screen
    // With lines on both sides of index 6, a slip either way would show as another index.
    box->SetSelection(6);
    const int middle = box->GetSize().y / 2;
    for (const int x : {40, box->GetSize().x - 10}) {  // the text, the arrow
        moveTo(*box, {x, middle});
        simulator().MouseDown();
        settle();
        // The release comes one pixel right and two below the press.
        moveTo(*box, {x + 1, middle + 2});
        simulator().MouseUp();
        settle();
        EXPECT_EQ(box->GetSelection(), 6);
        // Down and Return give 7 only if the list stayed open after the release.
        simulator().Char(WXK_DOWN);
        simulator().Char(WXK_RETURN);
        EXPECT_TRUE(waitUntil([&] { return box->GetSelection() == 7; })) << "the list isn't open";
        box->SetSelection(6);
    }
}

TEST_F(Controls, ATiledPictureCoversTheWholeWindow) {
    auto* picture = new StaticBitmap(m_panel, wxID_ANY, makeTile(*wxRED, *wxBLUE), wxDefaultPosition,
                                     wxSize(11, -1), true);
    // The width is the given 11; the height, left at -1, comes from the tile.
    EXPECT_EQ(picture->GetSize(), wxSize(11, 10));
    // One pixel more than the tile each way: (10, 10) is then the corner of the next copy, red,
    // and (9, 9) the end of the first, blue.
    picture->SetSize(11, 11);
    const wxImage shown = look(*picture);
    EXPECT_EQ(colourAt(shown, 10, 10), *wxRED);
    EXPECT_EQ(colourAt(shown, 9, 9), *wxBLUE);
}

/// The first and the last column with ink, counted from their own side.
std::pair<int, int> margins(const wxImage& image, const wxColour& ink) {
    // Only the exact colour counts, so the blended edge pixels of letters are no ink.
    const auto hasInk = [&](int x) {
        for (int y = 0; y < image.GetHeight(); ++y) {
            if (colourAt(image, x, y) == ink) return true;
        }
        return false;
    };
    // Ink in columns 80 to 119 of 200 gives {80, 80}. Without ink both loops stop at the image's
    // width.
    int left = 0, right = 0;
    while (left < image.GetWidth() && !hasInk(left)) ++left;
    while (right < image.GetWidth() && !hasInk(image.GetWidth() - 1 - right)) ++right;
    return {left, right};
}

TEST_F(Controls, TextOnAPictureStandsWhereItsStyleSays) {
    // A new bitmap's content is undefined, so it is cleared first. The temporary DC releases the
    // bitmap at the end of its statement.
    wxBitmap behind(200, 20);
    { wxMemoryDC(behind).Clear(); }
    const auto place = [&](long style) {
        auto* text = new BitmapBackedStaticText(m_panel, wxID_ANY, "", behind, *wxNORMAL_FONT, *wxBLACK,
                                                wxDefaultPosition, wxSize(200, 20), style);
        text->SetLabel("HHHH");
        return margins(look(*text), *wxBLACK);
    };
    // With both flags set, centring wins over the right side.
    const auto [left, right] = place(wxALIGN_CENTRE_HORIZONTAL | wxALIGN_RIGHT);
    EXPECT_NEAR(left, right, 3);
    EXPECT_LT(place(0).first, 5);
    EXPECT_LT(place(wxALIGN_RIGHT).second, 5);
}

TEST_F(Controls, ANoteIsWrappedAndAsHighAsItsLines) {
    TextStyleDef style;
    style.parseFontSetting("Tahoma, 8, 0, 0x00, 0x00, 0x00");
    const auto note = [&](const wxString& text) {
        return (new StaticBitmap(m_panel, wxID_ANY, text, OvColour(255, 255, 255), 61, 12, style, 5))
            ->GetSize();
    };
    const wxSize one = note("Photos");
    EXPECT_EQ(one.x, 5 + 230);
    const wxSize three = note(
        "Photos may appear different on screen than in print, so print one of them and "
        "look at it before all are");
    // The short note is one line high and serves as the measure for the wrapped one.
    EXPECT_GT(three.y, 2 * one.y);
}

TEST_F(Controls, ALinkFeelsTheMouse) {
    auto* link = new HyperLinkCtrl(m_panel, wxID_ANY, *wxNORMAL_FONT, *wxBLUE, *wxRED, "here");
    // Away from the corner, so that (-30, -30) from the link is (20, 20) on the panel: the mouse
    // leaves the link but not the window.
    link->Move(50, 50);
    settle();
    moveTo(*link, {3, 3});
    EXPECT_TRUE(waitUntil([&] { return link->GetForegroundColour() == *wxRED; }));
    moveTo(*link, {-30, -30});
    EXPECT_TRUE(waitUntil([&] { return link->GetForegroundColour() == *wxBLUE; }));
}

TEST_F(Controls, OnlyTheBoxOfARowTicksIt) {
    auto* list = new wxCustomListCtrl(16, 16, m_panel, 9, {0, 0}, {300, 200});
    list->AppendColumn("Date", wxLIST_FORMAT_LEFT, 200);
    for (const char* label : {"one", "two"}) list->insertItem(list->GetItemCount(), label);
    // The tick is set on row 1, "two", which the insertion at 0 then moves to row 2.
    list->setChecked(1, true);
    list->insertItem(0, "before them");
    EXPECT_TRUE(list->isChecked(2)) << "the tick goes with its row";

    std::vector<std::pair<bool, long>> told;
    // The list's parent is the panel, so the frame hears these events only because they travel
    // upwards.
    m_frame->Bind(customListItemChecked, [&](wxListEvent& e) { told.emplace_back(true, e.GetIndex()); });
    m_frame->Bind(customListItemUnchecked, [&](wxListEvent& e) { told.emplace_back(false, e.GetIndex()); });
    const auto clickRow = [&](long row, int x) {
        wxRect place;
        list->GetItemRect(row, place);
        clickAt(*list, place.GetPosition() + wxSize(x, place.height / 2));
    };
    const int box = 5, label = 60;
    // A click on the label must report nothing. The boxes then untick row 2 and tick row 1, which
    // makes exactly the two entries compared below.
    clickRow(2, label);
    EXPECT_TRUE(list->isChecked(2));
    clickRow(2, box);
    clickRow(1, box);
    EXPECT_TRUE(waitUntil([&] { return told.size() == 2; }));
    EXPECT_EQ(told, (std::vector<std::pair<bool, long>>{{false, 2}, {true, 1}}));
}

TEST_F(Controls, TheBrandingHasEveryMessageIcon) {
    using enum MessageIcon;
    // One check serves all the icons, so a failure prints the number of its icon.
    for (const MessageIcon icon : {information, question, warning, error, done})
        EXPECT_EQ(makeMessageIcon(m_panel, icon)->GetBestSize(), wxSize(48, 48)) << int(icon);
}

// Makes the gauge reachable from a test.
class Panel : public ProgressBarPanel {
public:
    using ProgressBarPanel::m_gauge;
    using ProgressBarPanel::ProgressBarPanel;
};

TEST_F(Controls, APanelsGaugeFollowsItsWorker) {
    auto* panel = new Panel(m_panel, wxID_ANY);
    // While the main thread waits in join it handles no events, so what the worker asks for can
    // only be queued. The gauge is therefore still shown right afterwards and hides once waitUntil
    // runs the loop.
    std::thread([&] {
        panel->m_gauge->SetRange(50);
        for (int i = 0; i <= 40; ++i) panel->m_gauge->SetValue(i);
        panel->showProgressGauge(false);
    }).join();
    EXPECT_TRUE(panel->m_gauge->IsShown()) << "no window is touched on the worker";
    EXPECT_TRUE(waitUntil([&] { return !panel->m_gauge->IsShown(); }));
    // The last value must arrive, whatever became of those before it.
    EXPECT_EQ(panel->m_gauge->GetValue(), 40);
}

}  // namespace
