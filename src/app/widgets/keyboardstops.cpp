/*
 * Walks the children in their order and searches those that are neither grid nor control, so a
 * panel's stops stand where the panel does.
 */
#include "app/widgets/keyboardstops.h"

#include <wx/control.h>

#include "app/widgets/keyboardgrid.h"

namespace Ov {

std::vector<wxWindow*> keyboardStops(const wxWindow& window) {
    std::vector<wxWindow*> stops;
    for (wxWindow* child : window.GetChildren()) {
        if (!child->IsShown() || child->IsTopLevel()) continue;
        // Asked before the control test, since a grid is a panel and would be searched instead.
        if (const auto* grid = dynamic_cast<KeyboardGrid*>(child)) {
            if (grid->countCells() > 0 && grid->IsEnabled()) stops.push_back(child);
        } else if (!dynamic_cast<wxControl*>(child)) {
            std::ranges::copy(keyboardStops(*child), std::back_inserter(stops));
        } else if (child->CanAcceptFocusFromKeyboard()) {
            stops.push_back(child);
        }
    }
    return stops;
}

}  // namespace Ov
