#pragma once

#include <functional>

#include "engine/work/workitem.h"

namespace Ov {

/// Runs any function. One of the program's own exceptions makes it a failed item with that text.
class FunctionWorkItem : public WorkItem {
public:
    /// Gets the queue's owner and answers a RunResult.
    using Function = std::function<int(wxEvtHandler*)>;

    explicit FunctionWorkItem(Function function) : m_function(std::move(function)) {}

    std::unique_ptr<WorkItem> clone() const override;
    int run(wxEvtHandler* owner) override;
    bool isSameJob(const WorkItem* other) const override { return other == this; }
    wxString getName() const override { return "FunctionWorkItem"; }

private:
    Function m_function;
};

}  // namespace Ov
