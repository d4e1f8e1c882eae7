#pragma once

#include <wx/string.h>

namespace Ov {

/// What a start script says about the layout that it wants; the script engine derives from it.
class ScriptVariables {
public:
    virtual ~ScriptVariables() = default;
    virtual bool isDeclared(const wxString& name) const = 0;
    /// Throws for a name that isn't declared as a text.
    virtual wxString getString(const wxString& name) const = 0;
};

}  // namespace Ov
