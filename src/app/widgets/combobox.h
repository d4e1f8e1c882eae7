#pragma once

#include <wx/combobox.h>

#include "app/widgets/dropdown.h"

namespace Ov {

/// A list to choose from, which may be wider than its box.
class ComboBox : public wxComboBox {
public:
    explicit ComboBox(wxWindow* parent, wxWindowID id = wxID_ANY, const wxSize& size = wxDefaultSize)
        : wxComboBox(parent, id, "", wxDefaultPosition, size, 0, nullptr, wxCB_READONLY) {
        openOnEveryPress(*this);
    }

    /// After the entries have changed.
    void fitDropDownWidth() { widenDropDown(*this); }
};

}  // namespace Ov
