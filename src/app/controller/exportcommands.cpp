// The File menu's ways to an export: the warnings, a quick proof, and a whole folder of projects.
#include <wx/dir.h>
#include <wx/dirdlg.h>
#include <wx/scopeguard.h>

#include "app/controller/frame.h"
#include "app/export/docwarningdialog.h"
#include "app/export/finishpanel.h"
#include "app/export/runexport.h"
#include "app/layout/canvaspanel.h"
#include "app/layout/changedphotos.h"
#include "app/library/library.h"
#include "engine/export/docwarninglist.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/batchexportlog.h"
#include "engine/settings/translate.h"
#include "engine/settings/userinfo.h"

namespace Ov {

// ---- Warnings

void Frame::OnCheckForWarnings(wxCommandEvent&) {
    // A dialog of its own that lives for this call only, apart from m_warningDialog, which stays
    // beside the window and is filled again by checkWarnings.
    DocWarningDialog dialog(this);
    dialog.checkDocument(DocWarningCategory::All);
    dialog.ShowModal();
}

bool Frame::checkWarnings(int categoryMask) {
    if (!m_warningDialog) m_warningDialog = new DocWarningDialog(this);
    return m_warningDialog->checkDocument(categoryMask);
}

void Frame::showWarnings() {
    // checkWarnings must have been called before, as it makes the dialog. hideWarnings can be
    // called at any time.
    m_warningDialog->CentreOnParent();
    m_warningDialog->Show();
}

void Frame::hideWarnings() {
    if (m_warningDialog) m_warningDialog->Hide();
}

void Frame::showWarning(int page, int object) {
    const auto document = windowDocument();
    // Pages count from the cover at 0, so in a book of 20 pages, page 20 is still valid and 21 is
    // not.
    if (page > document->getNrPages()) return;  // the list is older than the book
    goToPage(page, true, true, true, false);
    if (!isLayoutShown()) return;  // the tab before has kept the user
    // An object that is no index on this page selects nothing. The selection is set after
    // goToPage, which clears the one before.
    if (object >= 0 && object < document->getPage(page).getObjectCount()) {
        PageSelection selection;
        selection.add(page, object);
        getSpread().setSelection(selection);
        m_canvasPanel->refreshCanvases();
    }
    if (object == DocWarning::coverColour) chooseCoverBackgroundColour();
    // Looks the spine text up anew instead of relying on an index from the list; a negative one
    // means that there is none.
    if (const int spine = document->findSpineTextIndex(); object == DocWarning::spineText && spine >= 0)
        m_canvasPanel->editText(0, spine);
}

// ---- Exports

void Frame::OnExportQuickProofPdf(wxCommandEvent&) {
    if (!prepareExport()) return;
    // A project without a path has never been saved under a name, and has to get one before the
    // proof is made.
    if (windowDocument()->getFilePath().empty() && !confirmSave("")) return;
    Export::runExport(this, true, nullptr);
}

bool Frame::prepareExport() {
    // The sort list isn't a book yet: another one would be printed than was checked and saved.
    if (m_activeTab == MainTab::sort) setActiveTab(MainTab::layout);
    // The tab is tested again because the switch can be refused, when the user has to stay with
    // the sort list.
    if (m_activeTab == MainTab::sort || !windowDocument()->checkPageCountMultiple()) return false;
    // Changed photos are taken over on whichever tab is shown, as the call stands first in the
    // condition. This comes before saving, so that the file holds the result.
    if (takeOverAllChangedPhotos() && m_activeTab == MainTab::exporting) m_finishPanel->updateWarnings();
    return saveBeforeExport();
}

void Frame::OnBatchExports(wxCommandEvent&) {
    // Yes and No both go on; only Cancel keeps the open project.
    if (askSaveChanges(false) == wxCANCEL) return;  // the first project of the folder replaces the open one
    wxDirDialog dialog(this, translate("Locate the folder containing the QBks."), getLibrary()->getCwd(), 0);
    if (dialog.ShowModal() == wxID_OK) batchExportFolder(dialog.GetPath());
}

void Frame::batchExportFolder(const wxString& folder) {
    BatchExportLog& log = BatchExportLog::instance();
    log.writeLine("Starting Batch Export");
    // Keeps the photo check of keepCheckingPhotos, and so its questions, from coming up between
    // the projects. The guard below resets it on every way out, exceptions included.
    m_batchExporting = true;
    wxON_BLOCK_EXIT_SET(m_batchExporting, false);

    const wxBusyCursor busy;
    wxArrayString paths;
    // Takes the files of this folder alone, not of those inside it. A folder that doesn't exist
    // leaves the list empty, and nothing is exported.
    if (wxDir::Exists(folder)) wxDir::GetAllFiles(folder, &paths, "", wxDIR_FILES);
    paths.Sort();
    const UserInfo nobody{"abcd", "xyz", "batch@orvela.example", "12345678"};
    for (const wxString& path : paths) {
        // Compared in lower case, so that Album.QBK is found, too.
        if (!path.Lower().EndsWith(".qbk")) continue;
        log.writeLine("Exporting file " + path);
        // A project that can't be opened is logged and passed over; the rest of the folder still
        // gets its turn.
        if (openBook(path, true, false)) {
            Export::runExport(this, false, &nobody);
        } else {
            log.writeLine("Unable to open this QBK");
        }
    }
}

}  // namespace Ov
