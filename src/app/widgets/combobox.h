#pragma once

#include <wx/combobox.h>

#include "app/widgets/dropdown.h"

namespace Ov {

/// A combo box whose list may be wider than the box.
class ComboBox : public wxComboBox {
public:
    using wxComboBox::wxComboBox;

    /// After the entries have changed.
    void fitDropDownWidth() { widenDropDown(*this); }
};

}  // namespace Ov
