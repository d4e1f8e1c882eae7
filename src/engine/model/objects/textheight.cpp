#include "engine/model/objects/textheight.h"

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

}  // namespace Ov
