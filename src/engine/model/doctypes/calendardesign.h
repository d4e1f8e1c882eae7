#pragma once

#include <wx/string.h>

#include <optional>
#include <vector>

#include "engine/values/ovrect.h"

namespace Ov::DocType {

class Base;

namespace Calendar {

/// Where a design has the month and its photos on pages of one format.
struct Design {
    OvRect grid;
    std::vector<OvRect> photos;
};

/// As a new calendar of this kind and format gets it; none where the start tab doesn't offer that. Any
/// thread.
std::optional<Design> findDesign(const Base& calendar, const wxString& style);

}  // namespace Calendar
}  // namespace Ov::DocType
