#pragma once

#include <wx/string.h>

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/model/product/productregionlist.h"
#include "engine/values/ovrect.h"

enum class PageOneLocation : int32_t { right, left };

/// What a range of pages has in common.
class ProductPage {
public:
    static ProductPage read(const Ov::XmlNode& element);
    bool covers(int page) const;

    int32_t start = 0;
    int32_t end = 0;
    int32_t step = 1;
    bool indexIsPageNr = false;
    int32_t index = 0;
    wxString description;
    OvRect pageRect;
    OvRect pageRectNoFlap;
    OvRect fullPageRect;
    bool isWrapAround = false;
    bool hasFlap = false;
    ProductRegionList regions;
};

/// All pages of a product. Of two ranges that hold the same page the first counts.
class ProductPageList {
public:
    static ProductPageList read(const Ov::XmlNode& element);

    const ProductPage& findPage(int page) const;
    int firstPageNumber() const;

    std::vector<ProductPage> ranges;
    std::optional<PageOneLocation> pageOneLocation;
    std::optional<bool> pagePairs;
};
