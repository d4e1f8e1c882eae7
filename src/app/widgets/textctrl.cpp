#include "app/widgets/textctrl.h"

#include <gtk/gtk.h>

#include <algorithm>

namespace Ov {

namespace {

constexpr int sideMargin = 4;  // without it the caret clings to the frame
const char underlineTag[] = "underline";

void tagWholeText(GtkTextBuffer* buffer) {
    GtkTextIter start, end;
    gtk_text_buffer_get_bounds(buffer, &start, &end);
    gtk_text_buffer_apply_tag_by_name(buffer, underlineTag, &start, &end);
}

void noteComposing(GtkWidget*, const char* shown, bool* isComposing) {
    *isComposing = *shown != 0;
}

/// Shortcuts go by Latin letters, which a Greek or Cyrillic keyboard mostly has beside its own.
int shortcutLetter(const wxKeyEvent& event) {
    const auto isLatin = [](guint letter) { return letter < 128 && g_ascii_isalpha(char(letter)); };
    // The toolkit's own letter for a key of another script may be that of an American keyboard.
    if (isLatin(event.GetRawKeyCode())) return g_ascii_toupper(char(event.GetRawKeyCode()));
    const guint key = event.GetRawKeyFlags();
    guint* letters = nullptr;
    int count = 0;
    gdk_keymap_get_entries_for_keycode(gdk_keymap_get_for_display(gdk_display_get_default()), key, nullptr,
                                       &letters, &count);
    const guint* const latin = std::find_if(letters, letters + count, isLatin);
    // To a keyboard of another script alone, Greek being the first, the places on an American one count.
    const bool isOtherScript = count > 0 && gdk_keyval_to_unicode(*letters) >= 0x370;
    const int letter = latin != letters + count     ? g_ascii_toupper(char(*latin))
                       : isOtherScript && key == 52 ? 'Z'
                       : isOtherScript && key == 29 ? 'Y'
                                                    : 0;
    g_free(letters);
    return letter;
}

}  // namespace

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
    m_history.begin(value);
    Bind(wxEVT_TEXT, [this](wxCommandEvent& event) {
        event.Skip();
        CallAfter([this] { m_history.note(GetValue()); });  // what replaces a selection comes in two events
    });
    Bind(wxEVT_KEY_DOWN, &TextCtrl::onUndoKeys, this);
    g_signal_connect(GetConnectWidget(), "preedit-changed", G_CALLBACK(noteComposing), &m_isComposing);
    Bind(wxEVT_CHAR_HOOK, [this](wxKeyEvent& event) {
        event.Skip();
        if (m_isComposing) event.StopPropagation();  // with Escape a dialog would close
    });
    if (style & TE_TAB_NAVIGATION) Bind(wxEVT_KEY_DOWN, &TextCtrl::onKeyDown, this);
    if (IsMultiLine())
        g_object_set(GetConnectWidget(), "left-margin", sideMargin, "right-margin", sideMargin, nullptr);
    Bind(wxEVT_UPDATE_UI, &TextCtrl::onUpdateClear, this, wxID_CLEAR);
    if (style & TE_REQUEST_RESIZE) {
        // A scroll bar would come in the moment before the box has grown, and has no room in a low one.
        if (IsMultiLine()) g_object_set(GetHandle(), "vscrollbar-policy", GTK_POLICY_EXTERNAL, nullptr);
        Bind(wxEVT_TEXT, [this](wxCommandEvent& event) {
            event.Skip();
            CallAfter(&TextCtrl::takeHeightOfText);  // when the lines have been broken anew
        });
    }
}

// A box of one line ignores styles, so the control itself gets the look. The text control's own setters would
// write the text anew, and leave their colours on the letters typed next.
bool TextCtrl::setCharFormatAll(const wxTextAttr& attribute) {
    if (attribute.HasFont()) {
        wxControl::SetFont(attribute.GetFont());
        setUnderlined(attribute.GetFontUnderlined());
    }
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

/// To the desktop the line is no part of a font.
void TextCtrl::setUnderlined(bool on) {
    const PangoUnderline line = on ? PANGO_UNDERLINE_SINGLE : PANGO_UNDERLINE_NONE;
    if (IsSingleLine()) {
        PangoAttrList* const attributes = pango_attr_list_new();
        pango_attr_list_insert(attributes, pango_attr_underline_new(line));
        gtk_entry_set_attributes(GTK_ENTRY(GetConnectWidget()), attributes);
        return pango_attr_list_unref(attributes);
    }
    GtkTextBuffer* const buffer = gtk_text_view_get_buffer(GTK_TEXT_VIEW(GetConnectWidget()));
    GtkTextTag* tag = gtk_text_tag_table_lookup(gtk_text_buffer_get_tag_table(buffer), underlineTag);
    if (!tag && !on) return;
    if (!tag) {
        tag = gtk_text_buffer_create_tag(buffer, underlineTag, nullptr);
        tagWholeText(buffer);
        g_signal_connect_after(buffer, "insert-text", G_CALLBACK(tagWholeText), nullptr);
    }
    g_object_set(tag, "underline", line, nullptr);
}

void TextCtrl::sendClick(int x, int y) {
    long position = 0;
    const wxTextCtrlHitTestResult hit = HitTest({x, y}, &position);
    if (hit == wxTE_HT_BEYOND || hit == wxTE_HT_BELOW || hit == wxTE_HT_UNKNOWN) position = GetLastPosition();
    SetInsertionPoint(position);
}

// ---- Taking back what was typed

void TextCtrl::Undo() {
    if (CanUndo()) show(m_history.undo());
}

void TextCtrl::Redo() {
    if (CanRedo()) show(m_history.redo());
}

void TextCtrl::show(const TypingHistory::State& state) {
    const size_t caret = state.changeEnd;
    SetValue(state.text);
    SetInsertionPoint(long(caret));
}

void TextCtrl::DoSetValue(const wxString& value, int flags) {
    wxTextCtrl::DoSetValue(value, flags);
    if (!(flags & SetValue_SendEvent)) m_history.begin(value);
}

void TextCtrl::onUndoKeys(wxKeyEvent& event) {
    const int key = shortcutLetter(event);
    const bool undoes = key == 'Z' && event.GetModifiers() == wxMOD_CONTROL;
    const bool redoes = (key == 'Y' && event.GetModifiers() == wxMOD_CONTROL) ||
                        (key == 'Z' && event.GetModifiers() == (wxMOD_CONTROL | wxMOD_SHIFT));
    if (!IsEditable() || (!undoes && !redoes)) return event.Skip();
    undoes ? Undo() : Redo();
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
