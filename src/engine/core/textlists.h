#pragma once

#include <wx/string.h>

#include <cstdint>
#include <set>
#include <vector>

namespace Ov {

/// Splits at any of the delimiters. Empty pieces count, except at the end of the text and between blanks.
std::vector<wxString> splitText(const wxString& text, const wxString& delimiters);
std::set<wxString> splitTextToSet(const wxString& text, const wxString& delimiters);

/// A list as people write it, ready to be split: "A4, A3" means the same as "A4,A3".
wxString withoutBlanksAtCommas(const wxString& text);

/// The numbers among the pieces; what is no number is skipped.
std::vector<int32_t> parseIntList(const wxString& text, const wxString& delimiters);
std::vector<double> parseDoubleList(const wxString& text, const wxString& delimiters);

/// Adds every line of a text file; a file that can't be read adds nothing.
void readLineSet(std::set<wxString>& lines, const wxString& path);

}  // namespace Ov
