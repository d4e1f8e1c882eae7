#include "engine/editing/texts.h"

#include "engine/editing/spans.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"

namespace Ov {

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
