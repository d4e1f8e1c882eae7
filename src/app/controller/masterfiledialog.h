#pragma once

#include <wx/dialog.h>

namespace Ov {

/// Explains that a finished print file can't be opened again, and how it gets to the lab.
class MasterFileDialog : public wxDialog {
public:
    /// The result when the user wants the file uploaded.
    static constexpr int actionId = 10270;

    MasterFileDialog();
};

}  // namespace Ov
