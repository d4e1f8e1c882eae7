/*
 * Queues notices in static storage and shows them box by box. The first call runs the loop; while
 * its box is open, further calls can arrive through the box's event loop, and these only add to
 * the queue and return before their notice has been read.
 */
#include "app/dialogs/notices.h"

#include <deque>

#include "app/dialogs/messageboxes.h"

namespace Ov {

namespace {

struct Notice {
    wxString text;
    wxString caption;
    NoticeKind kind;
};

/// The first one and those that come under the same caption.
Notice takeTogether(std::deque<Notice>& waiting) {
    constexpr int mostTexts = 5;  // as many as a screen has room for
    Notice all = waiting.front();
    waiting.pop_front();
    int count = 1;
    // Matching notices leave the queue even when there is no room for their text: of eight alike,
    // five are shown, followed by dots, and three are dropped. The others keep their order.
    std::erase_if(waiting, [&](const Notice& other) {
        if (other.caption != all.caption || other.kind != all.kind) return false;
        ++count;
        if (count <= mostTexts) all.text += "\n\n" + other.text;
        return true;
    });
    if (count > mostTexts) all.text += "\n\n...";
    return all;
}

}  // namespace

void showNotice(const wxString& text, const wxString& caption, NoticeKind kind) {
    static std::deque<Notice> waiting;
    static bool showing = false;
    waiting.push_back({text, caption, kind});
    if (showing) return;
    showing = true;
    while (!waiting.empty()) {
        // The notices leave the queue before their box opens, so one that arrives meanwhile under
        // the same caption comes in a later box.
        const Notice notice = takeTogether(waiting);
        const long icon = notice.kind == NoticeKind::information ? wxICON_INFORMATION
                          : notice.kind == NoticeKind::warning   ? wxICON_WARNING
                                                                 : wxICON_ERROR;
        showMessage(notice.text, notice.caption, wxOK | icon);
    }
    showing = false;
}

}  // namespace Ov
