/*
 * Reads barcode records in document order and finds the first that is flagged for the preview PDF.
 */
#include "engine/model/product/barcodespec.h"

#include <algorithm>

#include "engine/core/xmlnode.h"
#include "engine/values/xmlvalues.h"

BarcodeSpec BarcodeSpec::read(const Ov::XmlNode& element) {
    return {element.getAttribute("image"), getRectAttribute(element, "rect"),
            element.getBoolAttributeOrDefault("useForPreviewPDF", false)};
}

BarcodeSpecList BarcodeSpecList::read(const Ov::XmlNode& element) {
    BarcodeSpecList barcodes;
    // The siblings after the first barcode are read as barcodes whatever their name.
    for (auto node = element.firstChildElement("barcode"); node; node = node->nextSibling())
        barcodes.push_back(BarcodeSpec::read(*node));
    return barcodes;
}

const BarcodeSpec* BarcodeSpecList::findPreviewBarcode() const {
    // The pointer leads into the list itself and is good until the list changes.
    const auto barcode =
        std::find_if(begin(), end(), [](const BarcodeSpec& spec) { return spec.useForPreviewPDF; });
    return barcode == end() ? nullptr : &*barcode;
}
