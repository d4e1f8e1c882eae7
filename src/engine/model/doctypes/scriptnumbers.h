#pragma once

#include <wx/string.h>

#include <cstdint>

namespace Ov::DocType {

/// The numbers that a start script has declared, such as the year of a calendar; the script engine derives
/// from it.
class ScriptNumbers {
public:
    virtual ~ScriptNumbers() = default;
    /// Throws for a name that isn't declared as a whole number.
    virtual int32_t getInt(const wxString& name) const = 0;
};

}  // namespace Ov::DocType
