/*
 * Renders one page of the book to a bitmap for the queue, from a page and paper colour that the
 * constructor copied out of the open document, so that work() needn't ask that document again.
 */
#include "app/pagethumb/pagethumbworkitem.h"

#include "engine/image/brandingimage.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

PageThumbWorkItem::PageThumbWorkItem(std::intptr_t generation, int page, int width, int height,
                                     std::shared_ptr<OvDoc> book)
    : WorkItemBitmapRenderer(generation, width * getIconScale(), height * getIconScale(),
                             windowDocument()->getPageRect(page), true, -1, std::move(book)),
      page(page),
      m_content(std::as_const(*windowDocument()).getPage(page)),
      m_paper(windowDocument()->getPageColour(page)) {
    m_scale = getIconScale();
}

void PageThumbWorkItem::work(wxEvtHandler*) {
    render(m_content, page, true, m_paper);
}

// Size and generation don't count: a second request for page 7 is the same job as the first.
bool PageThumbWorkItem::isSameJob(const WorkItem* other) const {
    const auto* thumb = dynamic_cast<const PageThumbWorkItem*>(other);
    return thumb && thumb->page == page;
}

// Lower pages go first; over other kinds of work it claims no precedence.
bool PageThumbWorkItem::isBefore(const WorkItemBitmap& other) const {
    const auto* thumb = dynamic_cast<const PageThumbWorkItem*>(&other);
    return thumb && page < thumb->page;
}

}  // namespace Ov
