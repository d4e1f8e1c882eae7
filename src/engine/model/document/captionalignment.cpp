/*
 * Moves the words of photos to the end that lies on the page. Two tags remember which alignment
 * was set here, so that it can be taken back later, but only while the photo still has it. One
 * serves photos still without words, the other those on a page that changes its side.
 */
#include "engine/model/document/captionalignment.h"

#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/photoplace.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double sameLine = 1;  // millimetre
constexpr char endOfWordsTag[] = "endOfWords";
constexpr char turnedWordsTag[] = "turnedWords";

wxString toText(TextAlignment end) {
    return wxString::Format("%d", int(end));
}

/// The user may have chosen another end since.
bool isStillAt(const char* tag, const OvPageObject& photo) {
    const TagEntry* end = photo.getTagTable().find(tag);
    return end && end->value == toText(photo.getTextAlignment());
}

}  // namespace

bool awaitsCaption(const OvPageObject& photo) {
    return photo.isMovable() && photo.getText().empty() && isPhotoOrPlace(photo);
}

void alignComingWords(OvPageObject& photo, const OvRect& page) {
    if (!awaitsCaption(photo)) return;
    const OvRect room = roomOf(photo);
    const bool isOverLeft = room.x < page.x - sameLine;
    const bool isOverRight = room.x + room.w > page.x + page.w + sameLine;
    if (isOverLeft || isOverRight) {
        using enum TextAlignment;
        // Over the left side only gives right, over the right side only gives left, over both
        // gives centre.
        photo.setTextAlignment(!isOverLeft ? left : !isOverRight ? right : centre);
        photo.setTag(endOfWordsTag, toText(photo.getTextAlignment()));
        return;
    }
    // The photo is inside again: the style's default returns, unless the alignment has been
    // changed since it was tagged.
    if (isStillAt(endOfWordsTag, photo) || isStillAt(turnedWordsTag, photo))
        photo.setTextAlignment(photo.getTextStyle().getStyle().defaultAlign);
}

void keepWordsOnPage(OvPageObject& photo, const OvRect& page) {
    using enum TextAlignment;
    const OvRect rect = swappedIfAcross(photo.getFramedRect(), photo.getSnappedRotation());
    const bool isOverLeft = rect.x < page.x;
    const bool isOverRight = rect.x + rect.w > page.x + page.w;
    // Equal flags mean that it reaches over neither side or over both, where the other end would
    // be no better.
    if (!photo.isPicture() || isOverLeft == isOverRight) return;
    if (photo.getTextAlignment() == (isOverLeft ? left : right))
        photo.setTextAlignment(isOverLeft ? right : left);
}

void turnWords(OvPageObject& photo, const OvRect& page) {
    using enum TextAlignment;
    // An earlier turn is undone before the new position is looked at. Words turned from left to
    // right over the left side go back to left once the photo reaches over the right one, and stay
    // there.
    if (isStillAt(turnedWordsTag, photo))
        photo.setTextAlignment(photo.getTextAlignment() == left ? right : left);
    photo.removeTag(turnedWordsTag);
    const TextAlignment end = photo.getTextAlignment();
    keepWordsOnPage(photo, page);
    // Tagged only if the words really moved, so the next turn has nothing to undo otherwise.
    if (photo.getTextAlignment() != end) photo.setTag(turnedWordsTag, toText(photo.getTextAlignment()));
}

}  // namespace Ov
