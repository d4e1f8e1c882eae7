#pragma once

class OvPage;

namespace Ov {
struct PageArea;
}

namespace Ov::Template {

constexpr double mostOfSafeArea = 0.945;  ///< for photos that grow

/// Moves the lines between the places of a layout, and its sides, so that little is cut off the page's
/// photos, and least of all from their tops, where heads are. Edges that line up go on doing so, with each
/// other as with texts and the page. Mats and stickers follow, and the block of photos stays as high as it
/// is; above a text of its width it may get as high as the photos need. `growth` is what it will grow by.
/// Answers the most that a photo still loses at its top.
double giveHeadroom(OvPage& layout, const OvPage& page, const PageArea& area, double growth = 1);

}  // namespace Ov::Template
