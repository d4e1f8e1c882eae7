#pragma once

#include "engine/platform/guithread.h"

namespace Ov {

/// Shows a message box. Notices that come while one is being read, as they do when a folder of photos has
/// gone, follow together in the next one. Window thread.
void showNotice(const wxString& text, const wxString& caption, NoticeKind kind);

}  // namespace Ov
