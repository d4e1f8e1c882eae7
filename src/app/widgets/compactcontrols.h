#pragma once

class wxWindow;

namespace Ov {

/// The desktop's combo boxes, spin controls and gauges are made for dialogs. Inside this window they take no
/// more room than their content needs.
void makeControlsCompact(wxWindow& panel);

}  // namespace Ov
