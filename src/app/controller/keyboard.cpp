// The way of the keyboard through the window.
#include <wx/textctrl.h>

#include "app/controller/frame.h"
#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "app/sort/sortpanel.h"
#include "app/sort/view.h"
#include "app/widgets/keyboardstops.h"
#include "app/widgets/switchwindow.h"
#include "app/widgets/tabbedpanel.h"

namespace Ov {

namespace {

bool keepsTabKey(const wxWindow* window) {
    return dynamic_cast<const wxTextCtrl*>(window) && window->HasFlag(wxTE_PROCESS_TAB);
}

}  // namespace

/// The tab key leads from the pages, or what else the user works on, round all controls of the window: the
/// desktop would go by the order in which the panels were made. On the pages themselves it gives them the
/// screen, which no menu item can do, and Shift with it leads to the controls.
void Frame::OnCharHook(wxKeyEvent& event) {
    wxWindow* const focus = FindFocus();
    if (m_fullscreenLayout && event.GetKeyCode() == WXK_ESCAPE && !event.HasAnyModifiers())
        return toggleFullscreenLayout();
    if (event.GetKeyCode() != WXK_TAB || event.HasModifiers() || keepsTabKey(focus)) return event.Skip();

    std::vector<wxWindow*> stops;
    if (isLayoutShown()) stops.push_back(m_canvasPanel->getCurrentCanvas());
    if (Sort::View* view = getSortView()) stops.push_back(view);
    // The left column comes last, so that one step back leads from the pages to its grid.
    const std::vector<wxWindow*> areas{getTabPanel(m_activeTab), m_rightColumn.panel, m_tabBar,
                                       m_leftColumn.panel};
    for (const wxWindow* area : areas) {
        if (area->IsShown()) std::ranges::copy(keyboardStops(*area), std::back_inserter(stops));
    }
    const auto at = std::ranges::find(stops, focus);
    const bool isOnControl = at != stops.end() && focus != m_canvasPanel->getCurrentCanvas();
    if (isLayoutShown() && !isOnControl && !event.ShiftDown()) return toggleFullscreenLayout();
    if (stops.empty()) return event.Skip();
    const size_t step = event.ShiftDown() ? stops.size() - 1 : 1;
    const size_t outside = event.ShiftDown() ? 0 : stops.size() - 1;
    const size_t from = at != stops.end() ? size_t(at - stops.begin()) : outside;
    stops[(from + step) % stops.size()]->SetFocus();
}

}  // namespace Ov
