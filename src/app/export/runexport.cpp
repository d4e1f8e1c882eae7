#include "app/export/runexport.h"

#include <wx/msgdlg.h>

#include "app/export/exportprogressdialog.h"
#include "app/export/exportsuccessdialog.h"
#include "app/library/library.h"
#include "app/widgets/mainwindow.h"
#include "engine/core/messagetext.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/media/picframe.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/batchexportlog.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov::Export {

namespace {

void tellFailure(wxWindow* parent, const wxString& errorText) {
    const wxString caption = PartnerTextVariables::translate("Export error");
    if (MainWindow::get()->isBatchExporting()) {
        BatchExportLog::instance().writeLine("Export error : " + errorText);
    } else {
        wxMessageBox(wrapMessageText(errorText, 264), caption, wxOK | wxICON_ERROR, parent);
    }
    const wxString advice = PartnerTextVariables::translate(
        "A problem occurred while exporting your Master File.\nClose any PDFs that are open for viewing, "
        "then try again.");
    wxMessageBox(wrapMessageText(advice, 350), caption, wxOK | wxICON_WARNING, parent);
}

}  // namespace

bool runExport(wxWindow* parent, bool quick, const UserInfo* customerDetails) {
    // Pages for print need the memory and the processors.
    CanvasImageCache::instance().clearMemory();
    PictureCache::instance().clear();
    Library& library = *MainWindow::get()->getLibrary();
    library.clearThumbs();

    const auto document = windowDocument();
    Exporter exporter(*document, quick, customerDetails);
    const ExportResult result = ExportProgressDialog(parent, exporter).runExport();
    PicFrame::clearCache();
    library.reload();

    if (result.outcome == ExportResult::failed) tellFailure(parent, result.errorText);
    if (result.outcome != ExportResult::done || MainWindow::get()->isBatchExporting()) return false;
    return ExportSuccessDialog(parent, document->getFilePath(), quick).ShowModal() ==
           ExportSuccessDialog::upload;
}

}  // namespace Ov::Export
