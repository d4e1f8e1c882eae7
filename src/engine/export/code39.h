#pragma once

#include <wx/string.h>

#include <vector>

namespace Ov::Export {

/// In widths of a character with the gap after it, from the start of the text.
struct Bar {
    double left;
    double width;
};

/// What must stay white before and after the bars, in the same unit: ten narrow bars.
constexpr double quietZone = 10 / 13.0;

/// The bars of a text in Code 39, which brings its own start and stop signs: "*C999999*". A wide bar is twice
/// a narrow one. Characters that the code doesn't have are left out.
std::vector<Bar> code39Bars(const wxString& text);

}  // namespace Ov::Export
