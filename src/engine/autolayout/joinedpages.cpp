#include "engine/autolayout/joinedpages.h"

#include "engine/autolayout/pageitem.h"
#include "engine/model/document/captionroom.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/wordblocks.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textroom.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/layoutroom.h"
#include "engine/templates/pageink.h"
#include "engine/text/pagetext.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr char pageTag[] = "formerPage";
constexpr char columnMark[] = "column";  // begins the tag of what has got one
constexpr char guestTag[] = "guest";     // on words in the column of another page: their own one
constexpr double gap = besideWords;

using Objects = std::vector<OvPageObject*>;

wxString valueOf(const char* name, const OvPageObject& object) {
    const TagEntry* tag = object.getTagTable().find(name);
    return tag ? tag->value : wxString();
}

wxString formerPageOf(const OvPageObject& object) {
    return valueOf(pageTag, object);
}

wxString columnOf(const OvPageObject& object) {
    return (hasColumn(object) ? "" : columnMark) + formerPageOf(object);
}

/// One of them may have been added there since the page got its column.
bool areOfSamePage(const OvPageObject& a, const OvPageObject& b) {
    return formerPageOf(a).EndsWith(formerPageOf(b)) || formerPageOf(b).EndsWith(formerPageOf(a));
}

/// Not what stands in a speech bubble or in the margin.
bool isLoose(const OvPageObject& text, const OvPage& page, const OvRect& safe) {
    if (!isWritten(text) || !text.canMove() || isInMargin(text, safe)) return false;
    const OvPageObject* sticker = findSticker(text, page);
    return !sticker || isPanel(*sticker, safe);
}

/// Boxes are wider than their words, and lines may touch.
OvRect lettersOf(const OvPageObject& text) {
    constexpr double betweenLines = 0.25;
    return grown(text.getRotation() == 0 ? findDrawnWords(text) : text.getRotatedBounds(), -betweenLines);
}

/// Answers how high they are then, with a gap above each.
double setWidth(const Objects& texts, double width) {
    double height = 0;
    for (OvPageObject* text : texts) {
        const OvRect rect = text->getRect();
        text->setRect({rect.x, rect.y, width, rect.h});
        height += gap + textHeight(*text);
    }
    return height;
}

/// Letters get smaller where the room is too low, or too narrow for a word.
void stackWords(const Objects& texts, const OvRect& room) {
    double share = 1;
    const auto heightOf = [&](const OvPageObject* text) {
        TextStyleDef style = text->getTextStyle().getStyle();
        style.size = std::min(style.size, std::max(share * style.size, smallestLetters));
        return totalLineHeight(wrapPageText(text->getText(), style, room.w));
    };
    const auto isTooHigh = [&] {
        double height = 0;
        for (const OvPageObject* text : texts) height += share * gap + heightOf(text);
        return height > room.h + 0.01;
    };
    while (share > 0.2 && isTooHigh()) share -= 0.04;
    double end = room.y;
    for (OvPageObject* text : texts) {
        const double height = std::max(1.0, heightOf(text));
        const TextStyleDef& style = text->getTextStyle().getStyle();
        if (findFittingSize(text->getText(), style, room.w, height) < style.size)
            keepInRoom(*text, {height, false});
        text->setRect({room.x, end + share * gap, room.w, height});
        fitTextHeight(*text);
        end += share * gap + text->getRect().h;
    }
}

/// What has come from one page.
struct Part {
    wxString column;
    Objects photos{}, texts{};
    Objects white{};  // words that can be read on a photo only

    /// They and their captions end where the room does. Answers where they begin.
    double standPhotos(OvRect room) const {
        const double end = room.y + room.h;
        double lowest = end;
        for (int i = 0; i < 2; ++i) {
            room.h -= std::max(0.0, lowest - end);
            Template::standInRows(photos, room);
            lowest = 0;
            for (OvPageObject* photo : photos) {
                const OvRect most = roomOf(*photo);
                if (const double dpi = photo->getDpi(); dpi > 0)
                    giveRoom(*photo, shrunk(most, most, sharpShareAt(dpi)));
                if (hasCaption(*photo)) fitTextHeight(*photo);
                const OvRect rect = hasCaption(*photo) ? photo->getBoundingRect() : roomOf(*photo);
                lowest = std::max(lowest, rect.y + rect.h);
            }
        }
        double top = end;
        for (OvPageObject* photo : photos) {
            photo->moveVertically(end - lowest);
            top = std::min(top, roomOf(*photo).y);
        }
        const OvRect photo = roomOf(*photos.front());
        const OvRect first = grown(photo, -std::min({gap, photo.w / 8, photo.h / 8}));
        const double height = std::min(setWidth(white, first.w), first.h);
        stackWords(white, {first.x, first.y + first.h - height, first.w, height});
        return top;
    }
};

/// What somebody has typed since the page got columns belongs to that of the nearest words.
wxString findColumn(const OvPageObject& text, const OvPage& page) {
    auto others = page.objects() | std::views::filter([&](const OvPageObject& other) {
                      return isWritten(other) && hasColumn(other) && areOfSamePage(text, other);
                  });
    const auto nearest = std::ranges::min_element(others, {}, [&](const OvPageObject& other) {
        const OvRect a = text.getRotatedBounds(), b = other.getRotatedBounds(), both = unite(a, b);
        return std::max(0.0, both.w - a.w - b.w) + std::max(0.0, both.h - a.h - b.h);
    });
    return columnOf(hasColumn(text) || nearest == others.end() ? text : *nearest);
}

/// Page after page, row by row, each from left to right. The heading comes first, which may have stood beside
/// its story, but not again where they have stood in a column.
void sortWords(Objects& texts, const std::set<wxString>& columns) {
    constexpr double sameRow = 2;  // millimetres that the tops of texts side by side may differ
    const auto topOf = [](const OvPageObject* text) { return text->getRect().y; };
    const auto leftOf = [](const OvPageObject* text) { return text->getRect().x; };
    const auto sizeOf = [](const OvPageObject* text) { return text->getTextStyle().getStyle().size; };
    for (auto first = texts.begin(); first != texts.end();) {
        const wxString page = formerPageOf(**first);
        const auto end = std::stable_partition(
            first, texts.end(), [&](const OvPageObject* text) { return formerPageOf(*text) == page; });
        std::ranges::stable_sort(first, end, {}, topOf);
        for (auto row = first, next = row; row != end; row = next) {
            next = std::ranges::upper_bound(row, end, topOf(*row) + sameRow, {}, topOf);
            std::ranges::stable_sort(row, next, {}, leftOf);
        }
        const auto heading = std::ranges::max_element(first, end, {}, sizeOf);
        if (!columns.contains(page)) std::rotate(first, heading, heading + 1);
        first = end;
    }
}

/// In the order of the Sort tab.
std::vector<Part> findParts(OvPage& page, const OvRect& safe, const OvColour& paper) {
    std::vector<Part> parts;
    const std::vector<int> order = Sort::listOrderOf(page);
    for (const int i : order) {
        OvPageObject& photo = *page.getObject(i);
        if (!isArranged(photo)) continue;
        leaveRoom(photo);
        auto part = std::ranges::find(parts, columnOf(photo), &Part::column);
        if (part == parts.end()) part = parts.insert(part, {columnOf(photo)});
        part->photos.push_back(&photo);
        photo.setTag(pageTag, part->column);
    }
    // Words that come alone need no column, which would take half of the page from the photos: they join the
    // page before.
    const bool hasPhotos = !parts.empty();
    OvPage bare;  // words leave whatever ribbon they lie on
    if (page.hasBackground()) bare.addObject(*page.getObject(0));
    size_t last = 0;
    std::set<wxString> columns;
    for (const int i : order) {
        OvPageObject& text = *page.getObject(i);
        if (!isLoose(text, page, safe)) continue;
        const wxString column = findColumn(text, page);
        if (hasColumn(text)) columns.insert(column);
        auto known = std::ranges::find(parts, column, &Part::column);
        if (known == parts.end() && !hasPhotos) known = parts.insert(known, {column});
        if (known == parts.end())
            text.setTag(guestTag, column);
        else
            last = known - parts.begin();
        Part& part = parts[last];
        text.setTag(pageTag, column);  // until they are sorted
        text.setDefaultText({});       // no layout has places for the words of several pages
        text.removeTag(decorationTag);
        leaveRoom(text);
        (hasPhotos && areLost(text, bare, paper) ? part.white : part.texts).push_back(&text);
    }
    for (Part& part : parts) {
        for (Objects* words : {&part.texts, &part.white}) {
            sortWords(*words, columns);
            for (OvPageObject* text : *words) text->setTag(pageTag, part.column);
        }
    }
    return parts;
}

/// Beside what stays where it is, as long as that leaves enough.
OvRect findFreeArea(const OvPage& page, const OvRect& safe) {
    OvRect area = safe;
    for (const OvPageObject& object : page.objects()) {
        const bool stays = isWritten(object) ? !isLoose(object, page, safe)
                                             : (!isPanel(object, safe) && holdsWords(object, page)) ||
                                                   (isStaying(object) && !object.isBackground());
        if (!stays) continue;
        const std::vector<OvRect> sides = stripsBeside(grown(object.getRotatedBounds(), gap), area);
        const auto largest = std::ranges::max_element(sides, {}, areaOf);
        if (largest != sides.end() && areaOf(*largest) > areaOf(safe) / 10) area = *largest;
    }
    return area;
}

/// A line below a heading, or a heart beside it.
void takeOrnamentsAlong(OvPage& page, const OvPage& before, const OvRect& safe) {
    for (OvPageObject& sticker : page.objects()) {
        if (!isUsersSticker(sticker) || isPanel(sticker, safe) || !sticker.canMove() ||
            holdsWords(sticker, before))
            continue;
        const OvRect room = sticker.getRotatedBounds();
        const auto isBeside = [&](const OvPageObject& text) {
            return isLoose(text, before, safe) && areOfSamePage(text, sticker) &&
                   overlaps(grown(text.getRect(), gap), room);
        };
        int text = 0;
        while (text < page.getObjectCount() && !isBeside(*before.getObject(text))) ++text;
        if (text == page.getObjectCount()) continue;
        const OvRect from = before.getObject(text)->getRect(), to = page.getObject(text)->getRect();
        const double share = std::min(1.0, to.w / from.w);
        const double down = to.y - from.y + (room.y > centreOf(from).y ? to.h - from.h : 0);
        const OvRect place(to.x + (room.x - from.x) * share, room.y + down, room.w * share, room.h);
        if (!isInside(safe, centreOf(place))) continue;
        fitTogether({&sticker}, place);
        sticker.setTag(pageTag, formerPageOf(*page.getObject(text)));
    }
}

/// Whether words of different pages lie on each other, or stand among the photos of these pages.
bool needsColumns(const OvPage& page, const OvRect& safe) {
    // Words that were copied from such a page to another one have left their photos there.
    const bool hasJoinedPhotos = std::ranges::any_of(page.objects(), [](const OvPageObject& photo) {
        return isArranged(photo) && !formerPageOf(photo).empty();
    });
    return std::ranges::any_of(page.objects(), [&](const OvPageObject& text) {
        return isLoose(text, page, safe) && std::ranges::any_of(page.objects(), [&](const auto& other) {
                   return isWritten(other) &&
                          (!areOfSamePage(other, text) ||
                           valueOf(guestTag, other) != valueOf(guestTag, text)) &&
                          ((hasJoinedPhotos && isLoose(other, page, safe)) ||
                           overlaps(lettersOf(text), lettersOf(other)));
               });
    });
}

/// Up to four in a row, or fewer in more rows: that is for larger photos, and no letters get smaller for it.
/// Nothing where the columns are too small.
std::optional<OvPage> standInColumns(const OvPage& before, const OvRect& safe, const OvColour& paper,
                                     int moreRows) {
    constexpr int mostInRow = 4;
    constexpr double betweenRows = 3 * gap;  // or a name would stand as near to the next photo as to its own
    OvPage page = before;
    const OvRect area = findFreeArea(page, safe);
    const std::vector<Part> parts = findParts(page, safe, paper);
    const double mostWords = parts.front().photos.empty() ? 1 : 0.6;  // of the height
    const int count = static_cast<int>(parts.size());
    const int rows = (count + mostInRow - 1) / mostInRow + moreRows;
    const int columns = (count + rows - 1) / rows;
    const double width = (area.w + gap) / columns - gap;
    const double height = (area.h + betweenRows) / rows - betweenRows;

    double words = 0;
    for (const Part& part : parts) words = std::max(words, setWidth(part.texts, width));
    if (moreRows > 0 && words > mostWords * height) return std::nullopt;
    words = std::min(words, mostWords * height);
    double top = area.y + height - words;
    for (int i = 0; i < count; ++i) {
        const OvRect photos{area.x + i % columns * (width + gap),
                            area.y + i / columns * (height + betweenRows), width, height - words};
        if (!parts[i].photos.empty()) top = std::min(top, parts[i].standPhotos(photos));
        stackWords(parts[i].texts, {photos.x, photos.y + photos.h, width, words});
    }
    for (const Part& part : parts) {
        for (const Objects* objects : {&part.photos, &part.texts, &part.white}) {
            for (OvPageObject* object : *objects) {
                object->moveVertically(std::min(0.0, area.y - top) / 2);
                const OvRect room = roomOf(*object);
                if (!hasArea(room) || !isInside(safe, centreOf(room))) return std::nullopt;
            }
        }
    }
    takeOrnamentsAlong(page, before, safe);
    page.sortByItemKind();  // another page's ribbon may lie there
    return page;
}

}  // namespace

bool hasColumn(const OvPageObject& object) {
    return formerPageOf(object).StartsWith(columnMark);
}

void noteFormerPage(OvPageObject& object, int page) {
    object.setTag(pageTag, formerPageOf(object) + wxString::Format(" %d", page));
}

std::vector<int> listByColumns(const OvPage& page) {
    std::vector<int> order = Sort::listOrderOf(page);
    std::set<wxString> columns;
    for (const OvPageObject& text : page.objects()) {
        if (isWritten(text) && hasColumn(text)) columns.insert(formerPageOf(text));
    }
    if (columns.size() < 2) return order;  // photos stay where the user has put them
    for (const wxString& column : columns) {
        const auto isThere = [&](int i) {  // also the heart beside a name
            const OvPageObject& object = *page.getObject(i);
            const wxString former = formerPageOf(object);
            return !object.isBackground() && !former.empty() && column.EndsWith(former);
        };
        const auto photo =
            std::ranges::find_if(order, [&](int i) { return isThere(i) && isArranged(*page.getObject(i)); });
        if (photo == order.end()) continue;
        std::stable_partition(order.begin(), photo, std::not_fn(isThere));
        std::stable_partition(photo, order.end(), isThere);
    }
    return order;
}

std::optional<OvPage> partJoinedPages(const OvPage& page, const OvDoc& document, int index) {
    const OvRect safe = document.getSafeRect(index);
    if (!needsColumns(page, safe)) return std::nullopt;
    const OvColour paper = findPaperColour(page, document, index);
    std::optional<OvPage> best;
    double most = -1;
    for (const int moreRows : {0, 1, 2, 3}) {
        std::optional<OvPage> parted = standInColumns(page, safe, paper, moreRows);
        if (!parted) continue;
        double covered = 0;
        for (const OvPageObject& photo : parted->objects()) {
            if (isArranged(photo)) covered += areaOf(roomOf(photo));
        }
        if (covered <= most) continue;
        most = covered;
        best = std::move(parted);
    }
    return best;
}

}  // namespace Ov
