#pragma once

#include <wx/string.h>

#include <exception>

namespace Ov {

/// Base of the program's own exceptions: each carries a text that can be shown to the user.
class BasicException : public std::exception {
public:
    virtual wxString message() const = 0;

    /// The same text for whoever catches std::exception only, such as a worker's last line of defence.
    const char* what() const noexcept override;
};

}  // namespace Ov
