// Layouts leave the user's words in sight: these move up or down on their page, and photos get smaller
// together until they stand beside them. Some words were meant to lie on what they lay on before, and stay
// there.
#pragma once

#include "engine/values/ovcolour.h"
#include "engine/values/ovrect.h"

class BarcodeSpecList;
class OvDoc;
class OvPage;

namespace Ov::Template {
class Doc;
}

namespace Ov {

/// For a page that has got this layout. Who wants a photo over the whole page gets it, and what a template's
/// text has held is where this one has its texts. The colour is that of the page's paper; the barcodes are
/// those of the page, under which no words move.
void keepWordsFree(OvPage& page, const OvPage& before, const Template::Doc& layout, const OvRect& safe,
                   bool replaceText, const OvColour& paper, const BarcodeSpecList& barcodes);

/// Whether the user's words were to be seen beside the photos in the document, where no others had joined
/// them yet. A title may stand on several pages there: the one that had most of these photos tells, and of
/// several such the one with this number.
bool wereWordsFree(const OvPage& page, const OvDoc& document, int number);

/// Photos that would lie on what the user has written get smaller, all together and with the mats and
/// stickers of their template, until they stand beside it. Not where one is locked in its place, nor where
/// they would get too small; that comes sooner if the words lay on photos before, which may be meant so.
void keepPhotosOffWords(OvPage& page, const OvRect& safe, bool wereFree);

}  // namespace Ov
