// The dialogs about the program itself.
#include "app/controller/frame.h"
#include "app/dialogs/aboutbox.h"
#include "app/dialogs/preferences/programsettingsdialog.h"
#include "app/layout/canvaspanel.h"

namespace Ov {

void Frame::OnPreferences(wxCommandEvent&) {
    // The dialog calls back into the window through these. They capture this, and views lives
    // until ShowModal returns, so both last as long as the dialog is open.
    const ProgramSettingsDialog::Views views{
        .applyDiskCacheLimit = [this] { m_canvasPanel->applyDiskCacheSize(); },
        .clearCanvasImages = [this] { refreshCanvasImages(); },
        .makeThumbnailsAnew = [this] { makeThumbnailsAnew(); },
    };
    ProgramSettingsDialog(this, views).ShowModal();
}

void Frame::OnAbout(wxCommandEvent&) {
    AboutBox(this).ShowModal();
}

}  // namespace Ov
