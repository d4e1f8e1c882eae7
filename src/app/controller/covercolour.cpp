// The colour of the cover, which is chosen while the window shows it.
#include "app/controller/frame.h"
#include "app/dialogs/colour/coverbkgcolourdialog.h"
#include "app/layout/canvaspanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"
#include "engine/templates/pageink.h"

namespace Ov {

void Frame::OnSetCoverBackgroundColour(wxCommandEvent&) {
    chooseCoverBackgroundColour();
}

void Frame::OnUpdateSetCoverBackgroundColour(wxUpdateUIEvent& event) {
    event.Enable(!windowDocument()->lockCoverBkColour);
}

void Frame::chooseCoverBackgroundColour() {
    // The dialog isn't modal, so the command can come again while it is open, and is then ignored.
    // The lock is tested here as well as in the update rule because showWarning calls this
    // directly.
    if (m_colourDialog || windowDocument()->lockCoverBkColour) return;
    // The document's colour can change while the dialog is open. This copy tells OK whether it
    // has, and gives Cancel the colour to go back to.
    m_coverColourBefore = windowDocument()->coverColour;
    m_colourDialog = new CoverBkgColourDialog(
        this, translate("Cover Background Colour"),
        translate("Select the background colour for your printed cover or dust-jacket"), m_coverColourBefore,
        this);
    m_colourDialog->Show();
}

void Frame::OnColourChosen(ColourChoiceEvent&) {
    const auto document = windowDocument();
    if (document->coverColour != m_coverColourBefore) {
        // Page 0 is the cover. An unchanged colour skips all this, so the project isn't marked as
        // modified for nothing.
        inkWords(document->getPage(0), *document, 0);
        document->setModified(true);
        refreshAfterCommand();
    }
    closeColourDialog();
}

void Frame::OnColourChoiceCancelled(ColourChoiceEvent&) {
    const auto document = windowDocument();
    if (document->coverColour != m_coverColourBefore) {
        // Puts back the old colour without setModified, as nothing is different in the end.
        document->coverColour = m_coverColourBefore;
        refreshAfterCommand();
    }
    closeColourDialog();
}

void Frame::closeColourDialog() {
    // Needs an open dialog. The member is emptied at once, so that chooseCoverBackgroundColour can
    // open another.
    std::exchange(m_colourDialog, nullptr)->Destroy();
    Raise();
}

void Frame::refreshAfterCommand() {
    m_canvasPanel->getPageThumbs()->refreshPage(0);
    m_canvasPanel->refreshCanvases();
}

void Frame::refreshAllPages() {
    m_canvasPanel->getPageThumbs()->rebuildThumbnails();
    m_canvasPanel->refreshCanvases();
}

wxColour Frame::getShownColourAt(const wxPoint& screen) const {
    return m_canvasPanel->getColourAt(screen).value_or(OvColour(0, 0, 0));
}

}  // namespace Ov
