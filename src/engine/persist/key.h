#pragma once

#include <wx/string.h>

#include <cstring>
#include <string>

#include "engine/core/texts.h"

namespace persist {

/// The name of an element, as an archive's text holds it. Most are plain ASCII in the source, and the toolkit
/// would take longer to convert those than the cipher takes for the whole file.
class Key {
public:
    Key(const char* ascii) : m_units(ascii, ascii + std::strlen(ascii)) {}
    Key(const wxString& text) : m_units(Ov::toUtf16(text)) {}

    std::u16string_view units() const { return m_units; }
    wxString text() const { return Ov::fromUtf16(m_units); }

private:
    std::u16string m_units;
};

}  // namespace persist
