#pragma once

#include <wx/string.h>

#include <cstdint>
#include <exception>
#include <string>

/// A failure of the enciphered streams. Line and code are fixed numbers that name the failing step; users
/// quote them to support, so they don't follow the source.
class OvException : public std::exception {
public:
    OvException(const wxString& sourceFile, int32_t line, int32_t code);

    const char* what() const noexcept override { return m_text.c_str(); }

    wxString sourceFile;
    int32_t line;
    int32_t code;

private:
    std::string m_text;
};
