#pragma once

#include <cstddef>
#include <optional>

#include "engine/work/workitem.h"

namespace Ov {

/// Writes a copy of the project, made on the window thread, to its automatic file.
class AutoSaveWorkItem : public WorkItem {
public:
    AutoSaveWorkItem(std::shared_ptr<OvDoc> copy, std::optional<size_t> fileAsKnown, std::intptr_t tag)
        : WorkItem(tag), m_copy(std::move(copy)), m_fileAsKnown(fileAsKnown) {}

    std::unique_ptr<WorkItem> clone() const override { return std::make_unique<AutoSaveWorkItem>(*this); }
    int run(wxEvtHandler* owner) override;
    bool isSameJob(const WorkItem* other) const override { return other == this; }
    wxString getName() const override { return "AutoSaveWorkItem"; }

    bool hasSucceeded() const { return m_succeeded; }

private:
    std::shared_ptr<OvDoc> m_copy;
    std::optional<size_t> m_fileAsKnown;
    bool m_succeeded = false;
};

}  // namespace Ov
