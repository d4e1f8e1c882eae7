// Clicks on rows and in the margin, dragging rows, and drops from the left panel.
#include "app/dialogs/onetimeremindingdialog.h"
#include "app/dialogs/previewwindow.h"
#include "app/layout/draggeditems.h"
#include "app/layout/librarydroptarget.h"
#include "app/sort/view.h"
#include "app/widgets/dragdistance.h"
#include "engine/settings/translate.h"

namespace Ov::Sort {

namespace {

// A left click is offered first to the buttons and caption of a row, then to the break line in the
// margin, and only then selects and notes a press. That press becomes a drag once the pointer has
// moved far enough and the mouse is captured; letting go moves the selection. Drags from the
// library come in through DropData but share dropAt() and setDropPosition(), so both kinds show
// the same line and scroll at the window's edges. endDrag() brings the shared state, m_press and
// m_dropPoint, back to rest.
constexpr int breakReach = 11;  // pixels above and below the line between two rows
constexpr int autoScrollZone = 10;
constexpr int autoScrollInterval = 50;  // milliseconds

void tellBreakStays(bool isBesideWeek, bool isBesideFilledPage) {
    OneTimeRemindingDialog(
        translate("Page break can't be removed"), "/Sort/TogglePageBreakDontAsk",
        translate(
            isBesideWeek
                ? "This page break can't be removed because diary pages must always be on separate pages."
            : isBesideFilledPage
                ? "This page break can't be removed because a photo over two pages leaves no room for others."
                : "This page break can't be removed because something beside it is locked in its place."))
        .ShowModal();
}

}  // namespace

// Passes what the library drags over the view on to it. The drop point is kept only for the
// feedback; the drop itself works out its place anew from its own point.
class View::DropData : public LibraryDropData {
public:
    explicit DropData(View& view) : LibraryDropData(sortDropFormat), m_view(view) {}

    wxDragResult dragFeedback(const DraggedItems&, const wxPoint& point) override {
        m_view.setDropPosition(point);
        return wxDragCopy;
    }
    void clearFeedback() override { m_view.setDropPosition(std::nullopt); }
    void handleDrop(const DraggedItems& items, const wxPoint& point) override {
        m_view.addItems(m_view.dropAt(point), makeInsertedItems(items.pictures), items.areBackgrounds);
        m_view.SetFocusIgnoringChildren();
    }

private:
    View& m_view;
};

void View::bindMouse() {
    Bind(wxEVT_LEFT_DOWN, &View::onLeftDown, this);
    Bind(wxEVT_LEFT_DCLICK, &View::onLeftDClick, this);
    Bind(wxEVT_MOTION, &View::onMotion, this);
    Bind(wxEVT_LEFT_UP, &View::onLeftUp, this);
    // The system can take the capture away in the middle of a drag, and then no button release may
    // follow to end it.
    Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { endDrag(); });
    // Keeps scrolling while the pointer rests near an edge and sends no motion events.
    m_autoScrollTimer.Bind(wxEVT_TIMER,
                           [this](wxTimerEvent&) { scrollToItem(getFirstVisible() + getAutoScrollStep()); });
    // The window takes ownership of its drop target.
    SetDropTarget(new LibraryDropTarget(new DropData(*this)));
}

// ---- What lies under the pointer

int View::positionAt(const wxPoint& point) const {
    const int position = getFirstVisible() + point.y / m_rows->getHeight();
    // Division rounds towards zero, so a point just above the window would pass for the first row
    // without the test of y.
    return point.y >= 0 && position < m_list.getCount() ? position : -1;
}

RowPart View::partAt(const wxPoint& point) {
    const int position = positionAt(point);
    if (position < 0 || !m_list.getItem(position).isPicture()) return RowPart::nothing;
    const PageItem& item = m_list.getItem(position);
    return m_rows->hitTest(item, getRowRect(position), point, m_thumbnails.get(*item.getPicture()).bitmap);
}

SortDoc::Drop View::dropAt(const wxPoint& point) const {
    // Beyond the window's edges it is the last row in sight.
    const int y = std::clamp(point.y, 0, std::max(0, GetClientSize().y - 1));
    const int position = positionAt({point.x, y});
    if (position < 0) return {m_list.getCount(), false};
    const int rowHeight = m_rows->getHeight();
    // With rows of 120, a point 70 pixels into row 3 gives position 4 with lowerHalf set, and one
    // 20 pixels into row 4 gives position 4 without it. Both mean the same line, but different
    // sides of a break that may lie there.
    const bool lowerHalf = y % rowHeight > rowHeight / 2;
    return {position + lowerHalf, lowerHalf};
}

// ---- Clicks

void View::onLeftDown(wxMouseEvent& event) {
    endDrag();
    // Finished before the row is looked up, so the click is matched to the list with the new
    // caption in it.
    commitCaptionEdit();
    SetFocusIgnoringChildren();
    const wxPoint point = event.GetPosition();
    const int position = positionAt(point);
    if (position < 0) return clearSelection();
    if (handleRowClick(point) || handleMarginClick(point)) return;

    m_selection.click(m_list, {position, point.x < marginWidth, event.ControlDown(), event.ShiftDown()});
    // Noted only for clicks that neither a button nor a break has used up, so a drag can't begin
    // on those.
    m_press = Press{point, position};
    Refresh();
}

void View::onLeftDClick(wxMouseEvent& event) {
    // The second of two quick clicks arrives here instead of in onLeftDown(), so parts that should
    // answer to it must be handled again.
    const wxPoint point = event.GetPosition();
    const RowPart part = partAt(point);
    if (part == RowPart::thumbnail) {
        PreviewWindow(*m_list.getItem(positionAt(point)).getPicture()).ShowModal();
    } else if (part == RowPart::rotateLeft || part == RowPart::rotateRight) {
        handleRowClick(point);  // two quick clicks turn it upside down
    } else {
        handleMarginClick(point);
    }
}

bool View::handleRowClick(const wxPoint& point) {
    const int position = positionAt(point);
    const auto setSize = [&](Priority size) {
        submit([=](SortDoc& list) { list.setSizeOf(position, size); });
    };
    switch (partAt(point)) {
        case RowPart::nothing:
        case RowPart::thumbnail:
            // Not used up, so that a click on the thumbnail selects the row and can start a drag.
            return false;
        case RowPart::caption:
            startCaptionEdit(position, point);
            break;
        case RowPart::rotateLeft:
            rotate({position}, false);
            break;
        case RowPart::rotateRight:
            rotate({position}, true);
            break;
        case RowPart::small:
            setSize(Priority::Low);
            break;
        case RowPart::medium:
            setSize(Priority::Medium);
            break;
        case RowPart::large:
            setSize(Priority::High);
            break;
        case RowPart::background:
            submit([position](SortDoc& list) { list.toggleBackground(position); });
            break;
        case RowPart::remove:
            deleteItem(position);
            break;
    }
    return true;
}

bool View::handleMarginClick(const wxPoint& point) {
    const int row = positionAt(point);
    const int rowHeight = m_rows->getHeight();
    // With rows of 120, an offset of 0 to 11 means the line above the row and 109 to 119 the line
    // below it. So 5 pixels into row 4 is position 4, and 112 pixels into it is position 5.
    const int offset = point.y % rowHeight;
    if (row < 0 || point.x > marginWidth || (offset > breakReach && offset < rowHeight - breakReach))
        return false;
    const int position = offset <= breakReach ? row : row + 1;
    // Nothing lies above the first row that a break could divide from it.
    if (position == 0) return false;

    if (m_list.canRemoveBreak(position)) {
        submit([position](SortDoc& list) { list.togglePageBreak(position); });
    } else {
        // A page on either side can be what holds the break, so both are asked for the reason.
        const auto above = m_list.pageRangeOf(position - 1), below = m_list.pageRangeOf(position);
        tellBreakStays(m_list.isClosed(above) || m_list.isClosed(below),
                       m_list.isFilled(above) || m_list.isFilled(below));
    }
    return true;
}

// ---- Dragging

void View::onMotion(wxMouseEvent& event) {
    if (!m_press) return;
    // The button was let go without this view hearing of it.
    if (!event.LeftIsDown()) return endDrag();
    if (!HasCapture()) {
        // Small movements of the hand during a click don't count as a drag.
        if (!hasSelection() || !isDragDistance(*this, m_press->point, event.GetPosition())) return;
        // From here on motion and the release reach the view even outside its window.
        CaptureMouse();
    }
    setDropPosition(event.GetPosition());
}

void View::onLeftUp(wxMouseEvent& event) {
    // The capture tells a real drag from a mere click. It must be read before endDrag(), which
    // releases it and clears m_press.
    const std::optional<Press> drag = HasCapture() ? m_press : std::nullopt;
    endDrag();
    if (!drag) return;
    const SortDoc::Drop drop = dropAt(event.GetPosition());
    const bool isAbove = drop.position == drag->position;
    const bool isOwnPlace = isAbove || drop.position == drag->position + 1;
    // Just across a break it changes to the page above or below.
    if (isOwnPlace && (!m_list.isBreak(drop.position) || drop.lowerHalf != isAbove)) return;
    // A copy, since the move changes the list and the item is searched for in it afterwards.
    const PageItem dragged = m_list.getItem(drag->position);
    moveSelection(drop);
    if (dragged.canMoveAway() && !dragged.isEmptyPage()) followDrop(dragged);
}

void View::endDrag() {
    // Releasing a mouse that isn't captured is an error in wxWidgets, and this also runs for plain
    // clicks and keys.
    if (HasCapture()) ReleaseMouse();
    m_press.reset();
    setDropPosition(std::nullopt);
}

void View::setDropPosition(std::optional<wxPoint> point) {
    const auto lineAt = [this](const std::optional<wxPoint>& at) {
        // dropAt() gives no negative position, so -1 stands for "no line" and its coming and going
        // counts as a change.
        return at ? dropAt(*at) : SortDoc::Drop{-1};
    };
    // Repaints only if the line itself moves, not for each motion within the same half of a row.
    // The old point is needed here, so it is replaced afterwards.
    if (lineAt(point) != lineAt(m_dropPoint)) Refresh();
    m_dropPoint = point;
    if (getAutoScrollStep() == 0) {
        // getAutoScrollStep() reads m_dropPoint, so clearing the point also stops the timer.
        m_autoScrollTimer.Stop();
    } else if (!m_autoScrollTimer.IsRunning()) {
        // Starting a running timer would begin its interval again, and steady motion could hold
        // the scrolling up.
        m_autoScrollTimer.Start(autoScrollInterval);
    }
}

int View::getAutoScrollStep() const {
    if (!m_dropPoint) return 0;
    // In a window 500 high, a y below 10 scrolls up and one above 490 scrolls down, points beyond
    // the edges included.
    return m_dropPoint->y < autoScrollZone ? -1 : m_dropPoint->y > GetClientSize().y - autoScrollZone ? 1 : 0;
}

}  // namespace Ov::Sort
