#pragma once

#include <wx/string.h>

namespace Ov::Export {

/// For `catch (...)`: throws what has gone wrong on a page as an ExpErr that names page and photo. An ExpErr
/// and Stopped pass as they are.
[[noreturn]] void rethrowAsRenderFailure(int page, const wxString& photoPath);

/// For the user, where no page is to blame.
wxString describeLackOfMemory();

}  // namespace Ov::Export
