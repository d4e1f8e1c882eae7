// The user's words that move on their page, each with what stands near it.
#pragma once

#include <functional>
#include <vector>

#include "engine/values/ovcolour.h"
#include "engine/values/ovrect.h"

class BarcodeSpecList;
class OvPage;
class OvPageObject;

namespace Ov {

constexpr double besideWords = 4;  ///< millimetres between them and photos
constexpr double nearlyAll = 0.8;  ///< of words that belong to what lies below them

/// Not a mat below a photo, but a part of the page itself, and a good ground for words.
bool isPanel(const OvPageObject& sticker, const OvRect& safe);

/// A speech bubble of the user's, or another ground for words.
bool holdsWords(const OvPageObject& sticker, const OvPage& page);
/// The smallest that holds them. Not a mat below the photo on which the words lie.
const OvPageObject* findSticker(const OvPageObject& words, const OvPage& page);

/// Such as a date or a page number. The first lines of a letter reach further into the page.
bool isInMargin(const OvPageObject& text, const OvRect& safe);

/// They could hardly be read on white paper.
bool areLight(const OvPageObject& words);

/// White ones that nobody can read on the paper: they belong on a photo. In other colours they may be meant
/// so.
bool areLost(const OvPageObject& words, const OvPage& page, const OvColour& paper);

/// Texts near each other, such as a heading and its story. They move together.
struct WordBlock {
    std::vector<OvPageObject*> objects;
    OvRect room;

    std::vector<OvRect> roomsAt(double shift) const;
    /// Of words alone, whose boxes may be wider.
    OvRect findDrawnRoom() const;
    void moveBy(double right, double down);
    /// Those of the ornaments that adorn words in these rooms. They are taken from the list.
    void takeAlong(std::vector<OvPageObject*>& ornaments, const std::vector<OvRect>& words);
    /// Where it could go: it stays, or gets beside a photo or what else is there. It passes no other text.
    /// Who lets it lie on stickers does so for texts without words, too.
    std::vector<double> findWays(const OvPage& page, const std::vector<OvRect>& photos,
                                 const BarcodeSpecList& barcodes, const OvRect& safe,
                                 bool mayLieOnStickers) const;
};

std::vector<WordBlock> joinWords(const std::vector<OvPageObject*>& texts);
std::vector<WordBlock> joinBlocks(const std::vector<WordBlock>& parts,
                                  const std::function<bool(const WordBlock&, const WordBlock&)>& areOfOne);

}  // namespace Ov
