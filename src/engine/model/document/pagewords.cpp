#include "engine/model/document/pagewords.h"

#include <utility>
#include <vector>

#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textroom.h"
#include "engine/text/stylesheet.h"

namespace Ov {

namespace {

void measure(OvPageObject& object) {
    const OvRect before = object.getBoundingRect();
    fitToShownText(object);
    if (!object.getText().empty() || isKeptInRoom(object)) return;
    // Without words a text keeps the room that it has, and a photo takes none for a caption.
    const double now = object.getBoundingRect().h;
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
    for (int page = 0; page <= document.getNrPages(); ++page) measureWords(document.getPage(page));
}

void measureWords(OvPage& page, StyleSheet before) {
    std::vector<std::pair<OvPageObject*, TextRoom>> kept;
    std::swap(*StyleSheet::current(), before);
    for (OvPageObject& object : page.objects()) {
        const auto room = fitLettersToRoom(object);
        if (!room) continue;
        leaveRoom(object);
        kept.emplace_back(&object, *room);
    }
    std::swap(*StyleSheet::current(), before);
    for (const auto& [object, room] : kept) keepInRoom(*object, room);
    measureWords(page);
}

void measureWords(OvDoc& document, const StyleSheet& before) {
    const WorkingDocument working(document);
    for (int page = 0; page <= document.getNrPages(); ++page) measureWords(document.getPage(page), before);
}

}  // namespace Ov
