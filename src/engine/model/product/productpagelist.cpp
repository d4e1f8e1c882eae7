/*
 * Reads the page ranges of a product and finds the range that a page number belongs to. The list
 * is searched in document order, so the order of ranges decides where they overlap, and a page
 * outside them throws.
 */
#include "engine/model/product/productpagelist.h"

#include <algorithm>

#include "engine/core/xmlnode.h"
#include "engine/model/product/exception.h"
#include "engine/model/product/xmlreading.h"

using namespace Ov::Model::Product;

ProductPage ProductPage::read(const Ov::XmlNode& element) {
    ProductPage page;
    page.start = element.getIntAttribute("start");
    page.end = element.getIntAttribute("end");
    page.step = element.getIntAttribute("step");
    // The attribute holds either the word "pageNr" or a number; with the word, index stays 0.
    page.indexIsPageNr = element.getAttribute("index") == "pageNr";
    if (!page.indexIsPageNr) page.index = element.getIntAttribute("index");
    page.description = element.getAttribute("description");
    const auto dimensions = requiredChild(element, "dimensions");
    page.pageRect = childRect(*dimensions, "pageRect");
    page.pageRectNoFlap = childRect(*dimensions, "pageRectNoFlap");
    page.fullPageRect = childRect(*dimensions, "fullPageRect");
    page.isWrapAround = element.getBoolAttribute("isWrapAround");
    page.hasFlap = element.getBoolAttribute("hasFlap");
    // Regions are optional, the dimensions above are not.
    if (const auto regions = element.firstChildElement("regions"))
        page.regions = ProductRegionList::read(*regions);
    return page;
}

// With start 2, end 10 and step 2, pages 2, 4 and so on to 10 are covered, but not 5. The start
// counts whatever end and step say, and a step of 0 is ruled out before the division.
bool ProductPage::covers(int page) const {
    if (page == start) return true;
    return step > 0 && page > start && page <= end && (page - start) % step == 0;
}

ProductPageList ProductPageList::read(const Ov::XmlNode& element) {
    ProductPageList pages;
    // Everything after the first page must be one as well: a stray node means that a page has been misspelt.
    for (auto node = element.firstChildElement("page"); node; node = node->nextSibling())
        pages.ranges.push_back(ProductPage::read(*node));
    // As the loop takes whatever follows the first page for a page, this element has to stand
    // ahead of the pages. Other words than these two leave the location unset.
    if (const auto location = element.firstChildElement("pageOneLocation")) {
        const wxString text = location->getText();
        if (text == "left") pages.pageOneLocation = PageOneLocation::left;
        if (text == "right") pages.pageOneLocation = PageOneLocation::right;
    }
    pages.pagePairs = childFlag(element, "pagePairs");
    return pages;
}

const ProductPage& ProductPageList::findPage(int page) const {
    for (const auto& range : ranges)
        if (range.covers(page)) return range;
    throw Exception(wxString::Format("can't find page number %d", page));
}

// Ranges may come in any order, so the smallest start is searched for; an empty list gives 0.
int ProductPageList::firstPageNumber() const {
    const auto first =
        std::min_element(ranges.begin(), ranges.end(),
                         [](const ProductPage& a, const ProductPage& b) { return a.start < b.start; });
    return first == ranges.end() ? 0 : first->start;
}
