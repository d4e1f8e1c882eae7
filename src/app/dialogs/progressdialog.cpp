/*
 * Shows a gauge while some work runs, and stays open until its owner ends it. Neither Cancel nor
 * an attempt to close the window ends the dialog: at most they set the flag that isCancelled()
 * reads. With a range of 0 a timer keeps the bar moving in place of a value.
 */
#include "app/dialogs/progressdialog.h"

#include <wx/button.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include "app/widgets/controlevent.h"
#include "app/widgets/safegauge.h"
#include "engine/settings/translate.h"

namespace Ov {

ProgressDialog::ProgressDialog(wxWindow* parent, wxWindowID id, const wxString& title,
                               const wxString& message, int range, bool showCancel, int gaugeWidth)
    : wxDialog(parent, id, title, wxDefaultPosition, wxDefaultSize, wxCAPTION | wxRESIZE_BORDER),
      m_pulse(this) {
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    if (!message.empty())
        sizer->Add(new wxStaticText(this, wxID_ANY, message), wxSizerFlags().Centre().Border(wxALL, 10));
    m_gauge = new SafeGauge(this, wxID_ANY, range, wxDefaultPosition, wxSize(gaugeWidth, -1), wxGA_SMOOTH);
    sizer->Add(m_gauge, wxSizerFlags().Expand().Border(wxALL, 10));
    if (showCancel) {
        sizer->Add(new wxButton(this, wxID_CANCEL, translate("Cancel")),
                   wxSizerFlags().Centre().Border(wxLEFT | wxRIGHT | wxBOTTOM, 10));
    }
    SetSizerAndFit(sizer);
    Centre();
    // The bar moves ten times a second until a tick finds a range other than 0; that tick stops
    // the timer.
    if (range == 0) m_pulse.Start(100);
    Bind(wxEVT_TIMER,
         [this](wxTimerEvent&) { m_gauge->GetRange() == 0 ? m_gauge->Pulse() : m_pulse.Stop(); });

    bindAction(*this, wxEVT_BUTTON, wxID_CANCEL, [this] { m_cancelled = true; });
    // The desktop may offer to close it all the same.
    Bind(wxEVT_CLOSE_WINDOW, [this](wxCloseEvent& event) {
        // Without a Cancel button the flag stays false, so work that can't be cancelled isn't told
        // to stop.
        if (FindWindow(wxID_CANCEL)) m_cancelled = true;
        event.Veto();
    });
}

void ProgressDialog::setRange(int range) {
    m_gauge->SetRange(range);
}

void ProgressDialog::setValue(int value) {
    m_value = value;
    m_gauge->SetValue(value);
}

void ProgressDialog::step() {
    // Counts in m_value, not in the gauge: two threads that step at once from 4 get 5 and 6.
    m_gauge->SetValue(++m_value);
}

}  // namespace Ov
