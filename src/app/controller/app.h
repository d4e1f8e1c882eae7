#pragma once

#include <wx/app.h>
#include <wx/intl.h>

#include "app/dialogs/modaldialogguard.h"
#include "engine/settings/runningcopy.h"

namespace Ov {

class Frame;

/// The program: starts it, and runs what is to follow when it has ended. The current project is kept by the
/// model (currentdocument.h), the folders by ProgramEnvironment.
class App : public wxApp {
public:
    App();

    bool OnInit() override;
    int OnExit() override;
    /// An error that nobody caught costs one command, not the open project. It leaves a report.
    bool OnExceptionInMainLoop() override;
    // The toolkit guards the desktop's own events alone: not posted ones, nor those that enable commands.
    void ProcessPendingEvents() override;
    bool ProcessIdle() override;

    /// Null before start-up has made it.
    Frame* getFrame() const { return m_frame; }
    /// A file to be shown to the user when the program has ended, in its folder.
    void setPendingFile(const wxString& path) { m_pendingFile = path; }

private:
    void loadPackages();
    bool createWindow();
    /// The one that the program was started with, or one that a crash has left.
    void openFirstProject(const wxString& path);
    void openCommandLineFile(const wxString& path);
    // For trying out the crash reporter
    void OnCrashMe(wxCommandEvent& event);
    void OnCrashThrowUnhandledException(wxCommandEvent& event);

    wxLocale m_locale;
    RunningCopy m_runningCopy;
    ModalDialogGuard m_dialogGuard;
    Frame* m_frame = nullptr;  // the toolkit deletes it
    wxString m_pendingFile;
    bool m_isCrashWanted = false;
};

}  // namespace Ov
