#include "engine/autolayout/freewords.h"

#include <optional>
#include <set>

#include "engine/model/document/covering.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/choosebesttemplate.h"
#include "engine/templates/headroom.h"
#include "engine/templates/textplaces.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

/// Whether photos that get other places are to make room for the words. Not for those that lay on photos
/// before, which may be as the user wants it, nor beside a photo over two pages: others that make room might
/// come to lie on that.
bool areWordsToStayFree(const OvPage& before) {
    std::vector<OvRect> photos;
    for (const OvPageObject& object : before.objects()) {
        if (isSpanned(object) && !object.isBackground()) return false;
        if (isPhotoOrPlace(object)) photos.push_back(roomOf(object));
    }
    return shareOfWordsOnPhotos(before, photos) == 0;
}

/// The user has written something, and no template has a place for words there: the next one would move them
/// to its own, which no photo covers.
bool areWordsLoose(const OvPage& page) {
    return Template::hasWrittenText(page) &&
           std::ranges::none_of(page.objects(), [](const OvPageObject& object) {
               return isExactly<OvText>(object) && hadTemplatesPlace(object);
           });
}

/// Each once, however often it is there.
std::set<wxString> photosOn(const OvPage& page) {
    std::set<wxString> photos;
    for (const OvPageObject& object : page.objects()) {
        const OvPicture* photo = asExactly<OvPicture>(object);
        if (photo && !photo->isPackageImage()) photos.insert(photo->getImageReference().location);
    }
    return photos;
}

/// As large as it can be there, and as near as can be to where it was.
OvRect fitInto(const OvRect& area, const OvRect& whole) {
    const double share = std::min(OvRect::fitScale(whole, area).scale, 1.0);
    const OvRect smaller = shrunk(whole, whole, share);
    return {std::clamp(smaller.x, area.x, std::max(area.x, area.x + area.w - smaller.w)),
            std::clamp(smaller.y, area.y, std::max(area.y, area.y + area.h - smaller.h)), smaller.w,
            smaller.h};
}

}  // namespace

bool wereWordsFree(const OvPage& page, const OvDoc& document, int number) {
    const std::set<wxString> photos = photosOn(page);
    const OvPageObject* words = nullptr;
    const OvPage* former = &page;
    std::ptrdiff_t most = -1;
    for (int index = 1; index <= document.getNrPages(); ++index) {
        const OvPage& old = document.getPage(index);
        for (const OvPageObject& text : old.objects()) {
            if (!isExactly<OvText>(text) || holdsTemplatesWords(text)) continue;
            const auto isSame = [&text](const OvPageObject& object) {
                return isExactly<OvText>(object) && object.getText() == text.getText() &&
                       object.getRect() == text.getRect();
            };
            if (words ? !isSame(*words) : std::ranges::none_of(page.objects(), isSame)) continue;
            words = &text;
            const std::set<wxString> others = photosOn(old);
            const std::ptrdiff_t shared = std::ranges::count_if(
                photos, [&others](const wxString& photo) { return others.contains(photo); });
            if (shared > most || (shared == most && index == number)) former = &old;
            most = std::max(most, shared);
        }
    }
    return areWordsToStayFree(*former);
}

bool makesRoomForWords(const Template::Doc& layout, const OvPage& before, bool replaceText) {
    const bool placesWords = layout.page.hasText() && (replaceText || !areWordsLoose(before));
    return !placesWords && !Template::reachesBleed(layout.page, layout.area) && areWordsToStayFree(before);
}

void keepPhotosOffWords(OvPage& page, const OvRect& safe, bool wereFree) {
    constexpr double gap = 4;  // millimetres
    const double smallestPart = wereFree ? 0.5 : 0.7;
    std::vector<OvPageObject*> moving;
    std::vector<OvRect> photos;
    std::optional<OvRect> all;
    for (OvPageObject& object : page.objects()) {
        const bool isPhoto = isPhotoOrPlace(object);
        if (!isPhoto && (!isTemplatesSticker(object) || object.lockMove)) continue;
        if (isStaying(object)) return;
        const OvRect room = roomOf(object);
        if (!isPhoto && (room.w > safe.w || room.h > safe.h)) return;  // a panel of the page itself
        if (isPhoto) photos.push_back(room);
        all = unite(all.value_or(room), room);
        moving.push_back(&object);
    }
    if (shareOfWordsOnPhotos(page, photos) == 0) return;

    const OvRect whole = *all;
    // Those that reach the edge come inside, too: they would end just before the cut.
    OvRect area = shrunk(safe, safe, Template::mostOfSafeArea);
    OvRect room = whole;
    const std::vector<OvRect> words = roomsOfWords(page);
    const auto findHit = [&] {
        return std::ranges::find_if(words, [&](const OvRect& each) { return overlaps(room, each); });
    };
    for (auto hit = findHit(); hit != words.end(); hit = findHit()) {
        const std::vector<OvRect> sides = stripsBeside(grown(*hit, gap), area);
        const auto scaleIn = [&](const OvRect& side) { return OvRect::fitScale(whole, side).scale; };
        const auto best = std::ranges::max_element(sides, {}, scaleIn);
        if (best == sides.end()) return;
        area = *best;
        room = fitInto(area, whole);
        if (!(room.w >= smallestPart * whole.w)) return;
    }
    fitTogether(moving, room);
}

}  // namespace Ov
