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
    const bool waits = object.isText() && object.getText().empty();
    if (!waits || isKeptInRoom(object) || object.getBoundingRect().h >= before.h) return;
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
    for (int page = 0; page <= document.getNrPages(); ++page) measureWords(document.getPage(page));
}

}  // namespace Ov
