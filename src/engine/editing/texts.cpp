/*
 * Sets the alignment or the style of the selected objects and their partners, passing over those
 * whose font is locked. A new style may bring another font size, so the size is compared before
 * and after, and texts that had a template's place then keep the chosen one.
 */
#include "engine/editing/texts.h"

#include "engine/editing/spans.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textroom.h"
#include "engine/model/page/decoration.h"
#include "engine/templates/pageink.h"

namespace Ov {

void setTextAlignment(EditedSpread& spread, TextAlignment alignment) {
    for (const PlacedObject& placed : getSelectedWithPartners(spread)) {
        if (!placed.object->lockFont) placed.object->setTextAlignment(alignment);
    }
}

void applyTextStyle(EditedSpread& spread, const std::shared_ptr<const TextStyleBase>& style) {
    for (const PlacedObject& placed : getSelectedWithPartners(spread)) {
        if (placed.object->lockFont) continue;
        // Must be read before the style is set, or there would be no old size to compare with.
        const double size = placed.object->getTextStyle().getStyle().size;
        if (style->isCustom())
            setFont(*placed.object, style->getStyle(), spread.getDocument());
        else
            placed.object->setTextStyle(style);
        const bool isOtherSize = placed.object->getTextStyle().getStyle().size != size;
        if (isOtherSize && placed.object->isText() && hadTemplatesPlace(*placed.object))
            keepChosenSize(*placed.object);
    }
}

}  // namespace Ov
