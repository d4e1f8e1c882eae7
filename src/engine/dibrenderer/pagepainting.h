#pragma once

#include <functional>

#include "engine/model/objects/ovpageobject.h"

class OvDoc;

namespace Ov {

class CanvasDibRenderer;
class DibRenderer;

// What the canvas and the book preview both paint of a page: all that is printed. The renderer says which
// page, and where it lies.

/// The renderer's x origin for a page shown alone: the back of a cover lies left of 0, and so does the spine
/// beside its front.
double getOriginOfShownPage(const OvDoc& document, int page);

/// White, or the colour of the cover. Pixels.
void paintPaper(CanvasDibRenderer& renderer, const OvDoc& document, const OvRect& area);
/// The cover around its window, if it has one.
void paintPageMask(DibRenderer& renderer, const OvDoc& document, double zoom);
/// Where the product numbers its pages.
void paintPageNumber(CanvasDibRenderer& renderer, const OvDoc& document, double zoom, const OvRect& clip);

struct PagePainting {
    /// But for document, page and object, which are filled in.
    DrawOptions options;
    /// Without it all objects are painted.
    std::function<bool(const OvPageObject&)> shows = {};
    /// Comes twice for each object: in the round for photos and frames, and in the upper one for texts.
    std::function<void(int index, bool isUpperRound)> afterObject = {};
};

/// The objects, the barcodes and the copyright line; those only that reach into the buffer's limit.
void paintPageContent(CanvasDibRenderer& renderer, const OvDoc& document, const PagePainting& painting);

}  // namespace Ov
