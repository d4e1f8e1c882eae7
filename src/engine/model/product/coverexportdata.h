#pragma once

#include <wx/string.h>

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <vector>

#include "engine/model/product/copyrighttextstyle.h"
#include "engine/model/product/logopositions.h"

enum class CoverExporterType : int32_t { regular, programmableCover };
enum class PlcBarcodePosition : int32_t { topLeft, flushBottom };

/// How the cover of a product is printed.
class CoverExportData {
public:
    static CoverExportData read(const Ov::XmlNode& element);

    /// Whether a kind of cover such as "PLC2" has its spine text printed; nothing when the record doesn't
    /// say.
    std::optional<bool> spineTextFlag(const wxString& coverKind) const;

    CoverExporterType exporterType = CoverExporterType::regular;
    std::vector<wxString> scripts;
    std::set<wxString> exportCodes;
    bool exportInPages = false;
    std::map<wxString, bool> exportSpineText;
    std::optional<PlcBarcodePosition> plcBarcodePosition;
    std::vector<double> spineConfigValues;
    CopyrightTextStyle backPageCopyrightText;
    CopyrightTextStyle backCoverCopyrightText;
    LogoPositions logoPositions;
    bool pdfTwoPageView = false;
    bool gutterGradient = false;
};
