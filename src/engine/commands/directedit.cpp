#include "engine/commands/directedit.h"

#include "engine/commands/canvascmdmovepageobjects.h"
#include "engine/editing/drags/offpage.h"
#include "engine/editing/queries.h"
#include "engine/editing/selecting.h"
#include "engine/editing/spans.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"

namespace Ov {

namespace {

/// The empty place of a background lies under everything, and would swallow every photo that is moved.
bool takesPartInSwaps(const OvPageObject& object) {
    return object.canReplace() && !(object.isPlaceholder() && object.isBackground());
}

}  // namespace

DirectEdit::DirectEdit(EditedSpread& spread)
    : m_spread(spread),
      m_document(windowDocument()),
      m_record(std::make_unique<CanvasCmdMovePageObjects>(spread)),
      m_selected(spread.getSelected()),
      m_offPage(countOffPage(spread)) {
    for (const PlacedObject& placed : m_selected) m_held.emplace_back(placed);
    spanSelectionInSpread(spread);
}

DirectEdit::~DirectEdit() = default;

bool DirectEdit::isRunning() const {
    return m_record && m_document.lock() == windowDocument();
}

std::unique_ptr<Drag> DirectEdit::startDrag(DragStart start) {
    // New halves may have come in below it.
    const auto held = std::ranges::find_if(m_selected, [&](const PlacedObject& placed) {
        return placed.page == start.hit.page && placed.index == start.hit.object;
    });
    start.hit.object = held == m_selected.end() ? -1 : indexOf(m_spread.getPage(held->page), held->object);
    return makeDrag(m_spread, start);
}

/// All ends on the page, or the photos on the pages, where it lies.
void DirectEdit::settle() {
    for (const int page : m_spread.getShownPages()) unspanObjectsOffGutter(m_spread, page);
    handOverToFacingPage(m_spread);
    sortObjectsByKind(m_spread);
}

bool DirectEdit::finish() {
    if (!isRunning()) return false;
    settle();
    if (countOffPage(m_spread) <= m_offPage) return submitCommand(std::move(m_record));
    cancel();
    remindOfOffPage(m_spread);
    return false;
}

bool DirectEdit::finishOn(int page, const OvPageObject& target) {
    if (!isRunning()) return false;
    for (const HeldObject& held : m_held) held.place(m_spread.getDocument(), held.rect, held.crop);
    settle();
    // Of a photo over the gutter the half on the target's page
    const auto beside = m_spread.getSelected(page);
    const PlacedObject source = (beside.empty() ? m_spread.getSelected() : beside).at(0);
    m_record->setSource(source.page, source.index);
    m_record->setDestination(page, indexOf(m_spread.getPage(page), &target));
    return submitCommand(std::move(m_record));
}

void DirectEdit::cancel() {
    if (isRunning()) m_record->Undo();
    m_record.reset();
}

bool canDropSelectionOn(const EditedSpread& spread, const OvPageObject& target) {
    return isSingleObjectSelected(spread) && takesPartInSwaps(*getFirstSelected(spread)) &&
           takesPartInSwaps(target);
}

}  // namespace Ov
