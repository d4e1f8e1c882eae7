/*
 * Lays out a row of tab buttons above a single visible page and exchanges that page when another
 * tab is chosen. The tabs are kept in a map by button id, each with its button, its page or a
 * function that makes the page at the first request. setPage takes the old page out of the sizer,
 * puts the new one in, moves the keyboard if need be and then sends the event. Pages not shown
 * stay children of the panel, but are hidden and outside the sizer.
 */
#include "app/widgets/tabbedpanel.h"

#include <wx/bookctrl.h>
#include <wx/notebook.h>
#include <wx/sizer.h>

#include "app/widgets/compactcontrols.h"
#include "app/widgets/keyboardgrid.h"
#include "app/widgets/keyboardstops.h"
#include "app/widgets/pagerows.h"
#include "app/widgets/switchtabbitmapbutton.h"
#include "app/widgets/switchwindow.h"

namespace Ov {

namespace {

/// A hidden page would swallow the keys.
void giveKeyboardTo(const wxWindow& page) {
    const auto stops = keyboardStops(page);
    const auto grid = std::ranges::find_if(
        stops, [](const wxWindow* stop) { return dynamic_cast<const KeyboardGrid*>(stop); });
    // A grid goes before the first stop; a page without stops leaves the focus where it is.
    if (!stops.empty()) (grid != stops.end() ? *grid : stops.front())->SetFocus();
}

}  // namespace

TabbedPanel::TabbedPanel(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                         TabsAt tabsAt, SwitchColourId stripColour, bool hasSeparator)
    : SizerWindow(parent, id, position, size),
      m_sizer(new wxBoxSizer(wxVERTICAL)),
      m_tabRow(new wxBoxSizer(wxHORIZONTAL)) {
    keepFieldsLight(*this);
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    // The strip takes the spare width, so its place decides that of the tabs: after them they
    // stand left, before them right, and with one on each side, sharing the space equally, in the
    // centre.
    const auto addStrip = [&] {
        row->Add(new SwitchWindow(this, wxID_ANY, stripColour, wxDefaultPosition, wxSize(1, -1)),
                 wxSizerFlags(1).Expand());
    };
    if (tabsAt != TabsAt::left) addStrip();
    row->Add(m_tabRow, wxSizerFlags().Expand());
    if (tabsAt != TabsAt::right) addStrip();
    m_sizer->Add(row, wxSizerFlags().Expand());
    if (hasSeparator) addSeparator(*this, *m_sizer, stripColour);
    SetSizer(m_sizer);
}

void TabbedPanel::addPage(SwitchTabBitmapButton* button, SizerWindow* page) {
    // A page without a button is filed under noButton, where a second one would take the place of
    // the first.
    if (button) addTabWithoutPage(button);
    givePage(button ? button->GetId() : noButton, page);
}

void TabbedPanel::addLatePage(SwitchTabBitmapButton* button, std::function<SizerWindow*()> make) {
    addTabWithoutPage(button);
    m_tabs[button->GetId()].makePage = std::move(make);
}

void TabbedPanel::addTabWithoutPage(SwitchTabBitmapButton* button) {
    m_tabRow->Add(button, wxSizerFlags().Expand());
    m_tabs[button->GetId()].button = button;
}

void TabbedPanel::givePage(int tab, SizerWindow* page) {
    page->Hide();
    // Creates the entry when there is none yet, as for a page without a button.
    m_tabs[tab].page = page;
}

SizerWindow* TabbedPanel::getPage(int tab) {
    // The index operator would add an empty tab for an unknown id.
    const auto found = m_tabs.find(tab);
    if (found == m_tabs.end()) return nullptr;
    // givePage stores the page, so the next request finds it and doesn't make another.
    if (!found->second.page && found->second.makePage) givePage(tab, found->second.makePage());
    return found->second.page;
}

bool TabbedPanel::setPage(int tab) {
    // Fetched before anything is changed, so a tab without a page leaves the current one standing.
    SizerWindow* const page = getPage(tab);
    if (tab == m_currentTab || !page) return false;

    bool hadKeyboard = false;
    // At the first choice m_currentTab is -1, and there is no old page to put away.
    if (const auto current = m_tabs.find(m_currentTab); current != m_tabs.end()) {
        // Asked before the page is hidden, since the focus may be elsewhere afterwards.
        hadKeyboard = current->second.page->IsDescendant(FindFocus());
        // Detaching doesn't destroy the page, which keeps its state until it is chosen again.
        m_sizer->Detach(current->second.page);
        current->second.page->Hide();
        if (current->second.button) current->second.button->setSelected(false);
    }
    m_sizer->Add(page, wxSizerFlags(1).Expand());
    page->Show();
    // The tab key comes to it after the tabs.
    if (wxWindow* last = GetChildren().GetLast()->GetData(); last != page) page->MoveAfterInTabOrder(last);
    if (auto* button = m_tabs[tab].button) button->setSelected(true);
    Layout();
    if (hadKeyboard) giveKeyboardTo(*page);

    wxBookCtrlEvent event(wxEVT_NOTEBOOK_PAGE_CHANGED, GetId(), tab, m_currentTab);
    event.SetEventObject(this);
    // Set after the event has taken the old tab and before the event is sent. When tab 5 is the
    // first chosen, the event carries 5 as the new and -1 as the old selection, and a handler that
    // calls getCurrentTab gets 5.
    m_currentTab = tab;
    page->HandleWindowEvent(event);
    return true;
}

void TabbedPanel::enableTab(int tab, bool on) {
    const auto found = m_tabs.find(tab);
    if (found == m_tabs.end()) return;
    // The page is read from the entry and not through getPage, which would make a late page just
    // to enable or disable it.
    if (found->second.page) found->second.page->Enable(on);
    if (found->second.button) found->second.button->Enable(on);
}

}  // namespace Ov
