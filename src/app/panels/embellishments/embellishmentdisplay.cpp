/*
 * Shows media items as a grid of thumbnails and carries the selected ones to the canvas, by
 * dragging or with the Return key. Both ways build the same DraggedItems, whose drop callback ends
 * in dropMediaItems(), where the kind of the items decides which command runs. A cell's index is
 * also the item's index in m_items, so the grid must not have more cells than that list has items.
 */
#include "app/panels/embellishments/embellishmentdisplay.h"

#include "app/dialogs/previewwindow.h"
#include "app/layout/draggeditems.h"
#include "app/panels/templates/applytemplate.h"
#include "app/widgets/mainwindow.h"
#include "engine/commands/dropactions.h"
#include "engine/commands/mediaitemaddcmd.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/templates/itempictures.h"
#include "engine/templates/store.h"

namespace Ov {

void dropMediaItems(const DroppedItemList& items, const CanvasDrop& drop) {
    const auto primary = items.getPrimaryItem();
    // Without a primary item everything in the list is added as pictures. With one, the others are
    // ignored: a template dragged along with three pictures only applies the template.
    if (!primary) {
        submit<MediaItemAddCmd>(drop.spread, drop.page, items, drop.point);
    } else if (primary->isFrame()) {
        // A frame needs the object under the mouse as its target, which the other two cases don't
        // use.
        dropFrame(drop.spread, drop.page, drop.object, FrameType(primary->reference().location));
    } else if (const auto layout =
                   Template::getTemplate(static_cast<const Media::StreamTemplateItem&>(*primary))) {
        // Reached only if the template could be had; otherwise the drop changes nothing.
        applyTemplate(drop.spread, drop.page, *layout, false);
    }
}

EmbellishmentDisplay::EmbellishmentDisplay(wxWindow* parent, wxGauge* gauge)
    : PanelGrid(parent, "EmbellishmentDisplay", 112, false, gauge) {
    showUpdaterHint();
}

void EmbellishmentDisplay::setItems(const Media::Store::Items& items, bool toTop) {
    // std::exchange stores the new list and hands back the old one, so one expression both
    // compares and assigns.
    const bool changed = items != std::exchange(m_items, items);
    for (const auto& item : m_items) item->setEmbellishment(true);
    if (toTop) return restart();
    if (changed) {
        // Queued thumbnails and selected indices belong to the old list and would point at other
        // items in the new one.
        clearPendingWork();
        clearSelection();
        // Cells beyond the new list would make drawUsedIndicator() read past the end of m_items.
        // From 40 items to 25 the grid shrinks to 25 at once; from 25 to 40 it stays at 25 until
        // it is filled.
        setItemCount(std::min(getItemCount(), static_cast<int>(m_items.size())));
        requestFill();
    }
    Refresh();  // for the badges
}

void EmbellishmentDisplay::fill() {
    queueCells(static_cast<int>(m_items.size()), {thumbnailSide, thumbnailSide},
               [this](const GridCell& cell) {
                   return std::make_unique<MediaItemWorkItem>(cell, m_items[cell.index]);
               });
}

void EmbellishmentDisplay::drawUsedIndicator(wxDC& dc, int index, const wxPoint& cell) {
    if (MainWindow::get() && MainWindow::get()->isPhotoUsed(m_items[index]->reference().path))
        drawUsedBadge(dc, cell);
}

DroppedItemList EmbellishmentDisplay::getSelectedItems() const {
    DroppedItemList list;
    for (const int index : getSelection()) list.add(m_items[index]);
    return list;
}

OvPage EmbellishmentDisplay::getSelectedPictures() const {
    OvPage page;
    for (const int index : getSelection()) {
        // What yields no picture is skipped, so the page can hold fewer objects than there are
        // selected cells.
        if (const auto picture = Media::makePicture(*m_items[index], windowDocument()->getDocType()))
            page.addObject(*picture);
    }
    return page;
}

void EmbellishmentDisplay::onDoubleClick() {
    const auto item = m_items[getFirstSelected()];
    if (item->isImage()) PreviewWindow(item->reference().location, 0).ShowModal();
}

void EmbellishmentDisplay::onReturn() {
    if (const auto items = getDraggedItems()) MainWindow::get()->addItems(*items);
}

void EmbellishmentDisplay::startDrag() {
    if (const auto items = getDraggedItems()) dragItems(this, *items);
}

std::optional<DraggedItems> EmbellishmentDisplay::getDraggedItems() const {
    const DroppedItemList list = getSelectedItems();
    const auto document = windowDocument();
    // Returning nothing here stops both the drag and the Return key, as each of them tests the
    // result.
    if (list.getKind() == DroppedItemList::template_ && !canApplyTemplates(*document)) return {};

    DraggedItems items;
    items.kind = CanvasDropKind::mediaItems;
    items.pictures = getSelectedPictures();
    items.highlightsFrameTargets = list.getKind() == DroppedItemList::frame;
    if (list.getKind() == DroppedItemList::pictures) {
        const Media::Item& first = *list.getItems().front();
        // The outline follows the first item, however many are dragged.
        items.outline = {Media::previewBox(first, document->getDocType()),
                         first.kind() == Media::Kind::background};
    }
    // The list is captured by value because the drop comes after this function has returned.
    items.drop = [list](const CanvasDrop& drop) { dropMediaItems(list, drop); };
    return items;
}

}  // namespace Ov
