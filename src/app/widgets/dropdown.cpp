#include "app/widgets/dropdown.h"

#include <glib-object.h>
#include <wx/combobox.h>

namespace Ov {

void widenDropDown(wxComboBox& box) {
    g_object_set(box.GetHandle(), "popup-fixed-width", FALSE, nullptr);
}

void openOnEveryPress(wxComboBox& box) {
    const auto open = [&box](wxMouseEvent&) {
        box.SetFocus();
        box.Popup();
    };
    box.Bind(wxEVT_LEFT_DOWN, open);
    box.Bind(wxEVT_LEFT_DCLICK, open);
}

}  // namespace Ov
