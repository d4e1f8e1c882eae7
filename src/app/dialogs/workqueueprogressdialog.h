#pragma once

#include <memory>

#include "app/dialogs/progressdialog.h"

namespace Ov {

class AsyncWorkQueue;
class WorkItem;

/// Runs a batch of items one after the other on another thread, while the user sees how many are done. The
/// items leave their results in what they were given: finished ones are deleted. Good for one batch.
class WorkQueueProgressDialog : public ProgressDialog {
public:
    /// The range is the number of items.
    WorkQueueProgressDialog(wxWindow* parent, wxWindowID id, const wxString& title, const wxString& message,
                            int range, bool showCancel = false, int gaugeWidth = 200);
    /// Waits for the item that is running.
    ~WorkQueueProgressDialog() override;

    void addWorkItem(std::unique_ptr<WorkItem> item);
    /// Returns wxID_OK when the batch is over, at once when there is none.
    int ShowModal() override;

    /// Does one piece of work that moves the gauge itself. Short work never shows the dialog. Throws what the
    /// work throws.
    void runWork(const std::function<void()>& work);

private:
    std::unique_ptr<AsyncWorkQueue> m_queue;
};

/// Presents the work of `runWithProgress`. The current project must not change meanwhile: the user can't, but
/// timers could.
void runBehindProgressDialog(const wxString& title, const LongWork& work);

}  // namespace Ov
