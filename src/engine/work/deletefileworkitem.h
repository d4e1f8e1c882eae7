#pragma once

#include "engine/work/workitem.h"

namespace Ov {

/// Removes a file; a failure shows only in the log.
class DeleteFileWorkItem : public WorkItem {
public:
    explicit DeleteFileWorkItem(const wxString& path) : m_path(path) {}

    std::unique_ptr<WorkItem> clone() const override;
    int run(wxEvtHandler* owner) override;
    bool isSameJob(const WorkItem* other) const override;
    wxString getName() const override { return "DeleteFileWorkItem"; }

private:
    wxString m_path;
};

}  // namespace Ov
