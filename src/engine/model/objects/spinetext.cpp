#include "engine/model/objects/spinetext.h"

#include <algorithm>

#include "engine/image/screencolour.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/textink.h"
#include "engine/settings/translate.h"
#include "engine/text/pagetext.h"
#include "engine/text/textstylecustom.h"
#include "engine/text/textstyleid.h"

namespace Ov::PageObjects {
namespace {

/// The spine shows the cover's colour over its whole height, above and below the box of the text too.
void drawStrip(Renderer& renderer, const OvDoc& document, const OvRect& spine, double zoom) {
    const OvColour cover = toScreenColour(document.coverColour);
    const Surface::Colour colour{cover.r, cover.g, cover.b};
    renderer.setBrush({colour, true});
    renderer.setPen({colour, 1, Surface::Line::solid});
    const double margin = document.getMarginOrigin(0).y;
    const Point corner = renderer.pageToDevice({spine.x, spine.y - margin}, zoom);
    renderer.drawRectangleDevice(corner.x, corner.y, spine.w * zoom, (2 * margin + spine.h) * zoom);
}

}  // namespace

SpineText::SpineText(const wxString& text, const OvRect& rect) {
    setText(text);
    setRect(rect);
    m_fineRotation = 90;
    setTextStyle(std::make_shared<TextStyleId>("spine"));
    setTextAlignment(TextAlignment::centre);
    setObjectType(ObjectType::fixed);
}

std::unique_ptr<OvPageObject> SpineText::clone() const {
    return std::make_unique<SpineText>(*this);
}

wxString SpineText::getPromptText() {
    return translate("Double click here to edit spine text...");
}

std::optional<TextStyleDef> SpineText::fitStyle(double spineWidth, double coverScale) const {
    // Boards are a little larger than the cover on the screen. Their text isn't.
    const OvRect spine(0, 0, spineWidth, getRect().h * std::min(coverScale, 1.0));
    TextStyleDef style = getDrawnText(*this).style;
    if (!style.shrinkToFit(cleanForLayout(getText(), true), spine)) return {};
    return style;
}

void SpineText::draw(Renderer& renderer, const DrawOptions& options) const {
    const OvRect spine = getRect();
    if (options.document) drawStrip(renderer, *options.document, spine, options.zoom);
    // The prompt is a hint for whoever edits the cover; it isn't part of the book.
    if (getText().empty() && !options.showHints) return;

    SpineText shown = *this;
    // As it prints. Earlier versions let the user align and turn it.
    shown.setTextAlignment(TextAlignment::centre);
    shown.m_fineRotation = 90;
    if (getText().empty()) shown.setText(getPromptText());
    const auto style = shown.fitStyle(spine.w);
    if (!style) return;
    shown.setTextStyle(std::make_shared<TextStyleCustom>(*style));
    DrawOptions own = options;
    own.showWarnings = false;
    shown.OvText::draw(renderer, own);
}

}  // namespace Ov::PageObjects
