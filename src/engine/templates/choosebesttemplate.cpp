#include "engine/templates/choosebesttemplate.h"

#include <cmath>
#include <cstdlib>

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"
#include "engine/templates/headroom.h"
#include "engine/templates/pagelook.h"
#include "engine/templates/pairing.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

/// The mean alone would let one upright photo among four into a wide place.
constexpr double worstLoss = 0.3;
constexpr double cutsHair = 0.03;  // at the top of one of several photos, by the page's edge
constexpr double cutsHeads = 0.2;  // more is taken from one photo only where no other template will do
constexpr size_t remembered = 6;   // pages
constexpr double mostGrowth = 1.3;

// What is wrong with a template for these photos; pagelook.h measures likewise how it looks.
constexpr double cutsTooMuch = 15;       // from one photo
constexpr double cutsTops = 200;         // times the part of its height: people's heads are near the edge
constexpr double printsCoarse = 20;      // times the part by which the photos must shrink
constexpr double isNotTheProducts = 30;  // where the product has templates of its own
constexpr double isOverStylesEdge = 25;  // where the style keeps off it; repeating many pages costs less
constexpr double leavesStrip = 10;       // at the spine of a page that faces none
constexpr double nearlyLinesUp = 6;      // with the photos of the facing page; less if it is farther off

/// By what the layout must shrink for this photo to print well in its place, or may grow.
double sharpShare(const OvPageObject& object, const OvPageObject& place) {
    const auto* photo = dynamic_cast<const OvPicture*>(&object);
    if (!photo || photo->getPixelSize().width <= 0) return mostGrowth;
    const OvRect own = roomOf(*photo);
    const OvRect room = roomOf(place);
    const double enlarged = std::max(room.w / own.w, room.h / own.h);
    const double dpi = photo->getPixelSize().width / photo->getStoredRect().w * 25.4 / enlarged;
    constexpr double smallest = 0.35;  // a stamp on an empty page would be the greater fault
    return std::clamp(dpi / lowestGoodDpi, smallest, mostGrowth);
}

/// How a template would do for the page.
struct Judgement {
    bool suits = false;
    double share = mostGrowth;  // of its size; at first the most that prints well
    double fault = 0;
};

Judgement judge(const OvPage& layout, const OvPage& page, double threshold) {
    const std::vector<Pair> pairs = pairPhotosWithPlaces(page, layout);
    Judgement judgement;
    double sum = 0;
    double most = 0;
    for (const Pair& pair : pairs) {
        if (pair.loss > worstLoss) return {};
        sum += pair.loss;
        most = std::max(most, pair.loss);
        judgement.share =
            std::min(judgement.share, sharpShare(*page.getObject(pair.photo), *layout.getObject(pair.place)));
    }
    judgement.suits = sum <= threshold * pairs.size();
    judgement.fault =
        printsCoarse * std::max(0.0, 1 - judgement.share) + (most > cutsHeads ? cutsTooMuch : 0);
    return judgement;
}

/// Photos that are nearly as high as those on the facing page get as high, or it would look like a mistake.
void lineUp(Judgement& judgement, PageLook& look, const PageLook& facing, const PageArea& target,
            double mostShare) {
    const auto step = stepToFacing(look, facing);
    if (!step) return;
    const OvRect& safe = target.safe;
    const bool hasRoom =
        look.photos.w * *step <= mostOfSafeArea * safe.w && look.photos.h * *step <= mostOfSafeArea * safe.h;
    if (judgement.share * *step <= mostShare && (*step <= 1 || hasRoom)) {
        judgement.share *= *step;
        look.scale(*step, safe);
    } else if (const double difference = 1 - std::min(*step, 1 / *step); difference > 0.005) {
        judgement.fault += nearlyLinesUp * std::max(0.0, 1 - 4 * difference);
    }
}

/// Its photos would grow over the edges of the mat below them.
bool isOnMat(const OvPage& layout) {
    const int lowest = layout.hasBackground() ? 1 : 0;
    return lowest < layout.getObjectCount() && layout.getObject(lowest)->isEmbellishment();
}

/// The texts keep their room for what will be written.
void shrinkPlaces(OvPage& layout, double share) {
    const std::optional<OvRect> photos = roomOfPhotos(layout);
    for (OvPageObject& object : layout.objects()) {
        if (isPhotoOrPlace(object)) giveRoom(object, shrunk(roomOf(object), *photos, share));
    }
}

}  // namespace

bool reachesBleed(const OvPage& layout, const PageArea& area) {
    const OvRect& page = area.page;
    return std::ranges::any_of(layout.objects(), [&page](const OvPageObject& object) {
        const OvRect room = roomOf(object);
        return isPhotoOrPlace(object) &&
               (room.x < page.x || room.y < page.y || room.x + room.w > page.x + page.w ||
                room.y + room.h > page.y + page.h);
    });
}

std::optional<OvPage> chooseBestTemplate(const StoreBase& store, const OvPage& page, const OvDoc& document,
                                         int index, const Choice& choice) {
    const DocType::Base& product = document.getDocType();
    const PageArea target = PageArea::of(document, index);
    const int count = page.countPlaceholders();
    std::vector<PageLook> before;
    for (const OvPage* each : choice.before) {
        const int itsIndex = index - 1 - static_cast<int>(before.size());
        if (before.size() < remembered)
            before.emplace_back(*each, PageArea::of(document, std::max(itsIndex, 1)));
    }

    struct Candidate {
        std::shared_ptr<const Doc> doc;
        Judgement judgement;
        bool hasTexts;
    };
    std::vector<Candidate> candidates;
    const bool facesLast = !before.empty() && document.isRightPage(index);
    const bool standsAlone = document.isRightPage(index) ? before.empty() : index == document.getNrPages();
    double leastFault = std::numeric_limits<double>::infinity();
    for (const auto& doc : store.templatesFor(product.getPageFormat().orientation, product)) {
        if (!doc->useForAuto || (choice.skipQuickPages && doc->quickPage) || doc->countPhotoPlaces() != count)
            continue;
        OvPage layout = doc->page;
        moveToArea(layout, doc->area, target);
        Judgement judgement = judge(layout, page, choice.threshold);
        if (!judgement.suits) continue;
        const double cutOff = giveHeadroom(layout, page, target);
        judgement.fault += cutsTops * std::max(0.0, cutOff - cutsNoHead);
        const bool isOverEdge = reachesBleed(layout, target);
        if (isOverEdge && count > 1 && cutOff > cutsHair) continue;
        // It can't shrink: its photos would end just inside the cut.
        if (judgement.share < 1 && isOverEdge) judgement.fault += printsCoarse;
        if (choice.keepOffEdges && isOverEdge) judgement.fault += isOverStylesEdge;
        if (doc->docTypeName != product.getTypeName()) judgement.fault += isNotTheProducts;
        PageLook look(layout, target);
        judgement.fault += judgeBalance(layout, look, target);
        if (standsAlone && look.leavesStrip(target)) judgement.fault += leavesStrip;
        const double sharpest = judgement.share;
        judgement.share = std::min(1.0, sharpest);
        look.scale(judgement.share, target.safe);
        const bool keepsSize = isOverEdge || look.hasTexts || isOnMat(layout);
        if (facesLast) lineUp(judgement, look, before[0], target, keepsSize ? 0 : sharpest);
        judgement.fault += judgeRhythm(look, before, target, facesLast);
        leastFault = std::min(leastFault, judgement.fault);
        candidates.push_back({doc, judgement, look.hasTexts});
    }
    std::erase_if(candidates, [&](const Candidate& each) { return each.judgement.fault > leastFault + 1; });
    if (candidates.empty()) return std::nullopt;

    const Candidate& chosen = candidates[std::rand() % candidates.size()];
    Doc layout = *chosen.doc;
    if (choice.mirror) layout.mirror();
    const double share = chosen.judgement.share;
    layout.moveTo(target);
    giveHeadroom(layout.page, page, target, std::max(1.0, share));
    const bool keepsTexts = share < 1 && chosen.hasTexts;
    if (keepsTexts) shrinkPlaces(layout.page, share);
    if (share == 1 || keepsTexts) return layout.applyToPage(page, target, false);
    const PageArea smaller{shrunk(target.safe, target.safe, share), shrunk(target.page, target.safe, share),
                           shrunk(target.bleed, target.safe, share)};
    OvPage result = layout.applyToPage(page, smaller, false);
    if (result.hasBackground() && !isSpanned(*result.getObject(0))) result.fitBackground(target.bleed);
    for (OvPageObject& object : result.objects()) {  // stickers stay as large as on the other pages
        const bool isSticker = object.isEmbellishment() && object.getTagTable().find(Doc::decorationTag);
        if (isSticker) giveRoom(object, shrunk(roomOf(object), roomOf(object), 1 / share));
    }
    return result;
}

}  // namespace Ov::Template
