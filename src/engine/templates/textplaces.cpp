#include "engine/templates/textplaces.h"

#include <algorithm>

#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textroom.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/text/pagetext.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

constexpr double rounding = 0.01;

/// From the top of this place of a layout down to the next text or photo, or to the end of the page.
double heightBelow(const OvRect& place, const OvPage& layout, const OvRect& safe) {
    double end = std::max(safe.y + safe.h, place.y + place.h);
    for (const OvPageObject& object : layout.objects()) {
        const OvRect room = roomOf(object);
        const bool liesBelow =
            room.y > place.y + rounding && room.x < place.x + place.w && place.x < room.x + room.w;
        if (liesBelow && (isExactly<OvText>(object) || isPhotoOrPlace(object))) end = std::min(end, room.y);
    }
    return end - place.y;
}

/// Words that are as high as their place need no smaller letters.
double justFitting(double height) {
    return height + rounding;
}

void putInPlace(OvPageObject& text, const OvRect& place, double height) {
    const auto former = fitLettersToRoom(text);
    const bool breaksWords = former && former->breaksWords;
    leaveRoom(text);
    giveRoom(text, place);
    if ((former && !breaksWords) || textHeight(text) > height)
        keepInRoom(text, {breaksWords ? justFitting(height) : height, false, breaksWords});
    if (!text.isPlaceholder()) fitToShownText(text);  // an empty one can be clicked anywhere
}

/// Where a layout has words, and those that come there.
struct TextPlace {
    const OvPageObject* place;
    OvRect room;  // with what is free below it
    std::vector<OvPageObject*> texts;

    /// Several stand side by side or one below the other, whichever it is made for.
    OvRect partOf(size_t index) const {
        constexpr double gap = 4;  // millimetres
        OvRect part = room;
        const bool isWide = room.w > room.h;
        double& length = isWide ? part.w : part.h;
        length = (length - (texts.size() - 1) * gap) / texts.size();
        (isWide ? part.x : part.y) += index * (length + gap);
        return part;
    }
    void fill() const {
        for (size_t i = 0; i < texts.size(); ++i) {
            const OvRect part = partOf(i);
            putInPlace(*texts[i], {part.x, part.y, part.w, place->getRect().h}, part.h);
        }
    }
    /// How large the letters of all would be there, as a share of their own size; 0 where they don't fit.
    double lettersWith(OvPageObject* another) const {
        TextPlace fuller = *this;
        fuller.texts.push_back(another);
        double least = 1;
        for (size_t i = 0; i < fuller.texts.size(); ++i) {
            const auto text = fuller.texts[i]->clone();
            leaveRoom(*text);
            const TextStyleDef& style = text->getTextStyle().getStyle();
            const OvRect part = fuller.partOf(i);
            const double size = findFittingSize(text->getText(), style, part.w, part.h);
            least = std::min(least, size > smallestLetters ? size / style.size : 0);
        }
        return least;
    }
};

}  // namespace

bool hasWrittenText(const OvPage& page) {
    return std::ranges::any_of(page.objects(), [](const OvPageObject& object) {
        return isExactly<OvText>(object) && !holdsTemplatesWords(object);
    });
}

bool limitToPlace(OvPageObject& text, const OvPage& page, const OvRect& safe) {
    if (!isExactly<OvText>(text) || !hadTemplatesPlace(text) || text.getRotation() != 0 ||
        isKeptInRoom(text) || hasChosenSize(text))
        return false;
    const OvRect place = text.getRect();
    const double height = heightBelow(place, page, safe);
    // On a smaller page than its own a design has less room for letters of the same size.
    const double leastFree = text.getText().empty() ? 2.0 / 3 : 1;
    if (height < place.h * leastFree - rounding) return false;
    const bool isInMargin = place.y + place.h > safe.y + safe.h + rounding;
    if (isInMargin && !text.getText().empty()) return false;  // the user has put it there
    keepInRoom(text, {justFitting(height), false, true});
    return true;
}

void limitToPlaceAnew(OvPageObject& text, const OvPage& page, const OvRect& safe) {
    const auto former = fitLettersToRoom(text);
    if (!former || !former->breaksWords) return;
    leaveRoom(text);
    if (!limitToPlace(text, page, safe)) keepInRoom(text, *former);
}

void fitWordsToRoom(OvPage& layout) {
    for (OvPageObject& text : layout.objects()) {
        const double height = text.getRect().h;
        if (!isExactly<OvText>(text) || textHeight(text) <= height) continue;
        keepInRoom(text, {height, false});
        fitToShownText(text);
    }
}

void putWordsInPlaces(std::vector<OvPageObject*> texts, const OvPage& layout, const OvRect& safe) {
    constexpr double leastLetters = 0.7;  // of their own size
    std::vector<TextPlace> places;
    for (const OvPageObject& object : layout.objects()) {
        if (!isExactly<OvText>(object)) continue;
        const OvRect rect = object.getRect();
        places.push_back({&object, {rect.x, rect.y, rect.w, heightBelow(rect, layout, safe)}, {}});
    }
    if (texts.size() > places.size())  // those without words can wait
        std::erase_if(
            texts, [](const OvPageObject* text) { return text->isPlaceholder() || text->getText().empty(); });
    for (const bool anyPlaceWillDo : {false, true}) {
        std::erase_if(texts, [&](OvPageObject* text) {
            const wxString asked = text->getDefaultText();
            const auto found = std::ranges::find_if(places, [&](const TextPlace& each) {
                return each.texts.empty() &&
                       (anyPlaceWillDo || (!asked.empty() && each.place->getDefaultText() == asked));
            });
            if (found != places.end()) found->texts.push_back(text);
            return found != places.end();
        });
    }
    for (OvPageObject* text : texts) {
        const auto lettersIn = [text](const TextPlace& each) { return each.lettersWith(text); };
        const auto roomiest = std::ranges::max_element(places, {}, lettersIn);
        if (roomiest != places.end() && lettersIn(*roomiest) >= leastLetters) {
            roomiest->texts.push_back(text);
        } else if (std::ranges::any_of(places, [text](const TextPlace& each) {
                       return overlaps(each.room, text->getRect());
                   })) {
            return;
        }
    }
    for (const TextPlace& place : places) place.fill();
}

}  // namespace Ov::Template
