/*
 * Moves the window from page to page and enables or greys the matching commands. The go-to
 * handlers work out a target and pass it to goToOtherPage, except for the cover, which is a tab.
 * In the facing view pageAfter and pageBefore step by two where there is room. The update handler
 * for going forward asks pageAfter as well, so an answer equal to the current page both greys the
 * command and makes the jump do nothing.
 */
#include <algorithm>

#include "app/controller/frame.h"
#include "app/layout/canvaspanel.h"
#include "app/widgets/commandid.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"

namespace Ov {

namespace {

// Where the facing view has nothing further to show, both answer the page itself.

int pageAfter(int page, bool facing) {
    const auto document = windowDocument();
    const int last = document->getNrPages();
    if (page >= last) return page;
    if (!facing || page < 1) return page + 1;
    if (page + 1 < last) return page + 2;
    // Here page + 1 is the last page. If that is a left page it begins a pair of its own and is
    // worth going to; otherwise there is nothing new to show. Of 20 pages, 19 gives 20 or stays
    // 19.
    return document->isLeftPage(last) ? last : page;
}

int pageBefore(int page, bool facing) {
    const int first = firstShownPage(*windowDocument());
    if (page <= first) return page;
    // With page one on the right, 2 goes back one step to 1, while 3 passes on to the step of two.
    if (!facing || page < (windowDocument()->getDocType().isPageOneOnLeft() ? 2 : 3)) return page - 1;
    return page - 2 >= first ? page - 2 : page;
}

}  // namespace

void Frame::OnGoToCover(wxCommandEvent&) {
    setActiveTab(MainTab::cover);
}

void Frame::OnGoToFirstPage(wxCommandEvent&) {
    goToOtherPage(windowDocument()->getDocType().getStartPageIndex());
}

void Frame::OnGoToPreviousPage(wxCommandEvent&) {
    goToOtherPage(pageBefore(getCurrentPageIndex(), m_canvasPanel->isFacingViewOn()));
}

void Frame::OnGoToNextPage(wxCommandEvent&) {
    goToOtherPage(pageAfter(getCurrentPageIndex(), m_canvasPanel->isFacingViewOn()));
}

void Frame::OnGoToLastPage(wxCommandEvent&) {
    goToOtherPage(windowDocument()->getNrPages());
}

void Frame::OnGoToPageNumber(wxCommandEvent&) {
    const int entered = m_canvasPanel->getPageNumberEntered();
    const int page =
        std::max(std::min(entered, windowDocument()->getNrPages()), firstShownPage(*windowDocument()));
    goToOtherPage(page);
    // Written even when the page stays the same, so that 99 entered in a book of 20 pages turns
    // into 20.
    m_canvasPanel->setPageNumberText(page);
}

void Frame::goToOtherPage(int page) {
    if (page != getCurrentPageIndex()) goToPage(page);
}

void Frame::OnUpdateGoToCover(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && getCurrentPageIndex() > 0 && windowDocument()->getDocType().hasCover());
}

void Frame::OnUpdateGoForward(wxUpdateUIEvent& event) {
    const int page = getCurrentPageIndex();
    const int target = event.GetId() == CommandId::lastPage
                           ? windowDocument()->getNrPages()
                           : pageAfter(page, m_canvasPanel->isFacingViewOn());
    event.Enable(isLayoutShown() && target > page);
}

void Frame::OnUpdateGoBackward(wxUpdateUIEvent& event) {
    const int page = getCurrentPageIndex();
    const DocType::Base& docType = windowDocument()->getDocType();
    event.Enable(isLayoutShown() &&
                 (event.GetId() == CommandId::firstPage ? page != docType.getStartPageIndex()
                                                        : page > firstShownPage(*windowDocument())));
}

}  // namespace Ov
