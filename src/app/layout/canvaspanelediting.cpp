// What the panel adds to the editing of the spread: its gesture, its marks, and the dialog for texts.
#include <wx/dcclient.h>
#include <wx/region.h>

#include <cmath>

#include "app/dialogs/text/texteditdialog.h"
#include "app/layout/canvas.h"
#include "app/layout/canvasinput.h"
#include "app/layout/canvaspanel.h"
#include "app/layout/gestures/gesture.h"
#include "app/layout/selectionmarks.h"
#include "app/widgets/switchbitmapbutton.h"
#include "engine/commands/textediting.h"
#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spinetext.h"
#include "engine/settings/appsettings.h"

namespace Ov {

namespace {

// The returned function keeps a reference to the document and the bare canvas pointer, so it
// mustn't outlive either. It answers only once the dialog has been closed, and true means that the
// user chose OK. The partner is handed on to the dialog as it comes.
TextEditor makeTextEditor(OvDoc& document, wxWindow* canvas) {
    return [&document, canvas](OvPageObject& object, OvPageObject* partner) {
        return TextEditDialog(document, canvas, object, partner).ShowModal() == wxID_OK;
    };
}

// An empty region gives an empty list, which OnPaint takes as nothing to do on that side of the
// gutter.
std::vector<wxRect> rectsOf(const wxRegion& region) {
    std::vector<wxRect> rects;
    for (wxRegionIterator part(region); part; ++part) rects.push_back(part.GetRect());
    return rects;
}

}  // namespace

// ---- Gestures

void CanvasPanel::endGesture() {
    m_input->endGesture();
}

bool CanvasPanel::isGestureRunning() const {
    // A gesture counts as running for as long as the input holds one, whether the mouse or the
    // keys drive it.
    return m_input->getGesture() != nullptr;
}

bool CanvasPanel::isDragging() const {
    return m_input->isDragging();
}

bool CanvasPanel::isMovingObjects() const {
    // The first test also guards the second, as there is no gesture to ask when none is running.
    return isGestureRunning() && m_input->getGesture()->isMovingObjects();
}

void CanvasPanel::setSnapDragging(bool on) {
    AppSettings::getInstance().setSnapDraggingState(on);
}

// ---- Texts

void CanvasPanel::armTextTool() {
    // With additions locked, neither the tool nor its button changes, and the focus stays where it
    // was.
    if (m_spread.getDocument().lockAddTextToPage) return;
    m_input->setTextTool(true);
    // The button is set together with the input's state, here and in disarmTextTool. Changing one
    // alone would leave the button showing something other than what isTextToolArmed reports.
    m_addTextButton->setToggled(true);
    SetFocus();
}

void CanvasPanel::disarmTextTool() {
    m_input->setTextTool(false);
    m_addTextButton->setToggled(false);
}

bool CanvasPanel::isTextToolArmed() const {
    return m_input->isTextToolArmed();
}

void CanvasPanel::editText(int page, int index) {
    // The qualifier is needed because this method's own name hides the free function. The page's
    // canvas becomes the parent of the dialog.
    Ov::editText(m_spread, page, index, makeTextEditor(m_spread.getDocument(), getCanvasForPage(page)));
    // Runs whatever the outcome was, so a cancelled dialog is followed by a refresh too.
    refreshCanvases();
}

void CanvasPanel::editContextText() {
    // An index of 0 or more means that a context menu belongs to an object of the current page. It
    // goes before the selection, which may hold something else.
    if (m_input->getContextObject() >= 0) return editText(getCurrentPageIndex(), m_input->getContextObject());
    const auto selected = m_spread.getSelected();
    if (selected.empty()) return editSpineText();
    // Among photos a text is what there is to write.
    const auto text = std::ranges::find_if(
        selected, [](const PlacedObject& placed) { return isExactly<OvText>(*placed.object); });
    // With a photo, a text and another photo selected, the text is edited; with photos alone, the
    // first of them. The early return above guarantees that front() has an element.
    const PlacedObject& edited = text != selected.end() ? *text : selected.front();
    editText(edited.page, edited.index);
}

/// For the keyboard, which can't select it.
void CanvasPanel::editSpineText() {
    for (const int page : m_spread.getShownPages()) {
        // A null object marks the end of the page's list and ends the loop, so no count is needed.
        for (int index = 0; const OvPageObject* object = m_spread.getObject(page, index); ++index) {
            // The first spine text found on the shown pages is the one opened. Without any,
            // nothing happens.
            if (isExactly<PageObjects::SpineText>(*object)) return editText(page, index);
        }
    }
}

void CanvasPanel::addTextBox(int page, const OvRect& box) {
    Ov::addTextBox(m_spread, page, box, makeTextEditor(m_spread.getDocument(), getCanvasForPage(page)));
    refreshCanvases();
}

// ---- Marks

void CanvasPanel::setDropFeedback(MarkList marks) {
    // The new list replaces the earlier feedback as a whole, so an empty list takes it off the
    // screen.
    m_dropFeedback = std::move(marks);
    updateMarks();
}

// The whole list is built anew and compared with the last one, and only areas that differ are
// painted again. Selection comes first, then the gesture, then the drop feedback, which is also
// the order OnPaint paints them in.
void CanvasPanel::updateMarks() {
    MarkList marks;
    // Without valid pages the new list stays empty, so that marks still on the screen count as
    // gone and their areas are refreshed.
    if (hasValidPages()) {
        markSelection(marks, m_spread, getPageViews(), isMovingObjects());
        if (const Gesture* gesture = m_input->getGesture()) gesture->draw(marks);
        marks.insert(marks.end(), m_dropFeedback.begin(), m_dropFeedback.end());
    }
    const wxSize size = GetClientSize();
    wxRegion changed;
    marks.visitChanges(m_marks, [&](const OvRect& area) {
        // Edges are rounded outwards to whole pixels and cut off at the panel's borders. An area
        // from 10.4 to 15.6 becomes 10 to 16, six pixels wide. One that lies wholly outside ends
        // up with left not below right and is skipped.
        const double left = std::floor(std::max(area.x, 0.0)),
                     right = std::ceil(std::min<double>(area.x + area.w, size.x));
        const double top = std::floor(std::max(area.y, 0.0)),
                     bottom = std::ceil(std::min<double>(area.y + area.h, size.y));
        if (left < right && top < bottom)
            changed.Union(int(left), int(top), int(right - left), int(bottom - top));
    });
    // Must follow the comparison, which needs the old list.
    m_marks = std::move(marks);
    for (const wxRect& area : rectsOf(changed)) RefreshRect(area, false);  // with the canvases that lie there
}

const MarkList& CanvasPanel::getMarksToPaint() {
    // A gesture keeps them up to date; anyone else may have changed the selection and only asked for
    // painting.
    if (!isGestureRunning()) updateMarks();
    return m_marks;
}

/// The grey around the pages, with the marks that reach into it.
void CanvasPanel::OnPaint(wxPaintEvent&) {
    // wxWidgets wants a wxPaintDC made in every paint handler, even when nothing gets drawn, so
    // this stands before the early return.
    wxPaintDC dc(this);
    const wxSize size = GetClientSize();
    wxRegion grey;
    for (const wxRect& area : getAreasToPaint(dc, size)) grey.Union(area);
    for (const wxWindow* child : GetChildren()) {
        // Children paint themselves, hence their rectangles are taken out. Top-level children are
        // passed over because their positions don't count in the panel's pixels.
        if (child->IsShown() && !child->IsTopLevel() && !grey.IsEmpty()) grey.Subtract(child->GetRect());
    }
    // Asking for the marks also brings m_marks up to date when no gesture is running, and the loop
    // below reads that member directly.
    if (grey.IsEmpty() || getMarksToPaint().empty()) return;

    if (!m_greyBuffer) m_greyBuffer = std::make_unique<DibOffscreenBuffer>(size.x, size.y);
    DibOffscreenBuffer& buffer = *m_greyBuffer;
    buffer.setScale(int(std::lround(GetContentScaleFactor())));
    buffer.checkSize(size.x, size.y);
    const wxColour colour = GetBackgroundColour();
    // Everything left of the right canvas belongs to the left page. With that canvas hidden, the
    // left side gets the full width. In a panel 1200 pixels wide with the right canvas at 600, the
    // sides are 0 to 600 and 600 to 1200.
    const int gutter = m_rightCanvas->IsShown() ? m_rightCanvas->GetPosition().x : size.x;
    for (const Canvas* canvas : getShownCanvases()) {
        wxRegion side(canvas == m_leftCanvas ? wxRect(0, 0, gutter, size.y)
                                             : wxRect(gutter, 0, size.x - gutter, size.y));
        side.Intersect(grey);
        const std::vector<wxRect> areas = rectsOf(side);
        if (areas.empty()) continue;
        buffer.limitTo(areas);
        buffer.clear({colour.Red(), colour.Green(), colour.Blue()});
        for (const Mark& mark : m_marks) {
            // A mark bound to its side is painted only on the pass for its own page. Others are
            // painted on both passes, so one that crosses the gutter gets both of its parts.
            if (!mark.style.staysOnItsSide || mark.style.page == canvas->getPageIndex())
                mark.paint(buffer, {});
        }
        for (const wxRect& area : areas)
            buffer.blitTo(dc, 0, 0, OvRect(area.x, area.y, area.width, area.height));
    }
}

std::optional<OvColour> CanvasPanel::getColourAt(const wxPoint& screen) const {
    for (const Canvas* canvas : getShownCanvases()) {
        const wxPoint pixel = canvas->ScreenToClient(screen);
        // The position is checked against the client area before the buffer is read, so the pixel
        // asked for lies within the canvas. The colour comes from the canvas's buffer and not from
        // the screen.
        if (canvas->IsShownOnScreen() && wxRect(canvas->GetClientSize()).Contains(pixel))
            return canvas->getRenderer().getBuffer().getPixel(pixel.x, pixel.y);
    }
    return std::nullopt;
}

}  // namespace Ov
