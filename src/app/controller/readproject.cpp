/*
 * Loads a project into a new document and settles whether its file or the auto-saved copy is
 * opened. readProject compares the two, asks where they differ, loads the chosen one and turns to
 * the other if that can't be read. A failed load comes back as a text for the user, and an empty
 * text means success. In a batch export readProject asks nothing, and notices go to the log.
 * Beside the document the result carries a fingerprint, which a later save compares with the file
 * to notice changes by others.
 */
#include "app/controller/readproject.h"

#include <wx/filename.h>
#include <wx/log.h>

#include "app/controller/autosavefiles.h"
#include "app/controller/loaderror.h"
#include "app/controller/projectversions.h"
#include "app/dialogs/messageboxes.h"
#include "app/layout/pagecounttext.h"
#include "app/widgets/mainwindow.h"
#include "engine/core/exceptiontext.h"
#include "engine/core/keyvaluefile.h"
#include "engine/core/messagetext.h"
#include "engine/core/texts.h"
#include "engine/model/doctypes/photobook.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/progress.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/batchexportlog.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

// This version is included: a project of version 20 gets the notice, one of version 21 doesn't.
constexpr uint32_t lastVersionWithOldText = 20;

/// Nobody sits before the screen then.
bool isUnattended() {
    return MainWindow::get()->isBatchExporting();
}

void showLayoutNotice(const wxString& text) {
    if (isUnattended()) return BatchExportLog::instance().writeLine(text);
    tell(wrapMessageText(text, 480), "Check Layouts");
}

/// Answers what to tell the user; empty when the document holds the project.
wxString loadProjectFile(const wxString& path, OvDoc& document) {
    try {
        runWithProgress(translate("Opening"), [&](Progress&) { document.load(path); });
    } catch (const std::exception&) {
        // Whoever looks for the cause of an error can have it fall through.
        if (!AppSettings::getInstance().getCatchDocLoadErrors()) throw;
        return describeLoadError(path);
    }
    // The notices come only after a load that succeeded. Both can appear for one project, and
    // neither makes the load count as failed.
    if (document.platformChanged) {
        showLayoutNotice(translate(
            "This project was last saved on %s.\n\nPlease check all pages as layouts may vary slightly.",
            translate("Mac")));
    }
    if (document.fileVersion <= lastVersionWithOldText) {
        showLayoutNotice(
            translate("This project was started in an earlier version.\n\nPlease check all layouts "
                      "as the text rendering has been updated."));
    }
    return {};
}

std::unique_ptr<OvDoc> makeEmptyDocument() {
    return DocType::Photobook().createDocument();
}

/// Without a word to the user.
bool isReadable(const wxString& path) {
    // Reads the whole project into a document that is thrown away, so it costs as much as opening
    // it. loadProjectFile won't do here, since it shows notices and may let the exception through.
    const auto document = makeEmptyDocument();
    try {
        runWithProgress(translate("Opening"), [&](Progress&) { document->load(path); });
        return true;
    } catch (const std::exception& error) {
        wxLogMessage("%s: %s", path, textOf(error));
        return false;
    }
}

wxString describeTime(const wxString& file) {
    return wxFileName(file).GetModificationTime().Format("%A, %d %B %Y, %H:%M");
}

/// wxYES, wxNO or wxCANCEL
int askForCopy(const wxString& project, const wxString& copy) {
    const wxString question =
        translate("An auto-saved file can be recovered: %s.\n\nWould you like to open it?", project);
    const wxString explanation = translate(
        "It was saved automatically on %s, and the project itself on %s.\n\nWith \"No\" the project opens as "
        "it was last saved, and your next changes replace the auto-saved file.",
        describeTime(copy), describeTime(project));
    return showMessage(question + "\n\n" + explanation, translate("Open"),
                       wxYES_NO | wxCANCEL | wxICON_QUESTION);
}

/// What the user may know a project by that never had a name; empty when it can't be read.
wxString describeUntitled(const wxString& copy) {
    const auto document = makeEmptyDocument();
    try {
        document->load(copy);
    } catch (const std::exception& error) {
        wxLogError("%s: %s", copy, textOf(error));
        return {};
    }
    KeyValueFile names;
    // Asked of the loaded document, so that the product is called by the word for its own type.
    document->getDocType().registerProductVariables(names);
    const wxString product = capitaliseFirstLetter(translate(names["$productProperSingular"]));
    // A title of nothing but blanks becomes empty here and is then left out together with its
    // quotation marks.
    const wxString title = document->bookTitle.Strip(wxString::both);
    return product + (title.empty() ? "" : " \"" + title + "\"") + "," + pageCountText(*document);
}

}  // namespace

void warnOfProject(const wxString& text) {
    if (isUnattended()) return BatchExportLog::instance().writeLine(text);
    tell(text, "Open", wxICON_WARNING);
}

std::optional<ReadProject> readProject(const wxString& path, const wxString& copy, bool offersCopy) {
    ReadProject read{makeEmptyDocument(), false, false, {}};
    // A copy is compared only if the caller offers it. Even when it isn't offered, it can still
    // come to the rescue below if the file turns out to be unreadable.
    const bool hasCopy = !copy.empty() && wxFileExists(copy);
    bool isCopyOther = false;
    runWithProgress(translate("Opening"), [&](Progress&) {
        // Taken before the file is loaded, so that what others write from now on shows as a
        // difference at the next save.
        read.fileAsKnown = fingerprintOf(path);
        // Not by their times: clocks differ, and folders that are kept in step set times of their own.
        isCopyOther = hasCopy && offersCopy && !holdSameProject(copy, path);
    });
    // holdSameProject is false for an unreadable file as well, so the question also comes where
    // one of the two is damaged.
    if (isCopyOther) {
        // The times don't decide whether the two differ. They only stop a batch export and help to
        // choose the fingerprint below.
        const bool isNewer = wxFileModificationTime(copy) > wxFileModificationTime(path);
        if (isUnattended() && isNewer) {  // only its owner can say which of the two counts
            warnOfProject(translate("There is a newer auto-saved file."));
            return {};
        }
        // A batch export gets here only with a copy that isn't newer, and then takes the project
        // itself.
        const int answer = isUnattended() ? wxNO : askForCopy(path, copy);
        // Cancelling gives up the whole opening, not just the copy.
        if (answer != wxYES && answer != wxNO) return {};
        if (answer == wxYES) {
            if (loadProjectFile(copy, *read.document).empty()) {
                read.isFromCopy = true;
                // The file is tried only after the copy has loaded, and without notices about a
                // project that isn't being opened.
                read.isOnlyCopyReadable = !isReadable(path);
                // What the file holds may be others' work of meanwhile, and a save has to keep it.
                if (const auto known = readFileAsKnown(copy)) {
                    // What was noted along with the copy comes first. Without such a note, a newer
                    // copy keeps the file's fingerprint from above.
                    read.fileAsKnown = known;
                } else if (!isNewer) {
                    // The copy's own fingerprint doesn't match the file, so the next save under
                    // this path puts the file's version aside before writing.
                    read.fileAsKnown = fingerprintOf(copy);
                }
                return read;
            }
            warnOfProject(
                translate("The auto-saved file is damaged. The project opens as it was last saved."));
            // The failed load may have left parts of the copy in the document, so the project is
            // read into a new one.
            read.document = makeEmptyDocument();
        }
    }

    // Reached when there is no differing copy, when the user prefers the project, and when the
    // chosen copy was damaged.
    wxString failure = loadProjectFile(path, *read.document);
    if (!failure.empty() && hasCopy && !isUnattended()) {
        const int answer = showMessage(translate("The selected file is unreadable. An auto-saved file can be "
                                                 "recovered: %s.\n\nWould you like to open it?",
                                                 path),
                                       translate("Open"), wxYES_NO | wxICON_QUESTION);
        if (answer != wxYES) return {};
        read.isFromCopy = read.isOnlyCopyReadable = true;
        read.fileAsKnown = fingerprintOf(copy);  // a save keeps the file, which may be a newer program's
        read.document = makeEmptyDocument();
        // Replaces the failure of the project's file, so the lines below judge the copy alone.
        failure = loadProjectFile(copy, *read.document);
    }
    if (failure.empty()) return read;
    warnOfProject(failure);
    return {};
}

int askForUntitledCopy(const wxString& copy) {
    wxString question = translate("An auto-saved file can be recovered.\n\nWould you like to open it?\n\n");
    // A copy that can't be read gives an empty description. The question is still put then, only
    // without that line.
    if (const wxString project = describeUntitled(copy); !project.empty()) question += project + "\n";
    question += translate("It was saved automatically on %s.\n\nWith \"No\" it is deleted for good.",
                          describeTime(copy));
    return showMessage(question, translate("Open"), wxYES_NO | wxICON_QUESTION);
}

}  // namespace Ov
