#pragma once

#include <wx/event.h>

namespace Ov {

class ShowProgressGaugeEvent;
wxDECLARE_EVENT(EVT_SHOW_PROGRESS_GAUGE, ShowProgressGaugeEvent);

/// Shows or hides a panel's progress gauge from another thread.
class ShowProgressGaugeEvent : public wxEvent {
public:
    explicit ShowProgressGaugeEvent(bool show) : wxEvent(0, EVT_SHOW_PROGRESS_GAUGE), m_show(show) {}

    wxEvent* Clone() const override { return new ShowProgressGaugeEvent(*this); }
    bool isShown() const { return m_show; }

private:
    bool m_show;
};

}  // namespace Ov
