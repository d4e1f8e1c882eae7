#pragma once

#include <wx/string.h>

#include <functional>

namespace Ov {

/// The text table stands on a higher floor and fills this in; until then texts come back as they are.
/// Any thread.
void setTranslator(std::function<wxString(const wxString&)> translator);
wxString translateText(const wxString& text);

/// Whether both take the same arguments when used as a format, in the same order.
bool samePlaceholders(const wxString& format, const wxString& other);
/// For texts that are filled in: a translation that asks for other arguments is left aside.
wxString translateFormat(const wxString& format);

}  // namespace Ov
