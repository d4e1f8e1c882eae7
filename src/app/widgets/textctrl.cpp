#include "app/widgets/textctrl.h"

namespace Ov {

wxDEFINE_EVENT(EVT_TEXT_RESIZE, TextResizeEvent);
wxDEFINE_EVENT(EVT_TEXT_NAV_CHANGE, TextNavChangeEvent);

TextResizeEvent::TextResizeEvent(int id, const wxSize& oldSize, const wxSize& newSize)
    : wxEvent(id, EVT_TEXT_RESIZE),
      oldWidth(oldSize.x),
      oldHeight(oldSize.y),
      newWidth(newSize.x),
      newHeight(newSize.y) {}

TextNavChangeEvent::TextNavChangeEvent(int id, bool forward)
    : wxEvent(id, EVT_TEXT_NAV_CHANGE), forward(forward) {}

TextCtrl::TextCtrl(wxWindow* parent, wxWindowID id, const wxString& value, const wxPoint& position,
                   const wxSize& size, long style, const wxValidator& validator, const wxString& name)
    : wxTextCtrl(parent, id, value, position, size, style, validator, name) {
    if (style & TE_TAB_NAVIGATION) Bind(wxEVT_KEY_DOWN, &TextCtrl::onKeyDown, this);
    Bind(wxEVT_UPDATE_UI, &TextCtrl::onUpdateClear, this, wxID_CLEAR);
    if (style & TE_REQUEST_RESIZE) {
        Bind(wxEVT_TEXT, [this](wxCommandEvent& event) {
            event.Skip();
            CallAfter(&TextCtrl::takeHeightOfText);  // when the lines have been broken anew
        });
    }
}

// A box of one line ignores styles, so the control itself gets the look. The text control's own setters would
// write the text anew, and leave their colours on the letters typed next.
bool TextCtrl::setCharFormatAll(const wxTextAttr& attribute) {
    if (attribute.HasFont()) wxControl::SetFont(attribute.GetFont());
    if (attribute.HasTextColour()) wxControl::SetForegroundColour(attribute.GetTextColour());
    if (attribute.HasBackgroundColour()) wxControl::SetBackgroundColour(attribute.GetBackgroundColour());
    if (attribute.HasAlignment()) {
        const wxTextAttrAlignment alignment = attribute.GetAlignment();
        const long flag = alignment == wxTEXT_ALIGNMENT_RIGHT    ? long(wxTE_RIGHT)
                          : alignment == wxTEXT_ALIGNMENT_CENTRE ? long(wxTE_CENTRE)
                                                                 : long(wxTE_LEFT);
        SetWindowStyleFlag((GetWindowStyleFlag() & ~(wxTE_RIGHT | wxTE_CENTRE)) | flag);
    }
    Refresh();
    return true;
}

void TextCtrl::sendClick(int x, int y) {
    long position = 0;
    const wxTextCtrlHitTestResult hit = HitTest({x, y}, &position);
    if (hit == wxTE_HT_BEYOND || hit == wxTE_HT_BELOW || hit == wxTE_HT_UNKNOWN) position = GetLastPosition();
    SetInsertionPoint(position);
}

void TextCtrl::onKeyDown(wxKeyEvent& event) {
    if (event.GetKeyCode() != WXK_TAB) return event.Skip();
    wxQueueEvent(GetParent(), new TextNavChangeEvent(GetId(), !event.ShiftDown()));
}

void TextCtrl::onUpdateClear(wxUpdateUIEvent& event) {
    long from = -1, to = -1;
    GetSelection(&from, &to);
    event.Enable(from != -1 && to != -1 && IsEditable());
}

void TextCtrl::takeHeightOfText() {
    const int lastLine = IsMultiLine() ? PositionToCoords(GetLastPosition()).y - PositionToCoords(0).y : 0;
    const wxSize before = GetClientSize();
    const wxSize needed(before.x, lastLine + GetCharHeight() + 1);
    if (needed == before) return;
    SetClientSize(needed);
    wxQueueEvent(GetParent(), new TextResizeEvent(GetId(), before, needed));
}

}  // namespace Ov
