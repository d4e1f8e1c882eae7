// Where a layout has texts, and what the user's words do there.
#pragma once

#include <vector>

#include "engine/values/ovrect.h"

class OvPage;
class OvPageObject;

namespace Ov::Template {

/// Whether a text on the page is the user's: neither empty nor still as a template brought it.
bool hasWrittenText(const OvPage& page);

/// Before the user writes in a layout's place: the words will keep off the next text or photo below, and on
/// the page. Not those that are turned or lie across the edge of a photo, which is meant so, nor letters of a
/// size that the user has chosen. Answers whether they have got their room by this.
bool limitToPlace(OvPageObject& text, const OvPage& page, const OvRect& safe);
/// After an edit: what was below the words when they got their room may have gone, or they were moved.
void limitToPlaceAnew(OvPageObject& text, const OvPage& page, const OvRect& safe);

/// Words that are higher than their place get smaller letters: in a part of the page they would lie on the
/// photos beside it.
void fitWordsToRoom(OvPage& layout);

/// What the user has written into the former template's texts goes on in this one's: where the same is asked
/// for, else in their order. One that is left over shares the place with the most room. If none has enough,
/// it stays where it is, and all others with it if they would lie on it.
void putWordsInPlaces(std::vector<OvPageObject*> texts, const OvPage& layout, const OvRect& safe);

}  // namespace Ov::Template
