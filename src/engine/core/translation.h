#pragma once

#include <wx/string.h>

#include <functional>

namespace Ov {

/// The text table stands on a higher floor and fills this in at start-up; until then texts stay as they are.
/// For a format the translator must answer one that takes the same arguments. Any thread.
using Translator = std::function<wxString(const wxString& text, bool isFormat)>;
void setTranslator(Translator translator);

wxString translateText(const wxString& text);
wxString translateFormat(const wxString& format);

}  // namespace Ov
