/*
 * Defines the event type once and stores a report's worker number, kind and message.
 */
#include "engine/work/threadevent.h"

namespace Ov {

wxDEFINE_EVENT(EVT_QUEUE_THREAD, ThreadEvent);

ThreadEvent::ThreadEvent(int thread, Kind kind, const wxString& message)
    : wxEvent(0, EVT_QUEUE_THREAD), m_thread(thread), m_kind(kind), m_message(message) {}

}  // namespace Ov
