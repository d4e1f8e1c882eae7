#include "engine/commands/canvascmd.h"

#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

CanvasCmd::CanvasCmd(EditedSpread& spread, Changes changes, Kind kind)
    : SnapshotCmd(spread, kind), m_changes(changes) {
    keepPage(spread.getCurrentPageIndex());
}

void CanvasCmd::keepPage(int page) {
    const OvDoc& document = getDocument();
    m_pages.try_emplace(std::max(page, 0), document.getPage(page));
    if (const int facing = facingPage(document, page)) m_pages.try_emplace(facing, document.getPage(facing));
}

void CanvasCmd::keepPagesAnew() {
    for (auto& [index, page] : m_pages) page = getDocument().getPage(index);
    m_selection = m_spread.getSelection();
}

void CanvasCmd::exchangePages() {
    OvDoc& document = getDocument();
    for (auto& [index, page] : m_pages) {
        if (index <= document.getNrPages()) std::swap(page, document.getPage(index));
    }
}

EditedParts CanvasCmd::getEditedParts() const {
    EditedParts parts;
    for (const auto& [index, page] : m_pages) parts.pages.insert(index);
    parts.pictures = m_changes == Changes::pictures;
    return parts;
}

}  // namespace Ov
