#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/model/objects/ovpageobject.h"

class ImageReference;
class OvPage;
class OvPicture;
namespace Ov {
class Progress;
}

namespace Ov::Sort {

/// Where an object stood when the list was made. What has been added since has page 0, and a copy the
/// negative number of the page that it comes from.
struct Place {
    int page = 0;
    int index = 0;
    int row = 0;  // among those of its page
    bool operator==(const Place&) const = default;
};

/// One tile of the sort list: a page object, or the stand-in for an empty page. A plain value that is cheap
/// to copy, for copies share the object until one of them changes it. Other threads get clones of the object.
class PageItem {
public:
    enum class Kind { emptyPage, picture, text, diaryWeek, calendarMonth, placeholder };

    /// An empty page.
    PageItem() = default;
    /// None for an object of an unknown class. Half a photo over two pages is a whole one until it gets its
    /// other half.
    static std::optional<PageItem> create(const OvPageObject& object, Place place = {});
    void setOtherHalf(const OvPageObject& half, Place place);
    void setFilled(bool left, bool right) { m_fillsLeft = left, m_fillsRight = right; }
    /// With its paper, or an empty page.
    void bringRightPage(const PageItem& paper) { m_rightPaper = std::make_shared<const PageItem>(paper); }
    /// The same object as one that has no place on a page yet.
    PageItem asInserted() const;
    /// The same paper below another page, also where it has gone on over both.
    PageItem asPaperOfAnother() const { return isSpanned() ? *create(*m_object) : *this; }
    /// Copies of one tile, none of which has been changed.
    bool operator==(const PageItem&) const = default;

    Kind getKind() const { return m_kind; }
    bool isPicture() const { return m_kind == Kind::picture; }
    bool isEmptyPage() const { return m_kind == Kind::emptyPage; }
    /// A diary's week or a month: nobody can write there once photos lie on it.
    bool isCalendar() const { return m_object && m_object->isCalendarObject(); }
    bool isInserted() const { return m_object && m_place.page <= 0; }
    bool isBackground() const { return m_object && m_object->isBackground(); }
    /// A photo that has been made a background stays on its left page alone.
    bool isSpanned() const { return m_otherHalf && (!isBackground() || m_asPlaced->isBackground()); }
    /// It needs a spread, unlike an embellishment that reaches over the gutter.
    bool isPanorama() const { return isSpanned() && !m_object->isEmbellishment(); }
    /// One that leaves no room for another photo on that page.
    bool fillsLeftPage() const { return m_fillsLeft && isPanorama(); }
    bool fillsRightPage() const { return m_fillsRight && isPanorama(); }
    /// Nothing else lies there but a paper: the page isn't in the list, and goes where the photo goes.
    bool bringsRightPage() const { return m_rightPaper && fillsRightPage(); }
    /// Null for one that has never brought its right page.
    const PageItem* getRightPaper() const { return m_rightPaper.get(); }
    bool canSelect() const { return !m_object || m_object->canSelect(); }
    bool canApplyEffects() const { return m_object && m_object->canApplyEffects(); }
    /// Nor can an embellishment or a paper be made one.
    bool canBecomeBackground() const;
    /// Locked as the background that it is.
    bool isLockedBackground() const;
    /// A picture from a content package as the background, which is nothing without its page.
    bool isPaper() const { return isBackground() && m_object->isPackageImage(); }
    bool canDelete() const { return !m_object || m_object->canDelete(); }
    /// Not when it is locked where it stands, nor as a part of its page.
    bool canMoveAway() const { return !m_object || !(m_object->lockMove || isCalendar()); }
    bool hasCaption() const { return isPicture() && m_object->canEditCaption(); }
    Priority getPriority() const;

    /// Null for an empty page.
    const OvPageObject* getPageObject() const { return m_object.get(); }
    /// Null for all but photo tiles.
    const OvPicture* getPicture() const;
    /// The object before any change on the Sort tab.
    const OvPageObject* getObjectAsPlaced() const { return m_asPlaced.get(); }
    const OvPageObject* getOtherHalf() const { return m_otherHalf.get(); }
    Place getPlace() const { return m_place; }
    Place getPlaceOfOtherHalf() const { return m_otherPlace; }

    /// Changes the object, and the other half of a photo over two pages alike.
    void change(const std::function<void(OvPageObject&)>& action);
    void setBackground(bool on);
    void setPriority(Priority priority);

    /// The tile's page needs a new layout.
    bool changed = false;
    /// Tells apart the pages that have been copied together. One that was copied alone, or a part of it,
    /// is 1.
    int copiedPage = 0;

private:
    using Object = std::shared_ptr<const OvPageObject>;

    Kind m_kind = Kind::emptyPage;
    Object m_object;
    Object m_asPlaced;
    Object m_otherHalf;
    Place m_place;
    Place m_otherPlace;
    bool m_fillsLeft = false;
    bool m_fillsRight = false;
    std::shared_ptr<const PageItem> m_rightPaper;
};

using PageItemList = std::vector<PageItem>;

/// The indexes of a page's objects as the list shows them, unless it has columns: texts first, and all from
/// the top down, but photos in their order.
std::vector<int> listOrderOf(const OvPage& page);

/// Tiles for the photos and texts that are to be added, in the page's order; other objects give none.
PageItemList makeInsertedItems(const OvPage& objects);
PageItemList makeInsertedItems(const PageItemList& copied);
/// Tiles for photo files, turned as the user has turned them in the library. One that can't be read gives
/// none. Any thread; it steps once a photo.
PageItemList makeInsertedItems(const std::vector<ImageReference>& photos, OvDoc& document,
                               Progress& progress);

}  // namespace Ov::Sort
