#pragma once

#include <wx/string.h>

#include "engine/core/basicexception.h"

namespace Ov {

/// A project couldn't be saved. The codes say which step failed: 2-1 the file could not be written, 3-1 what
/// was written can't be read back, 1-1 and 1-2 the old and the new file could not be moved.
class DocSaveException : public BasicException {
public:
    DocSaveException(int code, int subcode) : code(code), subcode(subcode) {}

    /// "90-2-1" and the like.
    wxString message() const override;

    int code;
    int subcode;
};

}  // namespace Ov
