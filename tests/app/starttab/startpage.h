// Finding and working the controls of a start page as a user does: by what they say, and only while shown.
#pragma once

#include <wx/checkbox.h>
#include <wx/combobox.h>
#include <wx/dirdlg.h>
#include <wx/modalhook.h>

#include <stdexcept>

#include "support/window.h"

template <class Kind>
std::vector<Kind*> shownIn(wxWindow& parent) {
    std::vector<Kind*> found;
    for (wxWindow* child : parent.GetChildren()) {
        if (!child->IsShown()) continue;
        if (auto* window = dynamic_cast<Kind*>(child)) found.push_back(window);
        std::ranges::copy(shownIn<Kind>(*child), std::back_inserter(found));
    }
    return found;
}

/// The first one whose label begins so; null when there is none.
inline wxWindow* findLabel(wxWindow& page, const wxString& start) {
    for (wxWindow* window : shownIn<wxWindow>(page)) {
        if (window->GetLabel().StartsWith(start)) return window;
    }
    return nullptr;
}

inline void send(wxWindow& window, wxEventType type) {
    wxCommandEvent event(type, window.GetId());
    event.SetEventObject(&window);
    window.ProcessWindowEvent(event);
}

/// A tile, a button or a check box.
inline void click(wxWindow& page, const wxString& label) {
    for (wxWindow* window : shownIn<wxWindow>(page)) {
        if (window->GetLabel() != label) continue;
        auto* box = dynamic_cast<wxCheckBox*>(window);
        if (box) box->SetValue(!box->GetValue());
        send(*window, box ? wxEventType(wxEVT_CHECKBOX) : wxEventType(wxEVT_BUTTON));
        return settle();
    }
    throw std::runtime_error("nothing says " + label.utf8_string());
}

inline void chooseEntry(wxWindow& page, size_t box, int entry) {
    wxComboBox* const choices = shownIn<wxComboBox>(page).at(box);
    choices->SetSelection(entry);
    send(*choices, wxEVT_COMBOBOX);
}

/// "Add Folder", and this one in the chooser, after something has happened meanwhile.
inline void addFolder(
    wxWindow& page, const wxString& folder, const std::function<void()>& meanwhile = [] {}) {
    struct Chooser : wxModalDialogHook {
        int Enter(wxDialog* dialog) override {
            auto* folders = dynamic_cast<wxDirDialog*>(dialog);
            if (!folders) return wxID_NONE;
            meanwhile();
            // The toolkit takes the path over only from a chooser that was on the screen.
            struct Chosen : wxDirDialog {
                static auto path() { return &Chosen::m_path; }
            };
            folders->*Chosen::path() = folder;
            return wxID_OK;
        }
        wxString folder;
        std::function<void()> meanwhile;
    } chooser;
    chooser.folder = folder;
    chooser.meanwhile = meanwhile;
    chooser.Register();
    click(page, "Add Folder");
    chooser.Unregister();
}
