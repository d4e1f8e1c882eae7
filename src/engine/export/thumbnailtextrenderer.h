#pragma once

#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/model/objects/ovpageobject.h"

class OvPage;

namespace Ov::Export {

/// Draws over the thumbnail of a page what the PDFs have as text. The thumbnail shows the whole trim, and a
/// cover all around with its spine.
class ThumbnailTextRenderer : private CanvasDibRenderer {
public:
    ThumbnailTextRenderer(const OvDoc& document, int index, Image& thumbnail);

    void drawTexts(const OvPage& page);

private:
    void drawTextObjectOnto(const OvPageObject& object);
    /// With the light box behind it, beside the logo of a back.
    void drawCopyrightText();

    const OvDoc& m_document;
    Image& m_thumbnail;
    const bool m_isCoverSpread;
    DrawOptions m_options;
};

}  // namespace Ov::Export
