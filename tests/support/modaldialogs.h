#pragma once

#include <gtest/gtest.h>
#include <wx/button.h>
#include <wx/filedlg.h>
#include <wx/modalhook.h>
#include <wx/msgdlg.h>

#include <deque>
#include <functional>
#include <vector>

#include "app/dialogs/progressdialog.h"
#include "support/window.h"

/// Presses a button of the window, as a click does.
inline void press(wxWindow& window, int id) {
    wxWindow* button = window.FindWindow(id);
    ASSERT_TRUE(button) << id;
    wxCommandEvent event(wxEVT_BUTTON, id);
    event.SetEventObject(button);
    button->ProcessWindowEvent(event);
}

/// Answers the program's modal dialogs, each in its turn, and keeps what the message boxes said. A dialog
/// that nobody expected is a failure, and so is one that never came.
class ModalDialogs : wxModalDialogHook {
public:
    ModalDialogs() { Register(); }
    ~ModalDialogs() override {
        Unregister();
        EXPECT_TRUE(m_answers.empty()) << m_answers.size() << " dialogs didn't come";
    }

    /// A button's id; the dialog isn't shown.
    void answer(int id) {
        m_answers.push_back([id](wxDialog&) { return id; });
    }
    /// OK, after this has happened.
    void run(const std::function<void()>& action) {
        m_answers.push_back([action](wxDialog&) {
            action();
            return int(wxID_OK);
        });
    }
    void chooseFile(const wxString& path) {
        m_answers.push_back([path](wxDialog& dialog) {
            auto* files = dynamic_cast<wxFileDialog*>(&dialog);
            EXPECT_TRUE(files);
            if (!files) return int(wxID_CANCEL);
            files->SetPath(path);
            EXPECT_TRUE(waitUntil([&] { return files->GetPath() == path; })) << files->GetPath();
            return int(wxID_OK);
        });
    }
    /// The dialog is shown, and this is done in it.
    void use(const std::function<void(wxDialog&)>& action) {
        m_answers.push_back([action](wxDialog& dialog) {
            dialog.CallAfter([action, &dialog] { action(dialog); });
            return int(wxID_NONE);
        });
    }

    std::vector<wxString> messages;

private:
    int Enter(wxDialog* dialog) override {
        if (const auto* box = dynamic_cast<wxMessageDialog*>(dialog)) messages.push_back(box->GetMessage());
        if (m_answers.empty()) {
            // Whether it comes depends on how fast the machine is, and it goes by itself.
            if (dynamic_cast<Ov::ProgressDialog*>(dialog)) return wxID_NONE;
            ADD_FAILURE() << "unexpected: " << dialog->GetTitle() << " "
                          << (messages.empty() ? wxString() : messages.back());
            return wxID_CANCEL;
        }
        const auto answer = m_answers.front();
        m_answers.pop_front();
        return answer(*dialog);
    }

    std::deque<std::function<int(wxDialog&)>> m_answers;
};
