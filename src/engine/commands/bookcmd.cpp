#include "engine/commands/bookcmd.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

BookCmd::BookCmd(EditedSpread& spread, const wxString& name)
    : SnapshotCmd(spread, Kind::runs, name.empty() ? name : PartnerTextVariables::translate(name)),
      m_pages(getDocument().getPages()) {}

BookCmd::~BookCmd() = default;

void BookCmd::keepProduct() {
    m_docType = getDocument().getDocType().clone();
    m_exportSize = getDocument().getExportSize();
}

void BookCmd::exchangePages() {
    OvDoc& document = getDocument();
    document.swapPages(m_pages);
    if (!m_docType) return;
    const auto product = std::move(m_docType);
    const ExportSize exportSize = m_exportSize;
    keepProduct();
    product->setPageNumbering(m_docType->getPageNumbering());  // which is no step of undo
    document.setDocType(*product);
    document.setExportSize(exportSize);
}

EditedParts BookCmd::getEditedParts() const {
    return {.pages = {}, .book = true, .pictures = true, .product = m_docType != nullptr};
}

}  // namespace Ov
