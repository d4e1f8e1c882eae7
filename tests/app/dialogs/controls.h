// Works the toolkit's controls of a dialog as a user would, without the real keyboard.
#pragma once

#include <wx/checkbox.h>
#include <wx/choice.h>
#include <wx/clrpicker.h>
#include <wx/listbox.h>
#include <wx/textctrl.h>

#include <stdexcept>

// Throws for a missing control as well as for one of another type, so a wrong ID is named in the
// failure instead of ending in a null pointer.
template <class Control>
Control& control(wxWindow& window, int id) {
    auto* found = dynamic_cast<Control*>(window.FindWindow(id));
    if (!found) throw std::logic_error("no such control: " + std::to_string(id));
    return *found;
}

// The handlers have run when this returns.
inline void send(wxWindow& from, wxEventType type, int value = 0) {
    wxCommandEvent event(type, from.GetId());
    event.SetEventObject(&from);
    event.SetInt(value);
    from.ProcessWindowEvent(event);
}

inline void type(wxWindow& window, int id, const wxString& text) {
    // Setting the value makes the control send its text event itself, so none is sent here.
    control<wxTextCtrl>(window, id).SetValue(text);
}

inline void pick(wxWindow& window, int id, const wxString& entry) {
    auto& list = control<wxControlWithItems>(window, id);
    if (!list.SetStringSelection(entry)) throw std::logic_error("not offered: " + entry.utf8_string());
    // Selecting from code is silent, so the event follows by hand, in the type that suits the
    // control.
    send(list, dynamic_cast<wxListBox*>(&list) ? wxEVT_LISTBOX : wxEVT_CHOICE);
}

inline wxString picked(wxWindow& window, int id) {
    return control<wxControlWithItems>(window, id).GetStringSelection();
}

inline void pickColour(wxWindow& window, int id, const wxColour& colour) {
    auto& picker = control<wxColourPickerCtrl>(window, id);
    // The colour travels in the event only; the picker keeps showing its old one.
    wxColourPickerEvent event(&picker, id, colour);
    picker.ProcessWindowEvent(event);
}

inline void tick(wxWindow& window, int id, bool on = true) {
    auto& box = control<wxCheckBox>(window, id);
    box.SetValue(on);
    // The event carries the new state for handlers that ask it rather than the box.
    send(box, wxEVT_CHECKBOX, on);
}
