#include "engine/core/experr.h"

#include "engine/core/translation.h"

namespace Ov::Export {

wxString ExpErr::message() const {
    return wxString::Format(translateFormat("%s\n\n Export Failure Code: %02d-%02d-%x\n"), text, code,
                            subcode, value);
}

}  // namespace Ov::Export
