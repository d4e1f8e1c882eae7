#pragma once

#include <wx/string.h>

namespace Ov {

/// The names by which styles and files keep weights: 100 "Thin", 200 "UltrLight", … 900 "Black"; any other
/// number is "Regular".
wxString fontWeightName(int weight);

}  // namespace Ov
