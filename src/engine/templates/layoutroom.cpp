/*
 * Finds the part of a page where a layout can go when other things stay there. Obstacles, with
 * some clearance, are cut out of the safe rectangle, the largest free rectangle is chosen, and
 * partOf() makes a page area of it again. findRoom() first tries findRoomBeside() and, unlike it,
 * always has an answer. The other functions divide a room between a layout and further photos,
 * bring its proportions closer to the page's, keep it off logos, or set photos in a grid.
 */
#include "engine/templates/layoutroom.h"

#include <algorithm>
#include <vector>

#include "engine/model/document/photocut.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

constexpr double leastShare = 0.2;  // of the safe rectangle, for up to four photos
// Asks for much less than leastShare, because the alternative is to hide a photo.
constexpr double tinyShare = 0.05;
constexpr double sharePerPhoto = 0.05;
constexpr double mostShareAsked = 0.6;
constexpr double clearance = 5;  // millimetres
constexpr double onPhoto = 0.8;  // of the safe rectangle's sides, where the layout lies on a photo

std::vector<OvRect> findTaken(const PageArea& area, const OvPage& page, const OvPage& otherHalf) {
    std::vector<OvRect> taken;
    const auto add = [&](const OvPageObject& object) {
        const OvRect bounds = object.getBoundsAt({});
        // The bare bounds decide whether something is in the way, and only then is the clearance
        // added. An object just outside the safe rectangle therefore takes nothing from it.
        if (!object.isBackground() && overlaps(bounds, area.safe)) taken.push_back(grown(bounds, clearance));
    };
    for (const OvPageObject& object : page.objects()) {
        if (isStaying(object)) add(object);
    }
    for (const OvPageObject& object : otherHalf.objects()) {
        // Of the other half only photos count, whereas on the page itself it is whatever stays.
        if (isExactly<OvPicture>(object) && !object.isEmbellishment()) add(object);
    }
    return taken;
}

/// All that reach from one obstacle or edge to the next.
std::vector<OvRect> findFreeRects(const OvRect& whole, const std::vector<OvRect>& taken) {
    std::vector<OvRect> free{whole};
    for (const OvRect& obstacle : taken) {
        std::vector<OvRect> left;
        // Each obstacle is cut out of what the earlier ones have left. Nothing may remain in the
        // end, so callers must expect an empty list.
        for (const OvRect& rect : free)
            std::ranges::copy(stripsBeside(obstacle, rect), std::back_inserter(left));
        free = std::move(left);
    }
    return free;
}

/// Nothing where even the largest has less than this share of the whole.
std::optional<OvRect> findLargestFree(const OvRect& whole, const std::vector<OvRect>& taken, double share) {
    const std::vector<OvRect> free = findFreeRects(whole, taken);
    const auto largest = std::ranges::max_element(free, {}, areaOf);
    if (largest == free.end() || areaOf(*largest) < share * areaOf(whole)) return std::nullopt;
    return *largest;
}

/// The part that has this safe rectangle. Where that ends with the whole one, a layout may reach the edge of
/// the paper.
PageArea partOf(const PageArea& whole, const OvRect& safe) {
    constexpr double same = 0.01;  // millimetres
    const OvRect& all = whole.safe;
    const bool left = safe.x <= all.x + same, top = safe.y <= all.y + same;
    const bool right = safe.x + safe.w >= all.x + all.w - same;
    const bool bottom = safe.y + safe.h >= all.y + all.h - same;
    // Each side is decided on its own. With paper from 0 to 200 and a safe rectangle from 10 to
    // 190, a part from 10 to 100 gets paper from 0 to 100: its left side reaches the edge, its
    // right side ends where the part does.
    const auto withEdgesOf = [&](const OvRect& paper) {
        const double x = left ? paper.x : safe.x, y = top ? paper.y : safe.y;
        return OvRect(x, y, (right ? paper.x + paper.w : safe.x + safe.w) - x,
                      (bottom ? paper.y + paper.h : safe.y + safe.h) - y);
    };
    return {safe, withEdgesOf(whole.page), withEdgesOf(whole.bleed)};
}

/// It doesn't grow with the photo.
double keylineOf(const OvPageObject& photo) {
    const FrameType frame = photo.getFrameType();
    return frame.style == FrameType::keyline ? frame.width : 0;
}

// Changes the photo as well as measuring it: the angle is snapped, and a crop that isn't the
// photo's own is reset. The room is read last, so that it reflects both. The keyline is taken off
// because it keeps its width when the rest is scaled.
OvRect wholeRoomWithoutKeyline(OvPageObject& photo) {
    photo.setFineRotation(snapAngle(photo.getFineRotation()));
    if (!hasOwnCrop(photo)) photo.resetCrop();
    return grown(roomOf(photo), -keylineOf(photo));
}

}  // namespace

std::optional<PageArea> findRoomBeside(const PageArea& area, const OvPage& page, const OvPage& otherHalf,
                                       int photos) {
    const std::vector<OvRect> taken = findTaken(area, page, otherHalf);
    if (taken.empty()) return area;
    // Four photos or fewer ask for 0.2 of the safe rectangle, eight for 0.4, and twelve or more
    // for 0.6.
    const double share = std::clamp(sharePerPhoto * photos, leastShare, mostShareAsked);
    const auto largest = findLargestFree(area.safe, taken, share);
    return largest ? std::optional(partOf(area, *largest)) : std::nullopt;
}

PageArea findRoom(const PageArea& area, const OvPage& page, const OvPage& otherHalf, int photos) {
    if (const auto beside = findRoomBeside(area, page, otherHalf, photos)) return *beside;
    const PageArea onTop = partOf(area, shrunk(area.safe, area.safe, onPhoto));
    const std::vector<OvRect> taken = findTaken(area, page, otherHalf);
    // Lying on top is accepted as long as no obstacle, its clearance included, is hidden by more
    // than mostHidden. Otherwise even a small free rectangle is preferred, and only without one
    // does the layout lie on top after all.
    const bool hidesOne = std::ranges::any_of(
        taken, [&](const OvRect& photo) { return hiddenShare(photo, onTop.safe) > mostHidden; });
    const auto largest = hidesOne ? findLargestFree(area.safe, taken, tinyShare) : std::nullopt;
    return largest ? partOf(area, *largest) : onTop;
}

SharedRoom shareRoom(const PageArea& area, int placed, int rest) {
    if (rest <= 0) return {area, {}};
    constexpr double least = 0.2, most = 0.6;
    OvRect layout = area.safe, others = area.safe;
    // A placed photo weighs twice as much as one of the rest: with three placed and two left over,
    // the rest get 2 / (2 + 6) = 0.25. In a room 200 wide that is 50 at the right, and the layout
    // keeps 145 after the clearance.
    const double share = std::clamp(double(rest) / (rest + 2 * placed), least, most);
    if (area.safe.w > area.safe.h) {
        others.w *= share;
        others.x += area.safe.w - others.w;
        layout.w -= others.w + clearance;
    } else {
        others.h *= share;
        others.y += area.safe.h - others.h;
        layout.h -= others.h + clearance;
    }
    return {partOf(area, layout), others};
}

PageArea keepProportions(const PageArea& room, const PageArea& area) {
    constexpr double slack = 1.15;
    OvRect safe = room.safe;
    // How much wider the room is in its proportions than the whole area; 1 means the same. For a
    // room of 100 x 100 in an area of 200 x 100 it is 0.5, so the height becomes 100 * 1.15 * 0.5
    // = 57.5, just within the slack.
    const double wider = safe.w / safe.h / (area.safe.w / area.safe.h);
    if (wider > slack) {
        safe.w *= slack / wider;
    } else if (wider < 1 / slack) {
        safe.h *= slack * wider;
    }
    safe.x += (room.safe.w - safe.w) / 2;
    safe.y += (room.safe.h - safe.h) / 2;
    // A side that was moved inwards no longer meets the room's safe rectangle, so there the layout
    // stops reaching for the paper's edge.
    return partOf(room, safe);
}

PageArea keepOffLogos(const PageArea& place, const OvPage& page) {
    std::vector<OvRect> taken;
    for (const OvPageObject& logo : page.objects()) {
        if (!isExactly<PageObjects::Logo>(logo)) continue;
        // A logo is an obstacle only if a text lies on it that had a template's place and doesn't
        // outlive layouts.
        const bool hasWords = std::ranges::any_of(page.objects(), [&](const OvPageObject& text) {
            return isExactly<OvText>(text) && hadTemplatesPlace(text) && !outlivesLayouts(text) &&
                   overlaps(roomOf(text), logo.getRect());
        });
        if (hasWords) taken.push_back(grown(logo.getRect(), clearance));
    }
    constexpr double least = 0.5;  // in less, photos become strips
    // Only the safe rectangle shrinks; page and bleed stay as they were. If less than half of it
    // would be left, it stays whole and the logos are ignored.
    return {findLargestFree(place.safe, taken, least).value_or(place.safe), place.page, place.bleed};
}

void standInRows(const std::vector<OvPageObject*>& photos, const OvRect& room) {
    const int count = static_cast<int>(photos.size());
    std::vector<OvRect> sizes;
    for (OvPageObject* photo : photos) sizes.push_back(wholeRoomWithoutKeyline(*photo));

    const auto cellFor = [&](int columns) {
        const int rows = (count + columns - 1) / columns;
        // There is one gap fewer than there are columns, hence the clearance added before
        // dividing: 205 millimetres in two columns give (205 + 5) / 2 - 5 = 100 each.
        return OvRect(0, 0, (room.w + clearance) / columns - clearance,
                      (room.h + clearance) / rows - clearance);
    };
    const auto scaleIn = [&](const OvRect& cell, int i) {
        const double keylines = 2 * keylineOf(*photos[i]);
        return std::min((cell.w - keylines) / sizes[i].w, (cell.h - keylines) / sizes[i].h);
    };
    int columns = 1;
    double best = 0;
    for (int tried = 1; tried <= count; ++tried) {
        double covered = 0;
        // A cell narrower than the keylines gives a negative scale, which squaring would turn into
        // covered area; it counts as zero instead.
        for (int i = 0; i < count; ++i)
            covered += std::pow(std::max(0.0, scaleIn(cellFor(tried), i)), 2) * areaOf(sizes[i]);
        // The grid that shows the most photo area wins, and of equal ones that with fewer columns.
        // Two photos of 30 x 20 in a room of 205 x 100 cover about 6769 in one column and 13333 in
        // two, so they stand side by side.
        if (covered > best) {
            best = covered;
            columns = tried;
        }
    }
    const OvRect cell = cellFor(columns);
    for (int i = 0; i < count; ++i) {
        const double scale = scaleIn(cell, i), keylines = 2 * keylineOf(*photos[i]);
        const double width = sizes[i].w * scale + keylines, height = sizes[i].h * scale + keylines;
        // Rows fill from the left, and each photo is centred in its cell: with three columns, the
        // fifth photo (i = 4) gets the second column of the second row.
        giveRoom(*photos[i],
                 {room.x + i % columns * (cell.w + clearance) + (cell.w - width) / 2,
                  room.y + i / columns * (cell.h + clearance) + (cell.h - height) / 2, width, height});
    }
}

}  // namespace Ov::Template
