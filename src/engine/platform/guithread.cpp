/*
 * Brings work to the window thread: at once if the caller is on it, else through the application's
 * event queue. Notices go the same way and look for their presenter only on arrival, so it needs
 * no lock.
 */
#include "engine/platform/guithread.h"

#include <wx/app.h>
#include <wx/log.h>
#include <wx/thread.h>

namespace Ov {

namespace {

NoticePresenter noticePresenter;

}  // namespace

bool isGuiThread() {
    return wxThread::IsMain();
}

void runOnGuiThread(std::function<void()> action) {
    if (isGuiThread()) {
        action();
    } else {
        runOnGuiThreadLater(std::move(action));
    }
}

void runOnGuiThreadLater(std::function<void()> action) {
    // Programs without windows have another kind of application than `wxTheApp`.
    if (auto* application = wxAppConsole::GetInstance()) application->CallAfter(action);
}

void setNoticePresenter(NoticePresenter presenter) {
    noticePresenter = std::move(presenter);
}

void postNotice(const wxString& text, const wxString& caption, NoticeKind kind) {
    // Copies the texts, because the caller's may be gone when this runs.
    runOnGuiThread([=] {
        if (noticePresenter) {
            noticePresenter(text, caption, kind);
        } else {
            wxLogMessage("%s: %s", caption, text);
        }
    });
}

}  // namespace Ov
