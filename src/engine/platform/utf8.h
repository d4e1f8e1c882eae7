#pragma once

#include <wx/string.h>

#include <string>

namespace Ov {

/// For texts that several threads may convert at once, such as the path of a shared photo. The toolkit's own
/// conversions, those for its file functions included, keep their result in the text, even in a constant one,
/// where a second thread frees it.
std::string toUtf8(const wxString& text);

/// With one sign for a letter and its accent. A Mac writes two into the names of files.
wxString composeAccents(const wxString& text);

/// Where the locale isn't installed or is none of UTF-8, the toolkit would lose file names with accents. And
/// where "I" and "i" are no pair, as in Turkish, it wouldn't know ".TIF" for ".tif". To be called first.
void requireUtf8Locale();

}  // namespace Ov
