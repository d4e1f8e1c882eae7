#pragma once

#include <wx/timer.h>

#include <functional>

#include "app/widgets/workitembitmapgrid.h"
#include "engine/templates/cellworkitems.h"

class wxGauge;

namespace Ov {

class WorkQueue;

/// Base of the left panel's grids whose cells a worker draws, two to a row. A grid is filled only when it is
/// about to be seen, however often that was asked for. Its cells keep their pictures until new ones come, so
/// it stays where the user has scrolled.
class PanelGrid : public WorkItemBitmapGrid {
public:
    static constexpr int thumbnailSide = 100;

    ~PanelGrid() override;
    void onSwitch() override;

    /// Empties the grid and scrolls to its top, then asks for a fill.
    void restart();
    void requestFill();
    /// What was left out is drawn when the grid is next seen.
    void clearPendingWork();
    /// For good.
    void stopWork();
    bool isFilling() const { return m_isStale || m_done < m_queued; }

protected:
    /// The gauge, which may be null, stands in the parent and is shown while a fill takes long.
    PanelGrid(wxWindow* parent, const wxString& name, int cellHeight, bool singleSelection, wxGauge* gauge);

    /// Calls `queueCells`.
    virtual void fill() = 0;
    virtual void onDoubleClick() {}
    void onReturn() override { onDoubleClick(); }

    using MakeItem = std::function<std::unique_ptr<WorkItem>(const GridCell& cell)>;
    /// Those in view come first.
    void queueCells(int count, const wxSize& size, const MakeItem& make);
    /// One cell of the last fill again.
    void requeueCell(int index, const MakeItem& make);
    void drawUsedBadge(wxDC& dc, const wxPoint& cell) const;
    /// Where more content comes from.
    void showUpdaterHint();

private:
    bool isAwaitingCells() const override { return m_isStale && getItemCount() == 0; }
    void fillIfStale();
    void onCellDone(WorkItemEvent& event);
    void showGauge(bool show);

    const wxString m_name;
    wxGauge* const m_gauge;
    wxTimer m_gaugeTimer;
    std::unique_ptr<WorkQueue> m_queue;  // made for the first fill
    GridCell m_cell{};                   // of the last fill
    int m_queued = 0;
    int m_done = 0;
    bool m_isStale = false;
    bool m_isStopped = false;
    bool m_hasHint = false;
};

}  // namespace Ov
