#pragma once

#include <wx/string.h>

#include <functional>

namespace Ov {

bool isGuiThread();

/// Runs it at once on the window thread, else leaves it there and goes on. Lost without an application
/// object.
void runOnGuiThread(std::function<void()> action);
/// Leaves it there in any case, as for a message that comes up while a window is being painted.
void runOnGuiThreadLater(std::function<void()> action);

enum class NoticeKind { information, warning, error };

/// Tells the user something that needs no answer, from any thread; both texts come translated. On the window
/// thread it returns when the user has read it, so hold no lock. Until someone presents notices, as in tools
/// and tests, they are only logged.
void postNotice(const wxString& text, const wxString& caption, NoticeKind kind = NoticeKind::information);

using NoticePresenter = std::function<void(const wxString& text, const wxString& caption, NoticeKind kind)>;
/// Window thread.
void setNoticePresenter(NoticePresenter presenter);

}  // namespace Ov
