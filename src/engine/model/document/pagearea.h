#pragma once

#include "engine/values/ovrect.h"

class OvDoc;
class OvPage;
class OvPageObject;

namespace Ov {

/// The measures of a page that a layout follows, counted from where its objects count.
struct PageArea {
    OvRect safe;
    OvRect page;   ///< as it is cut
    OvRect bleed;  ///< as it is printed

    /// Any thread. The back of a cover in two halves lies to the left of 0, as its objects do. Of a
    /// ready-made cover it is the window, which a layout must keep to.
    static PageArea of(const OvDoc& document, int index);
    bool hasSize() const;
    bool operator==(const PageArea&) const = default;
};

/// Moves and scales all objects, each axis by itself: what lies between the margins stays between them, and
/// margins keep their width. What reaches the edge of the one page goes into the bleed of the other. Pictures
/// are cut rather than stretched, embellishments keep their proportions unless photos lie on them, and
/// placeholders stay placeholders.
void moveToArea(OvPage& page, const PageArea& from, const PageArea& to);
void moveToArea(OvPageObject& object, const PageArea& from, const PageArea& to);

struct PageOfBook {
    const OvDoc& document;
    int index;
};

/// Whether a photo, or a place for one, covers all that is seen of an inner page. It may leave out the strip
/// that the page loses in the binding.
bool fillsPage(const OvPageObject& photo, const PageOfBook& page);

/// The same between the pages of books, or when a page has other measures than before. Photos over two pages
/// and around the spine keep to both halves, and one that fills its page goes on filling it. What the product
/// prints stays where it is, as do weeks and months. Letters that the user has chosen follow the page's size.
void moveToPage(OvPage& page, const PageOfBook& from, const PageOfBook& to);
void moveToPage(OvPageObject& object, const PageOfBook& from, const PageOfBook& to);
/// Photos that reach the outer edge and leave a strip at the fold would end in the fold once their page comes
/// to the other side of its spread: there these margins change places. False, and nothing has moved, for any
/// other page. What else lies on one might not stay on it.
bool swapMargins(OvPage& page, const PageOfBook& from, const PageOfBook& to);

}  // namespace Ov
