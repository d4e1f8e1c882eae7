/*
 * Builds a product of the named type that takes over the old one's format, sort order, numbering
 * and export size, then lets the pages follow its measures. The constructor calls keepProduct
 * while the document still has the old product.
 */
#include "engine/commands/canvascmdconvertproduct.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"

namespace Ov {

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

    // followMeasures needs the old state to compare with, so this copy precedes setDocType.
    const OvDoc before(document);
    document.setDocType(*product);
    document.setExportSize(size);
    document.followMeasures(before);
    // A current page of -1 becomes 0 if the new product starts at 0.
    m_spread.goToPage(std::max(m_spread.getCurrentPageIndex(), product->getFirstPageNumber()));
    return true;
}

}  // namespace Ov
