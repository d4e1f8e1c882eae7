#pragma once

#include "app/dialogs/workqueueprogressdialog.h"
#include "engine/autolayout/layoutprogress.h"

namespace Ov {

/// "Creating Layouts": how many pages are done, and how far the search for this one has come.
class SortWizardStatus : public WorkQueueProgressDialog, public LayoutProgress {
public:
    SortWizardStatus(wxWindow* parent, int pageCount);

    bool isCancelled() const override { return ProgressDialog::isCancelled(); }
    void reportProgress(int value) override { setValue(value); }
    void pageDone() override;

private:
    SafeGauge* m_pagesGauge;
    int m_pagesDone = 0;  // the worker's
};

}  // namespace Ov
