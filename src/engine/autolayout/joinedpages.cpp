#include "engine/autolayout/joinedpages.h"

#include "engine/model/document/covering.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textroom.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/layoutroom.h"
#include "engine/templates/wordblocks.h"
#include "engine/text/pagetext.h"
#include "engine/text/readableground.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr char pageTag[] = "formerPage";
constexpr double gap = besideWords;

using Objects = std::vector<OvPageObject*>;

wxString formerPageOf(const OvPageObject& object) {
    const TagEntry* tag = object.getTagTable().find(pageTag);
    return tag ? tag->value : wxString();
}

/// Not a title that another page had there, too, nor what stands in a speech bubble or in the margin.
bool isLoose(const OvPageObject& text, const OvPage& page, const OvRect& safe) {
    constexpr double nearlyAll = 0.8;
    const OvRect room = text.getRotatedBounds();
    return isWritten(text) && text.canMove() && isInside(safe, centreOf(room)) &&
           std::ranges::none_of(page.objects(), [&](const OvPageObject& other) {
               const bool isSame = isWritten(other) && other.getText() == text.getText() &&
                                   formerPageOf(other) != formerPageOf(text);
               const bool isBubble = isUsersSticker(other) && !isPanel(other, safe);
               return (isSame || isBubble) && hiddenShare(room, roomOf(other)) > nearlyAll;
           });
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
    const double share = std::min(1.0, room.h / setWidth(texts, room.w));
    double end = room.y;
    for (OvPageObject* text : texts) {
        const double height = std::max(1.0, share * (gap + textHeight(*text)) - gap);
        const TextStyleDef& style = text->getTextStyle().getStyle();
        if (findFittingSize(text->getText(), style, room.w, height) < style.size)
            keepInRoom(*text, {height, false});
        text->setRect({room.x, end + gap, room.w, height});
        fitTextHeight(*text);
        end += gap + text->getRect().h;
    }
}

/// What has come from one page.
struct Part {
    wxString page;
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
                const OvRect rect = photo->getText().empty() ? roomOf(*photo) : photo->getBoundingRect();
                lowest = std::max(lowest, rect.y + rect.h);
            }
        }
        double top = end;
        for (OvPageObject* photo : photos) {
            photo->moveVertically(end - lowest);
            top = std::min(top, roomOf(*photo).y);
        }
        const OvRect first = grown(roomOf(*photos.front()), -gap);
        const double height = std::min(setWidth(white, first.w), first.h);
        stackWords(white, {first.x, first.y + first.h - height, first.w, height});
        return top;
    }
};

std::vector<Part> findParts(OvPage& page, const OvRect& safe) {
    constexpr OvColour paper(255, 255, 255);
    std::vector<Part> parts;
    const auto partOf = [&parts](const OvPageObject& object) {
        const auto known = std::ranges::find(parts, formerPageOf(object), &Part::page);
        return known != parts.end() ? known : parts.insert(known, {formerPageOf(object)});
    };
    for (int i = page.getObjectCount() - 1; i >= 0; --i) {
        if (isArranged(*page.getObject(i))) partOf(*page.getObject(i))->photos.push_back(page.getObject(i));
    }
    const size_t withPhotos = parts.size();
    for (OvPageObject& text : page.objects()) {
        if (!isLoose(text, page, safe)) continue;
        leaveRoom(text);
        const auto part = partOf(text);
        const bool isWhite = contrastBetween(text.getTextStyle().getStyle().colour, paper) < leastContrast;
        const bool isLost = isWhite && !page.hasBackground() && !part->photos.empty();
        (isLost ? part->white : part->texts).push_back(&text);
    }
    for (Part& part : parts) {  // the heading above its story
        std::ranges::stable_sort(part.texts, {}, [](const OvPageObject* text) {
            return std::pair(-text->getTextStyle().getStyle().size, text->getRect().y);
        });
    }
    // Words that come alone need no column, which would take half of the page from the photos.
    for (; withPhotos > 0 && parts.size() > withPhotos; parts.pop_back())
        std::ranges::copy(parts.back().texts, std::back_inserter(parts[withPhotos - 1].texts));
    return parts;
}

/// Beside what stays where it is, as long as that leaves enough.
OvRect findFreeArea(const OvPage& page, const OvRect& safe) {
    OvRect area = safe;
    for (const OvPageObject& object : page.objects()) {
        if (isWritten(object) ? isLoose(object, page, safe) : !isStaying(object) || object.isBackground())
            continue;
        const std::vector<OvRect> sides = stripsBeside(grown(object.getRotatedBounds(), gap), area);
        const auto largest = std::ranges::max_element(sides, {}, areaOf);
        if (largest != sides.end() && areaOf(*largest) > areaOf(safe) / 3) area = *largest;
    }
    return area;
}

/// A line below a heading, or a heart beside it.
void takeOrnamentsAlong(OvPage& page, const OvPage& before, const OvRect& safe) {
    for (OvPageObject& sticker : page.objects()) {
        if (!isUsersSticker(sticker) || isPanel(sticker, safe) || !sticker.canMove()) continue;
        const OvRect room = sticker.getRotatedBounds();
        const auto isBeside = [&](const OvPageObject& text) {
            return isLoose(text, before, safe) && formerPageOf(text) == formerPageOf(sticker) &&
                   overlaps(grown(text.getRect(), gap), room);
        };
        int text = 0;
        while (text < page.getObjectCount() && !isBeside(*before.getObject(text))) ++text;
        if (text == page.getObjectCount()) continue;
        const OvRect from = before.getObject(text)->getRect(), to = page.getObject(text)->getRect();
        const double share = std::min(1.0, to.w / from.w);
        const double down = to.y - from.y + (room.y > centreOf(from).y ? to.h - from.h : 0);
        fitTogether({&sticker}, {to.x + (room.x - from.x) * share, room.y + down, room.w * share, room.h});
    }
}

}  // namespace

void noteFormerPage(OvPageObject& object, int page) {
    object.setTag(pageTag, formerPageOf(object) + wxString::Format(" %d", page));
}

bool haveWordsMet(const OvPage& page, const OvRect& safe) {
    std::vector<const OvPageObject*> texts;
    for (const OvPageObject& text : page.objects()) {
        if (isLoose(text, page, safe)) texts.push_back(&text);
    }
    return std::ranges::any_of(texts, [&](const OvPageObject* text) {
        return std::ranges::any_of(texts, [text](const OvPageObject* other) {
            return formerPageOf(*other) != formerPageOf(*text) &&
                   overlaps(other->getRotatedBounds(), text->getRotatedBounds());
        });
    });
}

void partJoinedPages(OvPage& page, const OvRect& safe) {
    constexpr double mostWords = 0.6;  // of the height
    constexpr int mostInRow = 4;
    const OvPage before = page;
    const OvRect area = findFreeArea(page, safe);
    const std::vector<Part> parts = findParts(page, safe);
    const int count = static_cast<int>(parts.size());
    const int rows = (count + mostInRow - 1) / mostInRow, columns = (count + rows - 1) / rows;
    const double width = (area.w + gap) / columns - gap, height = (area.h + gap) / rows - gap;

    double words = 0;
    for (const Part& part : parts) words = std::max(words, setWidth(part.texts, width));
    words = std::min(words, mostWords * height);
    double top = area.y + height - words;
    for (int i = 0; i < count; ++i) {
        const OvRect photos{area.x + i % columns * (width + gap), area.y + i / columns * (height + gap),
                            width, height - words};
        if (!parts[i].photos.empty()) top = std::min(top, parts[i].standPhotos(photos));
        stackWords(parts[i].texts, {photos.x, photos.y + photos.h, width, words});
    }
    for (const Part& part : parts) {
        for (const Objects* objects : {&part.photos, &part.texts, &part.white}) {
            for (OvPageObject* object : *objects) object->moveVertically((area.y - top) / 2);
        }
        for (OvPageObject* text : part.texts) {  // no layout has places for the words of several pages
            text->setDefaultText({});
            text->removeTag(decorationTag);
        }
    }
    takeOrnamentsAlong(page, before, safe);
}

}  // namespace Ov
