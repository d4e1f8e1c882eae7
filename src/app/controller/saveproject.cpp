// Saving a project: when the user asks, and before it is replaced.
#include <wx/cmdproc.h>
#include <wx/filedlg.h>
#include <wx/filename.h>
#include <wx/utils.h>

#include "app/controller/frame.h"
#include "app/controller/projectversions.h"
#include "app/dialogs/colour/colourchoicedialog.h"
#include "app/dialogs/messageboxes.h"
#include "app/layout/canvaspanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/sort/sortpanel.h"
#include "app/widgets/savebutton.h"
#include "engine/core/files.h"
#include "engine/core/messagetext.h"
#include "engine/media/patientdisk.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/docsaveexception.h"
#include "engine/model/document/lostobjects.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/progress.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

const char* const projectFiles = "$partnerCompanyShort project files (*.qbk)|*.qbk";

/// The Save buttons show that a save is running.
class SaveButtonsHighlighted {
public:
    // The highlight lasts as long as this object. The destructor also runs when a save throws, so
    // a failed save doesn't leave the buttons lit.
    explicit SaveButtonsHighlighted(Frame& frame) : m_frame(frame) {
        m_frame.setSaveButtonsHighlighted(true);
        m_frame.Update();  // until the save has ended nothing else is painted
    }
    ~SaveButtonsHighlighted() { m_frame.setSaveButtonsHighlighted(false); }
    // A copy would switch the highlight off when it ended, while the save was still running.
    SaveButtonsHighlighted(const SaveButtonsHighlighted&) = delete;

private:
    Frame& m_frame;
};

/// What the place looks like after a save has failed there; empty where nothing is wrong with it.
wxString explainFailedSave(const wxString& path) {
    // 32 << 20 is 33,554,432 bytes, or 32 MB. With less than that free, the disk counts as full.
    constexpr int roomForProject = 32 << 20;
    const wxString folder = wxPathOnly(path);
    // The folder is tested first, since the questions after it make sense only for a folder that
    // exists. The first cause that applies is the only one named.
    if (!wxDirExists(folder)) return translate("The folder \"%s\" is gone.", folder);
    if (!wxFileName::IsDirWritable(folder))
        return translate("You are not allowed to write to the folder \"%s\".", folder);
    if (wxDirExists(path)) return translate("\"%s\" is a folder.", path);
    if (isNameTooLong(path)) return translate("The file's name is too long.");
    // Filled only if wxGetDiskSpace succeeds, which is why that call stands before the comparison.
    wxDiskspaceSize_t room;
    if (wxGetDiskSpace(folder, nullptr, &room) && room < roomForProject)
        return translate("The disk is full.");
    return {};
}

void showSaveError(const DocSaveException& error, const wxString& path) {
    // The place is examined after the save has failed, so a trouble that has passed by then isn't
    // named. The exception's own message is shown in either case.
    wxString cause = explainFailedSave(path);
    if (!cause.empty()) cause += "\n\n";
    cause += translate(
        "Your changes are still here. Keep them in another place with \"Save as\" in the File menu.");
    tell(translate("There was an error trying to save your file.\n\n%s", cause + "\n\n" + error.message()),
         "Save file", wxICON_WARNING);
}

/// True: the file can be written, or the user wants another name.
bool offerOtherName() {
    return confirm(
        wrapMessageText(translate("The file you're trying to save is marked 'read only'. This usually "
                                  "happens if you've copied the file from CD-ROM to your hard drive. "
                                  "Press 'OK' to save the file with a different name or 'Cancel' to stop "
                                  "saving."),
                        340),
        "Save file");
}

/// Where somebody else has written to the project, answers the name under which that version stands now.
wxString keepChangesOfOthers(const wxString& path, const std::optional<size_t>& known) {
    const std::optional<size_t> present = fingerprintOf(path);
    // Without a file there is nothing to keep, and without a known fingerprint nothing to compare.
    // If 5 is known and 9 is found, the file is copied aside; if both are 5, nobody has touched
    // it.
    if (!present || !known || present == known) return {};
    const wxString kept = keepVersion(path);
    // Thrown before the project is written, so the save ends here rather than replacing a version
    // that couldn't be kept.
    if (kept.empty()) throw DocSaveException(1, 1);
    return kept;
}

bool isReadOnly(const wxString& path) {
    // A path where no file stands yet isn't read-only, so a new name passes.
    return wxFileExists(path) && !wxFileName::IsFileWritable(path);
}

}  // namespace

// ---- The commands

void Frame::OnSave(wxCommandEvent&) {
    saveProject();
}

void Frame::OnSaveAs(wxCommandEvent&) {
    const wxString path = askForPath("Save As", projectFiles);
    if (!path.empty()) writeProject(path);
}

void Frame::OnSaveInAllShapes(wxCommandEvent&) {
    // A save that is cancelled or fails ends the command here, before any of the copies is
    // written.
    if (!saveProject()) return;
    try {
        // The work runs on a copy of the window's document, so the document itself isn't used
        // behind the progress display.
        const OvDoc project(*windowDocument());
        runWithProgress(translate("Saving"), [&project](Progress&) { project.saveCopyPerFormat(); });
    } catch (const DocSaveException& error) {
        showSaveError(error, windowDocument()->getFilePath());
    }
}

bool Frame::saveProject() {
    const auto document = windowDocument();
    wxString path = document->getFilePath();
    if (path.empty()) {
        path = askForPath("Save", projectFiles);
    } else if (document->isReadOnly()) {
        // Refusing another name and cancelling the file dialog both leave the path empty, and then
        // nothing is written and the answer is false.
        path = offerOtherName() ? askForPath("Save As", projectFiles) : wxString();
    }
    return !path.empty() && writeProject(path);
}

/// The desktop would begin anywhere.
wxString Frame::getProjectFolder() const {
    const AppSettings& settings = AppSettings::getInstance();
    const wxString last = settings.getProjectFolder();
    return Media::mayFolderBeThere(last) ? last : settings.getUserDocumentsDir();
}

wxString Frame::askForPath(const wxString& title, const wxString& fileTypes) {
    wxString folder = getProjectFolder();
    wxString name = wxFileName(windowDocument()->getFilePath()).GetFullName();
    if (name.empty()) name = translate("Untitled.qbk");
    // Each round opens a new dialog. Folder and name are carried over, so it comes back where the
    // user last was. A path that leaves the loop ends in qbk and isn't read-only; an empty one
    // means that the user gave up.
    while (true) {
        wxFileDialog dialog(this, translate(title), folder, name, translate(fileTypes),
                            wxFD_SAVE | wxFD_OVERWRITE_PROMPT);
        dialog.Centre();
        if (dialog.ShowModal() != wxID_OK) return {};
        wxString path = dialog.GetPath();
        if (path.empty()) return {};  // no place in the file system
        folder = wxPathOnly(path);
        // The extension is added, never exchanged: "trip.v2" becomes "trip.v2.qbk". That may be
        // the name of another file, so the question about replacing is put again for it.
        if (wxFileName(path).GetExt() != "qbk") {
            // The dialog has asked about the name as it was typed.
            path += ".qbk";
            const wxString question =
                translate("A file named \"%s\" already exists. Do you want to replace it?",
                          wxFileName(path).GetFullName());
            if (wxFileExists(path) &&
                showMessage(question, dialog.GetTitle(), wxYES_NO | wxICON_QUESTION) != wxYES) {
                name = wxFileName(path).GetFullName();
                continue;
            }
        }
        if (!isReadOnly(path)) return path;
        if (!offerOtherName()) return {};
        name = wxFileName(path).GetFullName();
    }
}

// Writes a copy of the document and changes the path and flags of the window's own only after that
// has succeeded. If the save fails, the project therefore stays modified and keeps its old path.
bool Frame::writeProject(const wxString& path) {
    // Too much in the sort view stops the save before anything is touched.
    if (getSortView() && !m_sortPanel->isWithinLimits()) return false;
    if (m_colourDialog) m_colourDialog->confirm();  // the cover is saved as it is seen, and then stays so
    const auto document = windowDocument();
    const wxString oldPath = document->getFilePath();
    // Fetched before setFilePath below, since the automatic copy that belongs to the old path has
    // to go as well.
    const wxString oldPathForAutoSave = getPathForAutoSave();
    wxString otherVersion;
    std::optional<size_t> fileAsSaved;
    std::vector<wxString> lost;
    try {
        const SaveButtonsHighlighted highlighted(*this);
        // Has to come before the copy is made, or the order in the sort view wouldn't reach the
        // file.
        if (getSortView()) m_sortPanel->storeInDocument();
        OvDoc copy(*document);
        runWithProgress(translate("Saving"), [&](Progress&) {
            // Has to come before saveAs, which overwrites the file. Under another path the known
            // fingerprint says nothing about the file there, and the user has already been asked
            // about replacing it.
            if (path == oldPath) otherVersion = keepChangesOfOthers(path, m_fileAsKnown);
            copy.saveAs(path);
            // Read back after writing, so that the next save compares with what this one has left.
            fileAsSaved = fingerprintOf(path);
        });
        m_fileAsKnown = fileAsSaved;  // not on the worker: an automatic save may ask for it meanwhile
        m_isOnlyCopyReadable = false;
        if (path != oldPath) document->setFilePath(path);
        // Gathered before repairAndFlag changes the document, and reported only when the save is
        // complete.
        lost = findLostObjects(*document);
        document->repairAndFlag();  // as the copy has been
        document->setModified(false);
        // The commands recorded so far date from before the repair. From here on undo doesn't
        // reach back behind the save.
        document->getCommandProcessor().ClearCommands();
    } catch (const DocSaveException& error) {
        removeFileIfThere(otherVersion);  // it still stands under its own name
        showSaveError(error, path);
        // The auto-saved copies are left in place on this way out, as they still hold what the
        // project's file doesn't.
        return false;
    }
    // The copies protected what now lies safely in the project.
    removeAutoSave(oldPathForAutoSave);
    // After "Save as" there may be an automatic copy for the old path and one for the new, hence
    // the two calls.
    removeAutoSave(path);
    AppSettings::getInstance().setProjectFolder(wxPathOnly(path));
    m_canvasPanel->getPageThumbs()->saveCache();
    updateTitle();
    reportLostObjects(lost);
    if (!otherVersion.empty()) {
        tell(translate("\"%s\" was changed elsewhere while you had it open.\n\nThat version has been kept as "
                       "\"%s\".",
                       wxFileName(path).GetFullName(), wxFileName(otherVersion).GetFullName()),
             "Save");
    }
    return true;
}

// ---- Questions before the project is replaced or exported

bool Frame::confirmSave(const wxString& message) {
    const auto document = windowDocument();
    // The message appears only for a project that has no file yet; callers pass an empty one to go
    // without it.
    if (document->getFilePath().empty() && !message.empty() &&
        showMessage(message, translate("Save"), wxOK | wxCANCEL | wxICON_INFORMATION) != wxOK)
        return false;
    // The flag is asked for after the save, so true means that no change is left open.
    return saveProject() && !document->isModified();
}

int Frame::askSaveChanges(bool discardOnNo) {
    ColourChoiceDialog::cancelAll();  // the project is about to go
    const auto document = windowDocument();
    // With nothing to save the answer is wxYES as well, so callers can take it as leave to go on.
    if (!document->isModified()) {
        removeStaleAutoSave();
        return wxYES;
    }
    const int answer =
        showMessage(translate("The current file has changed.\n\nDo you want to save the changes?"),
                    translate("Save"), wxYES_NO | wxCANCEL | wxICON_QUESTION);
    // A save that fails or is given up turns into wxCANCEL, which keeps the project from being
    // replaced with its changes unsaved.
    if (answer == wxYES) return confirmSave("") ? wxYES : wxCANCEL;
    if (answer != wxNO) return wxCANCEL;
    // Without discardOnNo the modified flag and the automatic copy both stay, although the answer
    // is wxNO.
    if (discardOnNo) {
        document->setModified(false);
        removeAutoSave(getPathForAutoSave());
    }
    return wxNO;
}

bool Frame::saveBeforeExport() {
    // Comes before the question about changes, because confirming the colours may itself modify
    // the document.
    if (m_colourDialog) m_colourDialog->confirm();
    if (!windowDocument()->isModified()) return true;
    return showMessage(
               translate("You need to save the $productProperSingular first.\n\nDo you want to save the "
                         "changes?"),
               translate("Save"), wxOK | wxCANCEL | wxICON_INFORMATION) == wxOK &&
           confirmSave("");
}

void Frame::setSaveButtonsHighlighted(bool on) {
    // The sort panel may not exist yet, and the canvas panel may have no Save button. The canvas
    // panel itself has to be there.
    if (m_sortPanel) m_sortPanel->getSaveButton()->setHighlighted(on);
    if (SaveButton* button = m_canvasPanel->getSaveButton()) button->setHighlighted(on);
}

}  // namespace Ov
