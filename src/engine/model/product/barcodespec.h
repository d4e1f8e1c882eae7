#pragma once

#include <wx/string.h>

#include <vector>

#include "engine/values/ovrect.h"

namespace Ov {
class XmlNode;
}

/// Where a product wants a barcode on its cover.
class BarcodeSpec {
public:
    static BarcodeSpec read(const Ov::XmlNode& element);

    wxString image;  // reference of the picture
    OvRect rect;
    bool useForPreviewPDF = false;
};

class BarcodeSpecList : public std::vector<BarcodeSpec> {
public:
    using std::vector<BarcodeSpec>::vector;

    static BarcodeSpecList read(const Ov::XmlNode& element);
    /// The barcode that goes into the proof, or none.
    const BarcodeSpec* findPreviewBarcode() const;
};
