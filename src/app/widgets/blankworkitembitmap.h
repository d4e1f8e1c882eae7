#pragma once

#include <functional>

#include "engine/dibrenderer/workitembitmap.h"

namespace Ov {

/// Stands in a cell whose picture has still to come; it never runs.
class BlankWorkItemBitmap : public WorkItemBitmap {
public:
    BlankWorkItemBitmap() : WorkItemBitmap(0, 10, 10, -1) {}

    std::unique_ptr<WorkItem> clone() const override { return std::make_unique<BlankWorkItemBitmap>(*this); }
    int run(wxEvtHandler*) override { return RunDone; }
    bool isSameJob(const WorkItem* other) const override { return other == this; }
    wxString getName() const override { return "BlankWorkItemBitmap"; }
    /// Any order will do, as long as it is one.
    bool isBefore(const WorkItemBitmap& other) const override { return std::less<>()(&other, this); }
};

}  // namespace Ov
