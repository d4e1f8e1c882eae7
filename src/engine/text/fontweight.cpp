#include "engine/text/fontweight.h"

namespace Ov {
namespace {

// "UltrLight" is how projects have it.
constexpr const char* names[] = {"Thin",     "UltrLight", "Light",     "Regular", "Medium",
                                 "SemiBold", "Bold",      "UltraBold", "Black"};

}  // namespace

wxString fontWeightName(int weight) {
    const bool known = weight % 100 == 0 && weight >= 100 && weight <= 900;
    return names[known ? weight / 100 - 1 : 3];
}

}  // namespace Ov
