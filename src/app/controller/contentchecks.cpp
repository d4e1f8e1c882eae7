// When the checks for missing photos, packages and fonts run: at opening, and for each page that is shown.
#include <wx/cmdproc.h>
#include <wx/filefn.h>
#include <wx/modalhook.h>
#include <wx/utils.h>

#include <algorithm>
#include <iterator>

#include "app/controller/frame.h"
#include "app/controller/projectopenchecks.h"
#include "app/layout/canvaspanel.h"
#include "app/library/librarypanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/widgets/whenidle.h"
#include "engine/media/imagereference.h"
#include "engine/media/photofiles.h"
#include "engine/media/photoheaderstore.h"
#include "engine/media/store.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/progress.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

namespace {

/// Message boxes too, which run no loop of the toolkit's.
class ModalDialogCount : wxModalDialogHook {
public:
    ModalDialogCount() { Register(); }
    bool isAnyOpen() const { return m_count > 0; }

private:
    int Enter(wxDialog*) override { return ++m_count, wxID_NONE; }
    void Exit(wxDialog*) override { --m_count; }

    int m_count = 0;
};

/// For photos that have been missing. With a disk away they may be all that the project has, and each page
/// that is shown asks for them.
Media::PhotoFiles lookUpAgain(const std::set<wxString>& missing) {
    Media::PhotoFiles files;
    if (missing.empty()) return files;
    runWithProgress(PartnerTextVariables::translate("Checking photos"), [&](Progress&) {
        std::map<wxString, bool> folders;  // one that is gone answers for all its photos
        std::vector<wxString> paths;
        for (const wxString& location : missing) {
            const ImageReference photo(location);
            if (!photo.isFile()) continue;
            const auto [folder, isNew] = folders.try_emplace(wxPathOnly(photo.path));
            if (isNew) folder->second = wxDirExists(folder->first);
            folder->second ? paths.push_back(photo.path) : void(files[photo.path]);
        }
        files.merge(Media::findPhotoFiles(paths));
        const Media::KnownPhotoFiles known(files);
        Media::PhotoHeaderStore::instance().getAll(paths);  // the window finds them in memory
    });
    return files;
}

}  // namespace

std::optional<PhotoRemovals> Frame::runProjectOpenChecks(OvDoc& document, std::set<wxString>& leftAlone,
                                                         bool checkAllPictures) {
    auto checks = ProjectOpenChecks::ofProject(*this, document, leftAlone, checkAllPictures);
    const bool goesOn = checks.checkMissingImages() && checks.checkMissingFrames() &&
                        checks.checkPackageUpdates() && checks.checkMissingFonts();
    return goesOn ? std::optional(checks.getRemovals()) : std::nullopt;
}

void Frame::allowPageChecks() {
    // Once the page stands, and the user isn't in the middle of something.
    const auto isTimeToCheck = [this, dialogs = std::make_shared<ModalDialogCount>()] {
        return m_isPageCheckDue && !dialogs->isAnyOpen() && !isInsideCommand() && isLayoutShown() &&
               !m_batchExporting && !m_canvasPanel->isDragging() && !wxGetMouseState().LeftIsDown();
    };
    callWhenIdle(*this, isTimeToCheck, [this] {
        m_isPageCheckDue = false;
        checkShownPages();
    });
}

void Frame::showReturnedPhotos() {
    const Media::KnownPhotoFiles known(lookUpAgain(m_leftAlone));
    std::set<wxString> returned;
    std::ranges::copy_if(m_leftAlone, std::inserter(returned, returned.end()),
                         [](const wxString& photo) { return Media::Store::instance().hasItem(photo); });
    if (returned.empty()) return;
    std::erase_if(m_leftAlone, [&](const wxString& photo) { return returned.contains(photo); });
    m_canvasPanel->getPageThumbs()->refreshPages(readPhotoTurns(*windowDocument(), returned));
    m_canvasPanel->refreshCanvases();
    getLibraryPanel()->reload();
}

void Frame::checkShownPages() {
    showReturnedPhotos();
    const auto document = windowDocument();
    const EditedSpread& spread = getSpread();
    const PageSpan pages{std::max(spread.getLeftPageIndex(), 0), std::max(spread.getLastShownPage(), 0)};
    auto checks = ProjectOpenChecks::ofPages(*this, *document, m_leftAlone, pages);
    checks.checkMissingImages();
    if (checks.hasChangedDocument()) {
        // Older steps would bring back what is gone, at places that are no longer its own.
        document->getCommandProcessor().ClearCommands();
        getSpread().clearSelection();
        rebuildUsedPhotoSet();
        refreshAllPages();
    }
    removeMissingPhotos(getSpread(), checks.getRemovals());
}

}  // namespace Ov
