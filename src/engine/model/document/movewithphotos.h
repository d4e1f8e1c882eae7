// What somebody has put on a photo goes with it to another place: words, and stickers with what is written on
// them.
#pragma once

#include <optional>
#include <vector>

#include "engine/values/ovrect.h"

class OvPage;
class OvPageObject;

namespace Ov {

constexpr double leastOnPhoto = 0.3;  ///< of words that belong to it

/// The text or sticker on the other page, if it has stayed where it was.
const OvPageObject* findSame(const OvPageObject& object, const OvPage& page);

/// Those of the user that may move.
std::vector<OvPageObject*> findStickers(OvPage& page, const OvRect& safe);

/// All stickers go to the same place on their photo, and these texts. Words that reach over its edge come
/// onto it, unless it has only been framed: then they may lie anywhere in that area, and come back without
/// the frame.
void moveWithPhotos(std::vector<OvPageObject*> texts, OvPage& page, const OvPage& before, const OvRect& safe,
                    const std::optional<OvRect>& framed = {});

}  // namespace Ov
