#include "app/dialogs/modaldialogguard.h"

#include <gtk/gtk.h>
#include <wx/app.h>
#include <wx/dialog.h>
#include <wx/display.h>
#include <wx/evtloop.h>

namespace Ov {

namespace {

/// At first the toolkit makes a file chooser higher than a small screen, and not every desktop shrinks it.
void limitToScreen(wxDialog& chooser) {
    chooser.SetWindowStyle(chooser.GetWindowStyle() | wxRESIZE_BORDER);  // or it takes no limit
    const wxDisplay screen(wxTheApp->GetTopWindow());                    // its own isn't known yet
    chooser.SetMaxSize(screen.GetClientArea().GetSize() - wxSize(20, 40));
    chooser.CallAfter([&chooser] { chooser.SetMaxSize(wxDefaultSize); });  // or nobody could maximise it
}

}  // namespace

int ModalDialogGuard::Enter(wxDialog* dialog) {
    // Keys typed ahead can end a dialog before the desktop has reported it on screen. The late report makes
    // the toolkit believe that it is shown, so that it would not show it again.
    if (dialog->IsShown()) dialog->Hide();
    if (GTK_IS_FILE_CHOOSER(dialog->GetHandle())) limitToScreen(*dialog);
    m_open.push_back({dialog, wxEventLoopBase::GetActive()});
    return wxID_NONE;
}

void ModalDialogGuard::Exit(wxDialog*) {
    m_open.pop_back();
    if (m_open.empty()) return;
    // Ended while another stood above it, as a progress dialog is by its worker, a dialog is only hidden.
    wxEventLoopBase* const loop = wxEventLoopBase::GetActive();
    const bool hasOwnLoop = loop != m_open.back().loopBelow;  // a message box has none
    if (hasOwnLoop && !m_open.back().dialog->IsModal()) loop->ScheduleExit();
}

}  // namespace Ov
