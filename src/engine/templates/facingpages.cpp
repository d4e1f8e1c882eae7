/*
 * Brings the photos of two facing pages into common lines in two rounds, first their outer ends,
 * then the gaps beside the fold. Each round measures both pages afresh as a `Side`, which gathers
 * from the page's objects how far the photos may grow and whether they may change at all.
 * `applyBest` walks from the left page's lines to the right page's, asks both sides for a `Fit` at
 * each step and adds up their faults. Sides try this on copies of their block, so a page changes
 * only when the cheapest step is applied.
 */
#include "engine/templates/facingpages.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <optional>
#include <vector>

#include "engine/model/document/covering.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/headroom.h"
#include "engine/templates/pagelook.h"
#include "engine/templates/photoblock.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

constexpr double nearlyMeet = 0.06;      // of the page's height
constexpr double gapsNearlyMeet = 0.04;  // the same
constexpr double cutsNobody = 0.125;     // at the sides of a photo, as a part of its width
constexpr double sizeMatters = 0.05;     // beside what is cut off

// Millimetres
constexpr double unseen = 0.05;
constexpr double sameLine = 1;
constexpr double leastGap = 5;  // between the photos and what stands around them

double rightOf(const OvRect& rect) {
    return rect.x + rect.w;
}

double bottomOf(const OvRect& rect) {
    return rect.y + rect.h;
}

/// They reach the safe area's edges, and photos beside them may do so, too.
bool hasTexts(const OvPage& page) {
    return std::ranges::any_of(page.objects(), &OvPageObject::isText);
}

/// What is wrong with a block that has got other ends.
struct Fit {
    // Compared with the block as it is now, so it is 0 where nothing changes.
    double fault = 0;
    std::optional<PhotoBlock> block{};  // none if it stays as it is
};

/// The photos of one of the pages.
class Side {
public:
    Side(const FacingPage& facing, const OvRect& photos)
        : m_page(facing.page), m_safe(facing.area.safe), m_photos(photos), m_block(facing.page, facing.area) {
        // United with the photos as they stand, so the limits never lie inside them. The later
        // narrowing keeps to that, too, and photos that already stand further out can stay.
        const OvRect most = unite(photos, hasTexts(m_page) ? m_safe : shrunk(m_safe, m_safe, mostOfSafeArea));
        m_most = {most.x, most.y, rightOf(most), bottomOf(most)};
        const OvRect& cut = facing.area.page;
        m_mayChange = facing.mayChange;
        m_reachesEnds = photos.y <= cut.y || bottomOf(photos) >= bottomOf(cut);
        m_reachesSides = photos.x <= cut.x || rightOf(photos) >= rightOf(cut);
        for (OvPageObject& object : m_page.objects()) {
            if (object.isBackground()) continue;
            if (isPhotoOrPlace(object)) {
                // One photo that can't follow holds the whole page, as the block changes only as
                // one.
                heed(object);
            } else if (const OvRect room = roomOf(object); !overlaps(photos, room)) {
                keepOff(room);
            } else if (!object.isEmbellishment()) {
                // Something else than an embellishment, such as a text, lies over the photos and
                // would no longer suit them.
                m_mayChange = false;
            } else if (room.h < m_safe.h - sameLine) {
                m_followers.push_back(&object);
                leaveRoomFor(object.getRotatedBounds());
            } else {  // the card that lies under all, and so comes first
                // This replaces the limits instead of narrowing them, so it relies on the card's
                // place before the objects that narrow them.
                const OvRect within = unite(photos, grown(room, -leastCardMargin * cut.w));
                m_most = {within.x, within.y, rightOf(within), bottomOf(within)};
            }
        }
    }

    /// Nothing if that would spoil them.
    std::optional<Fit> fit(double top, double bottom) const {
        const double share = (bottom - top) / m_photos.h;
        // Asked before `m_mayChange`, so a page that must stay can still take part: the other one
        // then comes all the way to its lines.
        if (std::abs(top - m_photos.y) < unseen && std::abs(bottom - bottomOf(m_photos)) < unseen)
            return Fit{};
        if (!m_mayChange || m_reachesEnds) return {};
        std::optional<Fit> best;
        // First the old width, which changes the photos' shape, then one in proportion: if 200 mm
        // of height become 190, the share is 0.95 and a width of 100 becomes 95.
        for (const double width : {m_photos.w, share * m_photos.w}) {
            // Photos that reach the cut would end just beside it with another width, so they are
            // centred in the safe area and must fit in there.
            const bool isMovedIn = m_reachesSides && width != m_photos.w;
            if ((width != m_photos.w && !m_mayChangeWidth) || (isMovedIn && width > m_safe.w)) continue;
            const double centre = centreOf(isMovedIn ? m_safe : m_photos).x;
            const OvRect room{centre - width / 2, top, width, bottom - top};
            if (!hasRoom(room)) continue;
            PhotoBlock block = m_block;
            block.fill(room);
            if (width != m_photos.w && cutsHeads(block)) block.narrowToKeepTops();
            if (cutsHeads(block) || cutsPeople(block) || printsCoarse(block)) continue;
            // Only shrinking counts. At a share of 0.9 the old width loses 0.1, which adds 0.05 *
            // 0.01 = 0.0005; the width in proportion loses 0.19 and adds about 0.0018.
            const double lost = std::max(0.0, 1 - share * width / m_photos.w);
            const double fault = block.loss() - m_block.loss() + sizeMatters * lost * lost;
            if (!best || fault < best->fault) best = Fit{fault, block};
        }
        return best;
    }

    std::vector<PhotoBlock::LevelGap> levelGapsAt(PhotoBlock::Side side) const {
        return m_block.levelGapsAt(side);
    }

    /// Nothing if a photo would lose more at its top.
    std::optional<Fit> fitLevelGap(const PhotoBlock::LevelGap& gap, double middle) const {
        // As in `fit`, a gap that stays where it is costs nothing, even on a page that must not
        // change.
        if (std::abs(middle - gap.middle) < unseen) return Fit{};
        if (!m_mayChange) return {};
        PhotoBlock block = m_block;
        if (!block.moveLevelGap(gap, middle - gap.middle)) return {};
        block.narrowToKeepTops();
        if (!block.keepsTops() || cutsPeople(block) || printsCoarse(block)) return {};
        return Fit{block.loss() - m_block.loss(), block};
    }

    // The page changes through its reference, but `m_photos` and `m_block` keep the old measures,
    // so a further round needs a new `Side`.
    void apply(const Fit& fit) const {
        if (!fit.block) return;
        fit.block->applyTo(m_page);
        for (OvPageObject* object : m_followers) fit.block->takeAlong(*object);
    }

private:
    void heed(const OvPageObject& object) {
        const auto* photo = asExactly<OvPicture>(object);
        const bool hasWords = photo && !photo->getText().empty();  // they have just got their room below it
        if (isSpanned(object) || !object.isRightAngleRotation() || object.lockCrop || hasWords)
            m_mayChange = false;
        // 0 means that no resolution is known, as for an empty place, and sets no limit. Otherwise
        // the photo with the fewest dots decides for all: at 1.5 times `lowestGoodDpi` it allows
        // 1.5.
        const double dpi = photo ? photo->getCachedDpi() : 0;
        if (dpi > 0) m_mostEnlarged = std::min(m_mostEnlarged, dpi / lowestGoodDpi);
    }

    // The gap is kept where there is one: with a text down to 18 mm and photos from 30 mm, they
    // may grow up to 23. If the text ends at 27, the limit is 30 and not 32, so the photos needn't
    // move away.
    void keepOff(const OvRect& room) {
        m_block.holdEdgesOf(room);
        const OvRect& photos = m_photos;
        // What stands off a corner shares no width with the photos and counts as beside them, so
        // it limits a side and not the top or bottom.
        const bool isBeside = room.x >= rightOf(photos) || rightOf(room) <= photos.x;
        if (!isBeside && room.y < photos.y)
            m_most.top = std::max(m_most.top, std::min(photos.y, bottomOf(room) + leastGap));
        else if (!isBeside)
            m_most.bottom = std::min(m_most.bottom, std::max(bottomOf(photos), room.y - leastGap));
        else if (room.x < photos.x)
            m_most.left = std::max(m_most.left, std::min(photos.x, rightOf(room) + leastGap));
        else
            m_most.right = std::min(m_most.right, std::max(rightOf(photos), room.x - leastGap));
        // Another width would break the line that this object's edge has with the photos' edge.
        const auto areInLine = [](double one, double other) { return std::abs(one - other) < sameLine; };
        if (areInLine(room.x, photos.x) || areInLine(rightOf(room), rightOf(photos)))
            m_mayChangeWidth = false;
    }

    /// What goes with the photos stays in the safe area, too, or gets no further out of it.
    void leaveRoomFor(const OvRect& follower) {
        // With the safe area from 10 mm, a sticker at 15 and photos at 20, the photos may go to
        // 15, as the sticker is at 10 then. A sticker at 5 is out already, so the photos stay at
        // 20 at most.
        const OvRect most = unite(follower, m_safe);
        m_most.left = std::max(m_most.left, m_photos.x - (follower.x - most.x));
        m_most.top = std::max(m_most.top, m_photos.y - (follower.y - most.y));
        m_most.right = std::min(m_most.right, rightOf(m_photos) + rightOf(most) - rightOf(follower));
        m_most.bottom = std::min(m_most.bottom, bottomOf(m_photos) + bottomOf(most) - bottomOf(follower));
    }

    // The tolerance matters because a limit can be the present edge itself, where rounding alone
    // would refuse the room.
    bool hasRoom(const OvRect& room) const {
        return room.x > m_most.left - unseen && rightOf(room) < m_most.right + unseen &&
               room.y > m_most.top - unseen && bottomOf(room) < m_most.bottom + unseen;
    }

    // Measured against the present block as well: what is already cut off is no reason to refuse a
    // change that cuts no more. `cutsPeople` does the same at the sides.
    bool cutsHeads(const PhotoBlock& block) const {
        return block.mostOfTops() > std::max(mostOffTop, m_block.mostOfTops());
    }

    bool cutsPeople(const PhotoBlock& block) const {
        return block.mostOfSides() > std::max(cutsNobody, m_block.mostOfSides());
    }

    bool printsCoarse(const PhotoBlock& block) const {
        // At least 1, so photos that have too few dots already may keep their size but not grow.
        return block.mostEnlarged() > std::max(1.0, m_mostEnlarged);
    }

    OvPage& m_page;
    const OvRect m_safe, m_photos;
    PhotoBlock m_block;
    struct {
        double left, top, right, bottom;
    } m_most;  // they may grow until there
    double m_mostEnlarged = std::numeric_limits<double>::infinity();
    bool m_mayChange, m_reachesEnds, m_reachesSides;
    bool m_mayChangeWidth = true;
    std::vector<OvPageObject*> m_followers;  // mats and stickers
};

/// The best on the way from the left lines to the right ones; `fitsAt` answers what both pages become there.
void applyBest(const Side (&sides)[2], auto fitsAt) {
    std::array<std::optional<Fit>, 2> best;
    double least = std::numeric_limits<double>::infinity();
    // For tops at 20 and 24 mm these are 20, 21, 22, 23 and 24. `std::lerp` is exact at 0 and 1,
    // so there one page keeps its own line.
    for (const double share : {0.0, 0.25, 0.5, 0.75, 1.0}) {
        const std::array<std::optional<Fit>, 2> fits = fitsAt(share);
        // Both pages must fit at the same step. Of equal sums the first stays, which is nearer to
        // the left page's lines.
        if (!fits[0] || !fits[1] || fits[0]->fault + fits[1]->fault >= least) continue;
        least = fits[0]->fault + fits[1]->fault;
        best = fits;
    }
    // Without any step that suits both, `best` is empty and neither page changes.
    for (const int i : {0, 1}) {
        if (best[i]) sides[i].apply(*best[i]);
    }
}

using LevelGaps = std::vector<PhotoBlock::LevelGap>;

/// None where that one has a nearer partner itself.
const PhotoBlock::LevelGap* findPartner(const PhotoBlock::LevelGap& gap, const LevelGaps& own,
                                        const LevelGaps& facing) {
    const auto nearest = [](const LevelGaps& gaps, double middle) {
        return std::ranges::min_element(
            gaps, {}, [middle](const auto& each) { return std::abs(each.middle - middle); });
    };
    const auto partner = nearest(facing, gap.middle);
    // With own gaps at 100 and 110 and a facing one at 108, the gap at 100 gets no partner, since
    // 108 is nearer to 110.
    const bool isMutual = partner != facing.end() && nearest(own, partner->middle)->line == gap.line;
    // Points into `facing`, which has to outlive it.
    return isMutual ? &*partner : nullptr;
}

/// Between photos one above the other, beside the fold.
void lineUpLevelGaps(const FacingPage& left, const FacingPage& right) {
    for (size_t i = 0;; ++i) {
        // Built anew for each gap, as the last one may have changed both pages. Both need photos
        // here, which `lineUpFacing` has made sure of.
        const Side sides[] = {{left, *roomOfPhotos(left.page)}, {right, *roomOfPhotos(right.page)}};
        const LevelGaps own = sides[0].levelGapsAt(PhotoBlock::Side::right);
        const LevelGaps facing = sides[1].levelGapsAt(PhotoBlock::Side::left);
        if (i >= own.size()) return;
        const auto* partner = findPartner(own[i], own, facing);
        // On a page 200 mm high, gaps up to 8 mm apart are lined up.
        if (!partner || std::abs(own[i].middle - partner->middle) > gapsNearlyMeet * left.area.page.h)
            continue;
        applyBest(sides, [&](double share) {
            const double middle = std::lerp(own[i].middle, partner->middle, share);
            return std::array{sides[0].fitLevelGap(own[i], middle), sides[1].fitLevelGap(*partner, middle)};
        });
    }
}

/// Above and below all photos.
void lineUpEnds(const FacingPage& left, const FacingPage& right) {
    const OvRect a = *roomOfPhotos(left.page);
    const OvRect b = *roomOfPhotos(right.page);
    const auto nearlyMeets = [&left](double one, double other) {
        return std::abs(one - other) < nearlyMeet * left.area.page.h;
    };
    const bool topsMeet = nearlyMeets(a.y, b.y);
    const bool bottomsMeet = nearlyMeets(bottomOf(a), bottomOf(b));
    if (!topsMeet && !bottomsMeet) return;
    // Both ends are near, yet together they make the heights differ too much to look like a
    // mistake. With only one end near, the heights don't matter.
    if (topsMeet && bottomsMeet && std::min(a.h, b.h) < nearlyAsHigh * std::max(a.h, b.h)) return;

    const Side sides[] = {{left, a}, {right, b}};
    applyBest(sides, [&](double share) {
        const double top = std::lerp(a.y, b.y, share);
        const double bottom = std::lerp(bottomOf(a), bottomOf(b), share);
        const auto fit = [&](const Side& side, const OvRect& photos) {
            // An end that doesn't nearly meet the other page's stays where it is.
            return side.fit(topsMeet ? top : photos.y, bottomsMeet ? bottom : bottomOf(photos));
        };
        return std::array{fit(sides[0], a), fit(sides[1], b)};
    });
}

}  // namespace

void lineUpFacing(const FacingPage& left, const FacingPage& right) {
    if (!roomOfPhotos(left.page) || !roomOfPhotos(right.page)) return;
    // The ends come first because they change the photos' heights, and with them where the gaps
    // lie.
    lineUpEnds(left, right);
    lineUpLevelGaps(left, right);
}

}  // namespace Ov::Template
