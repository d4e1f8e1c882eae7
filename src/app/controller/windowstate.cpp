/*
 * Keeps a window in step with its document: the page and tab shown, the title, the snap setting
 * and the sets of photos and frames in use. The page number lives in m_currentPage, and
 * getNextPageIndex reads it through getCurrentPageIndex, which corrects a number beyond the last
 * page. The two sets are snapshots filled by walking the document or the sort list; isFrameUsed
 * answers from its set without walking anything, so a rebuild has to follow changes to the
 * pictures.
 */
#include <wx/filename.h>
#include <wx/menu.h>

#include "app/controller/frame.h"
#include "app/layout/canvaspanel.h"
#include "app/library/library.h"
#include "app/panels/leftpanel.h"
#include "app/panels/rightpanel.h"
#include "app/panels/tools/imageeffectspanel.h"
#include "app/sort/view.h"
#include "app/widgets/commandid.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/ovpage.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/values/frametype.h"

namespace Ov {

namespace {

// Both ends of the range count: with getNrPages() at 20 this walks pages 0 to 20, which makes 21.
template <class Visit>
void visitPictures(Visit visit) {
    const auto document = windowDocument();
    for (int page = 0; page <= document->getNrPages(); ++page) {
        for (const OvPageObject& object : std::as_const(*document).getPage(page).objects()) {
            if (const auto* picture = asExactly<OvPicture>(object)) visit(*picture);
        }
    }
}

/// Frames without an image have no path: all keylines count as one. Empty for no frame.
wxString frameKey(const FrameType& frame) {
    if (!frame.path.empty()) return frame.path;
    return frame.style == FrameType::keyline ? "keyline" : "";
}

}  // namespace

// A stored page past the end, say 30 in a document of 20, gives 1. Zero and negative numbers pass
// through unchanged.
int Frame::getCurrentPageIndex() const {
    return m_currentPage <= windowDocument()->getNrPages() ? m_currentPage : 1;
}

// Gives the other page of a pair, which may be the one before. With page one on the left, 1 pairs
// with 2 and 0 with -1; as -1 % 2 is -1, the remainder is tested against 0 and not 1. Otherwise 2
// pairs with 3 and 1 with 0.
int Frame::getNextPageIndex() const {
    const int page = getCurrentPageIndex();
    const bool isOdd = page % 2 != 0;
    return isOdd == windowDocument()->getDocType().isPageOneOnLeft() ? page + 1 : page - 1;
}

void Frame::goToPage(int page, bool clearSelection, bool force, bool refreshPanels, bool keepTab) {
    m_currentPage = page;
    m_canvasPanel->showPage(page, force, clearSelection);
    if (refreshPanels) getLeftPanel()->refreshVisibleGrid();
    // Page 0 and below belong to the cover tab, whatever keepTab says.
    if (page <= 0) {
        setActiveTab(MainTab::cover);
    } else if (!keepTab) {
        setActiveTab(MainTab::layout);
    }
}

void Frame::goToNextPage(bool clearSelection) {
    goToPage(getNextPageIndex(), clearSelection, true);
}

void Frame::updateTitle(bool plain) {
    if (plain) {
        SetTitle(translate("$partnerSoftware"));
        return;
    }
    const auto document = windowDocument();
    wxString name = wxFileName(document->getFilePath()).GetName();
    if (name.empty()) name = translate("Untitled");
    if (AppSettings::getInstance().getWindowTitleFormat() == 1) {
        SetTitle(translate("$partnerSoftware - %s %s - %s", document->getDocType().getProductName(),
                           document->describeSize(), name));
    } else {
        SetTitle(translate("$partnerSoftware - %s", name));
    }
}

void Frame::refreshCanvasImages() {
    m_canvasPanel->clearImageCaches();
}

void Frame::setSnapDraggingChecked(bool on) {
    // Checking a menu item from code sends no menu event, so the tools panel has to be set
    // separately.
    GetMenuBar()->Check(CommandId::snapDragging, on);
    getRightPanel()->getTools()->setSnapDragging(on);
}

void Frame::rebuildUsedPhotoSet() {
    // With a sort view, the paths come from its list and the document is not walked.
    if (const Sort::View* list = getSortView()) {
        m_usedPhotos = list->getList().getPhotoPaths();
    } else {
        m_usedPhotos.clear();
        visitPictures(
            [&](const OvPicture& picture) { m_usedPhotos.insert(picture.getImageReference().path); });
    }
    getLibrary()->refreshUsed();
}

bool Frame::isFrameUsed(const FrameType& frame) const {
    return m_usedFrames.contains(frameKey(frame));
}

void Frame::rebuildUsedFrameSet() {
    m_usedFrames.clear();
    visitPictures([&](const OvPicture& picture) { m_usedFrames.insert(frameKey(picture.getFrameType())); });
    // Pictures without a frame put the empty key in the set. Taking it out makes isFrameUsed
    // answer false for "no frame".
    m_usedFrames.erase("");
}

}  // namespace Ov
