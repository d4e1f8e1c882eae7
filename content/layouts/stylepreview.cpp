/*
 * Draws as many spreads of a quick book as fit below one another in a tile and returns them as a
 * PNG. It fills the places in a copy, so the caller's book keeps its own. One counter runs through
 * all the pages, so the photos carry on from spread to spread.
 */
#include "stylepreview.h"

#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/pairing.h"
#include "spreadpicture.h"

namespace {

constexpr int tileWidth = 116;  // what the start tab's tile leaves for the picture
constexpr int tileHeight = 104;
constexpr int roomHeight = 132;
constexpr int space = 8;
constexpr int drawnHeight = 240;  // drawn large and reduced, the gaps come out even

// There must be at least one photo. The list starts again at its end: with three photos, a `next`
// of 4 picks the second.
void fillPlaces(OvPage& page, const std::vector<wxString>& photos, size_t& next) {
    for (int i = 0; i < page.getObjectCount(); ++i) {
        if (!Ov::isPhotoOrPlace(*page.getObject(i))) continue;
        OvPicture photo("file://" + photos[next++ % photos.size()], 100, false);
        photo.clearText();
        Ov::putPhotoInPlace(page, i, photo);
    }
}

}  // namespace

std::vector<uint8_t> drawStylePreview(const OvDoc& quickBook, const std::vector<wxString>& photos,
                                      int scale) {
    OvDoc book(quickBook);
    const Ov::WorkingDocument working(book);
    const OvRect page = book.getPageRect(1);
    // A spread is two pages wide, and its border takes one unit on each side. Pages of 4 to 3 give
    // 114 * 3 / 8 = 42.75, so 43 + 2 = 45.
    const int height = Ov::roundHalfUp((tileWidth - 2) * page.h / (2 * page.w)) + 2;
    // The last spread needs no space below it, hence the added one: 112 / 53 gives 2 spreads of
    // height 45.
    const int count = (tileHeight + space) / (height + space);

    Ov::MagickImage tile(
        Magick::Image(Magick::Geometry(tileWidth * scale, (count * (height + space) - space) * scale),
                      Magick::Color("none")));
    size_t next = 0;
    for (int i = 0; i < count; ++i) {
        const int left = 2 + 2 * i;
        fillPlaces(book.getPage(left), photos, next);
        fillPlaces(book.getPage(left + 1), photos, next);
        Ov::MagickImage spread = drawSpread(book, left, drawnHeight);
        Magick::Geometry size((tileWidth - 2) * scale, (height - 2) * scale);
        // Forces exactly this size, so that with its border the spread fills its share of the
        // tile.
        size.aspect(true);
        spread.resize(size);
        spread.borderColor("#c4c4c4");
        spread.border(Magick::Geometry(scale, scale));
        tile.composite(spread, 0, i * (height + space) * scale, Magick::OverCompositeOp);
    }
    // Equally high in every shape, so that the names below stand in one line.
    tile.extent(Magick::Geometry(tileWidth * scale, roomHeight * scale), Magick::Color("none"),
                Magick::CenterGravity);
    return tile.writeBlob("PNG32");
}
