/*
 * Finds the spine width of a book by page count, and picks a width on offer for it.
 */
#include "engine/model/doctypes/spine.h"

#include <algorithm>

namespace Ov::DocType {

double spineFromThickness(const std::vector<double>& table, int pageCount) {
    double width = 0;
    // Steps by whole triples, so an incomplete one at the end is ignored.
    for (size_t i = 0; i + 2 < table.size(); i += 3) {
        width = table[i + 1] + pageCount * table[i + 2];
        // Rows must be in rising order of pages. With {50, 2, 0.1, 100, 3, 0.08}, 60 pages pass
        // the first row and get 3 + 60 * 0.08 = 7.8.
        if (pageCount <= table[i]) break;
    }
    return width;
}

double snapSpineToOffer(double width, const std::vector<double>& offer) {
    if (offer.empty()) return width;
    const auto wider = std::find_if(offer.begin(), offer.end(), [&](double each) { return each > width; });
    return wider == offer.end() ? offer.back() : *wider;
}

}  // namespace Ov::DocType
