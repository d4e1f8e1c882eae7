/*
 * Runs one export from start to finish and turns its result into messages. A running upload is
 * dealt with first, then memory is freed, the exporter runs behind a progress dialog, and the
 * library is loaded again whatever the outcome. Only after that is the outcome looked at, and only
 * a completed export outside a batch reaches the success dialog, whose answer becomes the return
 * value.
 */
#include "app/export/runexport.h"

#include "app/dialogs/messageboxes.h"
#include "app/export/exportprogressdialog.h"
#include "app/export/exportsuccessdialog.h"
#include "app/library/library.h"
#include "app/widgets/mainwindow.h"
#include "engine/core/messagetext.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/export/exportpaths.h"
#include "engine/media/picframe.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/batchexportlog.h"
#include "engine/settings/translate.h"

namespace Ov::Export {

namespace {

void tellFailure(wxWindow* parent, const ExportResult& result) {
    const wxString caption = translate("Export error");
    if (MainWindow::get()->isBatchExporting()) {
        BatchExportLog::instance().writeLine("Export error : " + result.errorText);
    } else {
        // Missing photos are reported with their paths, which would break into many short lines at
        // the narrower width.
        const int width = result.lacksPhotos ? 500 : 264;  // paths are long
        showMessage(wrapMessageText(result.errorText, width), caption, wxOK | wxICON_ERROR, parent);
    }
    if (result.lacksPhotos) return;  // no PDF is to blame
    const wxString advice = translate(
        "A problem occurred while exporting your Master File.\nClose any PDFs that are open for viewing, "
        "then try again.");
    showMessage(wrapMessageText(advice, 350), caption, wxOK | wxICON_WARNING, parent);
}

}  // namespace

bool runExport(wxWindow* parent, bool quick, const UserInfo* customerDetails) {
    const auto document = windowDocument();
    const wxString masterFile = getMasterFilePath(document->getFilePath());
    // Asked before anything is cleared, so a refusal leaves caches and thumbnails as they were.
    if (!MainWindow::get()->stopUploadForExport(masterFile)) return false;
    // Pages for print need the memory and the processors.
    CanvasImageCache::instance().clearMemory();
    PictureCache::instance().clear();
    Library& library = *MainWindow::get()->getLibrary();
    library.clearThumbs();

    Exporter exporter(*document, quick, customerDetails);
    ExportProgressDialog progress(parent, exporter);
    const ExportResult result = progress.runExport();
    // From here to onExportEnded() the steps also run after a failure or a cancellation, because
    // the thumbnails were cleared in each case.
    PicFrame::clearCache();
    library.reload();
    MainWindow::get()->onExportEnded(masterFile);

    // Both conditions are needed: an export that stopped without the user's cancelling isn't
    // announced as cancelled.
    if (result.outcome == ExportResult::stopped && progress.wasCancelled()) {
        tell(translate(
                 "The export was cancelled. There is no new Master File, and an older one stays as it was."),
             "Export Master File", wxICON_INFORMATION, parent);
    }
    if (result.outcome == ExportResult::failed) tellFailure(parent, result);
    // A batch never gets as far as the modal dialog, which would hold it up until somebody
    // answered.
    if (result.outcome != ExportResult::done || MainWindow::get()->isBatchExporting()) return false;
    // At once, or the Uploader would go on offering the product before.
    if (!quick) MainWindow::get()->offerMasterFile(masterFile);
    return ExportSuccessDialog(parent, document->getFilePath(), quick).ShowModal() ==
           ExportSuccessDialog::upload;
}

}  // namespace Ov::Export
