/*
 * Looks for packages, photos, frames and fonts that a span of a document's pages names but that
 * can't be found, and settles with the user what becomes of them. Photos pass through a chain:
 * those already left alone are dropped, those that lie in a folder located earlier are relinked
 * without a question, and the rest go to dialogs. Relinking changes the document at once, while
 * removals are only gathered, for removeMissingPhotos to carry out later as a single edit. The
 * answers lie outside the object and are held by reference, so a run over other pages begins with
 * what was said before.
 */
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
#include "engine/model/progress.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/templates/theme.h"
#include "engine/work/parallel.h"

namespace Ov {

// The whole list goes through one submitEdit. With nothing to remove it returns before that, so no
// edit is submitted that does nothing.
void removeMissingPhotos(EditedSpread& spread, const PhotoRemovals& removals) {
    if (removals.empty()) return;
    submitEdit(spread, EditReach::book, [&removals](EditedSpread& edited) {
        OvDoc& document = edited.getDocument();
        // Cleared before the loop, since a selected item may be among those that are about to go.
        edited.clearSelection();
        // Every entry brings its own pages, so a photo goes only from the span in which its
        // removal was asked for.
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

// Window, document and answers are kept as references and have to outlive the object. The page
// span is a copy and stays fixed.
ProjectOpenChecks::ProjectOpenChecks(Frame& window, OvDoc& document, ContentAnswers& answers, PageSpan pages,
                                     bool canvasMode, bool checkAllPictures)
    : m_window(window),
      m_document(document),
      m_answers(answers),
      m_pages(pages),
      m_canvasMode(canvasMode),
      m_checkAllPictures(checkAllPictures) {}

ProjectOpenChecks ProjectOpenChecks::ofProject(Frame& window, OvDoc& document, ContentAnswers& answers,
                                               bool checkAllPictures) {
    // The pages are counted once, here; a page added afterwards lies outside the span.
    return {window, document, answers, {0, document.getNrPages()}, false, checkAllPictures};
}

ProjectOpenChecks ProjectOpenChecks::ofPages(Frame& window, OvDoc& document, ContentAnswers& answers,
                                             PageSpan pages) {
    // With canvas mode on, offerPackageDownload itself takes out what is still missing, as no
    // opening follows that would do it.
    return {window, document, answers, pages, true, true};
}

MissingImages ProjectOpenChecks::findMissingImages(PageSpan pages) const {
    // Nothing reads this by name, but it lives until the function returns and so spans the
    // collecting below.
    const Media::KnownPhotoFiles known(lookUpPhotosOf(m_document, pages.first, pages.last));
    return collectMissingImages(m_document, pages);
}

bool ProjectOpenChecks::checkMissingImages() {
    return resolveMissingImages(findMissingImages(m_pages));
}

// Packages come before photos, and giving up on the packages ends the check without a word about
// the photos. With package A and photos p and q missing, and q left alone earlier, the user is
// asked about A and then only about p.
bool ProjectOpenChecks::resolveMissingImages(MissingImages missing) {
    const wxString theme = m_document.getThemeId();
    // An empty id means that the project names no theme, so nothing can be missing.
    const bool isThemeMissing = !theme.empty() && !Theme::DirList::instance().hasTheme(theme);
    if (isThemeMissing) missing.packages.insert(theme);
    const auto isLeft = [this](const wxString& name) { return m_answers.leftAlone.contains(name); };
    // Has to come before the insert below. The other way round, the packages found just now would
    // count as answered and no question would come.
    std::erase_if(missing.packages, isLeft);
    std::erase_if(missing.photos, isLeft);

    if (!missing.packages.empty()) {
        // Noted before the question is put, so the same packages aren't offered again whatever the
        // answer is.
        m_answers.leftAlone.insert(missing.packages.begin(), missing.packages.end());
        if (!offerPackageDownload(missing.packages)) return false;
        // Looked up a second time because the download may have brought the theme. If it is still
        // missing, the document goes on without one.
        if (isThemeMissing && !Theme::DirList::instance().hasTheme(theme)) {
            m_document.setThemeId("");
            m_document.setModified(true);
        }
    }
    // Read from left to right: without the check of all pictures, missing photos don't hold up the
    // project, and resolveMissingPhotos never gets an empty list.
    return !m_checkAllPictures || missing.photos.empty() || resolveMissingPhotos(missing.photos);
}

bool ProjectOpenChecks::checkMissingFrames() {
    std::set<wxString> packages = collectMissingFrames(m_document, m_pages);
    // resolveMissingImages notes the packages it asks about in the same set, so running that check
    // first spares a second question about a package that lacks both pictures and frames.
    std::erase_if(packages,
                  [this](const wxString& package) { return m_answers.leftAlone.contains(package); });
    return packages.empty() || offerPackageDownload(packages);
}

// True means that the work goes on, not that the packages have arrived. The batch export is tested
// first, so that no dialog opens there.
bool ProjectOpenChecks::offerPackageDownload(const std::set<wxString>& packages) {
    if (m_window.isBatchExporting() || !m_window.offerMissingPackages(packages)) return false;
    if (!m_canvasMode) return true;  // the opening takes out what is still missing
    m_document.removeMissingPackageItems({});
    // Set without looking whether an item was really taken out, so it says that the document may
    // have changed.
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
    // Here, as with a theme that is dropped, the document's own flag is set and m_hasChanged stays
    // as it was. hasChangedDocument therefore doesn't tell of replaced fonts.
    m_document.setModified(true);
    return true;
}

// ---- Photos

bool ProjectOpenChecks::resolveMissingPhotos(const std::vector<wxString>& missing) {
    // The order matters: the answers fill m_removals, and only then can the second look strike out
    // entries.
    if (m_window.isBatchExporting() || !askAboutMissingPhotos(missing)) return false;
    keepPhotosThatAreBack();
    return true;
}

/// A disk that was only asleep has had all the time that the user took to answer.
void ProjectOpenChecks::keepPhotosThatAreBack() {
    if (m_removals.empty()) return;
    // Searches the disk again. If removals of a and b are waiting and only b is still missing now,
    // the entry of a is erased and the photo stays in the document.
    const std::vector<wxString> missing = findMissingImages(m_pages).photos;
    std::erase_if(m_removals, [&](const PhotoRemoval& removal) {
        return std::ranges::find(missing, removal.photo) == missing.end();
    });
}

bool ProjectOpenChecks::askAboutMissingPhotos(const std::vector<wxString>& missing) {
    // Only what this leaves over is counted in the dialog: of five missing photos, three that turn
    // up in located folders make it speak of two.
    const std::vector<wxString> photos = relinkMovedPhotos(missing);
    if (photos.empty()) return true;
    const int answer = PhotoLocationDialog(&m_window, int(photos.size()), !m_canvasMode).ShowModal();
    if (answer == PhotoLocationDialog::closeProject) return false;
    if (answer == PhotoLocationDialog::locate) return locateMissingImages(photos);
    // Closing and locating have returned above, so an answer other than removeAll counts as
    // leaving the photos alone. The comma makes the call first and then answers true.
    if (answer != PhotoLocationDialog::removeAll) return leaveMissingPhotosAlone(), true;
    for (const wxString& photo : photos) remove(photo, false);
    return true;
}

void ProjectOpenChecks::remove(const wxString& photo, bool leavesPlaceholder) {
    // Only queues the removal, for the whole span of this object; the document isn't touched here.
    m_removals.push_back({photo, m_pages, leavesPlaceholder});
    m_answers.leftAlone.insert(photo);  // whoever takes it back has had the question
}

void ProjectOpenChecks::leaveMissingPhotosAlone() {
    const MissingImages missing = findMissingImages({0, m_document.getNrPages()});
    m_answers.leftAlone.insert(missing.photos.begin(), missing.photos.end());
}

std::vector<wxString> ProjectOpenChecks::relinkMovedPhotos(const std::vector<wxString>& photos) {
    const LocatedFolders& folders = m_answers.folders;
    if (folders.empty() || photos.empty()) return photos;
    // The folders are looked up once for all photos. The result is held to the end of the function
    // and so spans the repeated search in the last loop too.
    const Media::KnownPhotoFiles known = lookUpPhotosIn(listSearchedFolders(photos, folders));
    // One slot for each photo, made before the parallel work starts: each task writes only its own
    // slot, and the vector doesn't grow meanwhile.
    std::vector<std::optional<wxString>> found(photos.size());
    runWithProgress(translate("Checking photos"), [&](Progress& progress) {
        progress.setRange(int(photos.size()));
        forEachWaiting(photos.size(), [&](size_t i) {
            found[i] = findMovedPhoto(m_document, photos[i], folders);
            progress.step();
        });
    });
    std::vector<wxString> rest;
    std::set<wxString> taken;
    for (size_t i = 0; i < photos.size(); ++i) {
        // The parallel search ran before any photo was relinked, so two can have come upon the
        // same file. If photos 0 and 1 both found x, 0 takes it, the insert fails for 1, and 1 is
        // searched for again in a document where 0 already stands at x.
        if (found[i] && !taken.insert(*found[i]).second)
            found[i] = findMovedPhoto(m_document, photos[i], folders);
        found[i] ? relinkUnasked(photos[i], *found[i]) : rest.push_back(photos[i]);
    }
    return rest;
}

bool ProjectOpenChecks::locateMissingImages(std::vector<wxString> photos) {
    // Compared at the end: more entries mean that the user has shown a new folder. On the canvas
    // the missing photos of the whole book are then tried against the folders, not only those of
    // the pages in question.
    const size_t foldersBefore = m_answers.folders.size();
    int answer = wxID_NONE;
    bool isForAll = false;
    while (!photos.empty()) {
        const wxString photo = photos.front();
        photos.erase(photos.begin());
        // An answer for all is repeated without a dialog, except for locate, since each photo that
        // is left needs a place of its own. With a, b and c missing, "remove" for all at a also
        // removes b and c unasked.
        if (!isForAll || answer == MissingPhotoDialog::locate) answer = askAbout(photo, isForAll);
        switch (answer) {
            case MissingPhotoDialog::closeProject:
                return false;
            case MissingPhotoDialog::locate:
                m_hasChanged = true;
                // Shortens the list by those that lie in the folder just shown. If b is there and
                // c isn't, the next dialog asks about c.
                if (isForAll) photos = relinkMovedPhotos(photos);
                break;
            case MissingPhotoDialog::usePlaceholder:
            case MissingPhotoDialog::remove:
                remove(photo, answer == MissingPhotoDialog::usePlaceholder);
                break;
            default:
                // The answer has settled the missing photos of the whole book, so the turns that
                // remain mustn't open another dialog.
                isForAll = true;
                leaveMissingPhotosAlone();
        }
    }
    // Or the user would be asked again on each page.
    if (m_canvasMode && m_answers.folders.size() > foldersBefore)
        relinkMovedPhotos(findMissingImages({0, m_document.getNrPages()}).photos);
    return true;
}

int ProjectOpenChecks::askAbout(const wxString& photo, bool& isForAll) {
    const ImageReference missing(photo);
    // Runs until a readable photo is chosen or another answer is given; after the warning below a
    // new dialog opens for the same photo.
    while (true) {
        MissingPhotoDialog dialog(&m_window, missing, !m_canvasMode);
        const int answer = dialog.ShowModal();
        isForAll = dialog.isForAll(answer);
        if (answer != MissingPhotoDialog::locate) return answer;
        const ImageReference& chosen = dialog.getReference();
        if (isReadablePhoto(chosen.location)) {
            // Any other name is a replacement, and says nothing about where the photos have gone.
            if (isForAll && isSameFileName(chosen.name, missing.name))
                m_answers.folders[missing.directory] = describeFolder(m_document, photo, chosen.location);
            // Comes after the folder is described, which is done while the document still names
            // the photo by its old location.
            relinkPhoto(m_document, photo, chosen.location);
            return answer;
        }
        const wxString text = translate(
            "The folder you selected does not contain the file '%s'.\n\nPlease check the location of this "
            "file or select a file to replace it.",
            missing.name);
        tell(wrapMessageText(text, 340), "Missing Image", wxICON_WARNING, &m_window);
    }
}

void ProjectOpenChecks::relinkUnasked(const wxString& photo, const wxString& location) {
    m_hasChanged = true;
    // Answers a page only where the photo's shape no longer fits; otherwise there is nothing to
    // warn of.
    const std::optional<int> reshapedOn = relinkPhoto(m_document, photo, location);
    if (!reshapedOn) return;
    // The setting named here is one for all photos, not one for each.
    OneTimeRemindingDialog(translate("Photo Size Has Changed"), "/PictureAspectChangedDontAsk",
                           translate("The photo '%s' is a different size from the original. You should check "
                                     "page %d before exporting.",
                                     photo, *reshapedOn))
        .ShowModal();
}

}  // namespace Ov
