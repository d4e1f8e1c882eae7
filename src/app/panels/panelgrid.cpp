/*
 * Fills a grid with cells drawn by a work queue, and only once the grid is painted. requestFill
 * marks it stale, the next paint schedules fillIfStale, and that calls the subclass's fill, which
 * queues one item per cell through queueCells. Finished items come back as events and are counted
 * against those queued, which drives the gauge. Each clearing starts a new generation, so results
 * of dropped work are not counted.
 */
#include "app/panels/panelgrid.h"

#include <wx/dc.h>
#include <wx/gauge.h>

#include "engine/image/brandingimage.h"
#include "engine/settings/translate.h"
#include "engine/work/workitemevent.h"
#include "engine/work/workqueue.h"

namespace Ov {

namespace {

constexpr int columns = 2;
constexpr int cellWidth = 116;  // two of them and a scroll bar fill the panel
/// Milliseconds. A gauge that came and went at every click would shake the grid under the pointer.
constexpr int gaugeDelay = 700;

}  // namespace

PanelGrid::PanelGrid(wxWindow* parent, const wxString& name, int cellHeight, bool singleSelection,
                     wxGauge* gauge)
    : WorkItemBitmapGrid(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, columns, {cellWidth, cellHeight},
                         singleSelection, true),
      m_name(name),
      m_gauge(gauge),
      m_gaugeTimer(this) {
    PanelGrid::onSwitch();
    if (m_gauge) m_gauge->Hide();
    Bind(EVT_WORK_ITEM, &PanelGrid::onCellDone, this);
    Bind(
        wxEVT_TIMER, [this](wxTimerEvent&) { showGauge(true); }, m_gaugeTimer.GetId());
    // A hidden grid isn't painted and so stays stale until it is seen. The fill changes items and
    // layout, which must not happen during painting, hence CallAfter. Several paints may schedule
    // it; the first call clears the flag and the rest return.
    Bind(wxEVT_PAINT, [this](wxPaintEvent& event) {
        event.Skip();
        if (m_isStale) CallAfter(&PanelGrid::fillIfStale);
    });
    Bind(wxEVT_LEFT_DCLICK, [this](wxMouseEvent& event) {
        event.Skip();  // the cell is selected first
        CallAfter([this] {
            if (IsEnabled() && getSelectionCount() > 0) onDoubleClick();
        });
    });
}

PanelGrid::~PanelGrid() = default;

void PanelGrid::onSwitch() {
    WorkItemBitmapGrid::onSwitch();
    SetBackgroundColour(getColour(SwitchColourId::leftPanel));
    if (m_hasHint) showUpdaterHint();
}

void PanelGrid::showUpdaterHint() {
    m_hasHint = true;
    setMessage(
        translate("Use the Updater Panel to download & Install new packages of frames, backgrounds, "
                  "templates, themes & embellishments."));
}

void PanelGrid::restart() {
    clearPendingWork();
    clearItems();
    Scroll(0, 0);
    requestFill();
}

void PanelGrid::requestFill() {
    m_isStale = true;
    Refresh();
}

void PanelGrid::clearPendingWork() {
    if (!m_queue) return;
    m_queue->clear();
    setOwnerGeneration(m_queue->newGeneration());
    // Compared before the counters are reset: with 12 cells queued and 5 done, the grid becomes
    // stale again and the next paint refills it. If all were done, it stays as it is.
    m_isStale |= m_done < m_queued;
    m_done = m_queued = 0;
    showGauge(false);
}

void PanelGrid::stopWork() {
    clearPendingWork();
    // Keeps a later paint from making a new queue in fillIfStale.
    m_isStopped = true;
    m_queue.reset();
}

void PanelGrid::fillIfStale() {
    if (!m_isStale || m_isStopped) return;
    if (!m_queue) m_queue = std::make_unique<WorkQueue>(this, m_name, 1);
    clearPendingWork();
    // Cleared after clearPendingWork, which may set it again, and before fill, because requeueCell
    // refuses work while the grid is stale.
    m_isStale = false;
    fill();
    Refresh();
}

void PanelGrid::queueCells(int count, const wxSize& size, const MakeItem& make) {
    // Kept after the fill, so that requeueCell can later draw a single cell with the same size,
    // scale and generation.
    m_cell = {m_queue->getGeneration(), 0, size, WorkItemBitmapRenderer::describeBook(),
              int(std::lround(GetContentScaleFactor()))};
    if (count < getItemCount()) clearSelection();
    setItemCount(count);
    updateVirtualSize();
    const int first = getFirstVisible();
    // Starts at the first visible cell and wraps around: with 6 cells and the first visible at 4,
    // the order is 4, 5, 0, 1, 2, 3.
    for (int i = 0; i < count; ++i) requeueCell((first + i) % count, make);
    if (count > 0) m_gaugeTimer.StartOnce(gaugeDelay);
}

void PanelGrid::requeueCell(int index, const MakeItem& make) {
    // A stale grid is about to draw all its cells anyway.
    if (!m_queue || m_isStale || index >= getItemCount()) return;
    m_cell.index = index;
    m_queue->add(make(m_cell));
    ++m_queued;
}

void PanelGrid::onCellDone(WorkItemEvent& event) {
    event.Skip();
    if (!m_queue || !event.getItem() || event.getItem()->getTag() != m_queue->getGeneration()) return;
    if (++m_done == m_queued) showGauge(false);
    if (m_gauge && m_gauge->IsShown()) m_gauge->SetValue(m_done);
}

void PanelGrid::showGauge(bool show) {
    // Also cancels a start still pending, so a fill that ends within the delay never shows the
    // gauge.
    m_gaugeTimer.Stop();
    if (!m_gauge) return;
    if (show) {
        m_gauge->SetRange(m_queued);
        m_gauge->SetValue(m_done);
    }
    if (m_gauge->Show(show)) GetParent()->Layout();
}

void PanelGrid::drawUsedBadge(wxDC& dc, const wxPoint& cell) const {
    // Centres the thumbnail: (116 - 100) / 2 leaves 8 pixels on each side. Without an icon, a red
    // cross over this box marks the item as used.
    const wxRect box(cell + wxPoint((cellWidth - thumbnailSide) / 2, 3),
                     wxSize(thumbnailSide, thumbnailSide));
    if (m_usedIndicator.IsOk()) {
        drawIcon(dc, m_usedIndicator,
                 box.GetBottomRight() - m_usedIndicator.GetLogicalSize() - wxPoint(2, 2));
        return;
    }
    dc.SetPen(*wxRED_PEN);
    dc.DrawLine(box.GetTopLeft(), box.GetBottomRight());
    dc.DrawLine(box.GetBottomLeft(), box.GetTopRight());
}

}  // namespace Ov
