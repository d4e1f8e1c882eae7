/*
 * Searches for layouts of one page in the background and posts each as a rendered work item of its
 * own. The queued item carries the input and stands for the whole run; makeProposal() copies it
 * for every result. Progress and proposals carry the tag of the run, by which the receiver knows
 * late ones.
 */
#include "app/sort/aceworkitem.h"

#include "engine/core/exceptiontext.h"
#include "engine/image/brandingimage.h"
#include "engine/model/document/captionroom.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/document/storepage.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/templates/freewords.h"
#include "engine/work/eventhandlerregistry.h"

namespace Ov {

wxDEFINE_EVENT(EVT_ACE_PROGRESS, wxThreadEvent);

namespace {

constexpr int noPageOfTheBook = -2;

/// The queue cancels its running item through a flag that it shares with the worker.
class WorkerProgress : public LayoutProgress {
public:
    WorkerProgress(const WorkItem& item, wxEvtHandler* owner) : m_item(item), m_owner(owner) {}

    bool isCancelled() const override { return m_item.isCancelled(); }
    void reportProgress(int value) override {
        // The tag travels as the event id, which ACEDisplay compares with its current generation.
        wxThreadEvent event(EVT_ACE_PROGRESS, static_cast<int>(m_item.getTag()));
        event.SetInt(value);
        EventHandlerRegistry::getInstance().post(m_owner, event);
    }

private:
    const WorkItem& m_item;
    wxEvtHandler* const m_owner;
};

}  // namespace

ACEWorkItem::ACEWorkItem(int tag, OvPage page, OvPage former, OvPage otherHalf, const wxSize& size,
                         const OvRect& pageRect, int pageIndex, const AceOptions& options,
                         std::shared_ptr<OvDoc> book)
    : WorkItemBitmapRenderer(tag, size.x * getIconScale(), size.y * getIconScale(), pageRect, false, -1,
                             std::move(book)),
      m_page(std::move(page)),
      m_former(std::move(former)),
      m_otherHalf(std::move(otherHalf)),
      m_pageIndex(pageIndex),
      m_options(options) {
    m_scale = getIconScale();
}

std::unique_ptr<ACEWorkItem> ACEWorkItem::makeProposal(OvPage page) const {
    // The copy keeps the tag, and so belongs to the same run. Clearing m_endOfRun is what makes
    // the receiver take it for a proposal.
    auto proposal = std::make_unique<ACEWorkItem>(*this);
    proposal->m_page = std::move(page);
    proposal->m_endOfRun = false;
    return proposal;
}

void ACEWorkItem::work(wxEvtHandler* owner) {
    try {
        // An exception ends only the search; proposals posted before it remain.
        propose(owner);
    } catch (const std::exception& error) {
        wxLogMessage("No more layouts for page %d: %s", m_pageIndex, textOf(error));
    }
}

void ACEWorkItem::propose(wxEvtHandler* owner) const {
    WorkerProgress progress(*this, owner);
    ACE engine(getBook(), m_pageIndex, m_page, m_otherHalf);
    const OvRect safe = getBook().getSafeRect(m_pageIndex);  // pictures show the page from its left edge
    const OvRect room = PageArea::of(getBook(), m_pageIndex).safe;
    if (!engine.generateLayouts(m_options, progress)) return;
    for (int rank = 0; rank < engine.getLayoutCount() && !isCancelled(); ++rank) {
        std::unique_ptr<ACEWorkItem> proposal = makeProposal(engine.makePage(rank));
        // m_former is the page before any random sizes. Photos are settled first, then captions
        // get their room, and the result is what a user can apply.
        keepPhotosOffWords(proposal->m_page, m_former, room, false);
        makeRoomForCaptions(proposal->m_page, safe);
        OvPage seen = joinHalves(proposal->m_page, m_otherHalf);
        // Moves only the joined copy for the picture, while m_page keeps its place in the book.
        // With safe.x at 210, an object at 230 is drawn at 20.
        for (OvPageObject& object : seen.objects()) object.moveHorizontally(-safe.x);
        proposal->render(seen, noPageOfTheBook, false, getBook().getPageColour(m_pageIndex));
        // The proposal now belongs to the event and must not be touched here any more.
        EventHandlerRegistry::getInstance().post(owner, std::move(proposal));
        // The search fills the gauge up to searchRange, and each further proposal adds one.
        progress.reportProgress(LayoutProgress::searchRange + rank);
    }
}

}  // namespace Ov
