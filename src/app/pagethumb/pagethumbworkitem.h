#pragma once

#include "engine/dibrenderer/workitembitmaprenderer.h"
#include "engine/model/page/ovpage.h"

namespace Ov {

/// Draws one page for the strip. It has a copy of the page, taken when the work is queued: the user goes on
/// editing, or opens another project.
class PageThumbWorkItem : public WorkItemBitmapRenderer {
public:
    /// Window thread.
    PageThumbWorkItem(std::intptr_t generation, int page, int width, int height, std::shared_ptr<OvDoc> book);

    std::unique_ptr<WorkItem> clone() const override { return std::make_unique<PageThumbWorkItem>(*this); }
    bool isSameJob(const WorkItem* other) const override;
    wxString getName() const override { return wxString::Format("PageThumbWorkItem %d", page); }
    bool isBefore(const WorkItemBitmap& other) const override;

    const int page;

private:
    void work(wxEvtHandler* owner) override;

    const OvPage m_content;
    const OvColour m_paper;
};

}  // namespace Ov
