#include "app/dialogs/workqueueprogressdialog.h"

#include <wx/evtloop.h>
#include <wx/log.h>
#include <wx/utils.h>

#include <future>
#include <optional>

#include "app/widgets/heldinput.h"
#include "engine/work/asyncworkqueue.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/functionworkitem.h"
#include "engine/work/workitemevent.h"

namespace Ov {

namespace {

/// Waits as long as nobody misses a progress dialog. The windows go on painting.
bool endsUnnoticed(const std::future<void>& work, std::optional<HeldInput>& input) {
    using namespace std::chrono_literals;
    const auto hasEnded = [&work](auto time) { return work.wait_for(time) == std::future_status::ready; };
    if (hasEnded(20ms)) return true;
    input.emplace();
    wxGUIEventLoop loop;
    const wxEventLoopActivator active(&loop);
    const auto end = std::chrono::steady_clock::now() + 480ms;
    while (!hasEnded(5ms) && std::chrono::steady_clock::now() < end) {
        while (loop.Pending()) loop.Dispatch();
    }
    return hasEnded(0ms);
}

}  // namespace

WorkQueueProgressDialog::WorkQueueProgressDialog(wxWindow* parent, wxWindowID id, const wxString& title,
                                                 const wxString& message, int range, bool showCancel,
                                                 int gaugeWidth)
    : ProgressDialog(parent, id, title, message, range, showCancel, gaugeWidth) {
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

void WorkQueueProgressDialog::runWork(const std::function<void()>& work) {
    const wxBusyCursor busy;
    std::packaged_task<void()> task(work);
    std::future<void> done = task.get_future();
    addWorkItem(std::make_unique<FunctionWorkItem>([&](wxEvtHandler*) {
        task();
        return WorkItem::RunDiscard;
    }));
    m_queue->resumeThreads();
    std::optional<HeldInput> input;  // comes to the windows when all is done
    if (!endsUnnoticed(done, input)) {
        input->end();
        ProgressDialog::ShowModal();
    }
    done.get();
}

void runBehindProgressDialog(const wxString& title, const LongWork& work) {
    constexpr int range = 0;    // only the work knows it
    constexpr int width = 340;  // room for the title between the desktop's buttons
    WorkQueueProgressDialog dialog(nullptr, wxID_ANY, title, "", range, false, width);
    dialog.runWork([&] { work(dialog); });
}

}  // namespace Ov
