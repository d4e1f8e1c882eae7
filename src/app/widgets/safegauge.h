#pragma once

#include <wx/gauge.h>

namespace Ov {

/// A gauge that any thread may set. Values beside the range are brought into it.
class SafeGauge : public wxGauge {
public:
    SafeGauge(wxWindow* parent, wxWindowID id, int range, const wxPoint& position = wxDefaultPosition,
              const wxSize& size = wxDefaultSize, long style = wxGA_HORIZONTAL);

    void SetRange(int range) override;
    void SetValue(int value) override;
};

}  // namespace Ov
