/*
 * Shows the layouts proposed for one page and applies the chosen one. generate() queues a work
 * item whose proposals come back as events, and each run has a generation number that tells its
 * events from those of earlier runs. m_last remembers what the proposals were made of; it spares
 * needless runs and keeps an outdated proposal from being applied.
 */
#include "app/sort/acedisplay.h"

#include "app/layout/draggeditems.h"
#include "app/sort/acepanel.h"
#include "app/sort/aceworkitem.h"
#include "app/widgets/gridhint.h"
#include "engine/commands/canvascmdapplypage.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"
#include "engine/work/workitemevent.h"

namespace Ov {

namespace {

constexpr int cellSide = 106;
constexpr int pictureSide = 100;

// Fits the longer side to 100 and cuts off fractions: 300 by 200 gives 100 by 66. Very narrow
// pages keep at least one pixel.
wxSize pictureSizeFor(const OvRect& rect) {
    const double longer = std::max(rect.w, rect.h);
    return {std::max(1, int(rect.w / longer * pictureSide)), std::max(1, int(rect.h / longer * pictureSide))};
}

}  // namespace

ACEDisplay::Source ACEDisplay::Source::of(const OvDoc& document, int index) {
    Source source{{}, index, document.getPageMarginRect(index)};
    document.copyPageRange(index, source.page, source.otherHalf);
    return source;
}

bool ACEDisplay::Source::givesSameLayoutsAs(const Source& other) const {
    return index == other.index && marginRect == other.marginRect && page.hasSameContent(other.page);
}

ACEDisplay::ACEDisplay(ACEPanel* panel, EditedSpread& spread)
    : WorkItemBitmapGrid(panel, wxID_ANY, wxDefaultPosition, wxDefaultSize, 2, {cellSide, cellSide}, true,
                         true),
      m_panel(*panel),
      m_spread(spread),
      m_queue(this, "ACEDisplay", 1) {
    SetBackgroundColour(getColour(SwitchColourId::leftPanel));
    Bind(wxEVT_LEFT_DCLICK, [this](wxMouseEvent&) { onReturn(); });
    Bind(EVT_WORK_ITEM, &ACEDisplay::onWorkItemEvent, this);
    Bind(EVT_ACE_PROGRESS, [this](wxThreadEvent& event) {
        // Progress of a cancelled run may still be waiting in the event queue, and must not move
        // the gauge of the next one.
        if (event.GetId() == m_queue.getGeneration()) m_panel.getGauge().SetValue(event.GetInt());
    });
}

void ACEDisplay::onSwitch() {
    SetBackgroundColour(getColour(SwitchColourId::leftPanel));
    WorkItemBitmapGrid::onSwitch();
    if (getItemCount() == 0) m_last.reset();  // the next run makes the message in the new skin
}

void ACEDisplay::setMessage(const wxString& text) {
    setMessageBitmap(text.empty() ? wxBitmap() : makePlainGridHint(*this, text));
}

void ACEDisplay::generate(int pageIndex, Run run, const AceOptions& options) {
    const OvDoc& document = m_spread.getDocument();
    Source source = Source::of(document, pageIndex);
    if (run == Run::ifChanged && m_last && m_last->givesSameLayoutsAs(source)) return;

    // Comes before clearItems(), so that the new generation is in force when the grid is emptied.
    cancel();
    clearItems();
    updateVirtualSize();
    // Stored before the sizes are randomised and even when the page has no photos. Run::ifChanged
    // thus compares with the real page, and does not repeat the message for an unchanged one.
    m_last = source;
    if (source.page.countPictures(true, true, true) == 0) {
        return setMessage(translate("ACE Layouts are created only when there are photos on the page."));
    }
    setMessage("");
    if (run == Run::withRandomSizes) source.page.randomiseSizes(document.getDocType().getPageFormat());
    m_panel.getGauge().SetRange(ACEWorkItem::progressRange(options));
    m_panel.getGauge().SetValue(0);
    setFinished(false);
    // The item gets the page to arrange, perhaps with random sizes, and beside it the page as it
    // really stands.
    m_queue.add(std::make_unique<ACEWorkItem>(m_queue.getGeneration(), std::move(source.page), m_last->page,
                                              source.otherHalf, pictureSizeFor(source.marginRect),
                                              source.marginRect, pageIndex, options));
}

void ACEDisplay::cancel() {
    m_queue.clear();
    setOwnerGeneration(m_queue.newGeneration());
    setFinished(true);
}

void ACEDisplay::stop() {
    cancel();
    m_queue.stop();
}

void ACEDisplay::setFinished(bool finished) {
    // Tells the panel only about a real change, so cancel() may be called when nothing is running.
    if (std::exchange(m_finished, finished) != finished) m_panel.showProgressGauge(!finished);
}

void ACEDisplay::onWorkItemEvent(WorkItemEvent& event) {
    const auto& item = static_cast<const ACEWorkItem&>(*event.getItem());
    // Proposals go on to the base class; only the item that was queued itself marks the end of the
    // run.
    if (!item.isEndOfRun()) return event.Skip();
    if (item.getTag() == m_queue.getGeneration()) setFinished(true);
}

std::function<void()> ACEDisplay::getSelectedAction() const {
    if (!IsEnabled() || !m_last || getFirstSelected() < 0) return {};
    const auto& proposal = static_cast<const ACEWorkItem&>(*getItem(getFirstSelected()));
    // Holds copies of the source and of the proposed page, because a new run may replace m_last
    // and the items before the action is called.
    return [&spread = m_spread, &panel = m_panel, madeOf = *m_last, layout = proposal.getPage()] {
        // A proposal holds the whole page, and would take back whatever has changed on it since.
        spread.getView().endGesture();
        const Source now = Source::of(spread.getDocument(), spread.getCurrentPageIndex());
        if (!now.givesSameLayoutsAs(madeOf)) return panel.refreshIfShown();
        submit<CanvasCmdApplyPage>(spread, layout);
    };
}

void ACEDisplay::onReturn() {
    if (const auto apply = getSelectedAction()) apply();
}

void ACEDisplay::startDrag() {
    const auto apply = getSelectedAction();
    if (!apply) return;
    DraggedItems items;
    items.kind = CanvasDropKind::aceLayout;
    // Refers to the local action, so the drop must take place before dragItems() returns.
    items.drop = [&apply](const CanvasDrop&) { apply(); };
    dragItems(this, items);
}

}  // namespace Ov
