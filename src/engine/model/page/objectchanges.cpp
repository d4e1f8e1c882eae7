#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/page/ovpage.h"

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

void OvPage::scaleAll(double factor) {
    for (OvPageObject& object : objects()) object.scale(factor);
}

void OvPage::scaleXYAll(double factorX, double factorY) {
    for (OvPageObject& object : objects()) object.scaleXY(factorX, factorY);
}

void OvPage::scaleAboutAll(double x, double y, double factor) {
    for (OvPageObject& object : objects()) object.scaleAbout(x, y, factor);
}

void OvPage::scaleThenOffsetAll(double factor, double dx, double dy) {
    for (OvPageObject& object : objects()) object.scaleThenOffset(factor, dx, dy);
}

void OvPage::offsetThenScaleAll(double dx, double dy, double factor) {
    for (OvPageObject& object : objects()) object.offsetThenScale(dx, dy, factor);
}

void OvPage::scaleThenOffsetSelected(const Indexes& selection, double factor, double dx, double dy) {
    for (int index : selection) getObject(index)->scaleThenOffset(factor, dx, dy);
}

void OvPage::moveSelectedHorizontally(const Indexes& selection, double dx) {
    for (int index : selection) getObject(index)->moveHorizontally(dx);
}

void OvPage::moveSelectedVertically(const Indexes& selection, double dy) {
    for (int index : selection) getObject(index)->moveVertically(dy);
}

void OvPage::moveUnfixedHorizontally(double dx, bool includeEmbellishments) {
    for (OvPageObject& object : objects()) {
        if (object.isProductStamp() || (object.isEmbellishment() && !includeEmbellishments)) continue;
        object.moveHorizontally(dx);
    }
}

void OvPage::mirrorHorizontally(double axisX) {
    for (OvPageObject& object : objects()) {
        if (!object.canAlign() || isExactly<SpineText>(object)) continue;
        OvRect rect = object.getFramedRect();
        rect.x = 2 * axisX - (rect.x + rect.w);
        object.resizeTo(rect);
    }
}

void OvPage::convertPreVersion12Cover() {
    for (OvPageObject& object : objects()) {
        OvRect rect = object.getRect();
        rect.x -= 10;
        rect.y -= 10;
        object.setRect(rect);
    }
}

void OvPage::rotatePlaceholdersQuarterTurn(const OvRect& page, double factorX, double factorY) {
    for (OvPageObject& object : objects()) {
        if (!object.isPlaceholder()) continue;
        const OvRect rect = object.getFramedRect();
        object.resizeTo(
            {page.w - (rect.y + rect.h) * factorX, rect.x * factorY, rect.h * factorX, rect.w * factorY});
    }
}
