/*
 * Lets worker threads drive a gauge: off the GUI thread a setter queues an event, and its handler
 * calls the same setter again on the GUI thread.
 */
#include "app/widgets/safegauge.h"

#include <algorithm>

#include "engine/platform/guithread.h"
#include "engine/work/safegaugesetevent.h"

namespace Ov {

SafeGauge::SafeGauge(wxWindow* parent, wxWindowID id, int range, const wxPoint& position, const wxSize& size,
                     long style)
    : wxGauge(parent, id, range, position, size, style) {
    Bind(EVT_SAFE_GAUGE_SET, [this](SafeGaugeSetEvent& event) {
        if (event.getWhich() == SafeGaugeSetEvent::Range) {
            SetRange(event.getValue());
        } else {
            SetValue(event.getValue());
        }
    });
}

void SafeGauge::SetRange(int range) {
    if (isGuiThread()) {
        // The clamp in SetValue needs an upper bound that is not below 0.
        wxGauge::SetRange(std::max(range, 0));
    } else {
        QueueEvent(new SafeGaugeSetEvent(range, SafeGaugeSetEvent::Range));
    }
}

void SafeGauge::SetValue(int value) {
    if (isGuiThread()) {
        // Bounded by the range of this moment, so a larger range has to be set first: 40 in a
        // range of 1 becomes 1.
        wxGauge::SetValue(std::clamp(value, 0, GetRange()));
    } else {
        QueueEvent(new SafeGaugeSetEvent(value, SafeGaugeSetEvent::Value));
    }
}

}  // namespace Ov
