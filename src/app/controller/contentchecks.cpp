// When the checks for missing photos, packages and fonts run: at opening, and for each page that is shown.
#include <wx/cmdproc.h>
#include <wx/modalhook.h>
#include <wx/utils.h>

#include "app/controller/frame.h"
#include "app/controller/projectopenchecks.h"
#include "app/layout/canvaspanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/widgets/whenidle.h"
#include "engine/media/store.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"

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

void Frame::checkShownPages() {
    const auto document = windowDocument();
    for (auto photo = m_leftAlone.begin(); photo != m_leftAlone.end();) {
        if (!Media::Store::instance().hasItem(*photo)) {
            ++photo;
            continue;
        }
        m_canvasPanel->getPageThumbs()->refreshPages(readPhotoTurn(*document, *photo));  // its disk is back
        m_canvasPanel->refreshCanvases();
        photo = m_leftAlone.erase(photo);
    }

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
