/*
 * Holds the behaviour that page objects share: text, style, priority, and the answers to what the
 * user may do. The setters for text, alignment, style and priority store their value and then
 * clear the placeholder; setObjectType and replaceFaces leave it alone. The permission methods
 * combine lock flags with virtual answers such as isMovable() and isBackground(), so a subclass
 * can change them by overriding those.
 */
#include "engine/model/objects/ovpageobject.h"

#include "engine/media/picframe.h"
#include "engine/model/objects/textink.h"
#include "engine/model/pdfpage.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/text/pagetext.h"
#include "engine/text/textstyleid.h"

OvPageObject::OvPageObject() {
    // One default style serves all objects, so the pointer is set from the start without a new
    // style for each.
    static const auto title = std::make_shared<const Ov::TextStyleId>("title");
    m_textStyle = title;
}

void OvPageObject::setObjectType(Ov::ObjectType type) {
    m_objectType = type;
    // Overrides an earlier setMovable(); subclasses that mustn't lose that write m_objectType
    // directly.
    m_isMovable = type == Ov::ObjectType::free;
}

void OvPageObject::setPriority(Priority priority) {
    m_priority = priority;
    setPlaceholder(false);
}

wxString OvPageObject::getScaleCommandName() const {
    return Ov::translate("Scale photo");
}

const SpanRecord& OvPageObject::getSpan() const {
    // Static, so the returned reference stays valid and callers can read the direction without a
    // null check.
    static const SpanRecord noSpan;
    return noSpan;
}

std::shared_ptr<Ov::PicFrame> OvPageObject::getFrameImage(int kind) const {
    const Ov::FrameType frame = getFrameType();
    return frame.style == Ov::FrameType::image ? Ov::PicFrame::getAround(getRect(), frame.path, kind)
                                               : nullptr;
}

// ---- What the user may do

bool OvPageObject::canSelect() const {
    return !lockSelect || Ov::AppSettings::getInstance().getCreatorMode();
}

bool OvPageObject::canResizeWithHandle(Ov::Edges handle) const {
    using enum Ov::Edges;
    const Ov::Edges column = handle & (left | right), row = handle & (top | bottom);
    // A corner such as left with top passes; none, or two opposite sides together, doesn't.
    return handle != none && column != (left | right) && row != (top | bottom);
}

bool OvPageObject::canMoveFreely() const {
    return isMovable() && !isBackground() && !lockMove;
}

bool OvPageObject::canMoveFreelyUnspanned() const {
    return canMoveFreely() && getSpan().direction == SpanRecord::none;
}

bool OvPageObject::canResizeFreely() const {
    // Stricter than canMoveFreely(): a spanned object may still move but not resize.
    return isMovable() && !isBackground() && !lockMove && !lockResize &&
           getSpan().direction == SpanRecord::none;
}

void OvPageObject::swapLocks(OvPageObject& other) {
    // A picture's package may lock its effects: that answer moves too.
    const bool othersEffects = other.isEffectsLocked();
    // Swapping through the base class exchanges the locks alone and leaves the rest of both
    // objects in place.
    PageObjectLocks& mine = *this;
    PageObjectLocks& others = other;
    std::swap(mine, others);
    lockEffects = othersEffects;
    // Swaps this one back, so each object keeps its own.
    std::swap(lockFont, other.lockFont);
}

// ---- Text

void OvPageObject::setText(const wxString& text) {
    m_text = Ov::cleanStoredText(text);
    setPlaceholder(false);
}

void OvPageObject::setTextAlignment(TextAlignment alignment) {
    m_textAlignment = alignment;
    setPlaceholder(false);
}

void OvPageObject::setTextStyle(std::shared_ptr<const Ov::TextStyleBase> style) {
    m_textStyle = std::move(style);
    setPlaceholder(false);
}

void OvPageObject::replaceFaces(const std::map<wxString, wxString>& newNames) {
    if (!m_textStyle->isCustom()) return;
    // Copies of the object may share the style, so the faces are renamed in a clone that then
    // replaces it here.
    std::shared_ptr<Ov::TextStyleBase> style = m_textStyle->clone();
    style->replaceFace(newNames);
    m_textStyle = std::move(style);
}

double OvPageObject::getTextWidth() const {
    return Ov::maxLineWidth(Ov::wrapPageText(getText(), getTextStyle().getStyle(), getBoundingRect().w));
}

OvRect OvPageObject::getTextAnchor(const OvRect& box) const {
    const double width = getTextWidth();
    double x = box.x;
    // In a box at x 10, 100 wide, a text 40 wide starts at 10 on the left, 40 when centred and 70
    // on the right.
    if (m_textAlignment == TextAlignment::centre) x += (box.w - width) / 2;
    if (m_textAlignment == TextAlignment::right) x += box.w - width;
    return {x, box.y, width, box.h};
}

bool OvPageObject::drawToPdf(Ov::PdfPage& page, const Ov::Point& offset) const {
    const OvRect box = getBoundingRect();
    const auto [words, style] = Ov::getDrawnText(*this);
    page.drawText(style, words, {box.x + offset.x, box.y + offset.y}, box.w, m_textAlignment);
    return true;
}
