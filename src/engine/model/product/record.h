#pragma once

#include <wx/string.h>

#include <cstdint>
#include <optional>
#include <set>
#include <vector>

#include "engine/model/product/barcodespec.h"
#include "engine/model/product/coverexportdata.h"
#include "engine/model/product/productpagelist.h"

enum class MaskType : int32_t { none, permanent, dynamic };

class ProductOptions {
public:
    static ProductOptions read(const Ov::XmlNode& element);

    BarcodeSpecList barcodes;
    int32_t autoCropNearSpine = 0;
    bool doublePageView = false;
    MaskType maskType = MaskType::none;
    std::optional<bool> showSpineText;
    double spanPagesOverlap = -1;  // not given
    std::vector<int32_t> startTabAllowedNrPagesList;
    std::optional<bool> disableCoverBackgroundButton;
};

class PageCountRules {
public:
    static PageCountRules read(const Ov::XmlNode& element);

    int32_t pageCountMultiple = 1;
    bool preventExportForIncorrectPageCount = false;
    bool enableMinMaxNrPages = false;
    int32_t minNrPages = -1;  // -1: no limit
    int32_t maxNrPages = -1;
};

namespace Ov::Model::Product {

/// Everything the product database says of one product in one shape and size. Never changes once it is read.
class Record {
public:
    /// Takes each section from the nearest element around a "pageSize" that has it. A product that is like
    /// another one reads that one's "pageSize", and its own sections come first.
    static Record read(const XmlNode& pageSize, const XmlNode* product = nullptr);

    CoverExportData exportData;
    ProductPageList pages;
    ProductOptions layout;
    bool allowToShowPageNumber = false;
    PageCountRules pageCountRules;
    std::vector<wxString> availablePageSizes;
    std::set<wxString> quickBookTypes;
    std::set<wxString> templateTypes;
    std::set<wxString> elementTypes;
};

}  // namespace Ov::Model::Product
