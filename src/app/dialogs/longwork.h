#pragma once

#include "engine/model/progress.h"

namespace Ov {

/// Does the work on another thread behind a progress dialog, which short work never shows. Throws what the
/// work throws. The current project must not change meanwhile: the user can't, but timers could.
void runBehindProgressDialog(const wxString& title, const LongWork& work);

}  // namespace Ov
