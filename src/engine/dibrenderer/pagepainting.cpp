#include "engine/dibrenderer/pagepainting.h"

#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/image/screencolour.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/ovpage.h"
#include "engine/settings/margintable.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

// The position comes from the product, the size from the image's own pixels at 300 dpi: 600 pixels
// become 600 * 25.4 / 300 = 50.8 mm. A barcode whose image is missing or broken is passed over,
// and the others are still painted.
void paintBarcodes(CanvasDibRenderer& renderer, const DocType::Base& docType, double zoom) {
    constexpr double dpi = 300;
    for (const BarcodeSpec& barcode : docType.getBarcodesOn(renderer.getPageIndex())) {
        const auto image = renderer.getItemImage(barcode.image);
        if (!image || !image->isOk()) continue;
        renderer.drawImage(
            zoom, *image,
            {barcode.rect.x, barcode.rect.y, image->width() * 25.4 / dpi, image->height() * 25.4 / dpi});
    }
}

bool isBodyWithinLimit(CanvasDibRenderer& renderer, const OvPageObject& object, bool uncropped) {
    const DibOffscreenBuffer& buffer = renderer.getBuffer();
    return !buffer.isLimited() || buffer.isWithinLimit(renderer.getBodyArea(object, uncropped));
}

// For a photo, reaching the limit with its body isn't enough, as the body belongs to the lower
// round. What counts is its signs or its text, and the text area is asked for in both variants, so
// that either of them suffices.
bool isUpperPartWithinLimit(CanvasDibRenderer& renderer, const OvPageObject& object) {
    const DibOffscreenBuffer& buffer = renderer.getBuffer();
    if (!buffer.isLimited() || (!object.isPicture() && isBodyWithinLimit(renderer, object, false)))
        return true;
    return buffer.isWithinLimit(renderer.getSignArea(object)) ||
           (buffer.isWithinLimit(renderer.getTextArea(object, true)) &&
            buffer.isWithinLimit(renderer.getTextArea(object, false)));
}

}  // namespace

// Negative pages are moved right by their own width, which brings coordinates left of 0 into view.
// The front moves by the spine only when the spine text is shown; inner pages start at 0.
double getOriginOfShownPage(const OvDoc& document, int page) {
    if (page < 0) return document.getPageRect(page).w;
    return page == 0 && document.showSpineText() ? document.getSpineWidth(0) : 0;
}

void paintPaper(CanvasDibRenderer& renderer, const OvDoc& document, const OvRect& area) {
    Surface::Colour paper{255, 255, 255};
    if (renderer.getPageIndex() <= 0) {
        const OvColour cover = toScreenColour(document.getPageColour(renderer.getPageIndex()));
        paper = {cover.r, cover.g, cover.b};
    }
    // Pen and brush share the colour, so the outline doesn't stand out from the filling.
    renderer.setPen({paper});
    renderer.setBrush({paper});
    renderer.drawRectangleDevice(area.x, area.y, area.w, area.h);
}

void paintPageMask(DibRenderer& renderer, const OvDoc& document, double zoom) {
    const int page = renderer.getPageIndex();
    const std::optional<OvRect> window = findPageWindow(document, page);
    if (!window) return;
    constexpr double leftOpenLess = 1;
    renderer.fillAroundRect(zoom, document.getPageRectRelative(page), grown(*window, leftOpenLess),
                            toScreenColour(document.getDocType().getMaskColour()));
}

void paintPageNumber(CanvasDibRenderer& renderer, const OvDoc& document, double zoom, const OvRect& clip) {
    const DocType::Base& docType = document.getDocType();
    const int page = renderer.getPageIndex();
    if (!docType.showsPageNumber(page)) return;
    renderer.drawPageNumbers(document, docType.endsSpread(page), docType.getPageNumbering(),
                             document.getMarginTable(page), zoom, clip);
}

void paintPageContent(CanvasDibRenderer& renderer, const OvDoc& document, const PagePainting& painting) {
    const DocType::Base& docType = document.getDocType();
    const int page = renderer.getPageIndex();
    // A copy, because page, document and object index are written into it while the caller's
    // painting stays as it is.
    DrawOptions options = painting.options;
    options.pageIndex = page;
    options.document = &document;

    // The index counts skipped objects too, so it remains the object's place in the page's list:
    // with the second of three hidden, the callback gets 0 and 2. It also comes for an object that
    // is visible but was left unpainted because it lies outside the buffer's limit.
    const auto paintRound = [&](bool isUpper, auto paint) {
        options.objectIndex = 0;
        for (const OvPageObject& object : document.getPage(page).objects()) {
            if (renderer.isObjectVisible(object) && (!painting.shows || painting.shows(object))) {
                paint(object);
                if (painting.afterObject) painting.afterObject(options.objectIndex, isUpper);
            }
            ++options.objectIndex;
        }
    };

    // All backgrounds come before the first upper part, so no photo can cover the text of an
    // object below it. A selected object is measured uncropped.
    paintRound(false, [&](const OvPageObject& object) {
        if (isBodyWithinLimit(renderer, object, options.selected))
            object.drawBackgroundLayer(renderer, options);
    });

    const bool isPrintedAround = page <= 0 && docType.isCoverWrapAround();
    paintRound(true, [&](const OvPageObject& object) {
        // On a cover printed all around, a snapped clone of the photo is drawn and the page's own
        // object stays unchanged. The limit test is left out here, as it would measure the object
        // and not the clone.
        if (isPrintedAround && isExactly<OvPicture>(object)) {
            object.cloneSnappedToPage(page, document.getMarginOrigin(page), docType.getAutoCropNearSpine())
                ->draw(renderer, options);
        } else if (isUpperPartWithinLimit(renderer, object)) {
            object.draw(renderer, options);
        }
    });
    // As in print, where the lab's own lies above the words.
    paintBarcodes(renderer, docType, options.zoom);
    if (page == -1) renderer.drawBackCoverCopyright(document, options.zoom);
    if (docType.isBackOfCard(page)) renderer.drawBackPageCopyright(document, options.zoom);
}

}  // namespace Ov
