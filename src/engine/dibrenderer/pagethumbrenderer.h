#pragma once

#include "engine/dibrenderer/dibrenderer.h"

class OvPage;

namespace Ov {

/// Draws whole pages small, on worker threads: with the previews of photos, the smallest frames, and grey
/// blocks for text.
class PageThumbRenderer : public DibRenderer {
public:
    PageThumbRenderer(int width, int height, std::shared_ptr<PictureSource> pictures);

    /// Draws the page, which the document needn't hold, as large as the rectangle (millimetres) fits into the
    /// buffer. With the visibility check a half of a cover shows only what lies on it.
    void renderPage(const OvDoc& document, const OvPage& page, const OvRect& pageRect, int pageIndex,
                    bool checkVisibility, const OvColour& background);

    /// Covers what a page mask hides.
    bool drawPageMask = false;

    void drawPictureObject(int objectIndex, const OvPicture& picture, double zoom, bool selected,
                           const Clip& clip) override;
    OvRect drawTextObject(const OvPageObject& object, double zoom, const Clip& clip) override;
};

}  // namespace Ov
