/*
 * Shows the current page as it would look in each template that fits a category and a number of
 * photo places. A new filter is stored first and then makes the grid fill again; filling picks the
 * templates, prepares one copy of the page and queues a drawing job for each cell. The cells, the
 * selection and the kept list of templates share one index, which dragging and the Return key use
 * to find the template to apply.
 */
#include "app/panels/templates/grid.h"

#include "app/layout/draggeditems.h"
#include "app/panels/templates/applytemplate.h"
#include "engine/editing/editedspread.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"
#include "engine/templates/pageink.h"

namespace Ov::Template {

namespace {

constexpr int belowThumbnail = 17;

bool isNamed(const wxString& category, const char* name) {
    return category == translate(name);
}

}  // namespace

// In any other category, and in products that hide the categories, templates of every photo count
// are shown.
bool Grid::filtersByCount(const wxString& category, const DocType::Base& product) {
    return !product.hidesTemplateCategories() &&
           (isNamed(category, "All") || isNamed(category, "Saved") || isNamed(category, "Standard"));
}

Grid::Grid(wxWindow* parent, const StoreBase* store, EditedSpread& spread)
    : PanelGrid(parent, "TemplateGrid", thumbnailSide + belowThumbnail, true, nullptr),
      m_store(store),
      m_spread(spread) {}

void Grid::setFilter(const Filter& filter, bool reset) {
    m_filter = filter;
    reset ? restart() : requestFill();
}

void Grid::fill() {
    const OvDoc& document = m_spread.getDocument();
    const bool all = isNamed(m_filter.category, "All");
    const bool counts = m_filter.count > 0 && filtersByCount(m_filter.category, document.getDocType());
    // A missing store or a document that takes no templates gives an empty list, and so a grid
    // without cells.
    Docs templates = m_store && canApplyTemplates(document) ? m_store->getTemplates() : Docs();
    // With "Saved" and a count of 3, a saved template with 2 places is dropped, and so is any from
    // another category. With "All" only the count decides, and a count of 0 lets every number
    // pass.
    std::erase_if(templates, [&](const auto& doc) {
        return (!all && doc->category != m_filter.category) ||
               (counts && doc->countPhotoPlaces() != m_filter.count);
    });
    // The selection is an index into the old list, so it is cleared if the list differs. Turning
    // on mirroring alone leaves the list, and thus the selection, as it was.
    if (templates != std::exchange(m_templates, templates)) clearSelection();

    const int index = m_spread.getCurrentPageIndex();
    const PageArea area = PageArea::of(document, index);
    // The copies are shared by the work items of all cells, which keep them alive after this
    // method has returned.
    const auto page = std::make_shared<OvPage>();
    const auto otherHalf = std::make_shared<OvPage>();
    document.copyPageRange(index, *page, *otherHalf);
    // The longer side becomes thumbnailSide. Were that 150, a page of 300 by 200 would get the
    // scale 0.5 and a thumbnail of 150 by 100.
    const double scale = thumbnailSide / std::max(area.page.w, area.page.h);
    const wxSize size(roundHalfUp(area.page.w * scale), roundHalfUp(area.page.h * scale));
    setCellHeight(size.y + belowThumbnail);
    const OvColour ground = findPaperColour(*page, document, index);
    const BarcodeSpecList barcodes = document.getDocType().getBarcodesOn(index);
    // The lambda refers to locals of this method, so it may only be called while fill() runs.
    queueCells(static_cast<int>(m_templates.size()), size, [&](const GridCell& cell) {
        return std::make_unique<TemplateWorkItem>(cell, page, otherHalf, area, document.getPageColour(index),
                                                  ground, barcodes, m_templates[cell.index], m_filter.mirror);
    });
}

std::shared_ptr<const Doc> Grid::getSelectedTemplate() const {
    return getFirstSelected() < 0 ? nullptr : m_templates[getFirstSelected()];
}

void Grid::startDrag() {
    DraggedItems items;
    items.kind = CanvasDropKind::pageTemplate;
    // Template and mirroring are captured when the drag begins, so a later change of the filter
    // doesn't affect the drop. The spread and page are those of the drop, not the grid's own.
    items.drop = [layout = getSelectedTemplate(), mirror = m_filter.mirror](const CanvasDrop& drop) {
        applyTemplate(drop.spread, drop.page, *layout, mirror);
    };
    dragItems(this, items);
}

void Grid::onReturn() {
    applyTemplate(m_spread, m_spread.getCurrentPageIndex(), *getSelectedTemplate(), m_filter.mirror);
}

}  // namespace Ov::Template
