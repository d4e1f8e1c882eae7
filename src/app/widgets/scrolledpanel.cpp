/*
 * Takes the keyboard for the panel itself, and shows the hidden children for just as long as a
 * scroll lasts.
 */
#include "app/widgets/scrolledpanel.h"

#include <vector>

namespace Ov {

void ScrolledPanel::SetFocusIgnoringChildren() {
    SetCanFocus(true);
    wxScrolled<wxPanel>::SetFocusIgnoringChildren();
}

void ScrolledPanel::ScrollWindow(int dx, int dy, const wxRect* rect) {
    std::vector<wxWindow*> hidden;
    for (wxWindow* child : GetChildren()) {
        // Top-level children are left out, as showing one would open a window on the screen.
        if (!child->IsTopLevel() && !child->IsShown()) hidden.push_back(child);
    }
    // Nothing is painted meanwhile.
    for (wxWindow* child : hidden) child->Show();
    wxScrolled<wxPanel>::ScrollWindow(dx, dy, rect);
    for (wxWindow* child : hidden) child->Hide();
}

}  // namespace Ov
