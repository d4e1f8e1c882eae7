#include "app/widgets/dropdown.h"

#include <glib-object.h>
#include <wx/combobox.h>

namespace Ov {

void widenDropDown(wxComboBox& box) {
    g_object_set(box.GetHandle(), "popup-fixed-width", FALSE, nullptr);
}

}  // namespace Ov
