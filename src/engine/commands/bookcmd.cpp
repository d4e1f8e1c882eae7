/*
 * Takes a copy of the document's whole page list when a command is built, and undoes or redoes by
 * swapping that list with the document's. The product and its export size join the copy only
 * through keepProduct, and a null m_docType tells the other methods that they are not part of the
 * step.
 */
#include "engine/commands/bookcmd.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/document/pagewords.h"
#include "engine/settings/translate.h"

namespace Ov {

BookCmd::BookCmd(EditedSpread& spread, const wxString& name)
    : SnapshotCmd(spread, Kind::runs, name.empty() ? name : translate(name)),
      m_pages(getDocument().getPages()) {
    for (const auto& [index, page] : getPagesInPlace()) m_locks.addPage(index, *page);
}

BookCmd::~BookCmd() = default;

void BookCmd::keepProduct() {
    m_docType = getDocument().getDocType().clone();
    m_exportSize = getDocument().getExportSize();
}

bool BookCmd::settle() {
    if (m_docType) return true;  // OvDoc::followMeasures has done it
    OvDoc& document = getDocument();
    // Lists of different length are unequal, too, so an added or removed page counts as a change.
    if (std::ranges::equal(m_pages, document.getPages(), &OvPage::hasSameContent)) return false;
    measureWords(document);
    return true;
}

void BookCmd::exchangePages() {
    OvDoc& document = getDocument();
    document.swapPages(m_pages);
    if (!m_docType) return;
    // The kept product must be taken out first, because keepProduct overwrites m_docType and
    // m_exportSize with the document's present ones. The next call then goes the other way.
    const auto product = std::move(m_docType);
    const ExportSize exportSize = m_exportSize;
    keepProduct();
    product->setPageNumbering(m_docType->getPageNumbering());  // which is no step of undo
    document.setDocType(*product);
    document.setExportSize(exportSize);
}

NumberedPages BookCmd::getPagesInPlace() const {
    NumberedPages pages;
    // The bound is inclusive, as getNrPages is the highest index: with 20 this gives 21 entries, 0
    // to 20.
    for (int index = 0; index <= getDocument().getNrPages(); ++index)
        pages.emplace(index, &getDocument().getPage(index));
    return pages;
}

NumberedPages BookCmd::getKeptPages() {
    NumberedPages pages;
    // The size before each insertion serves as the index, which numbers the copies from 0 like
    // getPagesInPlace.
    for (OvPage& page : m_pages) pages.emplace(int(pages.size()), &page);
    return pages;
}

EditedParts BookCmd::getEditedParts() const {
    return {.pages = {}, .book = true, .pictures = true, .product = m_docType != nullptr};
}

}  // namespace Ov
