/*
 * Passes the requests of the editing code on to the widgets of one main window. The object
 * registers itself with the frame's spread when it is built and takes itself off again when it is
 * destroyed, so in between the spread can reach the window through the EditingView interface.
 * After an edit, finish() receives the parts that changed and refreshes the panels that depend on
 * them. The other methods forward to the canvas or sort panel, read the frame's state, or show a
 * modal dialog and hand back the answer.
 */
#include "app/controller/frameeditingview.h"

#include <wx/utils.h>

#include "app/controller/frame.h"
#include "app/dialogs/onetimeremindingdialog.h"
#include "app/dialogs/pages/fillpagedialog.h"
#include "app/layout/canvaspanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/panels/layoutpanel.h"
#include "app/panels/leftpanel.h"
#include "app/panels/rightpanel.h"
#include "app/panels/templates/panel.h"
#include "app/panels/tools/imageeffectspanel.h"
#include "app/sort/acepanel.h"
#include "app/sort/sortpanel.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/editing/editedspread.h"

namespace Ov {

FrameEditingView::FrameEditingView(Frame& frame) : m_frame(frame) {
    frame.getSpread().setView(this);
}

FrameEditingView::~FrameEditingView() {
    // The spread holds a plain pointer to this view, which would dangle otherwise. The frame has
    // to outlive the view, since it is reached here once more.
    m_frame.getSpread().setView(nullptr);
}

EditingView::Home FrameEditingView::getShownHome() const {
    if (m_frame.isLayoutShown()) return Home::canvas;
    return m_frame.getActiveTab() == MainTab::sort ? Home::sort : Home::elsewhere;
}

double FrameEditingView::getZoom() const {
    return m_frame.getCanvasPanel()->getZoom();
}

void FrameEditingView::goToPage(int page) {
    if (m_frame.isLayoutShown()) m_frame.goToPage(page, true, true);
}

void FrameEditingView::repaint() {
    m_frame.getCanvasPanel()->refreshCanvases();
}

void FrameEditingView::finish(const EditedParts& parts) {
    if (parts.product) m_frame.onProductChanged();
    if (m_frame.getSortView()) m_frame.getSortPanel()->reload();
    m_frame.rebuildUsedPhotoSet();
    PageThumbPanel* const thumbs = m_frame.getCanvasPanel()->getPageThumbs();
    // An edit of the whole book redraws all thumbnails, any other just the pages listed in the
    // parts.
    parts.book ? thumbs->refreshAll() : thumbs->refreshPages(parts.pages);
    if (parts.product) m_frame.getLeftPanel()->getLayoutPanel()->getTemplatePanel()->onDocumentChanged();
    if (parts.pictures || parts.book) m_frame.getLeftPanel()->refreshVisibleGrid();
    m_frame.getLeftPanel()->getLayoutPanel()->getAcePanel()->refreshIfShown();
    repaint();
}

void FrameEditingView::endGesture() {
    m_frame.getCanvasPanel()->endGesture();
    // The right panel can be null, in which case only the canvas ends its gesture.
    if (RightPanel* panel = m_frame.getRightPanel()) panel->getTools()->endSliding();
}

void FrameEditingView::leaveTextTool() {
    m_frame.getCanvasPanel()->disarmTextTool();
}

void FrameEditingView::storeSortedPages() {
    m_frame.getSortPanel()->storeInDocument();
}

void FrameEditingView::pictureAdded(const OvPicture& picture) {
    // The picture cache gives up its entry only if the canvas image cache answers true for this
    // picture.
    if (CanvasImageCache::instance().invalidatePicture(picture))
        PictureCache::instance().removePicture(picture);
}

void FrameEditingView::frameApplied(const FrameType& frame) {
    m_frame.setLastFrame(frame);
}

void FrameEditingView::whileBusy(const std::function<void()>& work) {
    // The cursor object lives until the end of the scope, so the normal cursor comes back even if
    // the work throws.
    const wxBusyCursor busy;
    work();
}

void FrameEditingView::remind(const wxString& title, const wxString& key, const wxString& text) {
    OneTimeRemindingDialog(title, key, text).ShowModal();
}

EditingView::FillChoice FrameEditingView::askFillPage() {
    const int result = FillPageDialog(&m_frame).ShowModal();
    if (result == wxID_CANCEL) return FillChoice::cancel;
    // Any result other than cancel and setAsBackground counts as a plain fill.
    return result == FillPageDialog::setAsBackground ? FillChoice::setAsBackground : FillChoice::fill;
}

}  // namespace Ov
