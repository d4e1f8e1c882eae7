#include "app/dialogs/workqueueprogressdialog.h"

#include <wx/log.h>

#include "engine/work/asyncworkqueue.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/workitemevent.h"

namespace Ov {

WorkQueueProgressDialog::WorkQueueProgressDialog(wxWindow* parent, wxWindowID id, const wxString& title,
                                                 const wxString& message, int range, bool showCancel)
    : ProgressDialog(parent, id, title, message, range, showCancel) {
    EventHandlerRegistry::getInstance().add(this);
    Bind(EVT_WORK_ITEM, [this](WorkItemEvent&) { step(); });
    Bind(EVT_QUEUE_THREAD, [this](ThreadEvent& event) {
        if (event.getKind() == ThreadEvent::ThreadFailed)
            wxLogError("%s: %s", GetTitle(), event.getMessage());
        if (IsModal()) EndModal(wxID_OK);  // after a failure several such events come
    });
}

WorkQueueProgressDialog::~WorkQueueProgressDialog() {
    EventHandlerRegistry::getInstance().remove(this);
}

void WorkQueueProgressDialog::addWorkItem(std::unique_ptr<WorkItem> item) {
    if (!m_queue) m_queue = std::make_unique<AsyncWorkQueue>(this, "WorkQueueProgressDialog", 1);
    m_queue->add(std::move(item));
}

int WorkQueueProgressDialog::ShowModal() {
    if (!m_queue || m_queue->getQueuedCount() == 0) return wxID_OK;
    // The end of a short batch must not arrive before there is a dialog to close.
    CallAfter([this] { m_queue->resumeThreads(); });
    return ProgressDialog::ShowModal();
}

}  // namespace Ov
