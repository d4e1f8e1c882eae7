/*
 * Defines the event types that the two gauge headers use.
 */
#include "engine/work/safegaugesetevent.h"
#include "engine/work/showprogressgaugeevent.h"

namespace Ov {

wxDEFINE_EVENT(EVT_SAFE_GAUGE_SET, SafeGaugeSetEvent);
wxDEFINE_EVENT(EVT_SHOW_PROGRESS_GAUGE, ShowProgressGaugeEvent);

}  // namespace Ov
