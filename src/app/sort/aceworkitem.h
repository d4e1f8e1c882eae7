#pragma once

#include <wx/event.h>

#include "engine/autolayout/ace.h"
#include "engine/dibrenderer/workitembitmaprenderer.h"

namespace Ov {

/// How far a run has come: its id is the run's tag, its integer the value.
wxDECLARE_EVENT(EVT_ACE_PROGRESS, wxThreadEvent);

/// A run of the layout engine for one page, or one of its proposals. The run sends each proposal to the
/// queue's owner as soon as it is drawn, and comes last itself. It knows no window, which may be gone
/// meanwhile.
class ACEWorkItem : public WorkItemBitmapRenderer {
public:
    /// Window thread. The rectangle is the part of the page that the pictures show. `otherHalf` holds the
    /// rest of a cover in two halves. `former` has the photos as they are in the book, before they get other
    /// sizes at random.
    ACEWorkItem(int tag, OvPage page, OvPage former, OvPage otherHalf, const wxSize& size,
                const OvRect& pageRect, int pageIndex, const AceOptions& options,
                std::shared_ptr<OvDoc> book = describeBook());

    static int progressRange(const AceOptions& options) {
        return LayoutProgress::searchRange + options.wanted;
    }

    const OvPage& getPage() const { return m_page; }
    bool isEndOfRun() const { return m_endOfRun; }

    std::unique_ptr<WorkItem> clone() const override { return makeProposal(m_page); }
    bool isSameJob(const WorkItem* other) const override { return other == this; }
    bool isBefore(const WorkItemBitmap&) const override { return false; }
    wxString getName() const override { return "ACEWorkItem"; }

private:
    std::unique_ptr<ACEWorkItem> makeProposal(OvPage page) const;
    void work(wxEvtHandler* owner) override;
    void propose(wxEvtHandler* owner) const;

    OvPage m_page;
    const OvPage m_former;
    const OvPage m_otherHalf;
    const int m_pageIndex;
    const AceOptions m_options;
    bool m_endOfRun = true;
};

}  // namespace Ov
