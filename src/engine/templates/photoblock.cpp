/*
 * Fits a block of photo places to their photos by moving the lines that their edges stand on. The
 * constructors gather the places with the proportions of their photos, and findLines merges nearby
 * edges into lines, which the places then refer to by index. Changes go into each line's `moved`,
 * while rooms and lines stay as first measured, so movedRoom and the losses can be worked out from
 * them at any time. settle searches for the moves that cut off least, fill sets them outright.
 * Edges must be held before settling, and objects change only in applyTo and takeAlong.
 */
#include "engine/templates/photoblock.h"

#include <algorithm>

#include "engine/model/document/photocut.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/pairing.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

// Millimetres
constexpr double widestGap = 8.1;  // between things that belong together
constexpr double widestMat = 15;   // beside the photos
constexpr double touching = 0.1;
constexpr double sameLine = 1;
constexpr double firstStep = 8, lastStep = 0.1;
constexpr double narrowingStep = 0.25;
constexpr double clearlyApart = 12;  // gaps of a page

constexpr double mostNarrowed = 0.1;  // of the width
constexpr double topsMatter = 4;      // times as much as sides: people's heads are near the edge

double middleOf(const auto& line) {
    return (line.start + line.end) / 2;
}

double proportionOf(const OvRect& rect) {
    return rect.w / rect.h;
}

}  // namespace

PhotoBlock::PhotoBlock(const OvPage& layout, const OvPage& page, const PageArea& area) : m_area(area) {
    for (int i = 0; i < layout.getObjectCount(); ++i) {
        const OvPageObject& place = *layout.getObject(i);
        // A place starts with its own proportion, so one that gets no photo loses nothing as long
        // as it keeps its shape.
        if (isPhotoOrPlace(place)) m_places.push_back({i, roomOf(place), proportionOf(roomOf(place))});
    }
    for (const Pair& pair : pairPhotosWithPlaces(page, layout)) {
        // The pairing picks places by the same test as the loop above, so each one it names is
        // found here.
        std::ranges::find(m_places, pair.place, &Place::index)->proportion =
            proportionOf(roomWithoutPlace(*page.getObject(pair.photo)));
    }
    findLines();
}

PhotoBlock::PhotoBlock(const OvPage& page, const PageArea& area) : m_area(area) {
    for (int i = 0; i < page.getObjectCount(); ++i) {
        const OvPageObject& object = *page.getObject(i);
        if (!isPhotoOrPlace(object)) continue;
        const auto* photo = asExactly<OvPicture>(object);
        const OvRect room = roomOf(object);
        const OvRect shown = swappedIfAcross(object.getRect(), object.getSnappedRotation());
        // Only a picture without a crop of its own is measured by its stored rectangle. For
        // anything else, what shows now counts as the whole, so it starts without a loss to its
        // place.
        const OvRect whole = photo && !photo->isPlaceholder() && !hasOwnCrop(*photo)
                                 ? swappedIfAcross(photo->getStoredRect(), photo->getSnappedRotation())
                                 : shown;
        // The frame is kept as a fixed size in millimetres, which doesn't grow with the room.
        m_places.push_back({i, room, proportionOf(whole), room.w - shown.w, room.h - shown.h});
    }
    findLines();
}

// There must be at least one place, or front() and back() would reach into empty lists.
void PhotoBlock::findLines() {
    std::vector<double> across, down;
    for (const Place& place : m_places) {
        const OvRect& room = place.room;
        across.insert(across.end(), {room.x, room.x + room.w});
        down.insert(down.end(), {room.y, room.y + room.h});
    }
    m_across = linesOf(std::move(across));
    m_down = linesOf(std::move(down));
    // The lines are in order and contain every edge, so the first one that ends at or beyond an
    // edge is the one it belongs to.
    const auto indexOf = [](const Lines& lines, double edge) {
        return std::ranges::find_if(lines, [edge](const Line& line) { return edge <= line.end; }) -
               lines.begin();
    };
    for (Place& place : m_places) {
        place.left = indexOf(m_across, place.room.x);
        place.right = indexOf(m_across, place.room.x + place.room.w);
        place.top = indexOf(m_down, place.room.y);
        place.bottom = indexOf(m_down, place.room.y + place.room.h);
    }
    pairEnds(m_across, &Place::left, &Place::right);
    pairEnds(m_down, &Place::top, &Place::bottom);
    // An end that reaches the side of the safe area stays there. Lines of m_down are not marked
    // here, only by holdEdgesOf.
    m_across.front().stays = m_across.front().start < m_area.safe.x + touching;
    m_across.back().stays = m_across.back().end > m_area.safe.x + m_area.safe.w - touching;
}

PhotoBlock::Lines PhotoBlock::linesOf(std::vector<double> edges) {
    std::ranges::sort(edges);
    Lines lines;
    for (const double edge : edges) {
        // An edge joins the line if it is within 8.1 mm of the edge before it, so both sides of a
        // gap share one: 0, 100, 105 and 205 give lines from 0 to 0, 100 to 105 and 205 to 205.
        if (lines.empty() || edge > lines.back().end + widestGap) lines.push_back({edge, edge});
        lines.back().end = edge;
    }
    return lines;
}

void PhotoBlock::pairEnds(Lines& lines, size_t Place::*first, size_t Place::*last) const {
    const auto isSideOfAny = [this](size_t line, size_t Place::*side) {
        return std::ranges::find(m_places, line, side) != m_places.end();
    };
    for (size_t i = 1; i + 1 < lines.size(); ++i) {
        // Where one place ends and another begins, the line is a gap and looks for no partner.
        const bool isGap = isSideOfAny(i, first) && isSideOfAny(i, last);
        if (isGap) continue;
        // The mirror image about the block's middle: with ends at 0 and 200, a line at 60 looks
        // for one at 140, give or take 1 mm.
        const double across = middleOf(lines.front()) + middleOf(lines.back()) - middleOf(lines[i]);
        for (size_t other = 1; other + 1 < lines.size(); ++other) {
            if (other == i || std::abs(middleOf(lines[other]) - across) > sameLine) continue;
            lines[i].opposite = other;
            lines[other].opposite = i;
        }
    }
}

// A partner that stays blocks the line too, since move shifts both.
bool PhotoBlock::mayMove(const Lines& lines, size_t line) {
    const auto& opposite = lines[line].opposite;
    return !lines[line].stays && !(opposite && lines[*opposite].stays);
}

void PhotoBlock::move(Lines& lines, size_t line, double by) {
    lines[line].moved += by;
    if (const auto& opposite = lines[line].opposite) lines[*opposite].moved -= by;
}

void PhotoBlock::hold(Lines& lines, double edge) {
    for (Line& line : lines)
        line.stays = line.stays || (edge > line.start - widestGap && edge < line.end + widestGap);
}

void PhotoBlock::holdEdgesOf(const OvRect& room) {
    for (const double edge : {room.x, room.x + room.w}) hold(m_across, edge);
    for (const double edge : {room.y, room.y + room.h}) hold(m_down, edge);
}

void PhotoBlock::keepWidth() {
    // With both ends held, settle leaves the width alone, and it may now stretch the height
    // instead.
    m_across.front().stays = m_across.back().stays = true;
    m_keepsHeight = false;
}

/// At both ends alike, or at the one that nothing lines up with.
void PhotoBlock::stretch(Lines& lines, double by) {
    const Line& first = lines.front();
    const Line& last = lines.back();
    // `by` is what the whole block gains. Lines at 0, 100 and 200 move by -4, 0 and 4 for a gain
    // of 8, or by 0, 4 and 8 if only the first one stays.
    const double fixed = first.stays == last.stays ? (middleOf(first) + middleOf(last)) / 2
                                                   : middleOf(first.stays ? first : last);
    for (Line& line : lines) line.moved += by * (middleOf(line) - fixed) / (last.end - first.start);
}

void PhotoBlock::fill(Lines& lines, double start, double end) {
    const double first = start - lines.front().start;
    const double last = end - lines.back().end;
    const double length = middleOf(lines.back()) - middleOf(lines.front());
    for (Line& line : lines) {
        const double share = length > 0 ? (middleOf(line) - middleOf(lines.front())) / length : 0;
        // Replaces earlier moves rather than adding to them. If a block from 0 to 200 is to fill
        // 10 to 200, its line at 100 moves by 5. Both sides of a gap move alike, so its width
        // stays.
        line.moved = first + share * (last - first);
    }
}

void PhotoBlock::fill(const OvRect& room) {
    fill(m_across, room.x, room.x + room.w);
    fill(m_down, room.y, room.y + room.h);
}

std::vector<PhotoBlock::LevelGap> PhotoBlock::levelGapsAt(Side side) const {
    std::vector<LevelGap> gaps;
    for (size_t i = 1; i + 1 < m_down.size(); ++i) {
        // A place at this side that begins above the line and ends below it leaves no gap there.
        const auto covers = [&](const Place& place) {
            const bool isAtSide = side == Side::left ? place.left == 0 : place.right + 1 == m_across.size();
            return isAtSide && place.top < i && place.bottom > i;
        };
        if (std::ranges::none_of(m_places, covers)) gaps.push_back({i, middleOf(m_down[i])});
    }
    return gaps;
}

bool PhotoBlock::moveLevelGap(const LevelGap& gap, double by) {
    // The move comes before the check and isn't taken back when the answer is false, so the caller
    // then has to undo it or drop the block.
    move(m_down, gap.line, by);
    const Line& line = m_down[gap.line];
    const Line& next = by < 0 ? m_down[gap.line - 1] : m_down[gap.line + 1];
    return mayMove(m_down, gap.line) &&
           std::abs(middleOf(next) + next.moved - middleOf(line) - line.moved) > clearlyApart;
}

void PhotoBlock::narrowToKeepTops() {
    if (m_across.front().stays && m_across.back().stays) return;
    const double most = mostNarrowed * (m_across.back().end - m_across.front().start);
    // Narrower rooms of the same height cut less off the tops. A block 200 mm wide gives up at
    // most 20 mm, in 80 steps, and stays that narrow even if the tops are still cut.
    for (double by = 0; by < most && !keepsTops(); by += narrowingStep) stretch(m_across, -narrowingStep);
}

bool PhotoBlock::isWithin(const Lines& lines, double start, double length) {
    const Line& first = lines.front();
    const Line& last = lines.back();
    // An end that was outside the range from the start may stay there, but goes no farther out.
    return first.start + first.moved >= std::min(first.start, start) &&
           last.end + last.moved <= std::max(last.end, start + length);
}

bool PhotoBlock::keepsGaps(const Lines& lines, size_t Place::*first, size_t Place::*last) const {
    for (size_t i = 1; i < lines.size(); ++i) {
        // The distance between two neighbouring lines is only limited where no place spans it;
        // otherwise it is part of a photo.
        const auto isAcross = [&](const Place& place) { return place.*first < i && place.*last >= i; };
        const double gap = lines[i].start + lines[i].moved - lines[i - 1].end - lines[i - 1].moved;
        if (gap < widestGap && std::ranges::none_of(m_places, isAcross)) return false;
    }
    return true;
}

bool PhotoBlock::improves(auto move, double step, const OvRect& most) {
    // Without a least gain, rounding could keep settle busy with moves that change nothing.
    constexpr double worthwhile = 1e-6;
    for (const double by : {step, -step}) {
        // The loss is taken with the move already made, and a try that fails is undone by the
        // opposite one. So `move` has to be proportional to `by`.
        move(by);
        const bool hasRoom = isWithin(m_across, most.x, most.w) && isWithin(m_down, most.y, most.h) &&
                             keepsGaps(m_across, &Place::left, &Place::right) &&
                             keepsGaps(m_down, &Place::top, &Place::bottom);
        if (const double now = loss(); hasRoom && now < m_least - worthwhile) {
            m_least = now;
            return true;
        }
        move(-by);
    }
    return false;
}

void PhotoBlock::settle(const OvRect& most) {
    // improves compares with this value, so it must be set before the first try.
    m_least = loss();
    const bool keepsWidth = m_across.front().stays && m_across.back().stays;
    for (double step = firstStep; step > lastStep; step /= 2) {
        // Each step size is repeated until no try helps. That comes to an end, because every
        // accepted move lowers the loss by more than a fixed amount and a sum of squares can't
        // fall below zero.
        for (bool moves = true; moves;) {
            moves = !keepsWidth && improves([&](double by) { stretch(m_across, by); }, step, most);
            // The right side of `|=` is evaluated even if `moves` is already true, so each round
            // also tries the height and the inner lines.
            moves |= !m_keepsHeight && improves([&](double by) { stretch(m_down, by); }, step, most);
            for (Lines* lines : {&m_across, &m_down}) {
                for (size_t i = 1; i + 1 < lines->size(); ++i) {
                    moves |=
                        mayMove(*lines, i) && improves([&](double by) { move(*lines, i, by); }, step, most);
                }
            }
        }
    }
}

void PhotoBlock::applyTo(OvPage& layout) const {
    // The indexes are those of the objects the block was made from, so their order must still be
    // the same.
    for (const Place& place : m_places) giveRoom(*layout.getObject(place.index), movedRoom(place));
}

/// How far something that ends here, near an end of the block, goes with it.
double PhotoBlock::movedWith(const Lines& lines, double edge) {
    for (const Line* end : {&lines.front(), &lines.back()}) {
        // Compares with where the line stood at first, so the object must not have been moved
        // along before.
        if (edge > end->start - widestMat && edge < end->end + widestMat) return end->moved;
    }
    return 0;
}

void PhotoBlock::takeAlong(OvPageObject& object) const {
    const OvRect room = roomOf(object);
    // What is lower than the block counts as a sticker: both its ends move as its middle does, so
    // it keeps its size. A mat follows with each end by itself, and gets 8 mm wider if the block's
    // sides move by -4 and 4.
    const bool isSticker = room.h < m_down.back().end - m_down.front().start;
    const auto movedEnds = [isSticker](const Lines& lines, double start, double length) {
        const double first = movedWith(lines, isSticker ? start + length / 2 : start);
        return std::pair(first, isSticker ? first : movedWith(lines, start + length));
    };
    const auto [left, right] = movedEnds(m_across, room.x, room.w);
    const auto [top, bottom] = movedEnds(m_down, room.y, room.h);
    if (left == 0 && right == 0 && top == 0 && bottom == 0) return;
    giveRoom(object, {room.x + left, room.y + top, room.w + right - left, room.h + bottom - top});
}

double PhotoBlock::mostOfTops() const {
    double most = 0;
    // lossOf includes what the page's edge cuts off, unlike lossToPlace in the next two methods.
    for (const Place& place : m_places) most = std::max(most, lossOf(place).top);
    return most;
}

double PhotoBlock::mostOfSides() const {
    double most = 0;
    for (const Place& place : m_places) most = std::max(most, lossToPlace(place, movedRoom(place)).sides);
    return most;
}

bool PhotoBlock::keepsTops() const {
    constexpr double unseen = 0.0005;
    return std::ranges::all_of(m_places, [this](const Place& place) {
        return lossToPlace(place, movedRoom(place)).top < lossToPlace(place, place.room).top + unseen;
    });
}

double PhotoBlock::mostEnlarged() const {
    double most = 0;
    for (const Place& place : m_places)
        most = std::max(most, wholePhoto(place, movedRoom(place)).w / wholePhoto(place, place.room).w);
    return most;
}

OvRect PhotoBlock::movedRoom(const Place& place) const {
    const OvRect& room = place.room;
    const double left = m_across[place.left].moved;
    const double top = m_down[place.top].moved;
    // Each edge goes with its own line, so the size changes by the difference: -4 at the left and
    // 4 at the right add 8.
    return {room.x + left, room.y + top, room.w + m_across[place.right].moved - left,
            room.h + m_down[place.bottom].moved - top};
}

// The smallest size with the photo's proportion that covers the opening inside the frame. An
// opening of 100 by 100 needs 150 by 100 for a proportion of 1.5, and 100 by 125 for 0.8.
OvRect PhotoBlock::wholePhoto(const Place& place, const OvRect& room) {
    const double width = room.w - place.frameWidth;
    const double height = room.h - place.frameHeight;
    return {0, 0, std::max(width, height * place.proportion), std::max(height, width / place.proportion)};
}

PhotoBlock::Loss PhotoBlock::lossToPlace(const Place& place, const OvRect& room) {
    const OvRect whole = wholePhoto(place, room);
    // The photo fits in one direction and is cut in the other. In the opening of 100 by 100, a
    // proportion of 1.5 loses a third at the sides; 0.8 loses a fifth of the height, and half of
    // that, 0.1, counts for the top.
    return {1 - (room.w - place.frameWidth) / whole.w, (1 - (room.h - place.frameHeight) / whole.h) / 2};
}

/// Both to the cut of its place and to that of the page.
PhotoBlock::Loss PhotoBlock::lossOf(const Place& place) const {
    const OvRect& page = m_area.page;
    const OvRect room = movedRoom(place);
    const OvRect whole = wholePhoto(place, room);
    const Loss toPlace = lossToPlace(place, room);
    // What lies beyond the page becomes a share of the whole photo, so that it can be added to the
    // cut of the place. The bottom edge isn't counted.
    const double left = std::max(0.0, page.x - room.x);
    const double right = std::max(0.0, room.x + room.w - page.x - page.w);
    const double top = std::max(0.0, page.y - room.y);
    return {toPlace.sides + (left + right) / whole.w, toPlace.top + top / whole.h};
}

double PhotoBlock::loss() const {
    double sum = 0;
    for (const Place& place : m_places) {
        const Loss loss = lossOf(place);
        // Through the factor, 0.1 lost at the top weighs as much as 0.4 at the sides: 16 times
        // 0.01 is 0.16, the square of 0.4.
        sum += loss.sides * loss.sides + topsMatter * topsMatter * loss.top * loss.top;
    }
    return sum;
}

}  // namespace Ov::Template
