#include "engine/export/thumbnailtextrenderer.h"

#include "engine/dibrenderer/pagepainting.h"
#include "engine/export/covertexts.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/product/record.h"
#include "engine/settings/appsettings.h"
#include "engine/text/pagetext.h"

namespace Ov::Export {

ThumbnailTextRenderer::ThumbnailTextRenderer(const OvDoc& document, int index, Image& thumbnail)
    : CanvasDibRenderer(nullptr, thumbnail.width(), thumbnail.height(), document, index, nullptr),
      m_document(document),
      m_thumbnail(thumbnail),
      m_isCoverSpread(index == 0 && document.getDocType().isCoverWrapAround()) {
    // Pixels for a millimetre: 594 pixels for a trim of 297 mm make 2.
    m_options.zoom = thumbnail.height() / document.getDocType().getFullPageRect(index).h;
    m_options.pageIndex = index;
    m_options.document = &document;
}

void ThumbnailTextRenderer::drawTexts(const OvPage& page) {
    const DocType::Base& product = m_document.getDocType();
    const int index = m_options.pageIndex;
    getBuffer().drawBitmap(m_thumbnail, 0, 0);
    // The layout leaves out what the binding hides; a thumbnail doesn't.
    if (index > 0 && m_document.isRightPage(index)) setOriginX(m_document.getSpanOverlap(index));
    // Other objects are left alone, as the rendering already has them in its pixels.
    for (const OvPageObject& object : page.objects()) {
        if (hasPrintedText(object) || object.isCalendarObject() ||
            (m_isCoverSpread && !object.isDrawnInTextPass()))
            drawTextObjectOnto(object);
    }
    if (product.showsPageNumber(index)) {
        drawPageNumbers(m_document, product.endsSpread(index), product.getPageNumbering(),
                        m_document.getMarginTable(index), m_options.zoom, std::nullopt);
    }
    if (m_isCoverSpread || product.isBackOfCard(index)) drawCopyrightText();
    // Last of all, so that the mask also covers what the texts have left outside the page's shape.
    paintPageMask(*this, m_document, m_options.zoom);
    getBuffer().copyToImage(m_thumbnail);
}

void ThumbnailTextRenderer::drawTextObjectOnto(const OvPageObject& object) {
    if (!m_isCoverSpread) return object.draw(*this, m_options);
    // A copy is snapped, and the document's object stays where it is.
    const auto snapped = object.cloneSnappedToPage(0, m_document.getMarginOrigin(0),
                                                   m_document.getDocType().getAutoCropNearSpine());
    const bool isOnFront = !object.isDrawnInTextPass() || isTextOnFront(*snapped, m_document);
    // With a back 210 mm wide and a spine of 10, the origin is at 220 for the front and at 210 for
    // the back. An object at x = -200 on the back thus lands 10 mm from the left edge.
    setOriginX(m_document.getPageRect(-1).w + (isOnFront ? m_document.getSpineWidth(0) : 0));
    snapped->draw(*this, m_options);
}

void ThumbnailTextRenderer::drawCopyrightText() {
    const DocType::Base& product = m_document.getDocType();
    const CoverExportData data = product.getProductRecord()->exportData;
    const CopyrightTextStyle& given =
        m_isCoverSpread ? data.backCoverCopyrightText : data.backPageCopyrightText;
    const wxString text = given.enabled ? m_document.collectPackageCopyrights("\n") : wxString();
    if (text.empty()) return;

    TextStyleDef style;
    style.styleName = "copyright font";
    style.face = given.face;
    style.size = given.size;
    style.colour = given.colour;
    const OvRect back = m_isCoverSpread ? product.getCoverRectNoFlap() : product.getPageRect(4);
    const auto lines = wrapPageText(text, style, back.w);
    // The box is a little larger than the wrapped lines, by 4 in width and 2 in height.
    OvRect box(0, 0, maxLineWidth(lines) + 4, totalLineHeight(lines) + 2);

    const OvRect logo = m_isCoverSpread ? m_document.getCoverLogoRect() : m_document.getPage4LogoRect();
    const double distance = AppSettings::getInstance().getCopyrightTextToLogoDistance(product.getTypeName());
    constexpr int atBottom = 2;
    const int row = m_isCoverSpread ? data.logoPositions.onBackCover : data.logoPositions.onBackPage;
    // Centred on the logo, even if the box is wider: a logo at 90 with a width of 30 and a box of
    // 50 give 80.
    box.x = logo.x + (logo.w - box.w) / 2;
    // Above a logo at the bottom, otherwise below it. With a distance of 3, a box 12 high goes to
    // 255 for a logo at 270; under a logo at 20 that is 10 high it goes to 33.
    box.y = row == atBottom ? logo.y - distance - box.h : logo.y + logo.h + distance;

    // Objects drawn earlier may have left the origin behind the spine.
    if (m_isCoverSpread) setOriginX(m_document.getPageRect(-1).w);
    // The box has to come before the text, which it would otherwise veil.
    fillPolygon(ShapePath::fromRect(box), OvColour(255, 255, 255), 0.68, m_options.zoom, nullptr,
                std::nullopt);
    drawStyledText(text, box, style, TextAlignment::centre, m_options.zoom, std::nullopt);
}

}  // namespace Ov::Export
