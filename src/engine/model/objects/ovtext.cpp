/*
 * Scales, resizes, draws and stores text boxes, and decides when to warn that words lie too near
 * the page edge. Changes of size go through the stored rectangle, while helpers for the room of a
 * text say whether its height scales along. Whether a box is still a placeholder rests on
 * comparing its words with a copy taken earlier, so the words must be in place before that copy is
 * made, both in setPlaceholder and on loading.
 */
#include "engine/model/objects/ovtext.h"

#include <cmath>

#include "engine/model/objects/elementtext.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textroom.h"
#include "engine/persist/archivecursor.h"
#include "engine/settings/translate.h"
#include "engine/values/rects.h"

using Ov::Edges;
using Ov::translate;

namespace {

constexpr double smallestSide = 2;  // millimetres

}  // namespace

std::unique_ptr<OvPageObject> OvText::clone() const {
    return std::make_unique<OvText>(*this);
}

// Scales the height in any case, unlike scaleThenOffset, which asks scaleRoom first.
void OvText::scale(double factor) {
    const OvRect rect = getRect();
    setRect({rect.x * factor, rect.y * factor, rect.w * factor, rect.h * factor});
}

void OvText::scaleThenOffset(double factor, double dx, double dy) {
    const OvRect rect = getRect();
    const bool keepsToRoom = Ov::scaleRoom(*this, factor);
    // Position is scaled before the offset is added: x 20 with factor 2 and dx 10 becomes 50. A
    // height of 30 becomes 60 if the text keeps to its room, and otherwise stays 30.
    setRect({rect.x * factor + dx, rect.y * factor + dy, rect.w * factor,
             keepsToRoom ? rect.h * factor : rect.h});
    // Comes last, so that the text is fitted with the new rectangle already stored.
    if (keepsToRoom) Ov::fitToShownText(*this);
}

OvRect OvText::getBoundsAt(const Ov::Point& offset) const {
    return getTextAnchor(Ov::movedBy(getFramedRect(), offset));
}

bool OvText::canResizeWithHandle(Edges handle) const {
    // The handle is compared as a whole, so a corner, which combines two edges, is refused.
    return (handle == Edges::left || handle == Edges::right) && isMovable() && !lockResize;
}

bool OvText::resizeByHandle(double zoom, const OvRect& startRect, const OvRect&, const Ov::Point& startPoint,
                            const Ov::Point& point, Edges handle) {
    return resizeBySides(zoom, startRect, startPoint, point, handle, smallestSide);
}

Edges OvText::getResizeHandleMask() const {
    if (!isMovable()) return Edges::none;
    switch (getTextAlignment()) {
        case TextAlignment::left:
            return Edges::top | Edges::left;
        case TextAlignment::right:
            return Edges::top | Edges::right;
        case TextAlignment::centre:
            break;
    }
    return Edges::top;
}

void OvText::setPlaceholder(bool on) {
    if (on) m_placeholderText = getText();
    // Switching off works only once the words differ from the copy. A slot showing "Title" stays a
    // placeholder after setPlaceholder(false); when it shows "Rome", the same call ends it. A box
    // that wasn't one stays so.
    m_isPlaceholder = on || (m_isPlaceholder && getText() == m_placeholderText);
}

bool OvText::isCloseToPageEdge(const OvDoc& document, const Ov::Point& offset, int page, double) const {
    // Measures the words as drawn and not the box, so a wide box with short words doesn't warn
    // merely because its empty part nears the edge.
    const OvRect words = Ov::findDrawnWords(*this);
    const OvRect bounds = Ov::movedBy(words, offset);
    // Words that are wholly off the page would be missing in print, and an empty box there has none.
    return !isInsideMargins(document, bounds, page) &&
           !(getText().empty() && isOffPage(document, bounds, page));
}

wxString OvText::getEdgeWarningTitle() const {
    return translate("Text close to page edge");
}

wxString OvText::getEdgeWarningText() const {
    return translate(
        "You have placed a text box so that its edge is close to the edge or part of the text is off the "
        "page.\n\nTo ensure all the text is visible on the page move the text box inwards until the edge "
        "warning icon disappears.");
}

void OvText::draw(Ov::Renderer& renderer, const Ov::DrawOptions& options) const {
    renderer.drawTextObject(*this, options.zoom, options.clip);
    if (options.showWarnings) renderer.drawObjectOverlay(*this, options);
}

void OvText::serialize(persist::ArchiveCursor& archive) {
    // The base class goes first: on loading it brings the text that is copied into
    // m_placeholderText below.
    OvPageObject::serialize(archive);
    if (!archive.loading()) {
        archive.write("isPlaceholder", m_isPlaceholder);
        archive.write("rotation", static_cast<int32_t>(m_fineRotation));
        writeElementText(archive, "defaultText", m_defaultText);
        return;
    }
    m_isPlaceholder = false;
    archive.read("isPlaceholder", m_isPlaceholder, 0, false);
    // The copy isn't stored itself, so the loaded words become the ones that a placeholder is
    // compared with.
    m_placeholderText = getText();
    double rotation = 0;
    archive.read("rotation", rotation, 0, false);
    // A rotation that is infinite or not a number would spoil all geometry worked out from it, so
    // it counts as 0.
    m_fineRotation = std::isfinite(rotation) ? rotation : 0;
    m_defaultText = readElementText(archive, "defaultText");
}

wxString OvText::dump() const {
    return wxString::Format("OvText: outerRect %s text '%s' style '%s' isMoveable %d",
                            getFramedRect().toText(), getText(), getTextStyle().getStyle().styleID,
                            isMovable());
}
