/*
 * Fits the height of texts and captions on a page to their words, after saving each object's room
 * so that a wordless one can get it back.
 */
#include "engine/model/document/pagewords.h"

#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textroom.h"

namespace Ov {

namespace {

void measure(OvPageObject& object) {
    const OvRect before = object.getBoundingRect();
    fitToShownText(object);
    if (!object.getText().empty() || isKeptInRoom(object)) return;
    // Without words a text keeps the room that it has, and a photo takes none for a caption.
    const double now = object.getBoundingRect().h;
    // An empty text box 40 high that the fit shrank to 12 gets its 40 back; one that grew stays
    // grown. For a photo it is the other way round.
    if (object.isText() ? now >= before.h : now <= before.h) return;
    const bool wasPlaceholder = object.isPlaceholder();
    object.setBoundingRect(before);
    object.setPlaceholder(wasPlaceholder);
}

}  // namespace

void measureWords(OvPage& page) {
    for (OvPageObject& object : page.objects()) {
        if (object.isText() || (object.isPicture() && object.canHaveText())) measure(object);
    }
}

void measureWords(OvDoc& document) {
    const WorkingDocument working(document);
    // Page 0 is the cover and `getNrPages` is the last index, hence `<=`.
    for (int page = 0; page <= document.getNrPages(); ++page) measureWords(document.getPage(page));
}

}  // namespace Ov
