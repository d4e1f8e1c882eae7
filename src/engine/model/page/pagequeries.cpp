/*
 * Answers questions about a page by going through its objects, without changing them. Most queries
 * are one count or one any/all test over objects(). Where the kind of object matters they ask for
 * the exact class, so an object of a derived class isn't taken for its base. The search for the
 * spine text runs through indexOfSpineText, on which the other spine text queries rest.
 */
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/page/ovpage.h"

using Ov::isExactly;
using Ov::isSpanned;
using Ov::PageObjects::Logo;
using Ov::PageObjects::SpineText;

namespace {

template <class Objects, class Condition>
int countIf(const Objects& objects, Condition condition) {
    return static_cast<int>(std::ranges::count_if(objects, condition));
}

}  // namespace

// Each flag lets in a kind that is otherwise left out, and a picture has to pass all three tests.
// An embellishment with an ace flag counts only if both aceFlagged and embellishments are set.
int OvPage::countPictures(bool backgrounds, bool aceFlagged, bool embellishments) const {
    return countIf(objects(), [=](const OvPageObject& object) {
        return isExactly<OvPicture>(object) && (backgrounds || !object.isBackground()) &&
               (aceFlagged || object.getAceFlag() == 0) && (embellishments || !object.isEmbellishment());
    });
}

// Counts filled places too, as far as their object can be a placeholder; countPhotoSlots looks at
// isPlaceholder alone.
int OvPage::countPlaceholders() const {
    return countIf(objects(), [](const OvPageObject& object) {
        return !isExactly<OvText>(object) && !isExactly<SpineText>(object) && !isExactly<Logo>(object) &&
               !object.isBackground() && !object.isEmbellishment() &&
               (object.isPlaceholder() || object.canBePlaceholder());
    });
}

int OvPage::countPhotoSlots(bool placeholdersOnly) const {
    const int placeholders = countIf(objects(), [](const OvPageObject& object) {
        return !isExactly<OvText>(object) && !isExactly<OvPicture>(object) && object.isPlaceholder() &&
               !object.isBackground();
    });
    // Pictures count only on a page without placeholders. With 3 placeholders and 2 pictures the
    // result is 3; with none and 2 pictures it is 2, or 0 if placeholdersOnly is set.
    if (placeholders > 0 || placeholdersOnly) return placeholders;
    return countIf(objects(), isExactly<OvPicture, OvPageObject>);
}

int OvPage::countSpannedObjects() const {
    return countIf(objects(), isSpanned);
}

int OvPage::countMovableUnspannedObjects() const {
    return countIf(objects(), std::mem_fn(&OvPageObject::canMoveUnspanned));
}

bool OvPage::hasSpannedObject() const {
    return std::ranges::any_of(objects(), isSpanned);
}

bool OvPage::hasObjectNeedingLayout() const {
    return std::ranges::any_of(objects(), &OvPageObject::needsLayout);
}

bool OvPage::hasSpineText() const {
    return findSpineText() != nullptr;
}

bool OvPage::hasText() const {
    return std::ranges::any_of(objects(), isExactly<OvText, OvPageObject>);
}

bool OvPage::hasNonEmptyText() const {
    return std::ranges::any_of(objects(), [](const OvPageObject& object) {
        return isExactly<OvText>(object) && !object.getText().empty();
    });
}

SpineText* OvPage::findSpineText() {
    // Casting const away is allowed here, since this overload is called on a page that isn't
    // const.
    return const_cast<SpineText*>(std::as_const(*this).findSpineText());
}

const SpineText* OvPage::findSpineText() const {
    const int index = indexOfSpineText();
    // The static cast holds because indexOfSpineText has checked the exact class at this index.
    return index < 0 ? nullptr : static_cast<const SpineText*>(getObject(index));
}

int OvPage::indexOfSpineText() const {
    for (int i = 0; i < getObjectCount(); ++i) {
        if (isExactly<SpineText>(*m_objects[i])) return i;
    }
    return -1;
}

// True for a page without objects, as is isAllSelectable.
bool OvPage::canDeleteAll() const {
    return std::ranges::all_of(objects(), &OvPageObject::canDelete);
}

bool OvPage::isAllSelectable() const {
    return std::ranges::all_of(objects(), &OvPageObject::isSelectable);
}

bool OvPage::hasEffectsCapableObject() const {
    return std::ranges::any_of(objects(), &OvPageObject::canApplyEffects);
}

bool OvPage::hasCaptionCapableObject() const {
    return std::ranges::any_of(objects(), &OvPageObject::canEditCaption);
}

bool OvPage::hasConvertedTextStyle() const {
    return std::ranges::any_of(objects(), &OvPageObject::hasLegacyTextStyle);
}

// A page without pictures gives false, so true means that there is at least one picture and that
// none has another priority than Medium. Objects of other classes are passed over.
bool OvPage::hasOnlyDefaultPriorities() const {
    bool anyPicture = false;
    for (const OvPageObject& object : objects()) {
        if (!isExactly<OvPicture>(object)) continue;
        if (object.getPriority() != Priority::Medium) return false;
        anyPicture = true;
    }
    return anyPicture;
}

Ov::FrameType OvPage::getFirstFrameType() const {
    Ov::FrameType frameType;
    for (const OvPageObject& object : objects()) {
        frameType = object.getFrameType();
        // Stops at the first object with a frame. If none has one, the frame type of the last
        // object is returned, with the style none; an empty page gives a default one.
        if (frameType.style != Ov::FrameType::none) break;
    }
    return frameType;
}

void OvPage::collectFonts(std::set<wxString>& faces) const {
    for (const OvPageObject& object : objects()) object.collectFonts(faces);
}
