#include "engine/model/calendar/monthlayout.h"

#include <climits>

#include "engine/model/calendar/calendargrid.h"
#include "engine/model/calendar/coverphoto.h"
#include "engine/model/calendar/daycells.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/calendardesign.h"
#include "engine/model/doctypes/sharedplace.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photocut.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/textheight.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

using DocType::Calendar::Design;
using DocType::Calendar::findDesign;

constexpr double tolerance = 1;  // millimetres that frames and rounding may add

/// The month's grid or a place for photos, before and now.
struct Part {
    OvRect before;
    OvRect now;

    bool holds(const OvRect& rect) const { return encloses(grown(before, tolerance), rect); }
    /// Texts may be wider than the photo they lie on.
    bool carries(const OvRect& rect) const {
        return isInside(before, centreOf(rect)) && rect.w * rect.h < before.w * before.h;
    }
    OvRect moved(const OvRect& rect) const {
        const double across = now.w / before.w;
        const double down = now.h / before.h;
        return {now.x + (rect.x - before.x) * across, now.y + (rect.y - before.y) * down, rect.w * across,
                rect.h * down};
    }
};

/// A month's own photo or its place, and none of its days.
bool isPhotoOfMonth(const OvPageObject& object) {
    return object.getObjectType() == ObjectType::free && !object.isBackground() &&
           (object.isPicture() ? object.isUserPhoto() : object.isPlaceholder());
}

bool isPhotoIn(const Part& place, const OvPageObject& object) {
    return isPhotoOfMonth(object) && place.holds(roomOf(object));
}

OvRect wholePhoto(const OvPageObject& photo) {
    return swappedIfAcross(photo.getStoredRect(), photo.getRotation());
}

DocType::PhotoSize sizeOf(const OvPageObject& photo) {
    const OvRect whole = wholePhoto(photo);
    const double dpi = photo.getCachedDpi();
    return {whole.w / whole.h, dpi > 0 ? int(dpi * whole.w / 25.4) : INT_MAX};
}

bool areAlike(const std::vector<OvRect>& a, const std::vector<OvRect>& b) {
    return std::ranges::equal(a, b, [](const OvRect& first, const OvRect& second) {
        return isInside(grown(first, tolerance), {second.x, second.y}) &&
               std::abs(first.w - second.w) < tolerance && std::abs(first.h - second.h) < tolerance;
    });
}

using Objects = std::vector<const OvPageObject*>;

/// As much of the new place's middle as spares the photos their heads and sides.
Part sparingPhotos(const Part& place, const Objects& photos) {
    double across = 1, down = 1;
    for (const OvPageObject* photo : photos) {
        if (!photo->isPicture()) continue;
        const OvRect room = place.moved(roomOf(*photo));
        const OvRect whole = wholePhoto(*photo);
        const OvRect shown = swappedIfAcross(photo->getRect(), photo->getRotation());
        across = std::min(across, room.h / room.w * whole.w / (shown.h * leastOfHeight));
        down = std::min(down, room.w / room.h * whole.h / (shown.w * DocType::leastOfWidth));
    }
    const OvRect& now = place.now;
    return {place.before,
            {now.x + now.w * (1 - across) / 2, now.y + now.h * (1 - down) / 2, now.w * across, now.h * down}};
}

/// The sizes of a desk calendar differ in their proportions, those of a wall calendar hardly.
bool isStretched(const Part& place) {
    return std::abs(place.now.w / place.before.w * place.before.h / place.now.h - 1) > 0.02;
}

/// Its photos do, and so do words beside them, or the photos would grow over these.
bool movesWithPlace(const Part& place, const OvPage& page, const OvPageObject& object) {
    if (!object.isText() || !isStretched(place)) return isPhotoIn(place, object);
    const Point middle = centreOf(object.getBoundsAt({}));
    bool hasPhoto = false;
    for (const OvPageObject& other : page.objects()) {
        if (!isPhotoIn(place, other)) continue;
        if (isInside(roomOf(other), middle)) return false;  // they lie on that one
        hasPhoto = true;
    }
    return hasPhoto && isInside(place.before, middle);
}

/// Several photos, such as a company's logo on one, grow and shrink together, and aren't cut. They fill as
/// much of the new place as of the former one, so they come back as they were.
Part movingTogether(const Part& place, const Objects& photos) {
    OvRect all = roomOf(*photos.front());
    for (const OvPageObject* photo : photos) all = unite(all, roomOf(*photo));
    all = commonPart(all, grown(place.before, tolerance));  // the boxes of words may end further out
    const OvRect &before = place.before, &now = place.now;
    const double filled = std::min(1.0, std::max(all.w / before.w, all.h / before.h));
    const double scale = filled * std::min(now.w / all.w, now.h / all.h);
    const double width = scale * all.w, height = scale * all.h;
    const Point middle = centreOf(place.moved(all));
    return {all, movedInto(now, {middle.x - width / 2, middle.y - height / 2, width, height})};
}

/// Photos that share their place as the start tab arranges them do so again; others stand there as they did.
std::vector<OvRect> moveRooms(const Objects& photos, const Part& place, const Part& part) {
    std::vector<OvRect> rooms, moved;
    std::vector<DocType::PhotoSize> sizes;
    for (const OvPageObject* photo : photos) {
        rooms.push_back(roomOf(*photo));
        moved.push_back(part.moved(rooms.back()));
        if (photo->isPicture()) sizes.push_back(sizeOf(*photo));
    }
    return areAlike(rooms, DocType::sharePlace(place.before, sizes)) ? DocType::sharePlace(place.now, sizes)
                                                                     : moved;
}

/// Their letters may grow more than the photos, or shrink less: rather than break otherwise, the lines get
/// longer on the side where no photo is.
void giveWordsRoom(OvPageObject& words, OvRect room, const Part& part, const OvRect& limit) {
    const double height = textHeight(words), more = roomOf(words).w - room.w;
    giveRoom(words, commonPart(room, limit));
    if (more <= 0 || textHeight(words) <= height + tolerance) return;
    if (centreOf(room).x < centreOf(part.now).x) room.x -= more;
    room.w += more;
    giveRoom(words, commonPart(room, limit));
}

/// Answers where each photo was and is, and the words that move with them.
std::vector<Part> movePhotos(const OvPage& before, OvPage& page, const Part& place) {
    std::vector<int> indexes;
    Objects photos;
    for (int i = 0; i < before.getObjectCount(); ++i) {
        if (!movesWithPlace(place, before, *before.getObject(i))) continue;
        indexes.push_back(i);
        photos.push_back(before.getObject(i));
    }
    const bool moveTogether = photos.size() > 1 && isStretched(place);
    const Part part = moveTogether ? movingTogether(place, photos) : sparingPhotos(place, photos);
    const std::vector<OvRect> rooms = moveRooms(photos, place, part);
    std::vector<Part> parts;
    for (size_t i = 0; i < indexes.size(); ++i) {
        const OvRect room = roomOf(*photos[i]);
        if (photos[i]->isText()) {  // it has its new letters already, and goes no further into the margin
            const double overhang = unite(place.before, room).w - place.before.w;
            giveWordsRoom(*page.getObject(indexes[i]), rooms[i], part, grown(place.now, overhang));
        } else {
            page.setObject(indexes[i], photos[i]->clone());
            giveRoom(*page.getObject(indexes[i]), rooms[i]);
        }
        parts.push_back({room, rooms[i]});
    }
    if (moveTogether) parts.push_back(part);  // for a line below the words
    return parts;
}

/// Letters may shrink less than the photo or the days that they lie on. Lines that are too wide break there.
void keepWithin(const OvRect& area, OvPageObject& words) {
    const OvRect box = words.getRect();
    if (findDrawnWords(words).w > area.w) words.setRect({area.x, box.y, area.w, box.h});
    fitTextHeight(words);
    const OvRect now = findDrawnWords(words), goal = movedInto(area, now);
    words.moveHorizontally(goal.x - now.x);
    words.moveVertically(goal.y - now.y);
}

/// What lies on a photo, beside it or on the month keeps its size and its place there.
void moveAlong(const OvPageObject& before, OvPageObject& object, const std::vector<Part>& parts) {
    const OvRect bounds = before.getBoundsAt({});
    const auto part = std::ranges::find_if(parts, [&](const Part& part) { return part.carries(bounds); });
    if (part == parts.end()) return;
    const OvRect wanted = part->moved(bounds), now = object.getBoundsAt({});
    const double left = object.isText() ? object.getTextAnchor(wanted).x : centreOf(wanted).x - now.w / 2;
    object.moveHorizontally(left - now.x);
    object.moveVertically(centreOf(wanted).y - centreOf(now).y);
    if (!isWritten(object)) return;
    const OvRect words = findDrawnWords(before);  // may reach beyond the photo that carries them
    const auto area = std::ranges::find_if(parts, [&](const Part& part) { return part.holds(words); });
    if (area != parts.end()) keepWithin(area->now, object);
}

}  // namespace

void keepWordsBelowEachOther(const OvPage& before, OvPage& page) {
    constexpr double inOneRow = 20;  // millimetres
    const bool isMonth = PageObjects::findGrid(before);
    std::vector<int> texts;
    std::vector<OvRect> rooms, roomsNow;  // of all objects, as it takes long to measure words
    for (int i = 0; i < before.getObjectCount(); ++i) {
        if (isWritten(*before.getObject(i))) texts.push_back(i);
        rooms.push_back(before.getObject(i)->getBoundsAt({}));
        roomsNow.push_back(page.getObject(i)->getBoundsAt({}));
    }
    std::ranges::sort(texts, {}, [&](int text) { return before.getObject(text)->getRect().y; });
    for (const int text : texts) {
        OvPageObject& words = *page.getObject(text);
        fitTextHeight(words);
        const OvRect room = rooms[text], now = roomsNow[text] = words.getBoundsAt({});
        // In the days, what stands beside a note belongs to another one.
        const double beside = PageObjects::liesInDays(before, *before.getObject(text)) ? 0 : inOneRow;
        double top = now.y, lowest = INFINITY;
        for (int i = 0; i < before.getObjectCount(); ++i) {
            const OvPageObject& other = *before.getObject(i);
            const OvRect was = rooms[i], column = isWritten(other) ? grown(was, beside) : was;
            if (!overlaps({column.x, room.y, column.w, room.h}, room)) continue;
            const OvRect is = roomsNow[i];
            if (isWritten(other) && was.y + was.h < room.y + tolerance) top = std::max(top, is.y + is.h);
            if (isMonth && isPhotoOfMonth(other) && was.y > room.y + room.h - tolerance)
                lowest = std::min(lowest, is.y - now.h);
            if (isPhotoOfMonth(other) && encloses(was, room)) lowest = std::min(lowest, is.y + is.h - now.h);
        }
        const double way = std::max(0.0, std::min(top, lowest) - now.y);
        words.moveVertically(way);
        roomsNow[text].y += way;
    }
}

namespace {

/// Earlier versions of a design had the month elsewhere, and their photos ended above it as well.
std::vector<Part> placesOf(const Design& before, const Design& now, const OvRect& grid) {
    std::vector<Part> places;
    const double down = before.grid.y > 0 ? grid.y / before.grid.y : 1;
    for (size_t i = 0; i < before.photos.size(); ++i)
        places.push_back({scaled(before.photos[i], 1, down), now.photos[i]});
    return places;
}

/// The user has put it there, or it comes back as it was.
bool keepsRoom(const OvPageObject& former, const OvPageObject& next) {
    const auto* place = asExactly<PageObjects::PicturePlaceHolder>(former);
    const auto* photo = asExactly<OvPicture>(next);
    return former.lockMove || former.lockResize || !former.isRightAngleRotation() || !photo ||
           hasOwnCrop(*photo) || (place && place->isPlaceOf(*photo));
}

/// It is larger than its design's place, or clearly smaller than a new calendar would make it.
bool hasOwnSize(const OvPageObject& photo, const OvRect& place) {
    constexpr double clearly = 0.9;  // places of earlier designs were not quite as high
    constexpr double most = 0.8;
    const auto shareOf = [&place](const OvRect& room) {
        return std::max(room.w / place.w, room.h / place.h);
    };
    const auto isLarger = [&place](const OvRect& room) {
        return room.w > place.w + tolerance || room.h > place.h + tolerance;
    };
    const OvRect room = roomOf(photo);
    if (isLarger(room)) {
        // One that was turned and deleted leaves a place that would fill most of this one if turned back.
        const OvRect back = room.swapSizeAboutCentre();
        return !photo.isPlaceholder() || isLarger(back) || shareOf(back) < most;
    }
    // A coarse photo may have left it, or is away with its file.
    if (photo.isPlaceholder() || photo.getCachedDpi() <= 0) return false;
    const auto asNew = photo.clone();
    asNew->setFrameType({});
    giveRoom(*asNew, DocType::sharePlace(place, std::array{sizeOf(photo)}).front());
    asNew->applyFrameType(photo.getFrameType(), false);
    return asNew->getFrameType() == photo.getFrameType() && shareOf(room) < clearly * shareOf(roomOf(*asNew));
}

void layOutMonth(const OvPage& before, OvPage& page, const std::vector<Part>& places, const Part& grid) {
    std::vector<Part> parts;
    for (const Part& place : places)
        std::ranges::copy(movePhotos(before, page, place), std::back_inserter(parts));
    std::ranges::copy(places, std::back_inserter(parts));
    // The month's titles keep their height, so its days don't grow as it does.
    const auto aboveDays = [](const OvRect& all, const OvRect& days) {
        return OvRect(all.x, all.y, all.w, days.y - all.y);
    };
    const auto besideDays = [](const OvRect& all, const OvRect& days) {
        return OvRect(all.x, days.y, days.x - all.x, days.h);
    };
    PageObjects::CalendarGrid month = *PageObjects::findGrid(before);
    const OvRect days = month.getDayArea();
    month.resizeTo(grid.now);
    parts.push_back({days, month.getDayArea()});
    parts.push_back({aboveDays(grid.before, days), aboveDays(grid.now, month.getDayArea())});
    parts.push_back({besideDays(grid.before, days), besideDays(grid.now, month.getDayArea())});
    parts.push_back(grid);
    for (int i = 0; i < before.getObjectCount(); ++i) {
        const OvPageObject& object = *before.getObject(i);
        const bool isFree = object.getObjectType() == ObjectType::free && !object.isBackground();
        const bool isPlaced = std::ranges::any_of(
            places, [&](const Part& place) { return movesWithPlace(place, before, object); });
        if (object.isCalendarObject())
            page.getObject(i)->resizeTo(grid.now);
        else if (isFree && !isPlaced)
            moveAlong(object, *page.getObject(i), parts);
    }
    keepWordsBelowEachOther(before, page);
}

}  // namespace

void layOutMonthsAgain(const OvDoc& before, OvDoc& document) {
    std::optional<wxString> style;
    std::optional<Design> designBefore, design;
    for (int i = 1; i <= document.getNrPages(); ++i) {
        const OvPage& pageBefore = before.getPage(i);
        const PageObjects::CalendarGrid* grid = PageObjects::findGrid(pageBefore);
        if (!grid) continue;
        if (style != grid->styleID) {
            style = grid->styleID;
            designBefore = findDesign(before.getDocType(), *style);
            design = findDesign(document.getDocType(), *style);
        }
        OvPage& page = document.getPage(i);
        if (designBefore && design && designBefore->photos.size() == design->photos.size()) {
            layOutMonth(pageBefore, page, placesOf(*designBefore, *design, grid->getRect()),
                        {grid->getRect(), design->grid});
        } else {
            const Part safe{before.getSafeRect(i), document.getSafeRect(i)};
            layOutMonth(pageBefore, page, {}, {grid->getRect(), safe.moved(grid->getRect())});
        }
        PageObjects::layOutDaysAgain(pageBefore, page, document.getStyleSheet());
    }
}

std::optional<OvRect> findRoomForNext(const OvDoc& document, const OvPage& month, const OvPageObject& former,
                                      const OvPageObject& next) {
    const PageObjects::CalendarGrid* grid = PageObjects::findGrid(month);
    const bool isCover = !document.getDocType().canApplyTemplates() && &month == &document.getPage(0);
    if (!(grid || isCover) || !isPhotoOfMonth(former) || keepsRoom(former, next)) return {};
    if (!grid) return findRoomOnCover(document, former, next);
    const auto design = findDesign(document.getDocType(), grid->styleID);
    if (!design || design->photos.size() != 1) return {};
    const OvRect place = placesOf(*design, *design, grid->getRect()).front().before;
    const OvRect before = roomOf(former);
    const Point middle = centreOf(place), centre = centreOf(before);
    // Earlier versions of a design had the photo a little higher above its month.
    const double raised = std::abs(grid->getRect().y - design->grid.y) / 2;
    if (std::abs(centre.x - middle.x) > tolerance || std::abs(centre.y - middle.y) > tolerance + raised)
        return {};
    // A quarter turn is no size that the user has given: what was turned counts as it lay before, too.
    const auto unturned = former.clone();
    if (liesAcross(former.getRotation())) unturned->setFineRotation(former.getFineRotation() - 90);
    if (hasOwnSize(former, place) && hasOwnSize(*unturned, place)) return {};

    const OvRect room = DocType::sharePlace(place, std::array{sizeOf(next)}).front();
    // What lies where only one of both photos does would come to lie on the photo, or beside it.
    std::vector<OvRect> changing = stripsBeside(room, before);
    std::ranges::copy(stripsBeside(before, room), std::back_inserter(changing));
    const auto isInTheWay = [&](const OvPageObject& other) {
        if (&other == &former || &other == &next || other.isBackground() || other.isCalendarObject())
            return false;
        const OvRect bounds = other.getRotatedBounds();
        return (isPhotoOfMonth(other) && overlaps(place, bounds)) ||
               std::ranges::any_of(changing, [&](const OvRect& strip) { return overlaps(strip, bounds); });
    };
    return std::ranges::any_of(month.objects(), isInTheWay) ? std::nullopt : std::optional(room);
}

}  // namespace Ov
