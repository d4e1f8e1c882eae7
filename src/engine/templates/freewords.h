// Layouts leave the user's words in sight: these move up or down on their page, and photos get smaller
// together until they stand beside them. Words on a photo were meant to lie there. White ones go with it, and
// on the Sort tab all do; others stay where they are. The user's stickers on a photo go with it, too, and
// with them what is written on them.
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

/// After a change of the pages' size. Letters keep theirs where they would get too small to be read, and
/// stories would run onto photos. Pages with days see to themselves.
void makeRoomForWords(const OvDoc& before, OvDoc& document);

/// The page of the document from which the user's words and stickers come, where no others had joined them
/// yet: the one that had most of them, and of several such most of the photos. A title may stand on every
/// page, and then the number tells. The page itself if there is none.
const OvPage& findFormerPage(const OvPage& page, const OvDoc& document, int number);

/// What lay on a photo goes with it. Photos that would lie on other words get smaller, all together, until
/// they stand beside these. Not where one is locked in its place, nor where they would get too small. The
/// mats and stickers of a template go with them if it has just brought them.
void keepPhotosOffWords(OvPage& page, const OvPage& former, const OvRect& safe, bool isDesignNew = true);

}  // namespace Ov
