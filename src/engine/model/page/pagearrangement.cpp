// Exchanging, ordering, sizing and splitting the objects of a page.
#include <cstdlib>
#include <numeric>

#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoorder.h"
#include "engine/values/pageformat.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"

using Ov::asExactly;
using Ov::isExactly;

namespace {

/// Setting sizes and priorities ends an object's time as a placeholder; the automatic layout's work doesn't.
class KeepPlaceholder {
public:
    // Notes the state at once, so the guard has to stand before the first call that sets a size or
    // priority.
    explicit KeepPlaceholder(OvPageObject& object) : m_object(object), m_on(object.isPlaceholder()) {}
    // Runs at the end of each round of the loop, also when the round is left early, and sets the
    // flag back to what it was, on or off.
    ~KeepPlaceholder() { m_object.setPlaceholder(m_on); }

private:
    OvPageObject& m_object;
    const bool m_on;
};

}  // namespace

// ---- Order

void OvPage::reverseOrder() {
    const std::scoped_lock lock(m_mutex);
    // A background isn't spared: from the bottom it goes to the top.
    std::ranges::reverse(m_objects);
}

// With 2, 0, 1 the object from place 2 comes to the bottom, followed by those from 0 and 1.
// Objects are moved out of the old list, so an index left out would delete its object, and one
// given twice would put a null pointer into the page.
void OvPage::reorder(const std::vector<int>& oldIndexes) {
    const std::scoped_lock lock(m_mutex);
    Owned reordered;
    reordered.reserve(m_objects.size());
    for (int index : oldIndexes) reordered.push_back(std::move(m_objects.at(index)));
    m_objects = std::move(reordered);
}

std::map<int, int> OvPage::sortByItemKind() {
    std::vector<int> order(m_objects.size());
    std::iota(order.begin(), order.end(), 0);
    // Sorts indexes rather than objects, since the old places are needed for the answer. Being
    // stable, it keeps objects of one kind in their order.
    std::ranges::stable_sort(order, {}, [this](int index) { return m_objects[index]->getItemKind(); });
    std::map<int, int> newIndexes;
    // Turns the order round, from new-to-old into old-to-new. Kinds 2, 1, 2 give the order 1, 0, 2
    // and the map 0 to 1, 1 to 0, 2 to 2, as IndexSet::remap takes it.
    for (size_t i = 0; i < order.size(); ++i) newIndexes[order[i]] = static_cast<int>(i);
    reorder(order);
    return newIndexes;
}

void OvPage::putFirst(const std::function<bool(const OvPageObject&)>& condition) {
    const std::scoped_lock lock(m_mutex);
    // The condition is asked under the lock, so it must not call anything that locks this page.
    std::ranges::stable_partition(m_objects, [&](const auto& object) { return condition(*object); });
}

void OvPage::sendSelectionToBack(Indexes& selection) {
    // Addresses, because indexes no longer fit once the first pass has moved objects. An index out
    // of range throws here, before anything has moved.
    std::set<const OvPageObject*> selected;
    for (int index : selection) selected.insert(getObject(index));
    putFirst([&](const OvPageObject& object) { return selected.contains(&object); });
    // The later pass wins: backgrounds go below the selection, which keeps its order above them.
    putFirst([](const OvPageObject& object) { return object.isBackground(); });
    const int count = static_cast<int>(selection.size());
    selection.clear();
    for (int i = 0; i < count; ++i) selection.insert(i);
}

// With four objects of which 1 is spanned, the selection 0, 1, 3 becomes 0, 2: the spanned one
// drops out and 3 moves down by the one spanned object before it.
OvPage::Indexes OvPage::mapSelectionSkippingSpanned(const Indexes& selection) const {
    Indexes result;
    int spanned = 0;
    for (int i = 0; i < getObjectCount(); ++i) {
        if (m_objects[i]->getSpan().direction != SpanRecord::none) {
            ++spanned;
        } else if (selection.contains(i)) {
            result.insert(i - spanned);
        }
    }
    return result;
}

// ---- Exchanging

void OvPage::swapObjects(int first, int second) {
    OvPageObject& a = *getObject(first);
    OvPageObject& b = *getObject(second);
    // Two empty places look alike, so there is nothing to exchange.
    if (a.isPlaceholder() && b.isPlaceholder()) return;

    // Both rects are read before either object changes, frames included, for the frames are
    // exchanged before the sizes.
    const OvRect rectA = a.getFramedRect();
    const OvRect rectB = b.getFramedRect();
    const Ov::FrameType frameA = a.getFrameType();
    a.setFrameType(b.getFrameType());
    b.setFrameType(frameA);

    // Half turns don't matter for the sides. At 0 and 90 degrees the difference is 90, so each
    // takes the other's rect with width and height swapped; at 0 and 180 it is 0 and the rects are
    // taken as they are.
    const double difference = std::fmod(std::abs(a.getRotation() - b.getRotation()), 180);
    const bool across = difference > 45 && difference < 135;
    if (difference != 45 && difference != 135) {
        a.fitToRect(across ? rectB.swapSizeAboutCentre() : rectB);
        b.fitToRect(across ? rectA.swapSizeAboutCentre() : rectA);
    }
    // A difference of whole quarter turns leaves no tilt to exchange. Otherwise each takes the
    // other's tilt and keeps its own quarter turns: with fine rotations 95 and 0 and a turn of 90,
    // a comes to 90 and b to 5.
    if (std::fmod(difference, 90) != 0) {
        const double fineA = a.getFineRotation();
        const double fineB = b.getFineRotation();
        const double turn = std::copysign(Ov::snapAngle(std::abs(fineA - fineB)), fineA - fineB);
        a.setFineRotation(fineB + turn);
        b.setFineRotation(fineA - turn);
    }

    // Type and locks belong to the place, not to the photo. Exchanged here between the objects,
    // which then change places themselves, they end up at the index where they were.
    const Ov::ObjectType typeA = a.getObjectType();
    a.setObjectType(b.getObjectType());
    b.setObjectType(typeA);
    a.swapLocks(b);
    Ov::exchangePhotoNumbers(a, b);

    // Taken only for the list itself; the range of both indexes has been checked by getObject
    // above.
    const std::scoped_lock lock(m_mutex);
    std::swap(m_objects[first], m_objects[second]);
}

// The copy is prepared in full before setObject puts it in, for that call deletes the old object,
// which is read until then. No rect is set here, so the old object's size has to be given by the
// caller if it is wanted.
void OvPage::replaceObject(int index, const OvPageObject& model, bool keepRotation) {
    const OvPageObject& old = *getObject(index);
    std::unique_ptr<OvPageObject> copy = model.clone();
    if (auto* picture = asExactly<OvPicture>(*copy); picture && old.getObjectType() == Ov::ObjectType::day) {
        picture->imageEffects.opacity = 128;
    }
    if (keepRotation) {
        // Quarter turns are the photo's own. It was turned because it lay on its side.
        const double tilt =
            old.isPlaceholder() ? old.getRotation() : Ov::quarterTurnResidual(old.getFineRotation());
        // A placeholder hands on its whole rotation, a photo only what exceeds its quarter turns.
        // A model with a quarter turn of 90 and a tilt of 3 give 93.
        copy->setFineRotation(Ov::snapAngle(model.getFineRotation()) + tilt);
    }
    setObject(index, std::move(copy));
}

// ---- Sizing and placing

void OvPage::setPrioritiesBySize(const OvRect& pageRect) {
    const double area = pageRect.w * pageRect.h;
    for (OvPageObject& object : objects()) {
        const KeepPlaceholder keep(object);
        const OvRect rect = object.getFramedRect();
        // How far the framed area is from a given part of the page. On a page of 200 by 300 the
        // marks are about 1667, 6667 and 15000; an object of 100 by 100 is 3333 from the middle
        // one and 5000 from the largest, so it becomes Medium.
        const auto distance = [&](double part) { return std::abs(rect.w * rect.h - area / part); };
        const double low = distance(36);
        const double medium = distance(9);
        const double high = distance(4);
        if (low < medium && low < high) {
            object.setPriority(Priority::Low);
        } else {
            // Ties go to the higher priority: as near to a ninth as to a quarter of the page is
            // High.
            object.setPriority(medium <= low && medium < high ? Priority::Medium : Priority::High);
        }
    }
}

void OvPage::randomiseSizes(const PageFormat& format) {
    const OvRect page = format.getPageSize();
    for (OvPageObject& object : objects()) {
        if (object.getAceFlag() != 0) continue;
        const KeepPlaceholder keep(object);
        const int dice = std::rand() % 16;
        // Of the 16 throws, four give a sixth of the page, four a quarter and eight a third, so
        // about half of the objects get the largest box.
        object.fitInside(Ov::scaled(page, dice < 4 ? 1 / 6.0 : dice < 8 ? 1 / 4.0 : 1 / 3.0));
    }
}

void OvPage::fitObjectInside(const OvRect& rect, int index) {
    getObject(index)->fitInside(rect);
}

void OvPage::fillRectWithObject(const OvRect& rect, int index, bool trim) {
    OvPageObject& object = *getObject(index);
    if (auto* picture = dynamic_cast<OvPicture*>(&object)) {
        // Trimming concerns pictures alone; for other objects the argument has no effect.
        picture->fillRectTrimmed(rect, trim);
    } else {
        object.fillRect(rect);
    }
}

// Does nothing without a current document or without a partner. Both halves are placed in one
// call, since they match across the fold only if they lie in the same spread.
void OvPage::placeSpannedPair(int index, int page, bool fill) {
    const auto document = Ov::currentDocument();
    if (!document) return;
    OvPageObject* partner = document->getSpanPartnerOf(page, *getObject(index));
    if (!partner) return;
    const int partnerPage = getObject(index)->getSpan().getNeighbourPage(page);

    const double width = std::trunc(document->getPageSizeRect(page).w);
    const double overlap = std::trunc(document->getDocType().getSpanPagesOverlap());
    // Each half gets the whole spread; the right page's begins on the left one.
    const auto spreadOn = [&](int side) {
        OvRect rect = document->getPageSizeRect(page);
        rect.w = 2 * rect.w - 2 * overlap;
        // On pages 200 wide with an overlap of 5 the spread is 390 wide. It begins at 0 on the
        // left page and at -190 on the right one, where it ends at 200, the page's outer edge.
        // Margin origin and bleed come on top.
        if (document->isRightPage(side)) rect.x += 2 * overlap - width;
        const Ov::Point origin = document->getMarginOrigin(side);
        return Ov::grown({rect.x - origin.x, rect.y - origin.y, rect.w, rect.h}, Ov::bleed);
    };
    const auto place = [&](OvPageObject& object, const OvRect& spread) {
        auto* picture = dynamic_cast<OvPicture*>(&object);
        // A photo with words below it isn't filled even if fill is asked for, as it would cover
        // their room.
        if (fill && picture && picture->getText().empty()) {
            picture->fillRectTrimmed(spread, false);
            return;
        }
        // Comes first for captioned photos too, so that the height of the words is measured on the
        // photo at about its final size.
        object.fitInside(spread);
        if (!picture || picture->getText().empty()) return;
        // The words below it stay within the margins, and so does the photo.
        const OvRect safe = document->getSafeRect(page);
        // The distance at the top is used at the sides as well. With the spread at -3 and the safe
        // area at 10 it is 13, and the box becomes 26 narrower than the spread.
        const double margin = safe.y - spread.y;
        object.fitInside({spread.x + margin, safe.y, spread.w - 2 * margin, safe.h - Ov::textHeight(object)});
    };
    place(*getObject(index), spreadOn(page));
    place(*partner, spreadOn(partnerPage));
}

// ---- Splitting

void OvPage::splitBySelection(const Indexes& selection, OvPage& selected, OvPage& others) const {
    // Copies are added to whatever the two pages hold, and this page stays as it is. Neither may
    // be this page itself, or the loop would run on over its own additions.
    for (int i = 0; i < getObjectCount(); ++i) {
        (selection.contains(i) ? selected : others).addObject(*m_objects[i]);
    }
}

// With the edge at 200 and a tolerance of 1, an object from 150 to 250 moves, for it begins
// clearly before the edge. One from 199.5 to 260 stays, and one from 199.5 to 200.8 moves, since
// it hardly reaches beyond. Coordinates are left as they are.
void OvPage::splitAtRightEdge(OvPage& other, const OvRect& rect, double tolerance) {
    const double edge = rect.x + rect.w;
    Owned moved = takeOut([=](const OvPageObject& object) {
        const OvRect bounds = object.getBoundsAt({});
        return bounds.x <= edge - tolerance || bounds.x + bounds.w <= edge + tolerance;
    });
    // takeOut has released this page's lock by now, so the two locks are not held together.
    const std::scoped_lock lock(other.m_mutex);
    other.m_objects = std::move(moved);
}

// The mirror image: with the edge at 0 and a tolerance of 1, an object from -50 to 0.5 stays, and
// one from -50 to 1 moves because it reaches far enough in.
void OvPage::splitAtLeftEdge(OvPage& other, const OvRect& rect, double tolerance) {
    Owned moved = takeOut([=](const OvPageObject& object) {
        const OvRect bounds = object.getBoundsAt({});
        return bounds.x >= rect.x - tolerance || bounds.x + bounds.w >= rect.x + tolerance;
    });
    const std::scoped_lock lock(other.m_mutex);
    other.m_objects = std::move(moved);
}
