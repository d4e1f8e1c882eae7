#pragma once

#include <wx/textctrl.h>

#include "app/widgets/typinghistory.h"

namespace Ov {

/// A text control has taken the height of its text. Client sizes in pixels.
class TextResizeEvent : public wxEvent {
public:
    TextResizeEvent(int id, const wxSize& oldSize, const wxSize& newSize);
    wxEvent* Clone() const override { return new TextResizeEvent(*this); }

    int oldWidth;
    int oldHeight;
    int newWidth;
    int newHeight;
};
wxDECLARE_EVENT(EVT_TEXT_RESIZE, TextResizeEvent);

/// Tab was pressed in a text control, or Shift+Tab.
class TextNavChangeEvent : public wxEvent {
public:
    TextNavChangeEvent(int id, bool forward);
    wxEvent* Clone() const override { return new TextNavChangeEvent(*this); }

    bool forward;
};
wxDECLARE_EVENT(EVT_TEXT_NAV_CHANGE, TextNavChangeEvent);

/// The toolkit's text control with one look for all its text. Ctrl+Z takes back what was typed, until the
/// program writes another text. Its own events are posted to its parent, with its id.
class TextCtrl : public wxTextCtrl {
public:
    /// The control takes the height of its text.
    static constexpr long TE_REQUEST_RESIZE = 0x100000;
    /// Tab isn't typed but reported. To the toolkit the same bit means: no border.
    static constexpr long TE_TAB_NAVIGATION = 0x200000;

    TextCtrl(wxWindow* parent, wxWindowID id, const wxString& value = {},
             const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize, long style = 0,
             const wxValidator& validator = wxDefaultValidator, const wxString& name = "text");

    /// Font, colours and alignment, as far as the attribute has them, for the text and all that is typed.
    bool setCharFormatAll(const wxTextAttr& attribute);
    /// Puts the caret where a click on this point of the control would.
    void sendClick(int x, int y);

    bool CanUndo() const override { return m_history.canUndo(); }
    bool CanRedo() const override { return m_history.canRedo(); }
    void Undo() override;
    void Redo() override;

private:
    void DoSetValue(const wxString& value, int flags) override;
    void show(const TypingHistory::State& state);
    void onUndoKeys(wxKeyEvent& event);
    void setUnderlined(bool on);
    void onKeyDown(wxKeyEvent& event);
    void onUpdateClear(wxUpdateUIEvent& event);
    void takeHeightOfText();

    TypingHistory m_history;
    bool m_isComposing = false;  // a letter with an accent, or a Chinese word: Escape gives it up
};

}  // namespace Ov
