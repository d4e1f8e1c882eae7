/*
 * Carries a new value or a new range for a gauge; Clone copies both fields, which wxWidgets needs
 * to queue an event, so the sender keeps nothing alive for it.
 */
#pragma once

#include <wx/event.h>

namespace Ov {

class SafeGaugeSetEvent;
wxDECLARE_EVENT(EVT_SAFE_GAUGE_SET, SafeGaugeSetEvent);

/// Sets a progress gauge from another thread.
class SafeGaugeSetEvent : public wxEvent {
public:
    enum Which { Value = 0, Range = 1 };

    SafeGaugeSetEvent(int value, Which which)
        : wxEvent(0, EVT_SAFE_GAUGE_SET), m_value(value), m_which(which) {}

    wxEvent* Clone() const override { return new SafeGaugeSetEvent(*this); }
    int getValue() const { return m_value; }
    Which getWhich() const { return m_which; }

private:
    int m_value;
    Which m_which;
};

}  // namespace Ov
