#include "engine/templates/choosebesttemplate.h"

#include <cmath>
#include <limits>
#include <ranges>

#include "engine/model/doctypes/base.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photocut.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/faults.h"
#include "engine/templates/headroom.h"
#include "engine/templates/pagelook.h"
#include "engine/templates/pairing.h"
#include "engine/templates/textplaces.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

/// The mean alone would let one upright photo among four into a wide place.
constexpr double worstLoss = 0.3;
constexpr double cutsPeople = 0.2;   // more is taken from one photo only where no other template will do
constexpr double atPagesEdge = 1.5;  // times what may be missing at a top elsewhere: the cut takes it
constexpr double mostGrowth = 1.3;
constexpr double sameLine = 0.005;  // as a part of the photos' height
constexpr size_t remembered = 6;    // pages

/// By what the layout must shrink for this photo to print well in its place, or may grow.
double sharpShare(const OvPageObject& object, const OvPageObject& place) {
    const auto* photo = dynamic_cast<const OvPicture*>(&object);
    if (!photo || photo->getPixelSize().width <= 0) return mostGrowth;
    const OvRect own = roomWithoutPlace(*photo);
    const OvRect room = roomOf(place);
    const double enlarged = std::max(room.w / own.w, room.h / own.h);
    return sharpShareAt(photo->getPixelSize().width / photo->getStoredRect().w * 25.4 / enlarged, mostGrowth);
}

/// Its photos would grow over the edges of the mat below them.
bool isOnMat(const OvPage& layout) {
    const int lowest = layout.hasBackground() ? 1 : 0;
    return lowest < layout.getObjectCount() && layout.getObject(lowest)->isEmbellishment();
}

/// Of the layout's photos, or of all that it brings but texts.
std::vector<OvRect> roomsOn(const OvPage& layout, bool (*isWanted)(const OvPageObject&)) {
    std::vector<OvRect> rooms;
    for (const OvPageObject& object : layout.objects()) {
        if (isWanted(object)) rooms.push_back(roomOf(object));
    }
    return rooms;
}

/// The texts keep their room for what will be written.
void shrinkPlaces(OvPage& layout, double share) {
    const std::optional<OvRect> photos = roomOfPhotos(layout);
    for (OvPageObject& object : layout.objects()) {
        if (isPhotoOrPlace(object)) giveRoom(object, shrunk(roomOf(object), *photos, share));
    }
}

/// A template that the photos suit.
struct Candidate {
    std::shared_ptr<const Doc> doc;
    double share = 1;  // of its size, so that the photos print well
    bool hasTexts = false;
    Faults faults{};
};

/// Tries templates on one page.
class Fitting {
public:
    Fitting(const OvPage& page, const OvDoc& document, int index, const Choice& choice)
        : m_page(page),
          m_choice(choice),
          m_target(PageArea::of(document, index)),
          m_keepsTexts(hasWrittenText(page)),
          m_keepsDesign(hasOwnTemplates(document.getDocType())),
          m_standsAlone(document.isRightPage(index) ? choice.before.empty()
                                                    : index == document.getNrPages()) {
        for (const OvPage* each : choice.before | std::views::take(remembered)) {
            const int itsIndex = index - 1 - static_cast<int>(m_before.size());
            m_before.emplace_back(*each, PageArea::of(document, std::max(itsIndex, 1)));
        }
        m_facesLast = !m_before.empty() && document.isRightPage(index);
    }

    /// Nothing if the template would spoil the photos, or its places cut more off them on average than the
    /// threshold.
    std::optional<Candidate> tryOut(const std::shared_ptr<const Doc>& doc, double threshold) const {
        OvPage layout = layoutOf(*doc).page;
        Candidate candidate{doc};
        if (!judgePhotos(candidate.faults, layout, threshold)) return {};
        const double cutOff = giveHeadroom(layout, m_page, m_target);
        if (!keepsSizes(layout)) {
            if (!m_keepsDesign) return {};  // ACE arranges them as they are wanted
            candidate.faults.add(ignoresSizes);
        }
        if (hidesBackground(layout, m_page, m_target)) return {};
        const double sharpest = findSharpShare(layout);  // some places have grown
        candidate.share = std::min(1.0, sharpest);
        candidate.faults.add(printsCoarse, 1 - sharpest);
        const bool isOverEdge = reachesBleed(layout, m_target);
        if (isOverEdge && m_page.countPlaceholders() > 1 && cutOff > atPagesEdge * mostOffTop) return {};
        candidate.faults.add(cutsTops, cutOff - mostOffTop);
        // It can't shrink: its photos would end just inside the cut.
        if (candidate.share < 1 && isOverEdge) candidate.faults.add(printsCoarse);
        if (m_choice.keepOffEdges && isOverEdge) candidate.faults.add(isOverStylesEdge);

        PageLook look(layout, m_target);
        candidate.hasTexts = look.hasTexts;
        judgeBalance(candidate.faults, layout, look, m_target);
        if (m_standsAlone && look.leavesStrip(m_target)) candidate.faults.add(leavesStrip);
        look.scale(candidate.share, m_target.safe);
        const bool keepsSize = isOverEdge || look.hasTexts || isOnMat(layout);
        if (m_facesLast) getAsHighAsFacing(candidate, look, keepsSize ? 0 : sharpest);
        judgeRhythm(candidate.faults, look, m_before, m_target, m_facesLast);
        if (m_keepsTexts) judgeWords(candidate, layout);
        return candidate;
    }

    OvPage apply(const Candidate& candidate, PageStory& story) const {
        Doc layout = layoutOf(*candidate.doc);
        const double share = candidate.share;
        story.step("places suited to the photos", layout.page,
                   [&] { giveHeadroom(layout.page, m_page, m_target, std::max(1.0, share)); });
        if (std::abs(share - 1) > sameLine)
            story.tell(wxString::Format("at %.0f %% of its size", 100 * share));
        const bool keepsTexts = share < 1 && candidate.hasTexts;
        if (keepsTexts) shrinkPlaces(layout.page, share);
        return share == 1 || keepsTexts ? layout.applyToPage(m_page, m_target, false)
                                        : applyScaled(layout, share);
    }

private:
    /// As it will lie on the page: mirrored, like photos go to other places.
    Doc layoutOf(const Doc& doc) const {
        Doc layout = doc;
        if (m_choice.mirror) layout.mirror();
        layout.moveTo(m_target);
        return layout;
    }

    /// By what the layout must shrink for all photos to print well, or may grow.
    double findSharpShare(const OvPage& layout) const {
        double share = mostGrowth;
        for (const Pair& pair : pairPhotosWithPlaces(m_page, layout))
            share = std::min(share, sharpShare(*m_page.getObject(pair.photo), *layout.getObject(pair.place)));
        return share;
    }

    /// False if a photo doesn't suit its place.
    bool judgePhotos(Faults& faults, const OvPage& layout, double threshold) const {
        const std::vector<Pair> pairs = pairPhotosWithPlaces(m_page, layout);
        double sum = 0;
        double most = 0;
        for (const Pair& pair : pairs) {
            if (pair.loss > worstLoss) return false;
            sum += pair.loss;
            most = std::max(most, pair.loss);
        }
        if (sum > threshold * pairs.size()) return false;
        if (most > cutsPeople) faults.add(cutsMuch);
        return true;
    }

    bool keepsSizes(const OvPage& layout) const {
        std::vector<PrioritizedArea> photos;
        for (const Pair& pair : pairPhotosWithPlaces(m_page, layout)) {
            const OvRect room = roomOf(*layout.getObject(pair.place));
            photos.push_back({m_page.getObject(pair.photo)->getPriority(), areaOf(room)});
        }
        return areLargeAsWanted(photos);
    }

    void judgeWords(Candidate& candidate, const OvPage& layout) const {
        std::vector<OvRect> photos = roomsOn(layout, isPhotoOrPlace);
        for (OvRect& photo : photos) photo = shrunk(photo, m_target.safe, candidate.share);
        if (const double share = shareOfWordsOnPhotos(m_page, photos); share > 0)
            candidate.faults.add(hidesWords, (1 + share) / 2);
    }

    /// Photos that are nearly as high as those on the facing page get as high, or it would look like a
    /// mistake.
    void getAsHighAsFacing(Candidate& candidate, PageLook& look, double mostShare) const {
        const auto step = stepToFacing(look, m_before[0]);
        if (!step) return;
        const OvRect& safe = m_target.safe;
        const bool hasRoom = look.photos.w * *step <= mostOfSafeArea * safe.w &&
                             look.photos.h * *step <= mostOfSafeArea * safe.h;
        if (candidate.share * *step <= mostShare && (*step <= 1 || hasRoom)) {
            candidate.share *= *step;
            look.scale(*step, safe);
        } else if (const double difference = 1 - std::min(*step, 1 / *step); difference > sameLine) {
            candidate.faults.add(nearlyLinesUp, 1 - 4 * difference);
        }
    }

    /// Locked stickers stay when another layout comes.
    bool isOfPage(const OvPageObject& sticker) const {
        return outlivesLayouts(sticker) &&
               std::ranges::any_of(m_page.objects(), [&](const OvPageObject& own) {
                   return own.getRect() == sticker.getRect();
               });
    }

    OvPage applyScaled(const Doc& layout, double share) const {
        const OvRect& safe = m_target.safe;
        const PageArea smaller{shrunk(safe, safe, share), shrunk(m_target.page, safe, share),
                               shrunk(m_target.bleed, safe, share)};
        OvPage result = layout.applyToPage(m_page, smaller, false);
        if (result.hasBackground() && !isSpanned(*result.getObject(0))) result.fitBackground(m_target.bleed);
        for (OvPageObject& object : result.objects()) {  // stickers stay as large as on the other pages
            if (isTemplatesSticker(object) && !isOfPage(object))
                giveRoom(object, shrunk(roomOf(object), roomOf(object), 1 / share));
        }
        return result;
    }

    const OvPage& m_page;
    const Choice& m_choice;
    const PageArea m_target;
    const bool m_keepsTexts;
    const bool m_keepsDesign;
    const bool m_standsAlone;
    std::vector<PageLook> m_before;
    bool m_facesLast;
};

/// Those of the store that may be used, and have as many places as the page has photos.
Docs findTemplates(const StoreBase& store, const OvPage& page, const DocType::Base& product,
                   bool skipQuickPages) {
    Docs docs = store.templatesFor(product.getPageFormat().orientation, product);
    const int count = page.countPlaceholders();
    std::erase_if(docs, [&](const auto& doc) {
        return !doc->useForAuto || (skipQuickPages && doc->quickPage) || doc->countPhotoPlaces() != count;
    });
    return docs;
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

std::optional<Fitted> chooseBestTemplate(const StoreBase& store, const OvPage& page, const OvDoc& document,
                                         int index, const Choice& choice) {
    const DocType::Base& product = document.getDocType();
    const Fitting fitting(page, document, index, choice);
    const Docs docs = findTemplates(store, page, product, choice.skipQuickPages);
    const bool hasDesign =
        std::ranges::any_of(docs, [&](const auto& doc) { return doc->isDesignOf(product); });
    const auto isOwn = [&](const auto& doc) { return doc->docTypeName == product.getTypeName(); };
    std::vector<Candidate> candidates;
    double leastFault = std::numeric_limits<double>::infinity();
    const auto tryOut = [&](const auto& doc, double threshold) {
        auto candidate = fitting.tryOut(doc, threshold);
        if (!candidate) return;
        if (hasDesign && !isOwn(doc)) candidate->faults.add(isNotTheProducts);
        leastFault = std::min(leastFault, candidate->faults.sum());
        candidates.push_back(std::move(*candidate));
    };
    for (const auto& doc : docs) tryOut(doc, choice.threshold);
    // A recipe or a scrap is worth more than the shapes of its places, which follow the photos anyway.
    if (hasOwnTemplates(product) && std::ranges::none_of(candidates, isOwn, &Candidate::doc)) {
        for (const auto& doc : docs | std::views::filter(isOwn)) tryOut(doc, worstLoss);
    }
    std::erase_if(candidates, [&](const Candidate& each) { return each.faults.sum() > leastFault + 1; });
    if (candidates.empty()) return std::nullopt;

    const Candidate& chosen = candidates[choice.random() % candidates.size()];
    const wxString against = chosen.faults.getText();
    Fitted fitted;
    fitted.story.tell(wxString::Format("template %d of %s", chosen.doc->number, chosen.doc->name));
    if (candidates.size() > 1)
        fitted.story.tell(wxString::Format("drawn from %zu as good", candidates.size()));
    if (!against.empty()) fitted.story.tell("against it: " + against);
    fitted.page = fitting.apply(chosen, fitted.story);
    return fitted;
}

}  // namespace Ov::Template
