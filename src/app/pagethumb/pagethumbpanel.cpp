/*
 * Shows the pages as a row of pictures that scrolls sideways and has them drawn by work items.
 * m_thumbs holds the thumbs from firstPage() on without gaps, and may be shorter than the book
 * until growToPageCount() runs. A request marks the thumb as awaiting and puts the page in
 * m_waiting; handOutWork() turns a few of these into work items, and OnWorkItemDone() passes each
 * result to its thumb and hands out more. When the last picture is in and m_savesWhenComplete is
 * set, the strip is written to disk.
 */
#include "app/pagethumb/pagethumbpanel.h"

#include <wx/dcbuffer.h>
#include <wx/utils.h>

#include <algorithm>
#include <utility>

#include "app/pagethumb/pagethumbworkitem.h"
#include "app/widgets/mainwindow.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/workitemevent.h"

namespace Ov {

PageThumbPanel::PageThumbPanel(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size)
    : wxScrolled<wxPanel>(parent, id, position, size, wxHSCROLL), m_queue(this, "PageThumbPanel", 1) {
    // wxAutoBufferedPaintDC in OnPaint() needs this style.
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Bind(wxEVT_PAINT, &PageThumbPanel::OnPaint, this);
    Bind(wxEVT_LEFT_DOWN, &PageThumbPanel::OnLeftDown, this);
    // The second press of a double click comes as this event instead of a plain press; unhandled,
    // its release would find m_isPressed false.
    Bind(wxEVT_LEFT_DCLICK, &PageThumbPanel::OnLeftDown, this);
    Bind(wxEVT_LEFT_UP, &PageThumbPanel::OnLeftUp, this);
    Bind(wxEVT_MOUSEWHEEL, &PageThumbPanel::OnMouseWheel, this);
    Bind(EVT_WORK_ITEM, &PageThumbPanel::OnWorkItemDone, this);
    EventHandlerRegistry::getInstance().add(this);
    PageThumbPanel::onSwitch();
    updateScrollStep();
}

PageThumbPanel::~PageThumbPanel() {
    EventHandlerRegistry::getInstance().remove(this);
}

void PageThumbPanel::onSwitch() {
    SetBackgroundColour(getColour(SwitchColourId::pageThumbPanel));
    Refresh();
}

// ---- The pages and their places

int PageThumbPanel::firstPage() const {
    return firstShownPage(*windowDocument());
}

// The count is also the last page number, as numbering runs from 1 and earlier pages are 0 and -1.
// From -1 to 20 there are 22 thumbs.
int PageThumbPanel::lastPage() const {
    return windowDocument()->getNrPages();
}

// Null for a page before the first or one that has no thumb yet. The pointer holds only until
// m_thumbs grows or shrinks.
PageThumb* PageThumbPanel::findThumb(int page) {
    const int index = page - firstPage();
    return index >= 0 && index < int(m_thumbs.size()) ? &m_thumbs[size_t(index)] : nullptr;
}

// Page 0 includes the spine, so its width can change without an edit to the page itself.
int PageThumbPanel::thumbWidth(int page) const {
    const auto document = windowDocument();
    const OvRect rect = page == 0 ? document->getPageSizeWithSpine(0, true) : document->getPageRect(page);
    return PageThumb::widthFor(rect.w, rect.h);
}

int PageThumbPanel::slotAndGap(int page) const {
    const size_t index = size_t(page - firstPage());
    // The strip may be asked to scroll before it is painted and has all pages.
    const int width = index < m_thumbs.size() ? m_thumbs[index].getWidth() : thumbWidth(page);
    // From the left edge of one slot to that of the next: a width of 54, two margins of 3 and a
    // gap of 8 make 68. The thumb's present width counts, because that is what OnPaint() draws.
    return width + 2 * PageThumb::margin + windowDocument()->getDocType().getPageGap(page);
}

int PageThumbPanel::positionOf(int page) const {
    int position = 0;
    for (int before = firstPage(); before < page; ++before) position += slotAndGap(before);
    return position;
}

// ---- Which pictures there are

void PageThumbPanel::clearThumbnails() {
    // Waiting pages and queued work go along with the thumbs they were meant for. A result that
    // still arrives finds no thumb, or one that awaits another number.
    m_thumbs.clear();
    m_waiting.clear();
    m_queue.clear();
    m_savesWhenComplete = false;
}

// Leaves the strip empty; the next paint fills it through growToPageCount().
void PageThumbPanel::reset() {
    clearThumbnails();
    updateScrollStep();
    Refresh();
}

void PageThumbPanel::rebuildThumbnails() {
    clearThumbnails();
    growToPageCount();
    Refresh();
}

// Unlike rebuildThumbnails() this keeps the old pictures in sight until the new ones arrive. New
// thumbs are added here directly, since appendPlaceholders() would request them once more than
// needed.
void PageThumbPanel::refreshAll() {
    m_waiting.clear();
    m_queue.clear();
    m_savesWhenComplete = false;
    dropDeletedPages();
    for (int page = firstPage() + int(m_thumbs.size()); page <= lastPage(); ++page)
        m_thumbs.emplace_back(thumbWidth(page));
    requestRange(firstPage(), lastPage());
    Refresh();
}

void PageThumbPanel::growToPageCount() {
    dropDeletedPages();
    appendPlaceholders(lastPage());
}

// Cuts at the end only, since thumbs go by place. After a page in the middle is deleted, the ones
// behind it show their old pictures until they are requested again.
void PageThumbPanel::dropDeletedPages() {
    const int count = std::max(lastPage() - firstPage() + 1, 0);
    if (int(m_thumbs.size()) > count) m_thumbs.erase(m_thumbs.begin() + count, m_thumbs.end());
}

void PageThumbPanel::appendPlaceholders(int last) {
    const int first = firstPage() + int(m_thumbs.size());
    for (int page = first; page <= last; ++page) m_thumbs.emplace_back(thumbWidth(page));
    // With nothing to append, first is beyond last and this returns at once, which keeps the call
    // from each paint cheap.
    requestRange(first, last);
}

void PageThumbPanel::requestRange(int first, int last) {
    if (first > last) return;
    const wxBusyCursor busy;
    // Made once for the whole range. Pages still waiting from earlier requests get this newer
    // description too, because handOutWork() passes on the m_book of its own moment.
    m_book = PageThumbWorkItem::describeBook();
    for (int page = first; page <= last; ++page) requestThumbnail(page);
    handOutWork();
}

void PageThumbPanel::requestThumbnail(int page) {
    PageThumb* thumb = findThumb(page);
    if (!thumb) return;
    // No work item carries this number. It makes results of older requests unwelcome and keeps
    // isComplete() false while the page waits; handOutWork() replaces it with the item's own.
    thumb->await(m_queue.newGeneration());
    m_waiting.insert(page);
}

// The first page whose slot and gap reach beyond the left edge. With 68 for each and 150 scrolled
// away, the right edges are 68, 136 and 204, so it is the third.
int PageThumbPanel::firstPageInSight() const {
    const int left = CalcUnscrolledPosition({0, 0}).x;
    int page = firstPage();
    for (int right = 0; page < lastPage() && (right += slotAndGap(page)) <= left;) ++page;
    return page;
}

/// So much that the worker never waits for the window, nor the window for a fast worker.
void PageThumbPanel::handOutWork() {
    constexpr int enough = 2;
    int wanted = enough - m_queue.getQueuedCount();
    while (!m_waiting.empty() && wanted > 0) {
        // Goes on from the first page in sight and then wraps round: with 1, 2 and 9 waiting and
        // page 5 at the left, the order is 9, 1, 2.
        auto next = m_waiting.lower_bound(firstPageInSight());
        if (next == m_waiting.end()) next = m_waiting.begin();
        const int page = *next;
        m_waiting.erase(next);
        PageThumb* thumb = findThumb(page);
        // Pages that have gone meanwhile don't use up a place in the queue.
        if (!thumb || page > lastPage()) continue;
        --wanted;
        const int request = m_queue.newGeneration();
        thumb->await(request);
        m_queue.add(
            std::make_unique<PageThumbWorkItem>(request, page, thumbWidth(page), PageThumb::height, m_book));
    }
}

// A page that has no thumb yet brings along all missing ones before it, so that m_thumbs stays
// without gaps. For a page before the first nothing happens.
void PageThumbPanel::refreshOne(int page) {
    if (page > lastPage()) return;
    if (findThumb(page)) {
        requestRange(page, page);
    } else {
        appendPlaceholders(page);
    }
}

void PageThumbPanel::refreshPage(int page) {
    refreshPages({page});
}

void PageThumbPanel::refreshPages(const std::set<int>& pages) {
    std::set<int> all = pages;
    // These two are drawn anew together: {0, 4} becomes -1, 0 and 4. Where the strip starts later,
    // the loop leaves out what lies before it.
    if (pages.contains(0) || pages.contains(-1)) all.insert({-1, 0});
    for (const int page : all) {
        if (page >= firstPage()) refreshOne(page);
    }
}

void PageThumbPanel::refreshSpread(int page) {
    // A left page takes the next one along, a right page the one before, within the ends of the
    // book.
    const bool isFirst = page == -1 || !windowDocument()->isRightPage(page);
    const int other = isFirst ? std::min(page + 1, lastPage()) : std::max(page - 1, 0);
    for (const int each : {std::min(page, other), std::max(page, other)}) refreshOne(each);
}

void PageThumbPanel::refreshRange(int first, int last) {
    dropDeletedPages();
    // Read after dropping and before appending, to know which thumbs are new. With thumbs 1 to 10
    // and a range of 8 to 12 in a longer book, 11 and 12 are requested while being appended, and
    // only 8 to 10 remain for requestRange().
    const int firstNew = firstPage() + int(m_thumbs.size());
    appendPlaceholders(std::min(last, lastPage()));
    requestRange(first, std::min(last, firstNew - 1));
    Refresh();
}

bool PageThumbPanel::isComplete() const {
    return int(m_thumbs.size()) == lastPage() - firstPage() + 1 &&
           std::none_of(m_thumbs.begin(), m_thumbs.end(),
                        [](const PageThumb& thumb) { return thumb.isAwaiting(); });
}

void PageThumbPanel::OnWorkItemDone(WorkItemEvent& event) {
    const auto item = event.takeItem();
    // Comes before the checks, so that an outdated result refills the queue too; otherwise the
    // waiting pages could get stuck.
    handOutWork();
    auto* done = dynamic_cast<PageThumbWorkItem*>(item.get());
    // Whatever has become of the page or the project meanwhile, only the picture asked for last counts.
    PageThumb* thumb = done ? findThumb(done->page) : nullptr;
    if (!thumb || !thumb->take(done->getTag(), done->getBitmap(), done->lacksPhotos())) return;
    Refresh();
    // writeCache() may request pages whose width has changed. The flag then stays set, and the
    // last of them leads here again.
    if (m_savesWhenComplete && isComplete()) writeCache();
}

// ---- Scrolling

void PageThumbPanel::updateScrollStep() {
    const DocType::Base& docType = windowDocument()->getDocType();
    const OvRect page = docType.getPageFormat().getPageSize();
    // Without a height widthFor() would divide by zero. A page of 200 by 154 becomes 100 wide, and
    // its slot 106.
    const int slot = page.h > 0 ? PageThumb::widthFor(page.w, page.h) + 2 * PageThumb::margin : 1;
    SetScrollRate(docType.getAveragePageGap() + slot, 0);
}

void PageThumbPanel::updateVirtualSize() {
    const int width = positionOf(lastPage() + 1);
    // OnPaint() comes through here each time, so the size is set only when it differs.
    if (width != std::exchange(m_virtualWidth, width)) SetVirtualSize(width, 1);
}

int PageThumbPanel::lastVisiblePage() const {
    int step = 0;
    GetScrollPixelsPerUnit(&step, nullptr);
    // The margin is taken off because it shows nothing of a page. With 100 for each page and a
    // window 303 wide, right is 300, so the fourth page counts as the last visible although just
    // its margin shows.
    const int right = GetClientSize().x + GetViewStart().x * step - PageThumb::margin;
    int end = 0;
    for (int page = firstPage(); page < lastPage(); ++page) {
        end += slotAndGap(page);
        if (end > right) return page;
    }
    return lastPage();
}

/// A step is about a page wide. A page at the end of what can be seen moves inwards, so that the next one
/// shows.
void PageThumbPanel::scrollToPage(int page) {
    // Scroll() is limited by the virtual size, which may be out of date before a paint.
    updateVirtualSize();
    // A position in steps, compared with page numbers below because a step is about one page.
    const int first = GetViewStart().x;
    const int last = lastVisiblePage();
    if (page == 0) {
        Scroll(0, wxDefaultCoord);
    } else if (page == first) {
        // Page 0 was dealt with above, so first is at least 1 here and the result can't be -1,
        // which would mean "leave as it is".
        Scroll(first - 1, wxDefaultCoord);
    } else if (page == last) {
        Scroll(first + 1, wxDefaultCoord);
    } else if (page < first || page > last) {
        Scroll(std::max(page - 1, 0), wxDefaultCoord);
    }
}

// ---- What the user sees and does

void PageThumbPanel::OnPaint(wxPaintEvent&) {
    wxAutoBufferedPaintDC dc(this);
    dc.SetBackground(GetBackgroundColour());
    dc.Clear();
    // Moves the origin, so that the loop below can draw at positions in the whole strip.
    DoPrepareDC(dc);
    // Gives each page a thumb, which the loop below relies on when it dereferences findThumb(). It
    // also requests the pictures that are missing.
    growToPageCount();
    updateVirtualSize();

    const MainWindow* window = MainWindow::get();
    const int current = window ? window->getCurrentPageIndex() : 1;
    const int left = CalcUnscrolledPosition({0, 0}).x, right = left + GetClientSize().x;
    int x = 0;
    for (int page = firstPage(); page <= lastPage() && x < right; ++page) {
        const PageThumb& thumb = *findThumb(page);
        // Slots that end left of the window are only counted, and the loop stops at its right
        // edge.
        if (x + thumb.getSlotWidth() > left) thumb.draw(dc, {x, 0}, page == current, page);
        x += slotAndGap(page);
    }
}

/// Goes no further: the toolkit would give the strip the keyboard, and keys that turn pages ended there.
void PageThumbPanel::OnLeftDown(wxMouseEvent&) {
    m_isPressed = true;
}

void PageThumbPanel::OnLeftUp(wxMouseEvent& event) {
    // A double click closes a dialog when the button goes down, and the strip below hears it go up.
    if (!std::exchange(m_isPressed, false) || !GetClientRect().Contains(event.GetPosition())) return;
    const wxPoint point = CalcUnscrolledPosition(event.GetPosition());
    MainWindow* window = MainWindow::get();
    if (!window || point.y > PageThumb::slotHeight) return;
    // Half of the gap after a page belongs to it.
    const DocType::Base& docType = windowDocument()->getDocType();
    int page = firstPage();
    int end = 0;
    for (; page < lastPage(); ++page) {
        end += slotAndGap(page);
        // A slot of 60 and a gap of 8 put end at 68: x up to 63 belongs to this page, 64 to the
        // next. The last page takes all that lies further right.
        if (point.x < end - docType.getPageGap(page) / 2) break;
    }
    if (page <= lastPage() && page != window->getCurrentPageIndex())
        window->goToPage(page, true, true, true, false);
}

/// The strip has only one way to go, whichever way the wheel turns.
void PageThumbPanel::OnMouseWheel(wxMouseEvent& event) {
    // A vertical wheel turned away from the user reports a positive rotation and should go left,
    // hence the minus.
    const int turn = event.GetWheelAxis() == wxMOUSE_WHEEL_HORIZONTAL ? event.GetWheelRotation()
                                                                      : -event.GetWheelRotation();
    m_wheelTurn += turn;  // touchpads send many small ones
    const int step = std::max(event.GetWheelDelta(), 1);
    // Three turns of 50 with a delta of 120 add up to 150: one step, and 30 stay for later.
    // Division and remainder both round towards zero, so it works the same backwards.
    const int pages = m_wheelTurn / step;
    m_wheelTurn %= step;
    // Held at 0, since -1 would tell Scroll() to stay where it is.
    if (pages) Scroll(std::max(GetViewStart().x + pages, 0), wxDefaultCoord);
}

}  // namespace Ov
