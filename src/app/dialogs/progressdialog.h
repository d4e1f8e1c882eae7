#pragma once

#include <wx/dialog.h>
#include <wx/timer.h>

#include <atomic>

#include "engine/model/progress.h"

namespace Ov {

class SafeGauge;

/// Shows how far some work has come. Its owner shows it and ends it: the Cancel button only raises a flag,
/// which the work asks for. All but the constructor may be called on any thread.
class ProgressDialog : public wxDialog, public Progress {
public:
    /// As long as the range is 0, the bar only shows that something goes on.
    ProgressDialog(wxWindow* parent, wxWindowID id, const wxString& title, const wxString& message, int range,
                   bool showCancel, int gaugeWidth = 200);

    void setRange(int range) override;
    void setValue(int value);
    void step() override;
    bool isCancelled() const { return m_cancelled; }

private:
    SafeGauge* m_gauge;
    wxTimer m_pulse;
    std::atomic<int> m_value = 0;  // the gauge lags behind what other threads tell it
    std::atomic<bool> m_cancelled = false;
};

}  // namespace Ov
