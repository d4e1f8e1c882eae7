#include "engine/commands/canvascmdconvertproduct.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"
#include "engine/values/point.h"

namespace Ov {

namespace {

void fitCover(OvDoc& document, const DocType::Base& product) {
    const double scale = product.getCoverRect().h / document.getDocType().getCoverRect().h;
    const Point before = document.getMarginOrigin(0);
    const Point now = product.getMarginOrigin(0);
    document.getPage(0).removeLogos();
    document.getPage(0).scaleThenOffsetAll(scale, before.x * scale - now.x, before.y * scale - now.y);
}

void fitPage(OvDoc& document, int page, const DocType::Base& product) {
    const OvRect::Fit fit = OvRect::fitScale(document.getMarginRect(page, 0), product.getMarginRect(page, 0));
    document.getPage(page).scaleThenOffsetAll(fit.scale, fit.offsetX, fit.offsetY);
}

}  // namespace

CanvasCmdConvertProduct::CanvasCmdConvertProduct(EditedSpread& spread, const wxString& typeName)
    : BookCmd(spread), m_typeName(typeName) {
    keepProduct();
}

bool CanvasCmdConvertProduct::run() {
    OvDoc& document = getDocument();
    const DocType::Base& old = document.getDocType();
    const ExportSize size = document.getExportSize();
    const auto product = DocType::Base::docType(m_typeName, old.getPageFormat(), old.getPhotoSortOrder());
    product->setExportSize(size);
    product->setPageNumbering(old.getPageNumbering());

    if (old.isCoverWrapAround() && product->isCoverWrapAround()) {
        fitCover(document, *product);
    } else {
        fitPage(document, 0, *product);
    }
    for (int page = 1; page <= document.getNrPages(); ++page) fitPage(document, page, *product);

    document.setDocType(*product);
    document.setExportSize(size);
    document.resetCoverLogos();
    document.refitPagesFrom(0);
    document.checkSpineAndMargins();
    document.realignSpanPartners();
    m_spread.goToPage(std::max(m_spread.getCurrentPageIndex(), product->getFirstPageNumber()));
    return true;
}

}  // namespace Ov
