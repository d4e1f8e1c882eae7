#include "engine/text/fontweight.h"

#include <iterator>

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

int fontWeightFromName(const wxString& name) {
    for (size_t i = 0; i < std::size(names); ++i) {
        if (name == names[i]) return static_cast<int>(i + 1) * 100;
    }
    return 400;
}

}  // namespace Ov
