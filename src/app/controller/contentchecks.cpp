// When the photos, packages and fonts of a project are looked for: at opening, and for each page that is
// shown.
#include <wx/cmdproc.h>
#include <wx/dialog.h>
#include <wx/modalhook.h>
#include <wx/utils.h>
#include <wx/weakref.h>

#include <algorithm>
#include <iterator>

#include "app/controller/frame.h"
#include "app/controller/projectopenchecks.h"
#include "app/layout/canvaspanel.h"
#include "app/layout/changedphotos.h"
#include "app/library/librarypanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/sort/view.h"
#include "app/widgets/whenidle.h"
#include "engine/media/photosearch.h"
#include "engine/media/store.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photolookup.h"
#include "engine/model/objects/ovpicture.h"

namespace Ov {

namespace {

/// Message boxes too, which run no loop of the toolkit's.
class ModalDialogList : wxModalDialogHook {
public:
    // Enter and Exit are called only for a registered hook; the base class takes it off the
    // toolkit's list again when it is destroyed.
    ModalDialogList() { Register(); }
    bool isAnyOpen() const {
        return std::ranges::any_of(m_open, [](const auto& dialog) { return dialog.get() != nullptr; });
    }

private:
    // wxID_NONE lets the dialog open as usual. Any other value would become its result, and it
    // would never be shown.
    int Enter(wxDialog* dialog) override { return m_open.emplace_back(dialog), wxID_NONE; }
    void Exit(wxDialog* dialog) override {
        // Takes out the dialog that ends and, along with it, entries whose dialog has been
        // destroyed, as their weak references are null by then.
        std::erase_if(m_open, [&](const auto& each) { return !each || each.get() == dialog; });
    }

    std::vector<wxWeakRef<wxDialog>> m_open;  // one that another hook has kept closed never ends, but goes
};

}  // namespace

// The chain stops at the first check that answers false, so no further question follows once the
// user gives up, and the result is nullopt. An empty list of removals means something else: the
// project opens and nothing is to be removed.
std::optional<PhotoRemovals> Frame::runProjectOpenChecks(OvDoc& document, ContentAnswers& answers,
                                                         bool checkAllPictures) {
    auto checks = ProjectOpenChecks::ofProject(*this, document, answers, checkAllPictures);
    const bool goesOn = checks.checkMissingImages() && checks.checkMissingFrames() &&
                        checks.checkPackageUpdates() && checks.checkMissingFonts();
    return goesOn ? std::optional(checks.getRemovals()) : std::nullopt;
}

// Sets up two steps that take turns in idle time. The first starts a search for the photos when a
// check is due; the second takes up its findings once it has ended. Between the two, m_photoSearch
// holds the search.
void Frame::keepCheckingPhotos() {
    const auto isTimeToSearch = [this] {
        return m_isPageCheckDue && (isLayoutShown() || getSortView()) && !isInsideCommand() &&
               (!m_photoSearch || m_photoSearch->hasEnded());
    };
    callWhenIdle(*this, isTimeToSearch, [this] {
        // Cleared before the search starts, so that a request made while it runs sets the flag
        // again and leads to a new search.
        m_isPageCheckDue = false;
        m_photoSearch = std::make_unique<Media::PhotoSearch>(getPhotosToCheck());
    });
    // The user isn't in the middle of something.
    const auto isTimeToCheck = [this, dialogs = std::make_shared<ModalDialogList>()] {
        // A check that has become due meanwhile goes first: the first step then replaces this
        // ended search, and its findings are never used.
        return m_photoSearch && m_photoSearch->hasEnded() && !m_isPageCheckDue && !dialogs->isAnyOpen() &&
               !isInsideCommand() && (isLayoutShown() || getSortView()) && !m_batchExporting &&
               !m_canvasPanel->isGestureRunning() && !wxGetMouseState().LeftIsDown();
    };
    callWhenIdle(*this, isTimeToCheck, [this] {
        // The member is null from here on, while the search itself lives to the end of the
        // function, as the calls below read its files.
        const std::unique_ptr<Media::PhotoSearch> search = std::move(m_photoSearch);
        // The user may have turned pages while the search ran. If it was made for pages 2 and 3
        // and a photo on page 4, now shown, wasn't among them, the findings are dropped and a new
        // search becomes due.
        m_isPageCheckDue = !search->covers(getPhotosToCheck());
        if (m_isPageCheckDue) return;
        takeOverChangedPhotos(*search);
        const bool isAfterUndo = std::exchange(m_isAfterUndo, false);
        // After undo or redo, changed files are still taken over above, but nothing is asked:
        // checkShownPages may clear the command history, and the redo with it.
        if (m_asksForMissingPhotos && !isAfterUndo && isLayoutShown()) checkShownPages(*search);
    });
}

void Frame::checkPagesAfterUndo() {
    // A check that is already due, or a search under way, is left as it is. Marking it as one
    // after undo would take away its question.
    if (isLayoutShown() && !m_isPageCheckDue && !m_photoSearch) m_isPageCheckDue = m_isAfterUndo = true;
}

std::set<wxString> Frame::getPhotosToCheck() {
    std::set<wxString> photos;
    if (const Sort::View* list = getSortView()) {
        for (int i = 0; i < list->getList().getCount(); ++i) {
            if (const OvPicture* picture = list->getList().getItem(i).getPicture())
                photos.insert(picture->getImageReference().location);
        }
        return photos;
    }
    // The flag is still set when the findings are compared with this set, as takeOverChangedPhotos
    // clears it later. Both calls therefore look at the whole book, from the cover at 0 to the
    // last page.
    const PageSpan pages = m_isBookCheckDue ? PageSpan{0, windowDocument()->getNrPages()} : getShownPages();
    photos = collectPhotoLocations(*windowDocument(), pages.first, pages.last);
    photos.insert(m_contentAnswers->leftAlone.begin(),
                  m_contentAnswers->leftAlone.end());  // their disk may be back
    return photos;
}

void Frame::takeOverChangedPhotos(const Media::PhotoSearch& photos) {
    const Media::KnownPhotoFiles known(photos.getFiles());
    if (Sort::View* list = getSortView()) {
        list->updateUsersImages();
    } else {
        // Cleared in this branch alone: a check of the whole book that falls due while the sort
        // list is shown waits for the layout.
        const bool isForAll = std::exchange(m_isBookCheckDue, false);
        m_canvasPanel->takeOverChangedPhotos(isForAll ? findChangedPhotos(*windowDocument())
                                                      : std::set<int>());
    }
}

PageSpan Frame::getShownPages() const {
    const EditedSpread& spread = getSpread();
    // A side without a page can give a negative index, which no page has. A left index of -1 with
    // a last page of 1 becomes 0 to 1.
    return {std::max(spread.getLeftPageIndex(), 0), std::max(spread.getLastShownPage(), 0)};
}

void Frame::showReturnedPhotos() {
    std::set<wxString> returned;
    std::ranges::copy_if(m_contentAnswers->leftAlone, std::inserter(returned, returned.end()),
                         [](const wxString& photo) { return Media::Store::instance().hasItem(photo); });
    if (returned.empty()) return;
    // Taken off the list before the redrawing below, and only after the search through it has
    // finished, as copy_if reads the same set.
    std::erase_if(m_contentAnswers->leftAlone,
                  [&](const wxString& photo) { return returned.contains(photo); });
    m_canvasPanel->getPageThumbs()->refreshPages(readPhotoTurns(*windowDocument(), returned));
    m_canvasPanel->refreshCanvases();
    getLibraryPanel()->reload();
}

void Frame::checkShownPages(const Media::PhotoSearch& photos) {
    const auto document = windowDocument();
    const PageSpan pages = getShownPages();
    // Optional, so that it can be ended before the first dialog instead of at the end of the
    // function.
    std::optional<Media::KnownPhotoFiles> known(photos.getFiles());
    showReturnedPhotos();
    const MissingImages missing = collectMissingImages(*document, pages);
    known.reset();  // behind a dialog a disk may come back

    auto checks = ProjectOpenChecks::ofPages(*this, *document, *m_contentAnswers, pages);
    checks.resolveMissingImages(missing);
    if (checks.hasChangedDocument()) {
        // Older steps would bring back what is gone, at places that are no longer its own.
        document->getCommandProcessor().ClearCommands();
        // The selection names its objects by page and index, which may stand for others after the
        // change.
        getSpread().clearSelection();
        rebuildUsedPhotoSet();
        refreshAllPages();
    }
    // Has to follow the clearing of the history: a step that it submitted before would be wiped
    // out there.
    removeMissingPhotos(getSpread(), checks.getRemovals());
}

}  // namespace Ov
