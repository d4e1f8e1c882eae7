#include "app/dialogs/modaldialogguard.h"

#include <wx/dialog.h>
#include <wx/evtloop.h>

namespace Ov {

int ModalDialogGuard::Enter(wxDialog* dialog) {
    // Keys typed ahead can end a dialog before the desktop has reported it on screen. The late report makes
    // the toolkit believe that it is shown, so that it would not show it again.
    if (dialog->IsShown()) dialog->Hide();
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
