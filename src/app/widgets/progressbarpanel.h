#pragma once

#include "app/widgets/sizerwindow.h"

namespace Ov {

class SafeGauge;

/// Base of the panels whose content is made in the background. The derived panel places the gauge.
class ProgressBarPanel : public SizerWindow {
public:
    ProgressBarPanel(wxWindow* parent, wxWindowID id, const wxPoint& position = wxDefaultPosition,
                     const wxSize& size = wxDefaultSize);

    /// Any thread, and so are the gauge's value and range.
    void showProgressGauge(bool show);

protected:
    SafeGauge* const m_gauge;
};

}  // namespace Ov
