// Opening a project: reading it aside, checking it, and only then putting it in the open one's place.
#include <wx/cmdproc.h>
#include <wx/filedlg.h>
#include <wx/filename.h>
#include <wx/log.h>
#include <wx/menu.h>
#include <wx/regex.h>
#include <wx/utils.h>

#include "app/controller/autosavefiles.h"
#include "app/controller/damagedpackage.h"
#include "app/controller/frame.h"
#include "app/controller/loaderror.h"
#include "app/controller/menutables.h"
#include "app/controller/projectopenchecks.h"
#include "app/controller/readproject.h"
#include "app/export/finishpanel.h"
#include "app/layout/canvaspanel.h"
#include "app/library/librarypanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/panels/leftpanel.h"
#include "app/panels/rightpanel.h"
#include "app/sort/sortpanel.h"
#include "app/starttab/panel.h"
#include "app/widgets/switchobject.h"
#include "engine/core/exceptiontext.h"
#include "engine/core/files.h"
#include "engine/core/keyvaluefile.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/media/damagedpackage.h"
#include "engine/media/patientdisk.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photolookup.h"
#include "engine/model/progress.h"
#include "engine/platform/wholefile.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

constexpr uint32_t lastVersionWithBackup = 17;

/// Saving brings an old project to the present form for good, so its owner keeps the file as it was.
void keepOldVersion(const wxString& path) {
    const wxFileName file(path);
    const wxString backup = file.GetPathWithSep() + file.GetName() + " pre-v7.8.qbk";
    // Half a copy would keep a whole one from being made later.
    if (!wxFileExists(backup) && !copyFile(path, backup)) wxRemoveFile(backup);
}

/// Backups and automatic copies open without a name: saved where they lie, they would be lost.
bool isProjectFile(const wxString& path) {
    return wxFileName(path).GetExt().IsSameAs("qbk", false) &&
           wxPathOnly(path) != wxPathOnly(findAutoSave(""));
}

/// Texts name the product of the open project.
void registerProductVariables() {
    KeyValueFile variables;
    windowDocument()->getDocType().registerProductVariables(variables);
    PartnerTextVariables::getInstance().setVariables(variables);
}

/// That of the most photos; empty when there is none.
wxString findPhotoFolder(const std::set<wxString>& photos) {
    std::map<wxString, int> folders;
    for (const wxString& photo : photos) ++folders[photo.BeforeLast('/')];
    const auto paths = folders | std::views::keys;
    const std::set<wxString> there = Media::findFolders({paths.begin(), paths.end()});
    std::erase_if(folders, [&](const auto& folder) { return !there.contains(folder.first); });
    const auto most = std::ranges::max_element(folders, {}, &std::pair<const wxString, int>::second);
    return most == folders.end() ? wxString() : most->first;
}

}  // namespace

void Frame::OnOpenProject(wxCommandEvent&) {
    chooseProject(true);
}

void Frame::OnOpenProjectAsTemplate(wxCommandEvent&) {
    if (!chooseProject(false)) return;
    const auto document = windowDocument();
    document->setFilePath("");
    document->replaceUserPhotosWithPlaceholders();
    updateTitle();
    if (getSortView()) m_sortPanel->reload();
    m_canvasPanel->getPageThumbs()->rebuildThumbnails();
    m_canvasPanel->resetViewAndNotify();
}

bool Frame::chooseProject(bool checkAllPictures) {
    if (askSaveChanges(false) == wxCANCEL) return false;
    // Capitals, which old discs and those who follow our own advice on backups write, matter here.
    const wxString fileTypes = translate("$partnerCompanyShort project files (*.qbk)|*.qbk") + ";*.QBK";
    wxFileDialog dialog(this, translate("Open"), getProjectFolder(), "", fileTypes,
                        wxFD_OPEN | wxFD_FILE_MUST_EXIST);
    dialog.Centre();
    return dialog.ShowModal() == wxID_OK && openBook(dialog.GetPath(), checkAllPictures, false);
}

bool Frame::openBook(const wxString& path, bool checkAllPictures, bool isRestart) {
    // The Export tab may refuse to be left, and must not stay on with what it knows of the old project.
    if (m_activeTab == MainTab::exporting && !m_finishPanel->storeCustomerDetails()) return false;
    // Who opens the open project again has just chosen not to keep the changes that its copy holds.
    const bool isReverting = windowDocument()->isModified() && getPathForAutoSave() == path;
    const wxString autoSave = isRestart ? wxString() : findAutoSave(path);
    const auto read = readProject(path, autoSave, !isReverting);
    if (!read) return false;
    const auto& [loaded, openingAutoSave, isOnlyCopyReadable, fileAsKnown] = *read;

    const auto restorePartner = [this, code = AppSettings::getInstance().getSoftwareCode(),
                                 tab = m_activeTab] {
        if (AppSettings::getInstance().getSoftwareCode() == code) return;
        m_startPanel->switchSoftwareCode(code);
        if (tab == MainTab::start) {
            reloadStartTabScript();
        } else {
            setActiveTab(tab);
            onProductChanged();
        }
    };
    ContentAnswers answers;
    std::optional<PhotoRemovals> removals;
    std::optional<Media::KnownPhotoFiles> known;  // once for all that follows, up to the first page
    try {
        if (!adoptSoftwareCode(*loaded)) return false;
        Media::PhotoFiles files = lookUpPhotosOf(*loaded, 0, loaded->getNrPages());
        // Those that are missing the user may bring.
        std::erase_if(files, [](const auto& file) { return !file.second.isThere; });
        known.emplace(std::move(files));
        removals = runProjectOpenChecks(*loaded, answers, checkAllPictures);
        if (!removals) {
            restorePartner();
            return false;
        }
        loaded->removeMissingPackageItems({});
        // Meanwhile the window shows the other project.
        runWithProgress(translate("Checking photos"), [&loaded](Progress& progress) {
            const Media::KnownPhotoFiles missing(findPhotoFilesOf(*loaded, 0, loaded->getNrPages()));
            loaded->upgradeFromVersion();  // reads photos, where they aren't known yet
            loaded->checkPhotoDimensions(&progress);
        });
        // Only now: how photos are turned decides what of them reaches onto their page.
        loaded->repairAndFlag();
        if (!isRestart && !openingAutoSave && loaded->fileVersion <= lastVersionWithBackup)
            runWithProgress(translate("Opening"), [&path](Progress&) { keepOldVersion(path); });
    } catch (const std::exception& error) {
        wxLogError("%s: %s", path, textOf(error));
        restorePartner();
        warnOfProject(describeFailure("81-3"));
        return false;
    }

    // Only now the open project may go, and with it the copy that protected it.
    const auto document = windowDocument();
    finishAutoSave();
    const wxString oldAutoSave = document->isModified() ? findAutoSave(getPathForAutoSave()) : wxString();
    const wxString project = isProjectFile(path) ? path : wxString();
    if (document->getFilePath() != path) PictureCache::instance().clear();
    document->assign(*loaded, project);
    m_fileAsKnown = fileAsKnown;
    m_isOnlyCopyReadable = isOnlyCopyReadable;
    if (!project.empty()) AppSettings::getInstance().setProjectFolder(wxPathOnly(project));
    *m_contentAnswers = std::move(answers);
    if (openingAutoSave || project.empty()) document->setModified(true);
    if (oldAutoSave != (openingAutoSave ? autoSave : path)) removeFileIfThere(oldAutoSave);

    if (!document->hasNoGuides()) m_canvasPanel->setGuidesShown(true);
    onProjectReplaced();
    removeMissingPhotos(getSpread(), *removals);
    if (const wxString folder = findPhotoFolder(m_usedPhotos); !folder.empty())
        getLibraryPanel()->rememberFolder(folder);
    if (document->hasPagesNeedingLayout()) returnToSortTab();
    return true;
}

/// Projects of another partner open only where the branding allows it, and bring that partner's look along.
bool Frame::adoptSoftwareCode(OvDoc& document) {
    AppSettings& settings = AppSettings::getInstance();
    const wxString valid = settings.getValidQBKSoftwareCodes();
    if (document.softwareCode == settings.getSoftwareCode() || valid.empty()) return true;
    const wxString code = settings.getSoftwareSwitchingCodes(document.softwareCode);
    const wxRegEx pattern(valid, wxRE_EXTENDED);
    if (!pattern.IsValid() || !pattern.Matches(document.softwareCode) ||
        !StartTab::Panel::isKnownSoftwareCode(code)) {
        warnOfProject(translate("The selected file can't be loaded by this version of the software\n\n%s",
                                document.softwareCode));
        return false;
    }
    if (code != settings.getSoftwareCode()) {
        // The open project goes out of sight, since its content may go. It comes back if this one is given
        // up.
        if (getSortView() && windowDocument()->isModified()) m_sortPanel->storeInDocument();
        setActiveTab(MainTab::start);
        m_startPanel->switchSoftwareCode(code);
    }
    document.resetCoverLogos();
    constexpr int backPage = 4;
    const DocType::Base& docType = document.getDocType();
    if (docType.hasBackPage() && document.getNrPages() >= backPage)
        docType.redecorateBackPage(document.getPage(backPage));
    return true;
}

void Frame::switchPartner(const wxString& softwareCode) {
    getLeftPanel()->clearPendingWork();
    try {
        AppSettings::getInstance().setSoftwareCode(softwareCode);
    } catch (const Media::DamagedPackage& package) {
        tellDamagedPackage(package.name);
    }
    switchUI();
}

void Frame::switchUI() {
    AppSettings::destroyInstance();
    PartnerTextVariables::destroyInstance();
    SwitchObject::switchAllObjects();
    showSideColumns();  // the new look has other pictures
    getRightPanel()->reload();
    getLeftPanel()->reload();
    registerProductVariables();
    relabelRows(*GetMenuBar()->FindItem(wxID_HELP)->GetMenu(), helpRows());
    updateTitle(m_activeTab == MainTab::start);
    Update();
}

void Frame::offerRecovery(const std::vector<wxString>& copies) {
    for (const wxString& copy : copies) {
        const int answer = askForUntitledCopy(copy);
        if (answer == wxNO) {
            wxRemoveFile(copy);
            continue;
        }
        // What can't be opened now is offered again at the next start.
        if (answer != wxYES || !openBook(copy, true, true)) continue;
        moveFile(copy, findAutoSave(""));  // protects the work until the next automatic save
        return;
    }
}

void Frame::onProductChanged() {
    registerProductVariables();
    updateProductMenus();
    updateTitle();
}

void Frame::onProjectReplaced(bool keepTab) {
    hideWarnings();
    if (m_sortPanel) m_sortPanel->forgetList();
    m_enhanceQuestion = Question::open;
    const auto document = windowDocument();
    onProductChanged();
    m_canvasPanel->getSpread().clearSelection();
    m_canvasPanel->releaseCoverLogoImages();  // another partner's have the same names
    m_canvasPanel->getPageThumbs()->loadCache();
    m_currentPage = document->getDocType().getStartPageIndex();
    if (keepTab) {
        m_canvasPanel->showPage(m_currentPage, false, true);
        getLeftPanel()->OnOpenDocument();
    } else {
        goToPage(m_currentPage);  // painted anew below
        getLeftPanel()->OnOpenDocument(document->getPage(m_currentPage).countPlaceholders());
        getLeftPanel()->setActiveTab(getLeftPanel()->getDefaultTab());
    }
    m_canvasPanel->resetViewAndNotify();
    restartAutoSaveTimer();
}

}  // namespace Ov
