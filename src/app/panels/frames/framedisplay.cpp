/*
 * Shows the selected photo in each frame on offer and applies the chosen frame to the selected
 * photos, the layout or the book. fill() lays out the cells in a fixed order: no frame, the
 * keyline, then those of m_frames that suit the document's type. What is selected is read back
 * from the cell's work item, not from m_frames, as the two don't share their indices. Until a cell
 * has its item, the actions that need one do nothing.
 */
#include "app/panels/frames/framedisplay.h"

#include <wx/control.h>
#include <wx/dc.h>

#include "app/dialogs/messageboxes.h"
#include "app/layout/draggeditems.h"
#include "app/widgets/mainwindow.h"
#include "engine/commands/canvascmdapplyframe.h"
#include "engine/commands/editactions.h"
#include "engine/commands/edits.h"
#include "engine/editing/queries.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"
#include "engine/values/textstyledef.h"

namespace Ov {

namespace {

// Must agree with the order in fill(), which puts "no frame" in cell 0 and the keyline right after
// it.
constexpr int keylineCell = 1;

}  // namespace

FrameDisplay::FrameDisplay(wxWindow* parent, wxGauge* gauge, EditedSpread& spread, const FrameType& keyline)
    : PanelGrid(parent, "FrameDisplay", 117, true, gauge), m_spread(spread), m_keyline(keyline) {
    m_alignment = wxALIGN_CENTRE_HORIZONTAL;
    m_margin = {3, 3};
    // Sets the caption's font and colour, which drawing relies on.
    FrameDisplay::onSwitch();
    showUpdaterHint();
}

void FrameDisplay::onSwitch() {
    PanelGrid::onSwitch();
    const TextStyleDef style = getTextStyle(SwitchTextStyleId::libraryPanel);
    m_captionFont = style.toWxFont();
    m_captionColour = style.colour;
}

// ---- The cells

void FrameDisplay::refreshForSelection(const Media::Store::Items& frames, bool reset) {
    // Stored before anything else, because fill() reads it.
    m_frames = frames;
    if (reset) return restart();
    // The keyline's controls are enabled by its selection.
    if (!isKeylineSelected()) clearSelection();
    requestFill();
}

void FrameDisplay::fill() {
    // Renewed once for each filling; the cells then ask isFrameUsed() one by one as they are
    // drawn.
    if (MainWindow::get()) MainWindow::get()->rebuildUsedFrameSet();
    std::vector<FrameType> frames{{}, m_keyline};
    for (const auto& item : m_frames) {
        // Frames for other products are left out, so the third frame of m_frames may well be in
        // cell 3 instead of cell 4.
        if (m_spread.getDocument().getDocType().hasElementType(item->info().productType))
            frames.emplace_back(item->reference().location);
    }
    // The lambda refers to the local vector, so it must not be kept or called after this function
    // has ended.
    queueCells(static_cast<int>(frames.size()), {thumbnailSide, thumbnailSide},
               [&](const GridCell& cell) { return makeItem(cell, frames[cell.index]); });
}

void FrameDisplay::setKeyline(const FrameType& keyline) {
    // m_keyline takes the new value either way; the return only saves drawing the same cell again.
    if (keyline == std::exchange(m_keyline, keyline)) return;
    requeueCell(keylineCell, [this](const GridCell& cell) { return makeItem(cell, m_keyline); });
}

std::unique_ptr<WorkItem> FrameDisplay::makeItem(const GridCell& cell, const FrameType& frame) const {
    // The photo is looked up when the item is made, so a cell keeps showing the old photo until it
    // is queued again.
    return std::make_unique<FrameWorkItem>(cell, getFirstSelectedPicture(m_spread), frame);
}

const FrameWorkItem* FrameDisplay::getFrameItem(int index) const {
    // This also catches the index of a missing selection. The pointer returned belongs to the grid
    // and is good only as long as the grid keeps that item.
    if (index < 0 || index >= getItemCount()) return nullptr;
    return dynamic_cast<const FrameWorkItem*>(getItem(index).get());
}

bool FrameDisplay::isKeylineSelected() const {
    return getFirstSelected() == keylineCell;
}

void FrameDisplay::drawCellCaption(wxDC& dc, int index, const wxPoint& cell) {
    const FrameWorkItem* item = getFrameItem(index);
    if (!item) return;
    // The font has to be set before measuring, as GetTextExtent() and Ellipsize() use the one that
    // is in the dc.
    dc.SetFont(m_captionFont);
    // Long names differ only at their ends.
    if (dc.GetTextExtent(item->getCaption()).x > getCellWidth() - 2) dc.SetFont(m_captionFont.Scaled(0.8));
    dc.SetTextForeground(m_captionColour);
    // Shortens only what is still too wide. With 100 pixels to spare, a caption of 110 shrinks to
    // about 88 and stays whole, while one of 150 shrinks to about 120 and loses its middle.
    const wxString caption = wxControl::Ellipsize(item->getCaption(), dc, wxELLIPSIZE_MIDDLE,
                                                  getCellWidth() - 2, wxELLIPSIZE_FLAGS_NONE);
    const wxSize size = dc.GetTextExtent(caption);
    // Centred at the bottom edge of the cell: a text 60 wide in a cell of 100 begins 20 from its
    // left.
    dc.DrawText(caption, cell.x + (getCellWidth() - size.x) / 2, cell.y + getCellHeight() - size.y);
}

void FrameDisplay::drawUsedIndicator(wxDC& dc, int index, const wxPoint& cell) {
    const FrameWorkItem* item = getFrameItem(index);
    if (item && MainWindow::get() && MainWindow::get()->isFrameUsed(item->getFrameType()))
        drawUsedBadge(dc, cell);
}

// ---- Applying. A command refills the grid, so each takes a copy of the frame.

void FrameDisplay::applyToSelectedPhotos() {
    if (const auto* item = getSelectedFrameItem())
        applyFrameToSelection(m_spread, FrameType(item->getFrameType()));
}

void FrameDisplay::applyToAllPhotosInLayout() {
    const FrameWorkItem* item = getSelectedFrameItem();
    // The layout's candidates for a frame, whatever the user has selected; if there are none, no
    // command is submitted.
    const PageSelection photos = getFrameCandidates(m_spread);
    if (item && photos.countSelected() > 0)
        submit<CanvasCmdApplyFrame>(m_spread, photos, item->getFrameType());
}

void FrameDisplay::applyToAllPhotosInBook() {
    if (const auto* item = getSelectedFrameItem()) {
        changeBook(m_spread, "Change all picture frames", &OvDoc::applyFrameTypeToAll,
                   FrameType(item->getFrameType()));
    }
}

void FrameDisplay::onDoubleClick() {
    // With suitable photos selected there is nothing to ask. Otherwise a yes leads to the same
    // action as the menu's entry for the layout.
    if (selectionCanAddOrDeleteFrame(m_spread)) return applyToSelectedPhotos();
    const wxString question = translate(
        "There are currently no photos selected. Would you like the frame applied to all photos on the "
        "page?");
    if (askYesNo(question, "Add Frame?", this)) applyToAllPhotosInLayout();
}

void FrameDisplay::startDrag() {
    const FrameWorkItem* item = getSelectedFrameItem();
    // A cell that hasn't been drawn yet can't be dragged.
    if (!item) return;
    DraggedItems items;
    items.kind = CanvasDropKind::frame;
    items.frameType = item->getFrameType();
    dragItems(this, items);
}

}  // namespace Ov
