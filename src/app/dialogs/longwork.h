#pragma once

#include "engine/model/progress.h"

class wxDialog;

namespace Ov {

/// Does the work on another thread behind a progress dialog, which short work never shows. Throws what the
/// work throws. The current project must not change meanwhile: the user can't, but timers could.
void runBehindProgressDialog(const wxString& title, const LongWork& work);
/// The same behind a dialog of the caller's.
void runBehindDialog(wxDialog& dialog, const std::function<void()>& work);

}  // namespace Ov
