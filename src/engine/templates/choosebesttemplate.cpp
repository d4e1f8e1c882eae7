#include "engine/templates/choosebesttemplate.h"

#include <cmath>
#include <cstdlib>
#include <numeric>

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spanned.h"
#include "engine/templates/pairing.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

/// The mean alone would let one upright photo among four into a wide place.
constexpr double worstLoss = 0.3;
constexpr double cutsHeads = 0.2;  // more is taken from one photo only where no other template will do

// What is wrong with a template beside the pages before it. Less than 1 between two doesn't matter.
constexpr double repeats = 6;            // the page before; less for each further one
constexpr double unlikeItsFacing = 3;    // for each doubling beyond fourfold photos
constexpr double isNotTheProducts = 30;  // where the product has templates of its own
constexpr double cutsTooMuch = 15;       // from one photo
constexpr double printsCoarse = 20;      // times the part by which the photos must shrink
constexpr double missesLargePhoto = 4;   // after many pages without any
constexpr double largePhoto = 0.6;       // of the page
constexpr size_t remembered = 6;         // pages

// ... and by itself
constexpr double leavesSideBlank = 25;  // beside photos at the other edge
constexpr double mostLopsided = 0.3;    // of the page's width
constexpr double hasStamps = 4;         // for each halving below the least share of the largest photo
constexpr double leastOfLargest = 0.2;
constexpr double wastesRoom = 6;  // times what is missing
constexpr double leastFilled = 0.3;

bool hasTexts(const OvPage& layout) {
    return std::ranges::any_of(layout.objects(),
                               [](const OvPageObject& object) { return isExactly<OvText>(object); });
}

/// How large the photos of a page are. A mirrored page has the same look.
struct Look {
    explicit Look(const OvPage& page) {
        for (const OvPageObject& object : page.objects()) {
            if (isPhotoOrPlace(object)) areas.push_back(roomOf(object).w * roomOf(object).h);
        }
        std::ranges::sort(areas);
    }
    bool isLike(const Look& other) const {
        return std::ranges::equal(areas, other.areas, [](double a, double b) {
            constexpr double alike = 1.05;
            return std::max(a, b) < std::min(a, b) * alike;
        });
    }
    double largest() const { return areas.empty() ? 0 : areas.back(); }
    double middle() const { return areas.empty() ? 0 : areas[areas.size() / 2]; }

    std::vector<double> areas;
};

double judgeLook(const Look& look, const std::vector<Look>& before, const PageArea& target, bool facesLast) {
    double fault = 0;
    for (size_t i = 0; i < before.size(); ++i) {
        if (look.isLike(before[i])) fault += repeats / double(i + 1);
    }
    if (facesLast && before[0].middle() > 0 && look.middle() > 0)
        fault += unlikeItsFacing * std::max(0.0, std::abs(std::log2(look.middle() / before[0].middle())) - 2);
    const auto isLarge = [&](const Look& page) {
        return page.largest() > largePhoto * target.page.w * target.page.h;
    };
    if (before.size() == remembered && std::ranges::none_of(before, isLarge) && !isLarge(look))
        fault += missesLargePhoto;
    return fault;
}

/// Where nothing is to be written, the photos should have the room.
double judgeBalance(const OvPage& layout, const Look& look, const PageArea& target) {
    std::optional<OvRect> all;
    for (const OvPageObject& object : layout.objects()) {
        if (!object.isBackground()) all = unite(all.value_or(roomOf(object)), roomOf(object));
    }
    if (!all || look.areas.empty()) return 0;
    const OvRect& page = target.page;
    const double left = std::max(0.0, all->x - page.x);
    const double right = std::max(0.0, page.x + page.w - all->x - all->w);
    double fault = std::abs(left - right) > mostLopsided * page.w ? leavesSideBlank : 0;
    fault += hasStamps * std::max(0.0, std::log2(leastOfLargest * look.largest() / look.areas.front()));
    const double filled = std::accumulate(look.areas.begin(), look.areas.end(), 0.0) / (page.w * page.h);
    if (!hasTexts(layout)) fault += wastesRoom * std::max(0.0, leastFilled - filled);
    return fault;
}

/// By what the layout must shrink for this photo to print well in its place; 1 at the most.
double sharpShare(const OvPageObject& object, const OvPageObject& place) {
    const auto* photo = dynamic_cast<const OvPicture*>(&object);
    if (!photo || photo->getPixelSize().width <= 0) return 1;
    const OvRect own = roomOf(*photo);
    const OvRect room = roomOf(place);
    const double enlarged = std::max(room.w / own.w, room.h / own.h);
    const double dpi = photo->getPixelSize().width / photo->getStoredRect().w * 25.4 / enlarged;
    constexpr double smallest = 0.35;  // a stamp on an empty page would be the greater fault
    return std::clamp(dpi / lowestGoodDpi, smallest, 1.0);
}

/// How a template would do for the page.
struct Judgement {
    bool suits = false;
    double share = 1;  // of its size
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
    judgement.fault = printsCoarse * (1 - judgement.share) + (most > cutsHeads ? cutsTooMuch : 0);
    return judgement;
}

/// Such a layout can't shrink: its photos would end just inside the cut.
bool reachesBleed(const OvPage& layout, const OvRect& page) {
    return std::ranges::any_of(layout.objects(), [&page](const OvPageObject& object) {
        const OvRect room = roomOf(object);
        return isPhotoOrPlace(object) &&
               (room.x < page.x || room.y < page.y || room.x + room.w > page.x + page.w ||
                room.y + room.h > page.y + page.h);
    });
}

/// Into the corner that lines up with the texts, which keep their room for what will be written.
void shrinkPlaces(OvPage& layout, double share) {
    std::optional<OvRect> photos, texts;
    for (const OvPageObject& object : layout.objects()) {
        std::optional<OvRect>& all = isPhotoOrPlace(object) ? photos : texts;
        if (!object.isBackground()) all = unite(all.value_or(roomOf(object)), roomOf(object));
    }
    const bool areBelow = centreOf(*texts).y > photos->y + photos->h;
    const OvRect anchor(photos->x, areBelow ? photos->y + photos->h : photos->y, 0, 0);
    for (OvPageObject& object : layout.objects()) {
        if (isPhotoOrPlace(object)) giveRoom(object, shrunk(roomOf(object), anchor, share));
    }
}

}  // namespace

std::optional<OvPage> chooseBestTemplate(const StoreBase& store, const OvPage& page, const OvDoc& document,
                                         int index, const Choice& choice) {
    const DocType::Base& product = document.getDocType();
    const PageArea target = PageArea::of(document, index);
    const int count = page.countPlaceholders();
    std::vector<Look> before;
    for (const OvPage* each : choice.before) {
        if (before.size() < remembered) before.emplace_back(*each);
    }

    struct Candidate {
        std::shared_ptr<const Doc> doc;
        Judgement judgement;
    };
    std::vector<Candidate> candidates;
    double leastFault = std::numeric_limits<double>::infinity();
    for (const auto& doc : store.templatesFor(product.getPageFormat().orientation, product)) {
        if (!doc->useForAuto || (choice.skipQuickPages && doc->quickPage) || doc->countPhotoPlaces() != count)
            continue;
        OvPage layout = doc->page;
        moveToArea(layout, doc->area, target);
        Judgement judgement = judge(layout, page, choice.threshold);
        if (!judgement.suits) continue;
        if (judgement.share < 1 && reachesBleed(layout, target.page)) judgement.fault += printsCoarse;
        if (doc->docTypeName != product.getTypeName()) judgement.fault += isNotTheProducts;
        const Look look(layout);
        judgement.fault += judgeBalance(layout, look, target);
        if (!before.empty()) judgement.fault += judgeLook(look, before, target, document.isRightPage(index));
        leastFault = std::min(leastFault, judgement.fault);
        candidates.push_back({doc, judgement});
    }
    std::erase_if(candidates, [&](const Candidate& each) { return each.judgement.fault > leastFault + 1; });
    if (candidates.empty()) return std::nullopt;

    const Candidate& chosen = candidates[std::rand() % candidates.size()];
    Doc layout = *chosen.doc;
    if (choice.mirror) layout.mirror();
    const double share = chosen.judgement.share;
    const bool keepsTexts = share < 1 && hasTexts(layout.page);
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
