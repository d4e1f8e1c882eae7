#include "engine/editing/texts.h"

#include "engine/editing/spans.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/text/pagetext.h"

namespace Ov {

double textHeight(const OvPageObject& object) {
    return totalLineHeight(
        wrapPageText(object.getText(), object.getTextStyle().getStyle(), object.getBoundingRect().w));
}

void fitTextHeight(OvPageObject& object) {
    if (!object.isMovable()) return;
    constexpr double heightWithoutText = 4;
    const double height = textHeight(object);
    OvRect box = object.getBoundingRect();
    box.h = height > 0 ? height : heightWithoutText;
    object.setBoundingRect(box);
}

void fitToShownText(OvPageObject& object) {
    const bool wasPlaceholder = object.isPlaceholder();
    const bool showsDefault = object.getText().empty() && !object.getDefaultText().empty();
    if (showsDefault) object.setText(object.getDefaultText());
    fitTextHeight(object);
    if (showsDefault) object.setText({});
    object.setPlaceholder(wasPlaceholder);
}

void fitAllTexts(OvDoc& document) {
    const WorkingDocument working(document);
    for (int index = 0; index <= document.getNrPages(); ++index) {
        for (OvPageObject& object : document.getPage(index).objects()) {
            if (object.isText() || object.canEditCaption()) fitToShownText(object);
        }
    }
}

void setTextAlignment(EditedSpread& spread, TextAlignment alignment) {
    for (const PlacedObject& placed : getSelectedWithPartners(spread)) {
        if (!placed.object->lockFont) placed.object->setTextAlignment(alignment);
    }
}

void applyTextStyle(EditedSpread& spread, const std::shared_ptr<const TextStyleBase>& style) {
    for (const PlacedObject& placed : getSelectedWithPartners(spread)) {
        if (!placed.object->lockFont) placed.object->setTextStyle(style);
        fitTextHeight(*placed.object);
    }
}

}  // namespace Ov
