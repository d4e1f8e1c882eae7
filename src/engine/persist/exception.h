#pragma once

#include <wx/string.h>

#include <exception>
#include <string>

namespace persist {

/// What an archive says when its content can't be read or stored. The streams below it throw OvException.
class exception : public std::exception {
public:
    explicit exception(const wxString& message) : m_message(message), m_utf8(message.utf8_string()) {}

    const wxString& message() const noexcept { return m_message; }
    const char* what() const noexcept override { return m_utf8.c_str(); }

private:
    wxString m_message;
    std::string m_utf8;
};

}  // namespace persist
