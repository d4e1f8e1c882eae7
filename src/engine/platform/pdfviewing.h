#pragma once

#include <wx/string.h>

#include <cstdint>
#include <vector>

#include "engine/platform/pdfcanvas.h"

namespace Ov {

/// What a PDF tells the program that shows it, and PdfCanvas can't write.
struct PdfViewing {
    bool twoPageRight = false;        ///< facing pages, the odd ones on the right
    std::vector<uint8_t> rgbProfile;  ///< ICC: what the plain RGB numbers of the pages mean
    double cutAway = 0;               ///< points that every page loses at its right and at its lower edge
};

/// Writes the file anew with these entries; its images pass through untouched. Throws std::exception for a
/// damaged file, and what `write` throws.
void copyPdfForViewing(const wxString& path, const PdfViewing& viewing, const PdfCanvas::Write& write);

}  // namespace Ov
