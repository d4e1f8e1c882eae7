#pragma once

#include "engine/values/ovcolour.h"
#include "engine/values/ovrect.h"

class OvPicture;

namespace Ov {

/// The raster image of a page at print resolution, as page objects see it: photos and the tints behind
/// calendars go into it, texts and lines into the PdfPage above it. Lengths are millimetres.
class PageImage {
public:
    virtual ~PageImage() = default;

    /// False when the export was cancelled or the picture doesn't touch the page.
    virtual bool renderPicture(const OvPicture& picture) = 0;
    virtual void fillRect(const OvRect& rect, const OvColour& colour) = 0;
    virtual void blendRect(const OvRect& rect, const OvColour& colour, double opacity) = 0;
};

}  // namespace Ov
