/*
 * Builds the tool bar of the canvas panel, fits its labels to the width there is, and fills and
 * reads its page number field. `buildToolBar` returns the bar and keeps pointers to the controls
 * that are needed later; `layoutToolBar` then works on `m_toolBar` and on the labelled buttons
 * collected while building. Buttons carry command ids and get no handler here. The two page number
 * methods are a pair: one writes a number or a name, the other reads a number back and falls back
 * on the current page.
 */
#include <wx/sizer.h>
#include <wx/textctrl.h>

#include "app/layout/canvaspanel.h"
#include "app/layout/pagename.h"
#include "app/widgets/commandid.h"
#include "app/widgets/compactcontrols.h"
#include "app/widgets/savebutton.h"
#include "app/widgets/switchstaticbitmap.h"
#include "app/widgets/switchstatictext.h"
#include "app/widgets/switchwindow.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

constexpr SwitchTextStyleId textStyle = SwitchTextStyleId::middlePanelBar;
constexpr SwitchColourId barColour = SwitchColourId::middlePanelBar;

}  // namespace

SwitchWindow* CanvasPanel::buildToolBar() {
    auto* bar = new SwitchWindow(this, wxID_ANY, barColour);
    keepFieldsLight(*bar);
    auto* sizer = new wxBoxSizer(wxHORIZONTAL);
    bar->SetSizer(sizer);

    // Both helpers append to the sizer, so the order of the calls below is the order on the bar
    // from left to right.
    const auto separator = [&] {
        sizer->Add(new SwitchStaticBitmap(bar, wxID_ANY, "toolbar-all-separator-v.png", "", barColour),
                   wxSizerFlags().Expand());
    };
    const auto button = [&](int id, const char* image, const char* label, const char* toolTip, int side = 0,
                            int border = 0) {
        auto* made = new SwitchBitmapButton(bar, id, image, "", "", translate(label), translate(toolTip),
                                            textStyle, barColour);
        sizer->Add(made, wxSizerFlags().Expand().Border(side, border));
        // Kept with its translated text, because `layoutToolBar` takes labels away and has to put
        // them back. An empty label starts with the terminating zero, so buttons with just a
        // picture stay out of the list.
        if (*label) m_labelledButtons.emplace_back(made, translate(label));
        return made;
    };

    separator();
    m_saveButton = new SaveButton(bar, wxID_SAVE, "main-butt-save.png", "", textStyle, barColour);
    m_saveButton->SetToolTip(translate("Save"));
    sizer->Add(m_saveButton, wxSizerFlags().Expand());
    separator();
    button(CommandId::coverPage, "layout-bar-cover.png", "Cover", "Go to cover (Ctrl+Home)", wxLEFT, 2);
    button(CommandId::firstPage, "layout-bar-page-first.png", "", "Go to first page (Home)");
    button(CommandId::previousPage, "layout-bar-page-prev.png", "", "Go to previous page (Page up)");
    // Without `wxTE_PROCESS_ENTER` the field would send no event for the Enter key.
    m_pageNumberEntry = new wxTextCtrl(bar, CommandId::pageNumberEntry, "1", wxDefaultPosition, wxDefaultSize,
                                       wxTE_PROCESS_ENTER | wxTE_CENTRE);
    fitToPageNames(*m_pageNumberEntry);
    m_pageNumberEntry->Bind(wxEVT_KILL_FOCUS, [this](wxFocusEvent& event) {
        setPageNumberText(getCurrentPageIndex());  // the user has thought better of it
        // The control has to see the loss of focus itself, or it may not behave properly
        // afterwards.
        event.Skip();
    });
    sizer->Add(m_pageNumberEntry, wxSizerFlags().CentreVertical().Border(wxLEFT | wxRIGHT, 2));
    button(CommandId::nextPage, "layout-bar-page-next.png", "", "Go to next page (Page down)");
    button(CommandId::lastPage, "layout-bar-page-last.png", "", "Go to last page (End)");
    m_pageCountLabel = new SwitchStaticText(bar, wxID_ANY, "", textStyle, barColour);
    sizer->Add(m_pageCountLabel, wxSizerFlags().CentreVertical());
    separator();
    // Decided once, when the bar is built. For other documents neither view button is made, and
    // their pointers are not set here.
    if (windowDocument()->getDocType().isDoublePageView()) {
        m_singleViewButton =
            button(CommandId::singlePageView, "layout-bar-singlepage.png", "", "Single page view", wxLEFT, 2);
        m_facingViewButton =
            button(CommandId::facingPagesView, "layout-bar-facingpages.png", "", "Facing pages view");
        separator();
    }
    button(CommandId::insertNewPages, "layout-bar-new.png", "", "Insert new pages (Ctrl+Ins)", wxLEFT, 2);
    button(CommandId::movePages, "layout-bar-move.png", "", "Move page (Ctrl+Shift+Ins)");
    button(CommandId::deletePages, "layout-bar-del.png", "", "Delete pages (Ctrl+Del)");
    // Takes all the spare width, which pushes the buttons that follow to the right edge.
    sizer->AddStretchSpacer();
    m_coverBackgroundButton = button(CommandId::coverBackgroundColour, "layout-bar-bkg-colour.png",
                                     "Background", "Set the cover's background colour", wxRIGHT, 10);
    // Starts out hidden, and a sizer gives hidden windows no room. It is in the list of labelled
    // buttons all the same, so its text is kept up with the others.
    m_coverBackgroundButton->Hide();
    m_addTextButton =
        button(CommandId::paragraphTextTool, "layout-bar-text-add.png", "Add Text", "Add text", wxRIGHT, 5);
    button(CommandId::setStyles, "layout-bar-text-style.png", "Set Styles", "Set Styles", wxRIGHT, 5);
    separator();
    return bar;
}

/// Between both side panels a small screen has no room for words. The tooltips still have them.
void CanvasPanel::layoutToolBar() {
    // The words go back first, since the width has to be measured with them. Otherwise labels once
    // dropped would not return when the panel grows.
    for (const auto& [button, label] : m_labelledButtons) button->setLabel(label);
    if (m_toolBar->GetSizer()->GetMinSize().x > GetClientSize().x) {
        // All words go together. If the bar needs 900 pixels with them, they stay at a panel width
        // of 900 and go at 899.
        for (const auto& [button, label] : m_labelledButtons) button->setLabel({});
    }
    m_toolBar->Layout();
}

// Blanks around the number are ignored, so " 12 " gives 12. An empty field, a page name or "12a"
// does not convert as a whole and gives the current page. The range is not checked here: 9999
// comes back as typed.
int CanvasPanel::getPageNumberEntered() const {
    int number = 0;
    return m_pageNumberEntry->GetValue().Strip(wxString::both).ToInt(&number) ? number
                                                                              : getCurrentPageIndex();
}

void CanvasPanel::setPageNumberText(int page) {
    // Unlike `SetValue`, `ChangeValue` sends no text event, so this does not look like typing by
    // the user.
    m_pageNumberEntry->ChangeValue(pageNumberOrName(page));
}

}  // namespace Ov
