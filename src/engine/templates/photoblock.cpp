#include "engine/templates/photoblock.h"

#include <algorithm>

#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/ovpage.h"
#include "engine/templates/pairing.h"

namespace Ov::Template {

namespace {

// Millimetres
constexpr double widestGap = 8.1;  // between things that belong together
constexpr double widestMat = 15;   // beside the photos
constexpr double touching = 0.1;
constexpr double firstStep = 8, lastStep = 0.1;

constexpr double topsMatter = 4;  // times as much as sides: people's heads are near the edge

double middleOf(const auto& line) {
    return (line.start + line.end) / 2;
}

}  // namespace

PhotoBlock::PhotoBlock(const OvPage& layout, const OvPage& page, const PageArea& area) : m_area(area) {
    std::vector<double> across, down;
    for (int i = 0; i < layout.getObjectCount(); ++i) {
        if (!isPhotoOrPlace(*layout.getObject(i))) continue;
        const OvRect room = roomOf(*layout.getObject(i));
        m_places.push_back({i, room, room.w / room.h});
        across.insert(across.end(), {room.x, room.x + room.w});
        down.insert(down.end(), {room.y, room.y + room.h});
    }
    for (const Pair& pair : pairPhotosWithPlaces(page, layout)) {
        const OvRect photo = roomOf(*page.getObject(pair.photo));
        std::ranges::find(m_places, pair.place, &Place::index)->proportion = photo.w / photo.h;
    }
    m_across = linesOf(std::move(across));
    m_down = linesOf(std::move(down));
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
    m_across.front().stays = m_across.front().start < area.safe.x + touching;
    m_across.back().stays = m_across.back().end > area.safe.x + area.safe.w - touching;
}

PhotoBlock::Lines PhotoBlock::linesOf(std::vector<double> edges) {
    std::ranges::sort(edges);
    Lines lines;
    for (const double edge : edges) {
        if (lines.empty() || edge > lines.back().end + widestGap) lines.push_back({edge, edge});
        lines.back().end = edge;
    }
    return lines;
}

void PhotoBlock::hold(Lines& lines, double edge) {
    for (Line& line : lines)
        line.stays = line.stays || (edge > line.start - widestGap && edge < line.end + widestGap);
}

void PhotoBlock::holdEdgesOf(const OvRect& room) {
    for (const double edge : {room.x, room.x + room.w}) hold(m_across, edge);
    for (const double edge : {room.y, room.y + room.h}) hold(m_down, edge);
}

void PhotoBlock::keepWidth(double height) {
    m_across.front().stays = m_across.back().stays = true;
    m_keepsHeight = height > 0;
    if (m_keepsHeight) stretch(m_down, height - (m_down.back().end - m_down.front().start));
}

/// At both ends alike, or at the one that nothing lines up with.
void PhotoBlock::stretch(Lines& lines, double by) {
    const Line& first = lines.front();
    const Line& last = lines.back();
    const double fixed = first.stays == last.stays ? (middleOf(first) + middleOf(last)) / 2
                                                   : middleOf(first.stays ? first : last);
    for (Line& line : lines) line.moved += by * (middleOf(line) - fixed) / (last.end - first.start);
}

bool PhotoBlock::isWithin(const Lines& lines, double start, double length) {
    const Line& first = lines.front();
    const Line& last = lines.back();
    return first.start + first.moved >= std::min(first.start, start) &&
           last.end + last.moved <= std::max(last.end, start + length);
}

bool PhotoBlock::keepsGaps(const Lines& lines, size_t Place::*first, size_t Place::*last) const {
    for (size_t i = 1; i < lines.size(); ++i) {
        const auto isAcross = [&](const Place& place) { return place.*first < i && place.*last >= i; };
        const double gap = lines[i].start + lines[i].moved - lines[i - 1].end - lines[i - 1].moved;
        if (gap < widestGap && std::ranges::none_of(m_places, isAcross)) return false;
    }
    return true;
}

bool PhotoBlock::improves(auto move, double step, const OvRect& most) {
    constexpr double worthwhile = 1e-6;
    for (const double by : {step, -step}) {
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
    m_least = loss();
    const bool keepsWidth = m_across.front().stays && m_across.back().stays;
    for (double step = firstStep; step > lastStep; step /= 2) {
        for (bool moves = true; moves;) {
            moves = !keepsWidth && improves([&](double by) { stretch(m_across, by); }, step, most);
            moves |= !m_keepsHeight && improves([&](double by) { stretch(m_down, by); }, step, most);
            for (Lines* lines : {&m_across, &m_down}) {
                for (size_t i = 1; i + 1 < lines->size(); ++i) {
                    Line& line = (*lines)[i];
                    moves |= !line.stays && improves([&](double by) { line.moved += by; }, step, most);
                }
            }
        }
    }
}

void PhotoBlock::applyTo(OvPage& layout) const {
    for (const Place& place : m_places) giveRoom(*layout.getObject(place.index), movedRoom(place));
}

double PhotoBlock::movedAcross(double edge) const {
    for (const Line* side : {&m_across.front(), &m_across.back()}) {
        if (edge > side->start - widestMat && edge < side->end + widestMat) return side->moved;
    }
    return 0;
}

double PhotoBlock::mostOfTops() const {
    double most = 0;
    for (const Place& place : m_places) most = std::max(most, lossOf(place).top);
    return most;
}

OvRect PhotoBlock::movedRoom(const Place& place) const {
    const OvRect& room = place.room;
    const double left = m_across[place.left].moved;
    const double top = m_down[place.top].moved;
    return {room.x + left, room.y + top, room.w + m_across[place.right].moved - left,
            room.h + m_down[place.bottom].moved - top};
}

/// Both to the cut of its place and to that of the page.
PhotoBlock::Loss PhotoBlock::lossOf(const Place& place) const {
    const OvRect room = movedRoom(place);
    const OvRect& page = m_area.page;
    const double width = std::max(room.w, room.h * place.proportion);
    const double height = std::max(room.h, room.w / place.proportion);
    const double left = std::max(0.0, page.x - room.x);
    const double right = std::max(0.0, room.x + room.w - page.x - page.w);
    const double top = std::max(0.0, page.y - room.y);
    return {(width - room.w + left + right) / width, ((height - room.h) / 2 + top) / height};
}

double PhotoBlock::loss() const {
    double sum = 0;
    for (const Place& place : m_places) {
        const Loss loss = lossOf(place);
        sum += loss.sides * loss.sides + topsMatter * topsMatter * loss.top * loss.top;
    }
    return sum;
}

}  // namespace Ov::Template
