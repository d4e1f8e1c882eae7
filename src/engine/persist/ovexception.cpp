#include "engine/persist/ovexception.h"

OvException::OvException(const wxString& sourceFile, int32_t line, int32_t code)
    : sourceFile(sourceFile),
      line(line),
      code(code),
      m_text(wxString::Format("%s line %d code %d", sourceFile, line, code).utf8_string()) {}
