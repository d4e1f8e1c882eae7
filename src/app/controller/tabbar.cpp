/*
 * Builds the bar with the main tabs, from left to right: the left opener, the tab buttons, the
 * logo and the right opener. The stretch spacers on both sides of the tabs share the free width
 * equally. The openers are stored in the two side columns and the buttons in m_tabButtons under
 * their tab, so code that shows columns or selects tabs needs createTabBar() to have run. The bar
 * only creates the controls; their clicks arrive as commands with the ids given here.
 */
#include <wx/sizer.h>

#include "app/controller/frame.h"
#include "app/widgets/commandid.h"
#include "app/widgets/switchbitmapbutton.h"
#include "app/widgets/switchstaticbitmap.h"
#include "app/widgets/switchtabbitmapbutton.h"
#include "app/widgets/switchwindow.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

// Label and tool tip are kept untranslated; createTabBar() translates them when it makes the
// button.
struct TabLook {
    MainTab tab;
    int command;
    const char* image;
    const char* selectedImage;
    const char* label;
    const char* toolTip;
};

// The order of the rows is the order on the screen. MainTab::cover has no row, and so gets no
// button of its own here.
const TabLook tabs[] = {
    {MainTab::start, CommandId::startTab, "main-tab-1.png", "main-tab-1-on.png", "Start",
     "Start a new project"},
    {MainTab::sort, CommandId::sortTab, "main-tab-2.png", "main-tab-2-on.png", "Sort", "Sort view"},
    {MainTab::layout, CommandId::layoutTab, "main-tab-3.png", "main-tab-3-on.png", "Layout", "Layout view"},
    {MainTab::preview, CommandId::previewTab, "main-tab-4.png", "main-tab-4-on.png", "Preview", "Preview"},
    {MainTab::exporting, CommandId::exportTab, "main-tab-5.png", "main-tab-5-on.png", "Export", "Export"},
};

// In pixels. Five tabs have four gaps, 24 in all; without the Preview tab it is three gaps and 18.
constexpr int gapBetweenTabs = 6;

// The image is only the first one, as showSideColumns() sets the arrow anew whenever a column
// changes. The tool tip is translated here, so callers pass the English text.
SwitchBitmapButton* createOpener(wxWindow* bar, int id, const wxString& image, const wxString& toolTip) {
    return new SwitchBitmapButton(bar, id, image, "", "", "", translate(toolTip), SwitchTextStyleId::logoBar,
                                  SwitchColourId::logoBar);
}

// Gives a button that sends the website command, or a plain picture when the settings want no
// link. The caller only needs a window to put in the row.
wxWindow* createLogo(wxWindow* bar) {
    const AppSettings& settings = AppSettings::getInstance();
    const wxString image = settings.getIsPro() ? "main-logo-pro.png" : "main-logo.png";
    if (settings.getLinkLogoToWebsite()) {
        return new SwitchBitmapButton(bar, CommandId::companyWebsite, image, "", "", "",
                                      SwitchTextId::companyAddress, SwitchTextStyleId::logoBar,
                                      SwitchColourId::logoBar);
    }
    return new SwitchStaticBitmap(bar, wxID_ANY, image, "", SwitchColourId::logoBar);
}

}  // namespace

wxWindow* Frame::createTabBar() {
    const bool hasPreview = AppSettings::getInstance().getEnableBookPreview();
    m_tabBar = new SwitchWindow(this, wxID_ANY, SwitchColourId::logoBar, wxDefaultPosition,
                                wxSize(-1, tabBarHeight));
    auto* sizer = new wxBoxSizer(wxHORIZONTAL);
    const auto add = [&](wxWindow* window) { sizer->Add(window, wxSizerFlags().Expand()); };

    m_leftColumn.opener =
        createOpener(m_tabBar, CommandId::leftPanelOpener, "panel-opener-left.png", "Hide/show left panels");
    add(m_leftColumn.opener);
    sizer->AddStretchSpacer();
    for (const TabLook& look : tabs) {
        if (look.tab == MainTab::preview && !hasPreview) continue;
        // The gap goes before each button but the first, so leaving out the Preview tab doesn't
        // leave a double gap. This relies on m_tabButtons being empty when the method starts.
        if (!m_tabButtons.empty()) sizer->AddSpacer(gapBetweenTabs);
        auto* button = new SwitchTabBitmapButton(m_tabBar, look.command, look.image, look.selectedImage,
                                                 SwitchColourId::logoBar, translate(look.label),
                                                 SwitchTextStyleId::logoBar, SwitchTextStyleId::logoBarOn,
                                                 SwitchTextStyleId::logoBarOff, translate(look.toolTip));
        m_tabButtons[look.tab] = button;
        add(button);
    }
    sizer->AddStretchSpacer();

    add(createLogo(m_tabBar));
    m_rightColumn.opener = createOpener(m_tabBar, CommandId::rightPanelOpener, "panel-opener-right.png",
                                        "Hide/show right panels");
    add(m_rightColumn.opener);
    m_tabBar->SetSizer(sizer);
    return m_tabBar;
}

}  // namespace Ov
