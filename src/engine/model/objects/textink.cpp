/*
 * Lets the program write a text in another ink without touching its style. A tag records the ink
 * together with the style's colour at that time. As long as the two colours still agree,
 * getDrawnText puts the ink into its own copy of the style; once they differ, the choice has
 * lapsed.
 */
#include "engine/model/objects/textink.h"

#include <optional>

#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textroom.h"

namespace Ov {

namespace {

constexpr const char* inkTag = "Ink";

struct Choice {
    OvColour insteadOf;  // the style's colour then
    OvColour ink;
};

/// A project may come from anywhere.
std::optional<Choice> findChoice(const OvPageObject& text) {
    // The value is two hexadecimal numbers with a blank between them, the style's colour and the
    // ink. If the second is missing, its conversion fails and there is no choice.
    const TagEntry* tag = text.getTagTable().find(inkTag);
    unsigned long from = 0, to = 0;
    constexpr unsigned long last = 0xffffff;
    if (!tag || !tag->value.BeforeFirst(' ').ToULong(&from, 16) || from > last ||
        !tag->value.AfterFirst(' ').ToULong(&to, 16) || to > last)
        return {};
    const auto colour = [](unsigned long rgb) {
        // The casts keep the lowest byte: 0xff8000 gives 255, 128 and 0.
        return OvColour(uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb));
    };
    return Choice{colour(from), colour(to)};
}

std::optional<OvColour> findChosenInk(const OvPageObject& text) {
    const TextStyleDef& style = text.getTextStyle().getStyle();
    const auto choice = findChoice(text);
    if (!choice || style.isColourPicked || choice->insteadOf != style.colour) return {};
    return choice->ink;
}

}  // namespace

DrawnText getDrawnText(const OvPageObject& text) {
    DrawnText drawn{getWordsInRoom(text), text.getTextStyle().getStyle()};
    if (const auto ink = findChosenInk(text)) drawn.style.colour = *ink;
    return drawn;
}

void chooseInk(OvPageObject& text, const OvColour& ink) {
    // The style's own colour is recorded, not an ink chosen earlier, so choosing again replaces
    // the ink and stays valid.
    text.setTag(inkTag, text.getTextStyle().getStyle().colour.toHex() + " " + ink.toHex());
}

bool hasChosenInk(const OvPageObject& text) {
    return findChosenInk(text).has_value();
}

bool hasUsersInk(const OvPageObject& text) {
    // A recorded choice that no longer holds means that the style's colour has changed since,
    // which counts as the user's doing.
    return text.getTextStyle().getStyle().isColourPicked || (findChoice(text) && !hasChosenInk(text));
}

}  // namespace Ov
