#include "engine/commands/textediting.h"

#include "engine/commands/canvascmddelete.h"
#include "engine/commands/canvascmdmovepageobjects.h"
#include "engine/commands/piccmd.h"
#include "engine/editing/selecting.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spinetext.h"
#include "engine/templates/pageink.h"
#include "engine/text/textstyleid.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

bool isEmptied(const OvPageObject& object) {
    return isExactly<OvText>(object) && object.isMovable() && object.getDefaultText().empty() &&
           object.getText().find_first_not_of("\n\r\t ") == wxString::npos;
}

}  // namespace

void editText(EditedSpread& spread, int page, int index, const TextEditor& editor) {
    spread.getView().endGesture();
    OvPageObject* object = spread.getObject(page, index);
    if (!object || !object->canEditText()) return;
    if (spread.getDocument().lockSpineText && isExactly<PageObjects::SpineText>(*object)) return;
    auto record = std::make_unique<CanvasCmdMovePageObjects>(spread);
    bool isConfirmed = false;
    try {
        isConfirmed = editor(*object, spread.getDocument().getSpanPartnerOf(page, *object));
    } catch (...) {
        record->Undo();
        throw;
    }
    // Not undone: styles that were set meanwhile stay, and with them the new heights of all texts.
    if (!isConfirmed) return;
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

    auto command = std::make_unique<PicCmd>(spread, page);
    PicCmd& adding = *command;
    adding.addObject(text);
    if (!submitCommand(std::move(command))) return;
    OvPageObject& added = *spread.getObject(page, spread.getSelection(page).last());
    editor(added, nullptr);
    if (isEmptied(added)) {
        document.getCommandProcessor().Undo();
    } else {  // the words came after the command
        inkWords(spread.getPage(page), document, std::max(page, 0));
        spread.getView().finish({.pages = {std::max(page, 0)}});
    }
    adding.takeSnapshot();
}

}  // namespace Ov
