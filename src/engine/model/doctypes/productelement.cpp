/*
 * Turns the shape and size named in an XML element into the numbers of a `PageFormat`, by the
 * position of each name in a list.
 */
#include "engine/model/doctypes/productelement.h"

#include <algorithm>
#include <initializer_list>

#include "engine/core/xmlnode.h"
#include "engine/values/pageformat.h"

namespace Ov::DocType {

namespace {

/// From 1; 0 for any other text.
int numberOf(const wxString& name, std::initializer_list<const char*> names) {
    // The comparison is exact: "a4" gives 2, but "A4" gives 0.
    const auto found = std::ranges::find_if(names, [&](const char* known) { return name == known; });
    return found == names.end() ? 0 : int(found - names.begin()) + 1;
}

}  // namespace

PageFormat readPageFormat(const XmlNode& element) {
    // The order of the names is their numbering, so a new one belongs at the end. "Portrait" with
    // "a4" gives `PageFormat(2, 2)`.
    return PageFormat(numberOf(element.getAttribute("pageFormat"), {"Landscape", "Portrait", "Square"}),
                      numberOf(element.getAttribute("pageSize"), {"a3", "a4", "a5"}));
}

}  // namespace Ov::DocType
