/*
 * Keeps whole texts, one for each step, and the position of the shown one. A changed text is
 * compared with the shown one, and the place and size of the change decide whether it replaces the
 * state of the open word or adds a step. Undo and redo only move the position and close the word.
 */
#include "app/widgets/typinghistory.h"

#include <wx/crt.h>

#include <algorithm>

namespace Ov {

namespace {

constexpr size_t mostSteps = 200;
constexpr size_t mostAtOnce = 3;  // letters of a fast hand; more have been pasted

/// What differs between two texts.
struct Change {
    Change(const std::wstring& before, const std::wstring& after) {
        const size_t shorter = std::min(before.size(), after.size());
        // The common end is sought only behind the common start, so the two can't overlap: from
        // "aa" to "aaa" start is 2, removed 0 and added 1.
        start = size_t(std::mismatch(before.begin(), before.begin() + shorter, after.begin()).first -
                       before.begin());
        size_t same = 0;  // at the end
        while (same < shorter - start && before[before.size() - 1 - same] == after[after.size() - 1 - same])
            ++same;
        removed = before.size() - start - same;
        added = after.size() - start - same;
    }

    size_t start;
    size_t removed;
    size_t added;
};

}  // namespace

void TypingHistory::begin(const wxString& text) {
    m_states = {{text, 0}};
    m_position = 0;
    m_isWordOpen = false;
}

void TypingHistory::note(const wxString& text) {
    const State& last = m_states[m_position];
    // The same text again makes no step and leaves what can be redone.
    if (text == last.text) return;
    const std::wstring now = text.ToStdWstring();
    const Change change(last.text.ToStdWstring(), now);
    const size_t end = change.start + change.added;
    const bool isTyped = change.removed == 0 && change.added <= mostAtOnce;
    const bool beginsWord =
        change.start > 0 && wxIsspace(now[change.start - 1]) && !wxIsspace(now[change.start]);
    const bool continuesWord = m_isWordOpen && isTyped && change.start == last.changeEnd && !beginsWord;
    // Drops what could be redone, and the word's shorter state too when the word goes on.
    m_states.resize(m_position + (continuesWord ? 0 : 1));
    if (m_states.size() > mostSteps) m_states.erase(m_states.begin());
    m_states.push_back({text, end});
    m_position = m_states.size() - 1;
    m_isWordOpen = isTyped;
}

const TypingHistory::State& TypingHistory::undo() {
    m_isWordOpen = false;
    return m_states[--m_position];
}

const TypingHistory::State& TypingHistory::redo() {
    m_isWordOpen = false;
    return m_states[++m_position];
}

}  // namespace Ov
