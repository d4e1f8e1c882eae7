/*
 * Carries one export from a copied document to finished files. run() makes the context, lets a
 * Pipeline work through the chain from buildProcessors, and then puts the results in place. Until
 * that last step the Master File is written under a draft path. Trouble anywhere travels as an
 * exception, which run() turns into an ExportResult, so callers have a single value to look at.
 */
#include "engine/export/exporter.h"

#include "engine/core/exceptiontext.h"
#include "engine/core/experr.h"
#include "engine/core/files.h"
#include "engine/core/textexception.h"
#include "engine/export/colourprofiledeterminer.h"
#include "engine/export/diskspacecheck.h"
#include "engine/export/exportpaths.h"
#include "engine/export/finalcoverdocument.h"
#include "engine/export/finalpagesdocument.h"
#include "engine/export/metadataprocessor.h"
#include "engine/export/photocheck.h"
#include "engine/export/pipeline.h"
#include "engine/export/previewdocument.h"
#include "engine/export/programmablecoverexporter.h"
#include "engine/export/projectcheck.h"
#include "engine/export/quickexport.h"
#include "engine/export/renderfailure.h"
#include "engine/export/thumbnailprocessor.h"
#include "engine/export/useditemsprocessor.h"
#include "engine/export/zipupqbk.h"
#include "engine/media/picframe.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/product/record.h"
#include "engine/settings/translate.h"

namespace Ov::Export {
namespace {

/// Libraries end the process when they run out of memory, and nobody can catch that: the log at least tells
/// it.
class RunningExport {
public:
    RunningExport() {
        // The static is initialised once in the life of the process, so the handler is registered
        // at the first export and not again. The flag tells it whether an export is running.
        [[maybe_unused]] static const int registered = std::atexit(exportOutOfMemoryAtExit);
        s_isRunning = true;
    }
    ~RunningExport() { s_isRunning = false; }

private:
    static void exportOutOfMemoryAtExit() {
        // A normal exit finds the flag down and logs nothing. An exit while it is up is taken for
        // lack of memory, and the exchange keeps the message from being logged twice.
        if (!s_isRunning.exchange(false)) return;
        // Straight to the log: a worker's messages would wait for a main loop that turns no more.
        if (wxLog* log = wxLog::GetActiveTarget()) log->LogText("Export failure: out of memory (code 2)");
    }

    static inline std::atomic<bool> s_isRunning = false;
};

Processors buildProcessors(ExportContext& context, const UserInfo* customerDetails) {
    Processors chain;
    chain.push_back(std::make_unique<ProjectCheck>(context));
    chain.push_back(std::make_unique<PhotoCheck>(context));
    chain.push_back(std::make_unique<DiskSpaceCheck>(context));
    chain.push_back(std::make_unique<ColourProfileDeterminer>(context));
    // A quick export has the same four steps at its start, but makes no final pages, cover or
    // metadata and no Master File.
    if (context.quick) {
        chain.push_back(std::make_unique<QuickExport>(context));
        chain.push_back(std::make_unique<PreviewDocument>(context));
        chain.push_back(std::make_unique<ThumbnailProcessor>(context));
        return chain;
    }

    const DocType::Base& product = context.product;
    // A card has one step for everything that is printed. Other products get pages if they have
    // any, and one of the two kinds of cover: without inner pages, the cover alone.
    if (product.isCard()) {
        chain.push_back(std::make_unique<FinalGiftCardDocument>(context));
    } else {
        if (product.hasInnerPages()) chain.push_back(std::make_unique<FinalBookDocument>(context));
        if (product.getProductRecord()->exportData.exporterType == CoverExporterType::programmableCover)
            chain.push_back(std::make_unique<ProgrammableCoverExporter>(context));
        else
            chain.push_back(std::make_unique<FinalCoverDocument>(context));
    }
    chain.push_back(std::make_unique<MetadataProcessor>(context, customerDetails));
    chain.push_back(std::make_unique<UsedItemsProcessor>(context));
    chain.push_back(std::make_unique<ThumbnailProcessor>(context));
    chain.push_back(std::make_unique<PreviewDocument>(context));
    chain.push_back(std::make_unique<ZipUpQBK>(context));
    return chain;
}

void closeAndCheckMasterFile(ExportContext& context) {
    // The zip's directory is written at closing, so the file can be read back only after it. What
    // is checked is the draft, before it can replace an earlier Master File.
    context.getArchive().close();
    const wxString missing =
        ExportArchive::findMissingPart(context.masterFile.getDraftPath(), context.document);
    if (!missing.empty()) throw ExpErr(131, 1, 0, missing + " not exported correctly");
}

void putFilesInPlace(ExportContext& context) {
    std::vector<const StagedFile*> files{&context.proofFile};
    if (!context.quick) {
        closeAndCheckMasterFile(context);
        files.push_back(&context.masterFile);
    }
    // The last chance to cancel: from here on files of an earlier export are replaced.
    context.checkCancel();
    StagedFile::putInPlace(files);
    const wxLogNull quiet;
    removeFileIfThere(getFormerProofPath(context.document.getFilePath()));
    const wxString& masterFile = context.masterFile.getPath();
    // The quick proof stands alone, so a Master File from an earlier export has to go, or it would
    // lie beside a proof that wasn't made with it.
    if (context.quick && !removeFileIfThere(masterFile)) throw FileFailure(masterFile, errno);
}

}  // namespace

Exporter::Exporter(const OvDoc& document, bool quick, const UserInfo* customerDetails)
    : m_document(std::make_shared<OvDoc>(document)), m_quick(quick) {
    if (customerDetails) m_customerDetails = *customerDetails;
}

Exporter::~Exporter() = default;

wxSize Exporter::getPreviewSize() const {
    const OvRect page = m_document->getDocType().getPageFormat().getPageSize();
    // Only the proportion of the page counts: 300 by 200 is passed on as 1.5.
    return ThumbnailProcessor::thumbnailSize(page.w / page.h);
}

ExportResult Exporter::run(ExportObserver& observer) {
    const RunningExport running;
    // The outcome is "done" from the start, and each catch below replaces it.
    ExportResult result;
    try {
        const WorkingDocument working(*m_document);
        if (!m_document->fileExists())
            throw TextException(translate("Please save your project before you export it."));
        // Being declared last, the context is destroyed first when the block is left, also by an
        // exception. Its temporary files are therefore gone before a catch below runs.
        ExportContext context(*m_document, observer, m_quick);
        // The Pipeline is a temporary and is destroyed at the end of this statement, before the
        // files are put in place. The pointer to the details leads into this object, which
        // outlives it.
        Pipeline(context, *m_document,
                 buildProcessors(context, m_customerDetails ? &*m_customerDetails : nullptr))
            .run();
        putFilesInPlace(context);
        context.progress.postGaugeStep();
    } catch (const Stopped&) {
        // Stopping isn't a failure: it carries no text and isn't logged.
        result = {ExportResult::stopped, {}};
    } catch (const FileFailure& failure) {
        // A bare file error is wrapped to get the same form of message as the archive's own write
        // failures.
        result = {ExportResult::failed, ExpErr(131, 2, 0, failure.text()).message()};
    } catch (const ExpErr& failure) {
        // The code for photos also sets lacksPhotos, so a caller can tell this case without
        // reading the text.
        result = {ExportResult::failed, failure.message(), failure.code == ExpErr::photo};
    } catch (const std::bad_alloc&) {
        result = {ExportResult::failed, describeLackOfMemory()};
    } catch (...) {
        // Must come last, as it takes whatever the others have left and keeps it from leaving the
        // worker's thread.
        result = {ExportResult::failed, describeCurrentException()};
    }
    if (result.outcome == ExportResult::failed) wxLogMessage("Export error : %s", result.errorText);
    // Stands after the try block, so the cache is emptied whether the export is done, stopped or
    // failed.
    PicFrame::clearCache();
    return result;
}

}  // namespace Ov::Export
