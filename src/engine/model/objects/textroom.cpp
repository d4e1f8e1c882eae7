/*
 * Keeps a text within a height by shrinking its letters. The room lies in a tag of the text, with
 * the largest size allowed and the size set last. If the style's size departs from the latter,
 * somebody else has chosen it and the letters are no longer fitted. keepInRoom starts this,
 * fitLettersToRoom has to run again when words or box change, and leaveRoom ends it. The same tag
 * can instead say that a size was chosen.
 */
#include "engine/model/objects/textroom.h"

#include <wx/tokenzr.h>

#include <array>
#include <cmath>

#include "engine/model/objects/ovpageobject.h"
#include "engine/text/pagetext.h"
#include "engine/text/stylesheet.h"
#include "engine/text/textstylecustom.h"
#include "engine/text/textstyleid.h"

namespace Ov {

namespace {

constexpr const char* roomTag = "Room";
constexpr const char* chosenSize = "chosen size";  // in place of a room
constexpr double rounding = 0.05;                  // of sizes in files

struct Limits {
    TextRoom room;
    double largest;  // letters, in points
    double present;
};

/// A project may come from anywhere.
std::optional<Limits> findLimits(const OvPageObject& text) {
    const TagEntry* tag = text.getTagTable().find(roomTag);
    if (!tag) return {};
    const wxArrayString fields = wxStringTokenize(tag->value, " ");
    std::array<double, 5> numbers{};  // the last one may be missing
    // The text of chosenSize has two fields, so it yields no limits here; hasChosenSize relies on
    // that.
    if (fields.size() != 4 && fields.size() != 5) return {};
    for (size_t i = 0; i < fields.size(); ++i) {
        if (!fields[i].ToCDouble(&numbers[i]) || !std::isfinite(numbers[i])) return {};
    }
    const auto [height, inMiddle, largest, present, breaksWords] = numbers;
    if (height <= 0 || largest <= 0) return {};
    return Limits{{height, inMiddle != 0, breaksWords != 0}, largest, present};
}

void store(OvPageObject& text, const Limits& limits) {
    const auto& [room, largest, present] = limits;
    const auto write = [](double number) { return wxString::FromCDouble(number, 3); };
    // A room of 30 mm in the middle whose letters shrank from 24 points to 18 is stored as "30.000
    // 1 24.000 18.000".
    text.setTag(roomTag, write(room.height) + (room.inMiddle ? " 1 " : " 0 ") + write(largest) + " " +
                             write(present) + (room.breaksWords ? " 1" : ""));
}

}  // namespace

void keepInRoom(OvPageObject& text, const TextRoom& room) {
    const double size = text.getTextStyle().getStyle().size;
    store(text, {room, size, size});
}

bool isKeptInRoom(const OvPageObject& text) {
    const auto limits = findLimits(text);
    return limits && std::abs(text.getTextStyle().getStyle().size - limits->present) <= rounding;
}

void keepChosenSize(OvPageObject& text) {
    if (!hasChosenSize(text)) text.setTag(roomTag, chosenSize);
}

bool hasChosenSize(const OvPageObject& text) {
    const TagEntry* tag = text.getTagTable().find(roomTag);
    return tag && !tag->value.empty() && !isKeptInRoom(text);
}

void leaveRoom(OvPageObject& text) {
    const auto limits = findLimits(text);
    if (!limits) return;
    // A size that the user chose stays as it is; the tag goes in both cases.
    if (isKeptInRoom(text)) {
        TextStyleDef style = text.getTextStyle().getStyle();
        style.size = limits->largest;
        const StyleSheet* sheet = StyleSheet::current();
        const TextStyleDef* named = sheet ? sheet->find(style.styleID) : nullptr;
        // If the restored style is just what the sheet has under that name, the text refers to it
        // by name again instead of holding a copy.
        if (named && named->describe() == style.describe() && named->colour == style.colour &&
            named->isColourPicked == style.isColourPicked) {
            text.setTextStyle(std::make_shared<TextStyleId>(style.styleID));
        } else {
            text.setTextStyle(std::make_shared<TextStyleCustom>(style));
        }
    }
    text.removeTag(roomTag);
}

void leaveNeedlessRoom(OvPageObject& text) {
    fitLettersToRoom(text);
    // Read after the fitting, which may have rewritten the tag.
    const auto limits = findLimits(text);
    if (!limits || limits->room.inMiddle) return;
    if (!isKeptInRoom(text))
        text.setTag(roomTag, chosenSize);
    else if (limits->present >= limits->largest - rounding)
        leaveRoom(text);
}

wxString getWordsInRoom(const OvPageObject& text) {
    const auto limits = text.isPicture() && isKeptInRoom(text) ? findLimits(text) : std::nullopt;
    if (!limits) return text.getText();
    const auto lines = wrapPageText(text.getText(), text.getTextStyle().getStyle(), text.getBoundingRect().w);
    // The tolerance spares a text whose lines exceed the room by a rounding error, such as 30.04
    // mm in 30.
    if (totalLineHeight(lines) <= limits->room.height + rounding) return text.getText();
    wxString words;
    double height = 0;
    for (const WrappedLine& line : lines) {
        height += line.heightMm;
        // With lines of 5 mm in a room of 12, two are kept, since the third would reach 15. If
        // even the first is too high, no words are left.
        if (height > limits->room.height) break;
        words += (words.empty() ? "" : "\n") + line.text;
    }
    return words;
}

std::optional<TextRoom> fitLettersToRoom(OvPageObject& text) {
    if (!isKeptInRoom(text)) return {};
    auto limits = findLimits(text);
    TextStyleDef style = text.getTextStyle().getStyle();
    // Starts from the largest size, not the present one, so that letters grow again when the text
    // gets shorter.
    style.size = limits->largest;
    const auto& [height, inMiddle, breaksWords] = limits->room;
    style.size =
        findFittingSize(text.getText(), style, text.getRect().w, height, smallestLetters, breaksWords);
    // Style and tag change together. If the tag kept the old size, isKeptInRoom would take the new
    // one for the user's choice.
    if (std::abs(style.size - limits->present) > rounding) {
        text.setTextStyle(std::make_shared<TextStyleCustom>(style));
        limits->present = style.size;
        store(text, *limits);
    }
    return limits->room;
}

bool scaleRoom(OvPageObject& text, double factor) {
    auto limits = findLimits(text);
    if (!limits) return false;
    limits->room.height *= factor;
    // The present size is left alone, as the style still has it; the letters follow at the next
    // fitting. With a factor of 2, a room of 30 mm becomes 60, and a largest size of 24 in the
    // middle becomes 48.
    if (limits->room.inMiddle) limits->largest *= factor;
    store(text, *limits);
    return true;
}

}  // namespace Ov
