// The order of objects on a page, as the user changes it for the selection.

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/mainwindowview.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/indexset.h"

namespace {

// An entry's place in the result is the number of unselected objects below it, which is how the
// callers reckon insert positions.
std::vector<int> unselectedOn(const OvPage& page, const IndexSet& selection) {
    std::vector<int> indexes;
    for (int i = 0; i < page.getObjectCount(); ++i) {
        if (!selection.contains(i)) indexes.push_back(i);
    }
    return indexes;
}

/// Puts the moved objects into the list of all others and selects them there.
void applyOrder(OvDoc& document, int page, IndexSet& selection, std::vector<int> others,
                const std::vector<int>& moved, int position) {
    // bringForward asks for too much when the selection is on top already: object 4 of five gives
    // 5, while four others allow 4.
    position = std::clamp(position, 0, static_cast<int>(others.size()));
    others.insert(others.begin() + position, moved.begin(), moved.end());
    document.getPage(page).reorder(others);
    document.relinkSpans(page, -1);
    // The old indexes mean other objects after the reorder; the moved ones now stand in one run.
    selection.clear();
    selection.insertRange(position, position + static_cast<int>(moved.size()) - 1);
    Ov::MainWindowView::of(document).objectsReordered(page, selection);
}

std::vector<int> ascending(const IndexSet& selection) {
    return {selection.members().begin(), selection.members().end()};
}

/// On top of others a background is a photo like any other, and small enough to leave them in sight.
void releaseBackground(OvDoc& document, int page, const IndexSet& selection) {
    // The callers return early on an empty selection, so there is a first member here.
    OvPageObject& lowest = *document.getPage(page).getObject(*selection.members().begin());
    if (!lowest.isBackground()) return;
    const OvRect pageRect = document.getPageRectRelative(page);
    const OvRect framed = lowest.getFramedRect();
    // A background of 300 by 210 becomes 100 by 70; on a page of that size it lands 100 and 70
    // from the page's corner.
    const double width = framed.w / 3;
    const double height = framed.h / 3;
    lowest.setBackground(false);
    lowest.setEmbellishmentKind(document.getDocType().getNewEmbellishmentKind());
    lowest.resizeTo(
        {pageRect.x + (pageRect.w - width) / 2, pageRect.y + (pageRect.h - height) / 2, width, height});
}

}  // namespace

// A scattered selection is gathered below the next object under its lowest member: with 2 and 4
// selected of five and no background, the position is 1 and the order becomes 0, 2, 4, 1, 3.
void OvDoc::sendBackward(int page, IndexSet& selection) {
    if (selection.empty()) return;
    const std::vector<int> moved = ascending(selection);
    const std::vector<int> others = unselectedOn(getPage(page), selection);
    const auto isBackground = [&](int index) { return getPage(page).getObject(index)->isBackground(); };
    // The run of backgrounds at the bottom of the others sets the lowest position, so the
    // selection can't slip beneath them.
    const auto backgrounds = std::ranges::find_if_not(others, isBackground) - others.begin();
    applyOrder(*this, page, selection, others, moved, std::max<int>(moved.front() - 1, backgrounds));
}

void OvDoc::sendToBack(int page, IndexSet& selection) {
    if (selection.empty()) return;
    // A cover in two halves has a background on each.
    const size_t most = page <= 0 && m_docType->isCoverWrapAround() ? 2 : 1;
    std::vector<int> backgrounds;
    std::vector<int> others;
    for (int i = 0; i < getPage(page).getObjectCount(); ++i) {
        // Backgrounds within the limit stay at the bottom even when selected, and then drop out of
        // the selection. Further ones are treated like ordinary objects.
        if (getPage(page).getObject(i)->isBackground() && backgrounds.size() < most) {
            backgrounds.push_back(i);
        } else if (!selection.contains(i)) {
            others.push_back(i);
        }
    }
    std::vector<int> moved;
    for (int index : selection) {
        if (std::ranges::find(backgrounds, index) == backgrounds.end()) moved.push_back(index);
    }
    others.insert(others.begin(), backgrounds.begin(), backgrounds.end());
    applyOrder(*this, page, selection, others, moved, static_cast<int>(backgrounds.size()));
}

void OvDoc::bringForward(int page, IndexSet& selection) {
    if (selection.empty()) return;
    releaseBackground(*this, page, selection);
    const std::vector<int> moved = ascending(selection);
    // There are back + 1 - size others below the highest selected object, and one more is to be
    // passed. With 1 and 2 selected of five, the position 2 gives 0, 3, 1, 2, 4.
    const int behindNext = moved.back() + 2 - static_cast<int>(moved.size());
    applyOrder(*this, page, selection, unselectedOn(getPage(page), selection), moved, behindNext);
}

void OvDoc::bringToFront(int page, IndexSet& selection) {
    if (selection.empty()) return;
    releaseBackground(*this, page, selection);
    const std::vector<int> others = unselectedOn(getPage(page), selection);
    applyOrder(*this, page, selection, others, ascending(selection), static_cast<int>(others.size()));
}
