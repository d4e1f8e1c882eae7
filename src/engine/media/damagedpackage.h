#pragma once

#include "engine/core/basicexception.h"

namespace Ov::Media {

/// A package of the program's own folder can't be read. All the others have been loaded.
class DamagedPackage : public BasicException {
public:
    explicit DamagedPackage(const wxString& name) : name(name) {}
    wxString message() const override { return name + ".qpk can't be read"; }

    const wxString name;
};

}  // namespace Ov::Media
