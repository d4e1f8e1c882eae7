// Texts that must stay whole whatever is written there, such as the title of a cover.
#pragma once

#include <wx/string.h>

#include <optional>

class OvPageObject;

namespace Ov {

/// As wide as the text's box. Before the lines leave it, their letters get smaller.
struct TextRoom {
    double height;  // mm
    bool inMiddle;  // where the lines stand; otherwise at its top
    /// Only their height counts: a long address, or Chinese, which has no blanks, needs no smaller letters.
    bool breaksWords = false;
};

/// Until the user chooses another size for the letters.
void keepInRoom(OvPageObject& text, const TextRoom& room);
bool isKeptInRoom(const OvPageObject& text);
/// Its letters are as large again as they were before.
void leaveRoom(OvPageObject& text);
/// The same, once the words fit without it or the user has chosen a size. Those in the middle stay there.
void leaveNeedlessRoom(OvPageObject& text);
/// The user has chosen the size of letters that have no room, and are to get none for what is written later.
void keepChosenSize(OvPageObject& text);
bool hasChosenSize(const OvPageObject& text);
/// Of a caption the lines for which its room is high enough, whatever their letters. `getDrawnText` has them.
wxString getWordsInRoom(const OvPageObject& text);
/// Sets the letters as large as the room allows; none for texts without a room.
std::optional<TextRoom> fitLettersToRoom(OvPageObject& text);
/// For a page of another size. Letters in the middle were chosen for the page and follow it; those at the top
/// are of a design, which has the same in every size. False for texts without a room.
bool scaleRoom(OvPageObject& text, double factor);

}  // namespace Ov
