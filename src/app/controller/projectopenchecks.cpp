#include "app/controller/projectopenchecks.h"

#include "app/controller/frame.h"
#include "app/dialogs/checks/missingfontdialog.h"
#include "app/dialogs/checks/missingphotodialog.h"
#include "app/dialogs/checks/photolocationdialog.h"
#include "app/dialogs/messageboxes.h"
#include "app/dialogs/onetimeremindingdialog.h"
#include "engine/commands/edits.h"
#include "engine/core/messagetext.h"
#include "engine/export/missingfontlist.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photolookup.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/templates/theme.h"

namespace Ov {

namespace {

using Texts = PartnerTextVariables;

}  // namespace

void removeMissingPhotos(EditedSpread& spread, const PhotoRemovals& removals) {
    if (removals.empty()) return;
    submitEdit(spread, EditReach::book, [&removals](EditedSpread& edited) {
        OvDoc& document = edited.getDocument();
        edited.clearSelection();
        for (const auto& [photo, pages, leavesPlaceholder] : removals) {
            if (leavesPlaceholder) {
                replaceWithPlaceholders(document, pages, photo, false);
            } else {
                removePhoto(document, pages, photo);
            }
        }
        return true;
    });
}

ProjectOpenChecks::ProjectOpenChecks(Frame& window, OvDoc& document, LeftAlone& left, PageSpan pages,
                                     bool canvasMode, bool checkAllPictures)
    : m_window(window),
      m_document(document),
      m_left(left),
      m_pages(pages),
      m_canvasMode(canvasMode),
      m_checkAllPictures(checkAllPictures) {}

ProjectOpenChecks ProjectOpenChecks::ofProject(Frame& window, OvDoc& document, LeftAlone& left,
                                               bool checkAllPictures) {
    return {window, document, left, {0, document.getNrPages()}, false, checkAllPictures};
}

ProjectOpenChecks ProjectOpenChecks::ofPages(Frame& window, OvDoc& document, LeftAlone& left,
                                             PageSpan pages) {
    return {window, document, left, pages, true, true};
}

MissingImages ProjectOpenChecks::findMissingImages(PageSpan pages) const {
    const Media::KnownPhotoFiles known(lookUpPhotosOf(m_document, pages.first, pages.last));
    return collectMissingImages(m_document, pages);
}

bool ProjectOpenChecks::checkMissingImages() {
    return resolveMissingImages(findMissingImages(m_pages));
}

bool ProjectOpenChecks::resolveMissingImages(MissingImages missing) {
    const wxString theme = m_document.getThemeId();
    const bool isThemeMissing = !theme.empty() && !Theme::DirList::instance().hasTheme(theme);
    if (isThemeMissing) missing.packages.insert(theme);
    const auto isLeft = [this](const wxString& name) { return m_left.contains(name); };
    std::erase_if(missing.packages, isLeft);
    std::erase_if(missing.photos, isLeft);

    if (!missing.packages.empty()) {
        m_left.insert(missing.packages.begin(), missing.packages.end());
        if (!offerPackageDownload(missing.packages)) return false;
        if (isThemeMissing && !Theme::DirList::instance().hasTheme(theme)) {
            m_document.setThemeId("");
            m_document.setModified(true);
        }
    }
    return !m_checkAllPictures || missing.photos.empty() || resolveMissingPhotos(missing.photos);
}

bool ProjectOpenChecks::checkMissingFrames() {
    std::set<wxString> packages = collectMissingFrames(m_document, m_pages);
    std::erase_if(packages, [this](const wxString& package) { return m_left.contains(package); });
    return packages.empty() || offerPackageDownload(packages);
}

bool ProjectOpenChecks::offerPackageDownload(const std::set<wxString>& packages) {
    if (m_window.isBatchExporting() || !m_window.offerMissingPackages(packages)) return false;
    if (!m_canvasMode) return true;  // the opening takes out what is still missing
    m_document.removeMissingPackageItems({});
    m_hasChanged = true;
    return true;
}

bool ProjectOpenChecks::checkPackageUpdates() {
    return m_window.offerPackageUpdates({});  // no server tells yet which packages have updates
}

bool ProjectOpenChecks::checkMissingFonts() {
    MissingFontList fonts;
    fonts.checkFonts(m_document, m_pages.first, m_pages.last);
    if (fonts.empty()) return true;
    if (m_window.isBatchExporting()) return false;
    if (MissingFontDialog(&m_window, fonts, m_document).ShowModal() != wxID_OK) return false;
    fonts.replaceMissingFonts(AppSettings::getInstance().getDefaultTextStyleFont(), m_document);
    m_document.setModified(true);
    return true;
}

// ---- Photos

bool ProjectOpenChecks::resolveMissingPhotos(const std::vector<wxString>& photos) {
    if (m_window.isBatchExporting()) return false;
    const int answer = PhotoLocationDialog(&m_window, int(photos.size()), !m_canvasMode).ShowModal();
    if (answer == PhotoLocationDialog::closeProject) return false;
    if (answer == PhotoLocationDialog::locate) return locateMissingImages(photos);
    if (answer == wxID_CANCEL) return leaveMissingPhotosAlone(), true;
    for (const wxString& photo : photos) remove(photo, answer == PhotoLocationDialog::usePlaceholders);
    return true;
}

void ProjectOpenChecks::remove(const wxString& photo, bool leavesPlaceholder) {
    m_removals.push_back({photo, m_pages, leavesPlaceholder});
    m_left.insert(photo);  // whoever takes it back has had the question
}

void ProjectOpenChecks::leaveMissingPhotosAlone() {
    const MissingImages missing = findMissingImages({0, m_document.getNrPages()});
    m_left.insert(missing.photos.begin(), missing.photos.end());
}

bool ProjectOpenChecks::locateMissingImages(const std::vector<wxString>& photos) {
    LocatedFolders folders;
    int answer = wxID_NONE;
    bool isForAll = false;
    for (const wxString& photo : photos) {
        // What can be found is never given up, whatever was answered for all.
        if (const auto location = findMovedPhoto(m_document, photo, folders)) {
            relinkUnasked(photo, *location);
            continue;
        }
        if (!isForAll || answer == MissingPhotoDialog::locate) answer = askAbout(photo, folders, isForAll);
        switch (answer) {
            case MissingPhotoDialog::closeProject:
                return false;
            case MissingPhotoDialog::locate:
                m_hasChanged = true;
                break;
            case MissingPhotoDialog::usePlaceholder:
            case MissingPhotoDialog::remove:
                remove(photo, answer == MissingPhotoDialog::usePlaceholder);
                break;
            default:
                isForAll = true;
                leaveMissingPhotosAlone();
        }
    }
    return true;
}

int ProjectOpenChecks::askAbout(const wxString& photo, LocatedFolders& folders, bool& isForAll) {
    const ImageReference missing(photo);
    while (true) {
        MissingPhotoDialog dialog(&m_window, missing, !m_canvasMode);
        const int answer = dialog.ShowModal();
        isForAll = dialog.isForAll(answer);
        if (answer != MissingPhotoDialog::locate) return answer;
        const ImageReference& chosen = dialog.getReference();
        if (isReadablePhoto(chosen.location)) {
            relinkPhoto(m_document, photo, chosen.location);
            // Any other name is a replacement, and says nothing about where the photos have gone.
            if (isForAll && chosen.name.IsSameAs(missing.name, false))
                folders[missing.directory] = wxPathOnly(chosen.path);
            return answer;
        }
        const wxString text = Texts::format(
            "The folder you selected does not contain the file '%s'.\n\nPlease check the location of this "
            "file or "
            "select a file to replace it.",
            missing.name);
        tell(wrapMessageText(text, 340), "Missing Image", wxICON_WARNING, &m_window);
    }
}

void ProjectOpenChecks::relinkUnasked(const wxString& photo, const wxString& location) {
    m_hasChanged = true;
    const std::optional<int> reshapedOn = relinkPhoto(m_document, photo, location);
    if (!reshapedOn) return;
    OneTimeRemindingDialog(Texts::translate("Photo Size Has Changed"), "/PictureAspectChangedDontAsk",
                           Texts::format("The photo '%s' is a different size from the original. You should "
                                         "check page %d before exporting.",
                                         photo, *reshapedOn))
        .ShowModal();
}

}  // namespace Ov
