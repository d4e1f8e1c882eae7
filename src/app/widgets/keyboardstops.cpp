#include "app/widgets/keyboardstops.h"

#include <wx/control.h>

namespace Ov {

std::vector<wxWindow*> keyboardStops(const wxWindow& window) {
    std::vector<wxWindow*> stops;
    for (wxWindow* child : window.GetChildren()) {
        if (!child->IsShown() || child->IsTopLevel()) continue;
        if (!dynamic_cast<wxControl*>(child)) {
            std::ranges::copy(keyboardStops(*child), std::back_inserter(stops));
        } else if (child->CanAcceptFocusFromKeyboard()) {
            stops.push_back(child);
        }
    }
    return stops;
}

}  // namespace Ov
