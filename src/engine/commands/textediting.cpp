#include "engine/commands/textediting.h"

#include "engine/commands/canvascmddelete.h"
#include "engine/commands/canvascmdmovepageobjects.h"
#include "engine/editing/placing.h"
#include "engine/editing/selecting.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/objects/textroom.h"
#include "engine/templates/pageink.h"
#include "engine/templates/textplaces.h"
#include "engine/text/textstyleid.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

bool isEmptied(const OvPageObject& object) {
    return isExactly<OvText>(object) && object.isMovable() && object.getDefaultText().empty() &&
           object.getText().find_first_not_of("\n\r\t ") == wxString::npos;
}

/// Whether the user confirms. When that fails, all is as the record knows it.
bool letEdit(const TextEditor& editor, OvPageObject& object, OvPageObject* partner, SnapshotCmd& record) {
    try {
        return editor(object, partner);
    } catch (...) {
        record.Undo();
        throw;
    }
}

}  // namespace

void editText(EditedSpread& spread, int page, int index, const TextEditor& editor) {
    spread.getView().endGesture();
    OvPageObject* object = spread.getObject(page, index);
    if (!object || !object->canEditText()) return;
    if (spread.getDocument().lockSpineText && isExactly<PageObjects::SpineText>(*object)) return;
    auto record = std::make_unique<CanvasCmdMovePageObjects>(spread);
    const OvRect safe = PageArea::of(spread.getDocument(), page).safe;
    const bool isLimited = Template::limitToPlace(*object, spread.getPage(page), safe);
    // Not undone: styles that were set meanwhile stay, and with them the new heights of all texts.
    if (!letEdit(editor, *object, spread.getDocument().getSpanPartnerOf(page, *object), *record)) {
        if (isLimited) leaveNeedlessRoom(*object);  // the styles may be larger now
        return;
    }
    if (!isLimited) Template::limitToPlaceAnew(*object, spread.getPage(page), safe);
    // A cover's title has its room for good. Others would get smaller when their box is made narrower.
    if (isLimited || (page > 0 && isExactly<OvText>(*object))) leaveNeedlessRoom(*object);
    if (!isEmptied(*object)) {
        submitCommand(std::move(record));
        return;
    }
    record->Undo();  // so that undoing the deletion brings the words back
    spread.clearSelection();
    selectObject(spread, page, index);
    submit<CanvasCmdDelete>(spread, false);
}

void addTextBox(EditedSpread& spread, int page, const OvRect& box, const TextEditor& editor) {
    OvDoc& document = spread.getDocument();
    if (document.lockAddTextToPage || !overlaps(box, document.getPageRectRelative(page))) return;
    OvText text;
    text.setRect(box);
    text.setTextStyle(std::make_shared<TextStyleId>("para"));
    text.setTextAlignment(text.getTextStyle().getStyle().defaultAlign);

    // Only words are a step: an empty box would cost those that can be redone.
    spread.getView().endGesture();
    auto record = std::make_unique<CanvasCmdMovePageObjects>(spread);
    const PageSelection selection = spread.getSelection();
    spread.clearSelection();
    const int index = addObject(spread, page, text);
    OvPageObject& added = *spread.getObject(page, index);
    inkWords(spread.getPage(page), document, std::max(page, 0));  // seen while they are typed
    spread.getView().repaint();
    letEdit(editor, added, nullptr, *record);
    if (isEmptied(added)) {
        removeObject(spread, page, index);  // no more than that: styles may have been set meanwhile
        spread.setSelection(selection);
    } else {
        submitCommand(std::move(record));
    }
    spread.getView().finish({.pages = {std::max(page, 0)}, .pictures = true});
}

}  // namespace Ov
