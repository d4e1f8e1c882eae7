#include "engine/core/messagetext.h"

#include <atomic>

namespace Ov {

namespace {

std::atomic<MessageWrapper> messageWrapper = nullptr;

}  // namespace

void setMessageWrapper(MessageWrapper wrapper) {
    messageWrapper = wrapper;
}

wxString wrapMessageText(const wxString& text, int widthPx) {
    const auto wrap = messageWrapper.load();
    if (!wrap) return text + "\n";

    wxString result;
    for (const wxString& line : wrap(text, widthPx)) {
        const size_t last = line.find_last_not_of("\r\n ");
        result += last == wxString::npos ? " " : line.substr(0, last + 1);
        result += "\n";
    }
    return result;
}

}  // namespace Ov
