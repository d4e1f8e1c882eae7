// What a press, a double click and a right click mean where the pointer is, and how that is told beforehand.
#include <wx/menu.h>

#include "app/dialogs/previewwindow.h"
#include "app/layout/canvas.h"
#include "app/layout/canvasinput.h"
#include "app/layout/canvaspanel.h"
#include "app/layout/canvaspopupmenu.h"
#include "app/layout/gestures/bandgesture.h"
#include "app/layout/gestures/guidegesture.h"
#include "app/layout/gestures/objectgesture.h"
#include "app/layout/gestures/textboxgesture.h"
#include "app/widgets/commandid.h"
#include "engine/editing/selecting.h"
#include "engine/model/calendar/calendarcelltext.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spinetext.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

using Kind = Hit::Kind;

/// Of a cover with a window only that, while its mask lies over it.
bool isOnVisiblePage(const Canvas& canvas, const Point& pixel) {
    // The pixel counts from the panel's corner, the mask rectangle from the page's own corner and
    // unzoomed. So the canvas position is taken off first and the rest divided by the zoom: with
    // the canvas at x 100 and a zoom of 2, pixel 300 is at 100 on the page.
    const double zoom = canvas.getZoom();
    const wxPoint corner = canvas.GetPosition();
    return isInside(canvas.getMaskRect(), {(pixel.x - corner.x) / zoom, (pixel.y - corner.y) / zoom});
}

}  // namespace

// Mouse events count from the window they reached. Adding the position of a canvas gives pixels of
// the panel, which the hit test and the gestures share: (5, 5) on a canvas at (40, 30) becomes
// (45, 35). This holds for the panel and its direct children, as a position is relative to the
// parent.
Point CanvasInput::toPixel(const wxMouseEvent& event) const {
    const auto* window = static_cast<wxWindow*>(event.GetEventObject());
    const wxPoint pixel = event.GetPosition() + (window == &m_panel ? wxPoint() : window->GetPosition());
    return {double(pixel.x), double(pixel.y)};
}

// What the caller sets for guides is overwritten here, so whether they take part in the hit test
// depends on the panel alone.
Hit CanvasInput::hitAt(const Point& pixel, HitOptions options) const {
    options.withGuides = m_panel.isShowingGuides();
    return hitTest(m_panel.getSpread(), m_panel.getPageViews(), pixel, options);
}

// ---- Hovering

void CanvasInput::showHover() {
    // While a button is held, the running gesture is what counts, so no hover feedback is given.
    // The pages are checked before the hit test, which looks into them.
    if (!m_hovered || m_held || !m_panel.hasValidPages()) return;
    const Hit hit = hitAt(m_pointer, {.withTextAreas = true, .spaceDown = m_spaceDown});
    if (!m_textTool)
        return show(*m_hovered, describeHover(m_panel.getSpread(), m_panel.getPageViews(), m_pointer, hit));
    using enum HoverFeedback::Cursor;
    // The text tool explains itself by the cursor alone; the empty text removes a tooltip left
    // from before the tool was armed.
    show(*m_hovered, {isOnVisiblePage(*m_panel.getCanvasForPage(hit.page), m_pointer) ? cross : noEntry, {}});
}

void CanvasInput::show(wxWindow& window, const HoverFeedback& feedback) {
    window.SetCursor(m_cursors.get(feedback.cursor));
    // The tooltip is touched just when its text differs, since this can run for each small move
    // over the same object.
    if (feedback.toolTip == window.GetToolTipText()) return;
    if (feedback.toolTip.empty()) {
        window.UnsetToolTip();
    } else {
        window.SetToolTip(feedback.toolTip);
    }
}

// ---- The left button

void CanvasInput::OnLeftDown(wxMouseEvent& event) {
    // A move by the arrow keys may still be running. It is submitted before anything is looked up,
    // so that the hit test sees the objects where they end up.
    endGesture();
    if (m_textTool) return pressWithTextTool(event);
    EditedSpread& spread = m_panel.getSpread();
    const Point pixel = toPixel(event);
    const PageView page = nearestPage(m_panel.getPageViews(), pixel);
    // With Shift the hit test is left out, so neither a guide nor a handle can catch the press;
    // the object under the pointer still reaches selectAtPress through objectAt.
    const Hit hit =
        event.ShiftDown() ? Hit{Kind::none, page.getPageIndex()} : hitAt(pixel, {.spaceDown = m_spaceDown});
    const bool isInGrey = hit.kind == Kind::none && !page.contains(pixel);
    // The page becomes current before anything is selected on it. A press in the grey has no page
    // of its own and keeps the current one.
    m_panel.activate(isInGrey ? m_panel.getCurrentPageIndex() : hit.page);
    if (hit.isGuide())
        return begin(std::make_unique<GuideGesture>(m_panel, pixel, hit.kind == Kind::horizontalGuide, false),
                     event);

    // Guides have been dealt with above, so dragging one leaves the selection as it was. From here
    // on the press may change it.
    const Press press =
        selectAtPress(spread, hit, objectAt(spread, page, pixel), event.ShiftDown(), m_spaceDown);
    if (press.drag.kind != Kind::none)
        return begin(std::make_unique<ObjectGesture>(m_panel, press, pixel), event);
    if (!spread.hasSelection()) m_panel.refreshCanvases();  // the page has been put in order
    // Runs when the band gesture is over, long after this function has returned, so the press is
    // captured by copy; the spread belongs to the panel and may be referred to. Without a band it
    // was a mere click, and an object marked for it (index 0 or above) is deselected now rather
    // than at the press.
    const auto finished = [&spread, press, isInGrey](bool hasBand) {
        if (hasBand || isInGrey) return;
        if (press.deselectOnRelease >= 0) deselectObject(spread, press.drag.page, press.deselectOnRelease);
        remindOfSelectedBackground(spread, press.drag.page);
    };
    begin(std::make_unique<BandGesture>(m_panel, pixel, finished), event);
}

void CanvasInput::pressWithTextTool(wxMouseEvent& event) {
    const Point pixel = toPixel(event);
    const int page = nearestPage(m_panel.getPageViews(), pixel).getPageIndex();
    const Hit hit = hitAt(pixel, {.withTextAreas = true});
    const int text = hit.kind == Kind::textArea ? hit.object : -1;
    // Leaves before the page is activated or the selection cleared, so a press beside the visible
    // page changes neither. Existing text is accepted even there.
    if (text < 0 && !isOnVisiblePage(*m_panel.getCanvasForPage(page), pixel)) return;
    m_panel.activate(page);
    EditedSpread& spread = m_panel.getSpread();
    spread.clearSelection();
    // The menus could align and turn the title of a spine, which prints in the middle and running down.
    const OvPageObject* object = spread.getObject(page, text);
    if (object && !isExactly<PageObjects::SpineText>(*object)) selectObject(spread, page, text);
    // A double click anywhere in a day means its words, and so does a mere click with this tool.
    const Hit twice = hitAt(pixel, {.isDoubleClick = true});
    // The first hit test did not ask as for a double click, so a second one finds the words of a
    // day. Other objects that it finds are passed on as -1.
    const OvPageObject* words = spread.getObject(twice.page, twice.object);
    const bool isInDay = words && isExactly<PageObjects::CalendarCellText>(*words);
    begin(std::make_unique<TextBoxGesture>(m_panel, page, text, pixel, isInDay ? twice.object : -1), event);
}

/// For the keyboard.
void CanvasInput::addTextInTheMiddle() {
    // Goes the opposite way to isOnVisiblePage, from page to panel pixels, then half the width of
    // a clicked box to the left so that the box is centred. With the canvas at x 100, the middle
    // at 50, a zoom of 2 and a box 40 wide, it starts at 180.
    const Canvas& canvas = *m_panel.getCurrentCanvas();
    const Point middle = centreOf(canvas.getMaskRect());
    const wxPoint corner = canvas.GetPosition();
    const Point left{corner.x + middle.x * canvas.getZoom() - TextBoxGesture::widthOfClick / 2,
                     corner.y + middle.y * canvas.getZoom()};
    m_panel.getSpread().clearSelection();
    // There is no press and no mouse to hold, so the gesture is set without begin() and finished
    // at once, as if clicked there.
    m_gesture = std::make_unique<TextBoxGesture>(m_panel, canvas.getPageIndex(), -1, left);
    end(&Gesture::finish);
}

void CanvasInput::OnLeftDClick(wxMouseEvent& event) {
    const Point pixel = toPixel(event);
    const bool isOnPage = nearestPage(m_panel.getPageViews(), pixel).contains(pixel);
    // These are second presses rather than double clicks.
    if (m_textTool || event.ShiftDown() || m_spaceDown || !isOnPage) return OnLeftDown(event);
    // Comes after the return above, because OnLeftDown ends the gesture itself.
    endGesture();
    const Hit hit = hitAt(pixel, {.withTextAreas = true, .isDoubleClick = true});
    const EditedSpread& spread = m_panel.getSpread();
    if (hit.kind == Kind::pageNumber) {
        sendCommand(CommandId::pageNumbering);
    } else if (hit.isBodyHit()) {
        // A body hit names an existing object, hence no null test. Objects other than exactly a
        // picture ignore the double click.
        const auto* picture = asExactly<OvPicture>(*spread.getObject(hit.page, hit.object));
        if (picture) PreviewWindow(*picture).ShowModal();
    } else if (hit.kind == Kind::textArea) {
        m_panel.editText(hit.page, hit.object);
    } else if (hit.kind != Kind::none) {
        // Whatever else was hit, such as a guide, takes this as another press.
        OnLeftDown(event);
    } else if (hit.page <= 0 && !spread.getDocument().getDocType().disablesCoverBackgroundButton()) {
        sendCommand(CommandId::coverBackgroundColour);
    }
}

/// As its menu item does, so not while that is disabled.
void CanvasInput::sendCommand(int id) {
    // The menu's own update handler is asked first. The command is held back just when a handler
    // answered, did set the enabled state, and set it to false; with no answer it is sent.
    wxUpdateUIEvent question(id);
    if (m_panel.ProcessWindowEvent(question) && question.GetSetEnabled() && !question.GetEnabled()) return;
    wxCommandEvent command(wxEVT_MENU, id);
    m_panel.ProcessWindowEvent(command);
}

void CanvasInput::reportSelectedPhoto() {
    wxString photo;
    // The first selected picture that is no embellishment counts; with none the name stays empty,
    // which also reports that a photo was deselected.
    for (const PlacedObject& placed : m_panel.getSpread().getSelected()) {
        const auto* picture = asExactly<OvPicture>(*placed.object);
        if (photo.empty() && picture && !picture->isEmbellishment())
            photo = picture->getImageReference().location;
    }
    // The new name is stored and the old one compared in one step, so the event is sent only on a
    // change. It carries no name.
    if (std::exchange(m_selectedPhoto, photo) == photo) return;
    wxCommandEvent event(EVT_PICTURE_SELECTION_CHANGED);
    m_panel.ProcessWindowEvent(event);
}

// ---- The right button

void CanvasInput::OnRightDown(wxMouseEvent& event) {
    // A right press during a drag with another button must not end that drag.
    if (m_held) return;
    endGesture();
    const Point pixel = toPixel(event);
    const PageView page = nearestPage(m_panel.getPageViews(), pixel);
    m_panel.activate(page.contains(pixel) ? page.getPageIndex() : m_panel.getCurrentPageIndex());
    // The menu waits for the release, since the right button can draw a band as well. The position
    // is captured by value for that later call.
    begin(std::make_unique<BandGesture>(m_panel, pixel,
                                        [=, this](bool hasBand) { showContextMenu(pixel, hasBand); }),
          event);
}

void CanvasInput::showContextMenu(const Point& pixel, bool afterBand) {
    EditedSpread& spread = m_panel.getSpread();
    const int page = spread.getCurrentPageIndex();
    // After a band the menu is for the last object selected, otherwise for the one under the
    // pointer. That one is selected only if it is not yet, so a right click within a selection of
    // several keeps them all.
    const int object =
        afterBand ? spread.getSelection(page).last() : objectAt(spread, m_panel.getPageView(page), pixel);
    if (!afterBand) selectUnlessSelected(spread, page, object);
    // PopupMenu returns only once the menu has closed, so marks and side panels are brought up to
    // date before it opens.
    m_panel.updateMarks();
    reportSelectedPhoto();

    CanvasPopupMenu menu(CanvasPopupMenu::describe(spread));
    m_contextObject = object;
    m_panel.PopupMenu(&menu);
    m_contextObject = -1;
    m_ignoreNextMotion = true;
}

}  // namespace Ov
