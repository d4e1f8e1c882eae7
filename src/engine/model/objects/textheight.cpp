/*
 * Measures the lines of an object's text and sets its box to their height. Measuring uses the
 * words and style that getDrawnText yields, so a caption counts with the lines it shows.
 */
#include "engine/model/objects/textheight.h"

#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textink.h"
#include "engine/model/objects/textroom.h"
#include "engine/text/pagetext.h"

namespace Ov {

double textHeight(const OvPageObject& object) {
    const auto [words, style] = getDrawnText(object);
    return totalLineHeight(wrapPageText(words, style, object.getBoundingRect().w));
}

OvRect findDrawnWords(const OvPageObject& object) {
    OvRect words = object.getTextAnchor(object.getBoundingRect());
    // At a scale of 0.9, words 100 wide lose 10: centred ones move right by 5, right-aligned ones
    // by 10, others stay where they are.
    const double less = (1 - drawnTextScale) * words.w;
    words.w -= less;
    if (object.getTextAlignment() == TextAlignment::centre) words.x += less / 2;
    if (object.getTextAlignment() == TextAlignment::right) words.x += less;
    return words;
}

void fitTextHeight(OvPageObject& object) {
    if (!object.isMovable()) return;
    constexpr double heightWithoutText = 4;
    // This comes before the measuring, because it may change the size of the letters and so the
    // height of the lines.
    const auto room = fitLettersToRoom(object);
    const double lines = textHeight(object);
    const double height = lines > 0 ? lines : heightWithoutText;
    OvRect box = object.getBoundingRect();
    // Keeps the middle where it was: a box at 10 that shrinks from 20 to 12 moves to 14.
    if (room && room->inMiddle) box.y += (box.h - height) / 2;
    box.h = height;
    object.setBoundingRect(box);
}

void fitToShownText(OvPageObject& object) {
    const bool wasPlaceholder = object.isPlaceholder();
    const bool showsDefault = object.getText().empty() && !object.getDefaultText().empty();
    // The default text stands in just for the measuring and is taken out again below; the
    // placeholder mark is put back last, after all the setters.
    if (showsDefault) object.setText(object.getDefaultText());
    fitTextHeight(object);
    if (showsDefault) object.setText({});
    object.setPlaceholder(wasPlaceholder);
}

}  // namespace Ov
