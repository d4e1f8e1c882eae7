// The tiles of the sort list, and which objects get one.
#include "engine/autolayout/pageitem.h"

#include "engine/editing/locks.h"
#include "engine/media/photoattributestore.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/calendar/weekperpage.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoorder.h"
#include "engine/model/progress.h"
#include "engine/work/parallel.h"

namespace Ov::Sort {

namespace {

// Classes derived from T count too, so in kindOf the first test that fits decides.
template <class T>
bool isA(const OvPageObject& object) {
    return dynamic_cast<const T*>(&object) != nullptr;
}

std::optional<PageItem::Kind> kindOf(const OvPageObject& object) {
    using Kind = PageItem::Kind;
    if (isA<OvPicture>(object)) return Kind::picture;
    if (isA<OvText>(object)) return Kind::text;
    if (isA<PageObjects::PicturePlaceHolder>(object)) return Kind::placeholder;
    if (isA<PageObjects::Diary::WeekPerPage>(object)) return Kind::diaryWeek;
    if (isA<PageObjects::CalendarGrid>(object)) return Kind::calendarMonth;
    return std::nullopt;
}

/// Logos, spine texts and the like belong to their place in the product.
bool canBeInserted(const OvPageObject& object) {
    return isExactly<OvPicture>(object) || isExactly<OvText>(object);
}

}  // namespace

std::optional<PageItem> PageItem::create(const OvPageObject& object, Place place) {
    const auto kind = kindOf(object);
    if (!kind) return std::nullopt;
    PageItem item;
    item.m_kind = *kind;
    // Both pointers share one clone, cut loose from the page. change() later replaces m_object
    // alone, and m_asPlaced keeps the first state.
    item.m_asPlaced = item.m_object = object.clone();
    item.m_place = place;
    item.changed = object.needsLayout;
    return item;
}

void PageItem::setOtherHalf(const OvPageObject& half, Place place) {
    m_otherHalf = half.clone();
    m_otherPlace = place;
}

// Not for an empty page, which has no object to clone.
PageItem PageItem::asInserted() const {
    PageItem item = *this;
    // Each half is cloned before it is unlocked, so the tile copied from keeps its locks.
    item.change(unlockCopy);
    item.m_asPlaced = m_asPlaced->clone();  // which tells it from the other one
    // A tile from page 5 gets -5, one with -5 keeps it, and 0 stays 0: isInserted() holds for all
    // of them.
    for (Place* place : {&item.m_place, &item.m_otherPlace}) place->page = -std::abs(place->page);
    return item;
}

// The kind is asked first, since an empty page has no object for the other questions.
bool PageItem::canBecomeBackground() const {
    const bool isPhotoOrPlace = m_kind == Kind::picture || m_kind == Kind::placeholder;
    return isPhotoOrPlace && !m_object->isEmbellishment() && !m_object->isPackageImage() &&
           m_object->canSetOrClearBackground();
}

bool PageItem::isLockedBackground() const {
    return isBackground() && (m_object->lockSetOrClearBackground || m_object->lockDelete);
}

// All but pictures count as medium, placeholders too.
Priority PageItem::getPriority() const {
    return isPicture() ? m_object->getPriority().orMedium() : Priority::Medium;
}

// The cast holds because create() gives this kind only to an OvPicture.
const OvPicture* PageItem::getPicture() const {
    return isPicture() ? static_cast<const OvPicture*>(m_object.get()) : nullptr;
}

// Copies of a tile share its object, so it is not altered in place: a clone is changed and then
// takes its place in this tile alone. The member "changed" isn't set here; that is left to the
// caller.
void PageItem::change(const std::function<void(OvPageObject&)>& action) {
    for (Object* object : {&m_object, &m_otherHalf}) {
        // An empty page has neither object, and a photo on one page has no other half.
        if (!*object) continue;
        std::unique_ptr<OvPageObject> copy = (*object)->clone();
        action(*copy);
        *object = std::move(copy);
    }
}

void PageItem::setBackground(bool on) {
    // Without a real change there is no clone, for a new pointer would make the tile unequal to
    // its copies.
    if (on != isBackground()) change([on](OvPageObject& object) { object.setBackground(on); });
}

void PageItem::setPriority(Priority priority) {
    change([priority](OvPageObject& object) { object.setPriority(priority); });
}

std::vector<int> listOrderOf(const OvPage& page) {
    std::vector<int> order = getLevelsInOrder(page);
    std::ranges::reverse(order);
    // The sort is stable, so objects of one rank keep the reversed order. Levels 0, 1, 2 with
    // ranks 0, 1, 0 are reversed to 2, 1, 0 and end as 1, 2, 0.
    std::ranges::stable_sort(order, std::greater(), [&](int i) { return page.getObject(i)->getStackRank(); });
    return order;
}

PageItemList makeInsertedItems(const OvPage& objects) {
    PageItemList items;
    for (const OvPageObject& object : objects.objects()) {
        // What canBeInserted lets through has a kind, so create() gives a tile and the result can
        // be taken unasked.
        if (canBeInserted(object)) items.push_back(*PageItem::create(object));
    }
    return items;
}

PageItemList makeInsertedItems(const PageItemList& copied) {
    PageItemList items;
    for (const PageItem& item : copied) {
        if (!item.isEmptyPage() && canBeInserted(*item.getPageObject())) items.push_back(item.asInserted());
    }
    return items;
}

PageItemList makeInsertedItems(const std::vector<ImageReference>& photos, OvDoc& document,
                               Progress& progress) {
    const std::map<wxString, double> turns = Media::PhotoAttributeStore::instance().getUserRotations();
    // A slot for each photo is there beforehand: the threads write to different ones, need no lock
    // for them, and the tiles keep the order of the photos.
    PageItemList items(photos.size());
    progress.setRange(static_cast<int>(photos.size()));
    forEachParallel(photos.size(), [&](size_t i) {
        const WorkingDocument working(document);
        OvPicture picture(photos[i].location, document.getDocType().getPageFormat());
        if (const auto turn = turns.find(photos[i].location); turn != turns.end()) {
            picture.setQuarterRotation(turn->second);
        }
        picture.updateTimestamp();  // or it would count as changed at the next look
        if (picture.isSizeKnown()) items[i] = *PageItem::create(picture);
        // Photos that can't be read are counted as well, or the progress would stop short of its
        // range.
        progress.step();
    });
    // The slots left as empty pages go only now, since erasing during the run would shift those of
    // other threads.
    std::erase_if(items, std::mem_fn(&PageItem::isEmptyPage));
    return items;
}

}  // namespace Ov::Sort
