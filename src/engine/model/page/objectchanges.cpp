/*
 * Makes one change to all objects of a page that it suits, mostly by asking each object whether it
 * can take it. Objects are altered in place and none is added, removed or moved in the order, so
 * indexes and span links stay valid and the page's lock isn't needed.
 */
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/page/ovpage.h"
#include "engine/values/rects.h"

using Ov::asExactly;
using Ov::isExactly;
using Ov::PageObjects::SpineText;

void OvPage::setNeedsLayout(bool on) {
    for (OvPageObject& object : objects()) object.needsLayout = on;
}

void OvPage::enableAutoColourCorrection() {
    for (OvPageObject& object : objects()) {
        if (object.canApplyEffects()) object.setAutoColourCorrection(true);
    }
}

void OvPage::disableAutoColourCorrection() {
    for (OvPageObject& object : objects()) {
        if (object.canApplyEffects()) object.setAutoColourCorrection(false);
    }
}

void OvPage::applyFrameTypeToAll(const Ov::FrameType& frameType) {
    for (OvPageObject& object : objects()) {
        // A background is passed over even if it could have a frame.
        if (object.canAddOrDeleteFrame() && !object.isBackground()) object.applyFrameType(frameType, false);
    }
}

void OvPage::clearCaptions() {
    for (OvPageObject& object : objects()) {
        if (object.canEditCaption()) object.clearText();
    }
}

void OvPage::resetCaptionsFromSource() {
    for (OvPageObject& object : objects()) {
        if (object.canEditCaption()) object.resetTextFromSource();
    }
}

void OvPage::clearSpineText() {
    if (SpineText* text = findSpineText()) text->setText({});
}

void OvPage::makePackagePicturesEmbellishments() {
    for (OvPageObject& object : objects()) {
        // A picture that can be replaced remains a photo, and so does one whose flag is other than
        // 1.
        if (isExactly<OvPicture>(object) && !object.isEmbellishment() && object.getAceFlag() == 1 &&
            !object.canReplace()) {
            object.setEmbellishment(true);
        }
    }
}

void OvPage::ensurePixelSizes() {
    for (OvPageObject& object : objects()) {
        if (const auto* picture = asExactly<OvPicture>(object)) picture->ensurePixelSize();
    }
}

// Each call shifts the objects again, so a page must go through this once: a corner at 10, 10
// comes to 0, 0, and a second call would take it to -10, -10.
void OvPage::convertPreVersion12Cover() {
    for (OvPageObject& object : objects()) object.setRect(Ov::movedBy(object.getRect(), -10, -10));
}
