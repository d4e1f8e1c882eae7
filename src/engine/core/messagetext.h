#pragma once

#include <wx/string.h>

#include <vector>

namespace Ov {

/// Breaks a message into lines of at most that many pixels in the message font. Every line ends with a line
/// feed, the last one too. Any thread.
wxString wrapMessageText(const wxString& text, int widthPx);

/// Gives the lines of a text in the message font (10 points, the system's face); filled in by whoever lays
/// out text. Until then a message stays as it is.
using MessageWrapper = std::vector<wxString> (*)(const wxString& text, int widthPx);
void setMessageWrapper(MessageWrapper wrapper);

}  // namespace Ov
