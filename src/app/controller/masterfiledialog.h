#pragma once

#include <wx/dialog.h>

namespace Ov {

/// Explains that a finished print file can't be opened again, and how it gets to the lab.
class MasterFileDialog : public wxDialog {
public:
    MasterFileDialog();
};

}  // namespace Ov
