#pragma once

#include "dibrenderer/workitembitmap.h"

namespace Ov {

/// Stands in a cell whose picture has still to come; it never runs.
class BlankWorkItemBitmap : public WorkItemBitmap {
public:
    BlankWorkItemBitmap() : WorkItemBitmap(0, 10, 10, -1) {}

    std::unique_ptr<WorkItem> clone() const override { return std::make_unique<BlankWorkItemBitmap>(*this); }
    int run(wxEvtHandler*) override { return RunDone; }
    bool isSameJob(const WorkItem* other) const override { return other == this; }
    wxString getName() const override { return "BlankWorkItemBitmap"; }
    bool isBefore(const WorkItemBitmap&) const override { return false; }
};

}  // namespace Ov
