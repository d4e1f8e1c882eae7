#pragma once

#include <wx/gdicmn.h>

#include "engine/export/exportcontext.h"
#include "engine/model/pageimage.h"
#include "engine/values/point.h"

class OvPage;

namespace Ov::Export {

/// The raster image of a page or of the whole cover with its bleed, in the resolution and the profile of the
/// export: photos, frames and tints. Texts and lines are drawn over it in the PDF. A worker has one for all
/// its pages; a step that wants to change it for itself takes a copy.
///
/// The halves of a cover touch in the image; its spine is a strip at the right. Regions are millimetres from
/// the image's own corner.
class RenderedPage : public PageImage {
public:
    explicit RenderedPage(ExportContext& context) : m_context(context) {}

    /// Throws ExpErr and Stopped.
    void renderPage(int index, const OvPage& page);

    /// Opaque.
    const Image& getImage() const { return m_image; }
    Image& changeImage();
    /// The size of the image in millimetres, at (0, 0).
    const OvRect& getPageRect() const { return m_pageRect; }
    /// The pixels of a region, as far as the image has them.
    wxRect toPixels(const OvRect& region) const;

    /// The file is written once, however many steps ask for it.
    const ImageFile& saveScrambled();
    ImageFile saveRegion(const OvRect& region, bool scrambled) const;
    /// Opaque, in that size.
    Image scaleRegion(const OvRect& region, const wxSize& size) const;
    /// Cuts so many millimetres off the top and the bottom; less than none adds rows in the page's colour.
    void cropTopAndBottom(double crop);

    bool renderPicture(const OvPicture& picture) override;
    void fillRect(const OvRect& rect, const OvColour& colour) override;
    void blendRect(const OvRect& rect, const OvColour& colour, double opacity) override;

private:
    void render(const OvPage& page);
    OvColour getPageColour() const;
    /// From the place of an object to pixels of the image.
    OvRect toImage(const OvRect& rect) const;

    ExportContext& m_context;
    Image m_image;
    ImageFile m_savedFile;
    int m_pageIndex = -1;
    OvRect m_pageRect;
    Point m_origin;        // where the objects' coordinates begin
    wxString m_photoPath;  // of the last picture, for failures
};

}  // namespace Ov::Export
