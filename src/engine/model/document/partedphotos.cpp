#include "engine/model/document/partedphotos.h"

#include <wx/log.h>

#include <algorithm>

#include "engine/core/textexception.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/page/ovpage.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double leastRoom = 0.2;     // of the safe rectangle, for the photo
constexpr double shareOfWidth = 0.4;  // that it gets from the others
constexpr double gap = 5;             // millimetres
constexpr double rounding = 0.5;      // millimetres
constexpr double hardlyMore = 0.1;    // of the smaller one is hidden

double overlapOf(const OvRect& a, const OvRect& b) {
    return std::max(hiddenShare(a, b), hiddenShare(b, a));
}

/// With the words below it.
void fitWhole(OvPageObject& photo, OvRect room) {
    try {
        photo.fitInside(room);
        if (!photo.canHaveText() || photo.getText().empty()) return;
        room.h -= textHeight(photo);
        photo.fitInside(room);
    } catch (const TextException& error) {
        wxLogMessage("A photo keeps its size: %s", error.message());  // its frame's package is gone
    }
}

/// As wide as the page allows, and about as high up as it was. If others lay on it, it goes to the top or the
/// foot of the page where they hide less of it.
void showWhole(OvPageObject& photo, const OvRect& before, const OvRect& safe,
               const std::vector<OvPageObject*>& others) {
    const double height = std::min(before.h, safe.h);
    fitWhole(photo, {safe.x, std::clamp(before.y, safe.y, safe.y + safe.h - height), safe.w, height});

    const OvRect seen = photo.getRotatedBounds();
    const double end = seen.y + seen.h + (photo.getText().empty() ? 0 : textHeight(photo));
    const auto hiddenAfter = [&](double way) {
        double hidden = 0;
        for (const OvPageObject* other : others) {
            if (!other->isEmbellishment())
                hidden += hiddenShare({seen.x, seen.y + way, seen.w, seen.h}, other->getRotatedBounds());
        }
        return hidden;
    };
    photo.moveVertically(std::ranges::min({0.0, safe.y - seen.y, safe.y + safe.h - end}, {}, hiddenAfter));
}

}  // namespace

void settlePartedPhoto(OvPage& page, OvPageObject& photo, const OvRect& before, const PageArea& area) {
    if (photo.isBackground()) return giveRoom(photo, area.bleed);
    const bool isTooWide = photo.getRotatedBounds().w > area.bleed.w + rounding;
    std::vector<OvPageObject*> others;
    for (OvPageObject& object : page.objects()) {
        if (&object != &photo && object.isMovable() && !object.isBackground()) others.push_back(&object);
    }
    if (isTooWide && (photo.isUserPhoto() || photo.placeholderFlag()))
        showWhole(photo, before, area.safe, others);

    const OvRect now = photo.getRotatedBounds();
    const bool anyHidden = std::ranges::any_of(others, [&](const OvPageObject* object) {
        const OvRect bounds = object->getRotatedBounds();
        return !object->isEmbellishment() && overlapOf(bounds, now) > overlapOf(bounds, before) + hardlyMore;
    });
    if (!anyHidden) return;

    OvRect room = commonPart(before, area.safe);
    if (!hasArea(room) || areaOf(room) < leastRoom * areaOf(area.safe)) {
        const OvRect& safe = area.safe;
        const bool isLeft = centreOf(now).x < centreOf(safe).x;
        const double width = shareOfWidth * safe.w;
        const double rest = safe.w - width - gap;
        room = {isLeft ? safe.x : safe.x + rest + gap, safe.y, width, safe.h};
        fitTogether(others, {isLeft ? safe.x + width + gap : safe.x, safe.y, rest, safe.h});
    }
    fitWhole(photo, room);
}

}  // namespace Ov
