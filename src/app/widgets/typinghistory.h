#pragma once

#include <wx/string.h>

#include <vector>

namespace Ov {

/// What was typed into a text field, so that it can be taken back word by word: the toolkit has no such
/// thing.
class TypingHistory {
public:
    struct State {
        wxString text;
        size_t changeEnd = 0;  ///< the caret's place
    };

    /// Forgets all there was before.
    void begin(const wxString& text);
    /// The text has changed, whoever did it.
    void note(const wxString& text);

    bool canUndo() const { return m_position > 0; }
    bool canRedo() const { return m_position + 1 < m_states.size(); }
    /// What the field shows then. Only where there is something to undo or redo.
    const State& undo();
    const State& redo();

private:
    std::vector<State> m_states{State()};  // one a step; the last of them grows as long as a word is typed
    size_t m_position = 0;                 // of the one that is shown
    bool m_isWordOpen = false;
};

}  // namespace Ov
