#include "engine/autolayout/albumcard.h"

#include "engine/media/store.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spanned.h"
#include "engine/templates/doc.h"
#include "engine/templates/itempictures.h"
#include "engine/values/printmeasures.h"

namespace Ov {

namespace {

constexpr const char* cardPicture = "pkg://Embellishments/card-cream.png";
constexpr double almost = 0.97;      // of the pixels that a good print needs: sizes are rounded
constexpr double couldGrow = 1.7;    // times those pixels
constexpr double mostFilled = 0.58;  // of the page; with more it needs no card

}  // namespace

void putSmallPhotosOnCard(OvPage& page, const OvDoc& document, int index) {
    if (page.hasBackground()) return;
    const Template::PageArea area = Template::PageArea::of(document, index);
    double filled = 0;
    bool isAnySmall = false;
    for (const OvPageObject& object : page.objects()) {
        if (isExactly<OvText>(object)) return;
        const auto* photo = asExactly<OvPicture>(object);
        if (!photo || photo->isPackageImage()) continue;
        const OvRect room = Template::roomOf(*photo);
        const double dpi = photo->getDpi();
        if (isSpanned(*photo) || dpi < almost * lowestGoodDpi) return;
        filled += room.w * room.h;
        const double untilFull = std::min(area.safe.w / room.w, area.safe.h / room.h);
        isAnySmall = isAnySmall || dpi < std::min(couldGrow, untilFull) * lowestGoodDpi;
    }
    if (!isAnySmall || filled > mostFilled * area.page.w * area.page.h) return;

    const auto item = Media::Store::instance().getItemByText(cardPicture);
    const auto card = item ? Media::makePicture(*item, document.getDocType()) : nullptr;
    if (!card) return;
    card->fillRectTrimmed(area.safe, true);
    card->setTag(Template::Doc::decorationTag, "1");  // another template takes it away
    page.insertObjectAtBottom(*card);
}

}  // namespace Ov
