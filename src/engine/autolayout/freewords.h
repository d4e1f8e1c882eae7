// Photos that get other places make room for the user's words: together they get smaller until they stand
// beside these. Words that lay on photos before may be meant so, and photos shrink less for them or not at
// all.
#pragma once

#include "engine/values/ovrect.h"

class OvDoc;
class OvPage;
namespace Ov::Template {
class Doc;
}

namespace Ov {

/// Whether the user's words lay beside the photos in the document, where no others had joined them yet. A
/// title may stand on several pages there: the one that had most of these photos tells, and of several
/// such the one with this number.
bool wereWordsFree(const OvPage& page, const OvDoc& document, int number);

/// Whether photos in the places of this layout are to make room. Who wants a photo over the whole page gets
/// it, and a layout with places for words has moved them there.
bool makesRoomForWords(const Template::Doc& layout, const OvPage& before, bool replaceText);

/// Photos that would lie on what the user has written get smaller, all together and with the mats and
/// stickers of their template, until they stand beside it. Not beside a photo that has to stay, nor where
/// they would get too small; that comes sooner if the words lay on photos before, which may be meant so.
void keepPhotosOffWords(OvPage& page, const OvRect& safe, bool wereFree);

}  // namespace Ov
