#include "engine/model/document/captionroom.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <optional>
#include <vector>

#include "engine/model/document/captionalignment.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textroom.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/text/pagetext.h"
#include "engine/text/textstylecustom.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double mostCut = 1 - leastOfHeight;  // of a photo's height
constexpr double mostLowered = 0.4;            // the same: a stamp below a long text would be no gain

// Millimetres
constexpr double sameLine = 1;
constexpr double aboveNextPhoto = 1;
constexpr double oneLine = 3;
constexpr double rounding = 0.01;

double bottomOf(const OvRect& rect) {
    return rect.y + rect.h;
}

/// Words get no room at the cost of a photo that is locked in its place, or lies over two pages.
bool stays(const OvPageObject& photo) {
    return isSpanned(photo) || photo.lockMove;
}

bool reachesOut(const OvRect& room, const OvRect& safe) {
    return !encloses(grown(safe, sameLine), room);
}

/// A photo that reaches out of the safe rectangle takes its words along.
bool losesCaption(const OvPageObject& photo, const OvRect& safe) {
    if (!hasCaption(photo) || stays(photo) || !reachesOut(roomOf(photo), safe)) return false;
    const std::unique_ptr<OvPageObject> trial = photo.clone();
    fitTextHeight(*trial);
    return reachesOut(trial->getTextAnchor(trial->getBoundingRect()), safe);
}

/// All photos together get smaller, in their proportions.
void pullInside(OvPage& page, const OvRect& safe) {
    std::vector<OvPageObject*> photos;
    OvRect whole;
    for (OvPageObject& object : page.objects()) {
        if (!isPhotoOrPlace(object) || stays(object)) continue;
        whole = photos.empty() ? roomOf(object) : unite(whole, roomOf(object));
        photos.push_back(&object);
    }
    fitTogether(photos, commonPart(whole, safe));
}

/// What photos give up. Their upper edges stay, and what lines up goes on doing so.
struct Loss {
    double height = 0;
    double widthShare = 0;
    double middle = 0;  // to which they move together

    void applyTo(OvPageObject& photo) const {
        if (height <= 0) return;
        const OvRect room = roomOf(photo);
        giveRoom(photo, {room.x + (middle - room.x) * widthShare, room.y, room.w * (1 - widthShare),
                         room.h - height});
    }
};

/// No photo can give up as much as it needs: its letters are the smallest until the room is shared out, and
/// then as large as that allows.
struct LongCaption {
    explicit LongCaption(OvPageObject& photo) : photo(photo), m_style(photo.getTextStyle().clone()) {
        TextStyleDef style = m_style->getStyle();
        style.size = std::min(style.size, smallestLetters);
        photo.setTextStyle(std::make_shared<TextStyleCustom>(style));
    }

    void endAt(double limit) const {
        constexpr double least = 0.1;
        photo.setTextStyle(m_style);
        keepInRoom(photo, {std::max(limit - photo.getBoundingRect().y, least), false});
    }

    OvPageObject& photo;

private:
    std::shared_ptr<const TextStyleBase> m_style;
};

class CaptionedPage {
public:
    CaptionedPage(OvPage& page, const OvRect& safe) : m_safe(safe) {
        for (OvPageObject& object : page.objects()) {
            if (!isPhotoOrPlace(object)) continue;
            const OvRect room = roomOf(object);
            m_rooms.push_back(room);
            if (!reachesOut(room, safe) && !stays(object)) m_photos.push_back(&object);
        }
    }

    /// Nobody's words leave the safe rectangle or lie on another photo, however close it is.
    bool hasRoom() const {
        return std::ranges::none_of(m_photos, [this](const OvPageObject* photo) {
            return findExcess(*photo, {}) > aboveNextPhoto + 2 * rounding;
        });
    }

    void makeRoom() const {
        std::vector<OvPageObject*> captioned;
        std::ranges::copy_if(m_photos, std::back_inserter(captioned),
                             [](const OvPageObject* photo) { return hasCaption(*photo); });
        if (captioned.empty()) return;
        for (OvPageObject* photo : captioned) leaveRoom(*photo);
        auto losses = findLosses();
        std::vector<LongCaption> tooLong;
        if (!losses) {
            for (OvPageObject* photo : captioned) {
                if (findExcess(*photo, {}) > 0) tooLong.emplace_back(*photo);
            }
            losses = findLosses();
        }
        for (size_t i = 0; losses && i < m_photos.size(); ++i) (*losses)[i].applyTo(*m_photos[i]);
        for (const LongCaption& caption : tooLong) caption.endAt(findLimit(caption.photo));
        for (OvPageObject* photo : captioned) fitTextHeight(*photo);
    }

private:
    /// Of each photo. Nothing where that can't help.
    std::optional<std::vector<Loss>> findLosses() const {
        if (auto cuts = cutRows()) return cuts;
        const auto same = shrinkAll();
        return same ? std::optional(std::vector<Loss>(m_photos.size(), *same)) : std::nullopt;
    }

    /// How far down the words below the photo may reach.
    double findLimit(const OvPageObject& photo) const {
        const OvRect box = photo.getBoundingRect();
        double limit = bottomOf(m_safe);
        for (const OvRect& room : m_rooms) {
            const bool isBelow =
                room.y > box.y - sameLine && room.x < box.x + box.w && box.x < room.x + room.w;
            if (isBelow) limit = std::min(limit, room.y - aboveNextPhoto);
        }
        return limit;
    }

    /// By how much the words are too high after that loss.
    double findExcess(const OvPageObject& photo, const Loss& loss) const {
        if (!hasCaption(photo)) return 0;
        const std::unique_ptr<OvPageObject> trial = photo.clone();
        loss.applyTo(*trial);
        fitTextHeight(*trial);
        const double excess = bottomOf(trial->getBoundingRect()) - findLimit(photo);
        return excess > 0 ? excess + rounding : 0;
    }

    /// A little is cut off the photos of each row. Nothing if it would be too much for one of them.
    std::optional<std::vector<Loss>> cutRows() const {
        std::vector<double> excesses;
        for (const OvPageObject* photo : m_photos) excesses.push_back(findExcess(*photo, {}));
        std::vector<Loss> losses(m_photos.size());
        for (size_t i = 0; i < m_photos.size(); ++i) {
            const OvRect room = roomOf(*m_photos[i]);
            for (size_t j = 0; j < m_photos.size(); ++j) {
                if (std::abs(bottomOf(room) - bottomOf(roomOf(*m_photos[j]))) < sameLine)
                    losses[i].height = std::max(losses[i].height, excesses[j]);
            }
            const bool mayCut = m_photos[i]->isRightAngleRotation() && losses[i].height <= mostCut * room.h;
            if (losses[i].height > 0 && !mayCut) return {};
        }
        return losses;
    }

    /// All get smaller, the lowest one in its proportions.
    std::optional<Loss> shrinkAll() const {
        OvRect whole = roomOf(*m_photos.front());
        double lowest = whole.h;
        for (const OvPageObject* photo : m_photos) {
            whole = unite(whole, roomOf(*photo));
            lowest = std::min(lowest, roomOf(*photo).h);
        }
        Loss loss{0, 0, centreOf(whole).x};
        for (double excess = 1; excess > 0; loss.height += excess) {  // the words may take more lines then
            loss.widthShare = loss.height / lowest;
            if (!(loss.widthShare < mostLowered)) return {};
            excess = 0;
            for (const OvPageObject* photo : m_photos) excess = std::max(excess, findExcess(*photo, loss));
        }
        return loss;
    }

    const OvRect m_safe;
    std::vector<OvPageObject*> m_photos;  // those that may change
    std::vector<OvRect> m_rooms;          // of all
};

/// Where words stand below a photo, or may stand later. They can become as long as it is wide, and stand at
/// its other end once the page is mirrored: no sticker is to move then.
std::optional<OvRect> findRoomOfWords(const OvPageObject& photo) {
    if (!hasCaption(photo) && !awaitsCaption(photo)) return {};
    if (photo.isPicture()) return photo.getBoundingRect();
    const OvRect place = photo.getRotatedBounds();
    return OvRect(place.x, bottomOf(place), place.w, oneLine);
}

/// What hangs below a photo, goes across it or around it is part of a design, and words can be read on it,
/// too: only a sticker on the photo's edge gives way, and not so far that it would cover what the photo
/// shows. Off the corners it does so for words that are written already.
bool isInTheWay(const OvRect& sticker, const OvPageObject& photo, const OvRect& room) {
    constexpr double mostBelow = 0.75;   // of the sticker
    constexpr double farthest = 26;      // mm
    constexpr double smallSticker = 50;  // mm; it may be higher than a small photo
    if (bottomOf(sticker) - room.y >= std::min(mostBelow * sticker.h, farthest)) return false;
    if (sticker.h >= std::max(roomOf(photo).h, smallSticker)) return false;
    const bool hasLeftCorner = sticker.x < room.x + sameLine;
    const bool hasRightCorner = sticker.x + sticker.w > room.x + room.w - sameLine;
    if (hasLeftCorner && hasRightCorner) return false;
    if (hasLeftCorner || hasRightCorner) return overlaps(sticker, room);
    return hasCaption(photo) && overlaps(sticker, photo.getTextAnchor(room));
}

/// A template's sticker on the lower edge of a photo moves up until the words below it are free. One that
/// joins the photo to the next one below stays.
void keepStickersOffWords(OvPage& page) {
    for (int i = 0; i < page.getObjectCount(); ++i) {
        const OvPageObject& photo = *page.getObject(i);
        const auto words = findRoomOfWords(photo);
        if (!words) continue;
        for (int above = i + 1; above < page.getObjectCount(); ++above) {
            OvPageObject& sticker = *page.getObject(above);
            const OvRect seen = sticker.getRotatedBounds();
            const auto isJoined = [&](const OvPageObject& other) {
                return isPhotoOrPlace(other) && roomOf(other).y >= words->y && overlaps(roomOf(other), seen);
            };
            if (!isTemplatesSticker(sticker) || sticker.lockMove || !isInTheWay(seen, photo, *words) ||
                std::ranges::any_of(page.objects(), isJoined))
                continue;
            const OvRect rect = sticker.getRect();
            sticker.setRect({rect.x, rect.y - (bottomOf(seen) - words->y), rect.w, rect.h});
        }
    }
}

/// What is done here is no edit of the user's: the next photo replaces a template's example as before.
class KeepExamples {
public:
    explicit KeepExamples(OvPage& page) {
        for (OvPageObject& object : page.objects()) {
            if (object.isPicture() && object.isPlaceholder()) m_examples.push_back(&object);
        }
    }
    ~KeepExamples() {
        for (OvPageObject* example : m_examples) example->setPlaceholder(true);
    }

private:
    std::vector<OvPageObject*> m_examples;
};

}  // namespace

bool hasCaption(const OvPageObject& photo) {
    return photo.isPicture() && photo.canHaveText() && !photo.getText().empty();
}

void makeRoomForCaptions(OvPage& page, const OvRect& safe) {
    const KeepExamples examples(page);
    CaptionedPage(page, safe).makeRoom();
}

void keepRoomForCaptions(const OvDoc& before, OvDoc& document) {
    const WorkingDocument working(document);
    for (int page = 1; page <= std::min(before.getNrPages(), document.getNrPages()); ++page) {
        OvPage pageBefore = before.getPage(page);
        if (CaptionedPage(pageBefore, before.getSafeRect(page)).hasRoom())
            makeRoomForCaptions(document.getPage(page), document.getSafeRect(page));
    }
}

void bringCaptionsInside(OvPage& page, const OvRect& safe) {
    const KeepExamples examples(page);
    if (std::ranges::any_of(page.objects(), [&](const auto& photo) { return losesCaption(photo, safe); }))
        pullInside(page, safe);
    makeRoomForCaptions(page, safe);
    for (OvPageObject& photo : page.objects()) alignComingWords(photo, safe);
    keepStickersOffWords(page);
}

}  // namespace Ov
