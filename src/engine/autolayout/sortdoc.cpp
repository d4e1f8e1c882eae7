// The sort list's pages, and the edits that leave every tile in its row.
#include <ranges>

#include "engine/autolayout/rearrangement.h"
#include "engine/model/document/photocut.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/page/ovpage.h"
#include "engine/values/rects.h"

SortDoc::SortDoc(PageItemList items, Positions breaks)
    : m_items(std::move(items)), m_breaks(std::move(breaks)) {
    // A break at 0 would be pointless, since the first page begins there anyway, and one beyond
    // the end has no tile to stand behind. With 5 tiles a break at 5 is kept and one at 6 goes.
    std::erase_if(m_breaks, [this](int position) { return position <= 0 || position > getCount(); });
}

// ---- Tiles and pages

SortDoc::Positions SortDoc::getAllItemIndexes() const {
    Positions all;
    // The positions ascend, so the end is the right hint and each insertion takes constant time.
    for (int i = 0; i < getCount(); ++i) all.insert(all.end(), i);
    return all;
}

int SortDoc::getPicCount() const {
    return static_cast<int>(std::ranges::count_if(m_items, &PageItem::isPicture));
}

// A photo that is used on several tiles gives one path, as the set merges equal ones.
std::set<wxString> SortDoc::getPhotoPaths() const {
    std::set<wxString> paths;
    for (const PageItem& item : m_items) {
        if (const OvPicture* picture = item.getPicture()) paths.insert(picture->getImageReference().path);
    }
    return paths;
}

SortDoc::Positions SortDoc::getPhotosAndTexts() const {
    Positions positions;
    for (int i = 0; i < getCount(); ++i) {
        const OvPageObject* object = m_items[i].getPageObject();
        if (object && (object->isText() || (object->isPicture() && !object->isPackageImage())))
            positions.insert(i);
    }
    return positions;
}

bool SortDoc::hasColourCorrectable() const {
    return std::ranges::any_of(m_items, &PageItem::canApplyEffects);
}

bool SortDoc::isEmpty() const {
    return m_items.empty() || (getCount() == 1 && m_items.front().isEmptyPage());
}

bool SortDoc::holds(const Range& page, bool (PageItem::*what)() const) const {
    return std::any_of(m_items.begin() + page.start, m_items.begin() + page.end, std::mem_fn(what));
}

// A page that isn't the last ends at a break, so page.end is the first tile of the next one. That
// is how a photo over two pages is found to reach into a calendar page.
bool SortDoc::isClosed(const Range& page) const {
    return holds(page, &PageItem::isCalendar) ||
           (page.end < getCount() && holds(page, &PageItem::isSpanned) &&
            holds(pageRangeOf(page.end), &PageItem::isCalendar));
}

// Papers are left out of the test: one that can't be moved away doesn't by itself make its page
// stay.
bool SortDoc::isStaying(const Range& page) const {
    return isClosed(page) ||
           std::any_of(m_items.begin() + page.start, m_items.begin() + page.end,
                       [](const PageItem& item) { return !item.canMoveAway() && !item.isPaper(); });
}

// Without a break at this position both ranges are the same page, and whether it is filled doesn't
// matter. Behind the last tile the answer is false, so a break there can come and go freely.
bool SortDoc::isAtStayingPage(int position) const {
    const Range left = pageRangeOf(position - 1), right = pageRangeOf(position);
    return position < getCount() &&
           (isStaying(left) || isStaying(right) || (left != right && (isFilled(left) || isFilled(right))));
}

// The first break after the position ends the page, the one before that begins it. With 10 tiles
// and breaks at 3 and 7, position 3 gives 3 to 7 and position 8 gives 7 to 10. When a break stands
// behind the last tile, the position getCount() gives an empty range.
SortDoc::Range SortDoc::pageRangeOf(int position) const {
    const auto next = m_breaks.upper_bound(position);
    return {next == m_breaks.begin() ? 0 : *std::prev(next), next == m_breaks.end() ? getCount() : *next};
}

// Counts the breaks up to and including the position: with breaks at 3 and 7, position 2 is on
// page 1 and position 3 on page 2.
int SortDoc::pageNumberOf(int position) const {
    return 1 + static_cast<int>(std::distance(m_breaks.begin(), m_breaks.upper_bound(position)));
}

std::vector<SortDoc::Range> SortDoc::getPageRanges() const {
    std::vector<Range> pages;
    // Each page starts where the one before ended. The loop stops at getCount(), so a break behind
    // the last tile adds no empty range.
    for (int start = 0; start < getCount(); start = pages.back().end) pages.push_back(pageRangeOf(start));
    return pages;
}

int SortDoc::findTile(const PageItem& item) const {
    return static_cast<int>(
        std::ranges::find(m_items, item.getObjectAsPlaced(), &PageItem::getObjectAsPlaced) - m_items.begin());
}

void SortDoc::flagPageChanged(int position) {
    const Range page = pageRangeOf(position);
    for (int i = page.start; i < page.end; ++i) m_items[i].changed = true;
}

// ---- Turns, sizes and backgrounds

void SortDoc::rotateItems(const Positions& positions, bool right) {
    for (int position : positions) {
        if (!getItem(position).isPicture() || getItem(position).getPageObject()->lockRotate) continue;
        m_items[position].change([right](OvPageObject& photo) {
            photo.setFineRotation(photo.getFineRotation() + (right ? 90 : -90));
        });
        // The turned photo has another shape on the page, so its neighbours are marked along with
        // it.
        flagPageChanged(position);
    }
}

void SortDoc::applyPhotoRotation(const wxString& location, double degrees) {
    const auto shows = [&location](const OvPageObject& object) {
        const auto* picture = dynamic_cast<const OvPicture*>(&object);
        return picture && picture->getImageReference().location == location;
    };
    for (PageItem& item : m_items) {
        if (!item.isPicture() || !shows(*item.getPageObject())) continue;
        // Whether the photo is an inserted one is read while the lambda is made, before change()
        // touches the item.
        item.change([degrees, isInserted = item.isInserted()](OvPageObject& photo) {
            isInserted ? photo.setQuarterRotation(degrees) : Ov::turnInRoom(photo, degrees);
        });
    }
    // The cover's photos aren't tiles, so the loop above doesn't reach them.
    changeCover([&](OvPage& cover) {
        for (OvPageObject& object : cover.objects()) {
            if (shows(object)) Ov::turnInRoom(object, degrees);
        }
    });
}

void SortDoc::applyPriority(Priority priority, const Positions& positions) {
    for (int position : positions) {
        if (!getItem(position).isPicture() || getItem(position).isLockedBackground()) continue;
        m_items[position].setPriority(priority);
        m_items[position].changed = true;
    }
}

void SortDoc::setSizeOf(int position, Priority priority) {
    if (getItem(position).isLockedBackground()) return;
    // Stored before the ways part, so the new priority holds whether the background is toggled or
    // just switched off.
    m_items.at(position).setPriority(priority);
    if (getItem(position).isBackground() && getItem(position).getRightPaper())
        return toggleBackground(position);
    m_items[position].setBackground(false);
    flagPageChanged(position);
}

bool SortDoc::hasLockedBackground(int position) const {
    const Range page = pageRangeOf(position);
    return std::any_of(m_items.begin() + page.start, m_items.begin() + page.end,
                       std::mem_fn(&PageItem::isLockedBackground));
}

void SortDoc::toggleBackground(int position) {
    const bool on = !getItem(position).isBackground();
    // Switching off doesn't ask whether the tile could become a background, but a locked one on
    // the same page prevents both directions.
    if (hasLockedBackground(position) || (on && !getItem(position).canBecomeBackground())) return;
    Rearrangement rows(*this);
    rows[position].item.setBackground(on);
    rows.finish();
}

void SortDoc::setOneBackgroundPerPage() {
    Rearrangement rows(*this);
    for (const Range& page : getPageRanges()) {
        if (isClosed(page)) continue;
        // Looks for the first tile of the page that can become its background. If there is none,
        // first ends up at page.end and the page is left alone.
        int first = page.start;
        while (first < page.end && !m_items[first].canBecomeBackground()) ++first;
        if (first < page.end && !hasLockedBackground(first)) rows[first].item.setBackground(true);
    }
    rows.finish();
}

// ---- Captions and colours

void SortDoc::setCaption(int position, const wxString& caption) {
    m_items.at(position).change([&caption](OvPageObject& photo) {
        photo.setText(caption);
        // The new words may need more or less height than the old ones, so this has to follow
        // setText().
        Ov::fitTextHeight(photo);
    });
}

void SortDoc::changeCaptions(const std::function<void(OvPageObject&)>& action) {
    for (PageItem& item : m_items) {
        if (!item.hasCaption()) continue;
        item.change([&action](OvPageObject& photo) {
            action(photo);
            Ov::fitTextHeight(photo);
        });
    }
}

// Copies of the list share the cover through a pointer to const, so the action works on a copy of
// the pages. Lists compare this pointer and not what it points to: it is replaced only if some
// page differs, or an edit without effect would make two equal lists unequal.
void SortDoc::changeCover(const std::function<void(OvPage&)>& action) {
    if (!m_cover) return;
    auto changed = std::make_shared<PageList>(*m_cover);
    std::ranges::for_each(*changed, action);
    const auto isSame = [](const OvPage& a, const OvPage& b) { return a.hasSameContent(b); };
    if (!std::ranges::equal(*changed, *m_cover, isSame)) m_cover = std::move(changed);
}

void SortDoc::clearCaptions() {
    changeCaptions(&OvPageObject::clearText);
    changeCover(&OvPage::clearCaptions);
}

void SortDoc::captionsFromFileNames() {
    changeCaptions(&OvPageObject::resetTextFromSource);
    changeCover(&OvPage::resetCaptionsFromSource);
}

void SortDoc::setAutoColourCorrectionOfAll(bool on) {
    setAutoColourCorrection(on, getAllItemIndexes());
    changeCover(on ? &OvPage::enableAutoColourCorrection : &OvPage::disableAutoColourCorrection);
}

void SortDoc::setAutoColourCorrection(bool on, const Positions& positions) {
    for (int position : positions) {
        PageItem& item = m_items.at(position);
        // Photos that already have the wanted setting are passed over, so change() isn't called
        // for them.
        if (!item.canApplyEffects() || item.getPageObject()->getAutoColourCorrection() == on) continue;
        item.change([on](OvPageObject& photo) { photo.setAutoColourCorrection(on); });
    }
}

SortDoc::Positions SortDoc::updateUsersImages(std::set<wxString>& reshaped) {
    Positions changed;
    for (int position = 0; position < getCount(); ++position) {
        PageItem& item = m_items[position];
        const OvPicture* picture = item.getPicture();
        if (!picture || picture->isEmbellishment() || picture->isBackgroundFromPackage()) continue;
        // Tried on a temporary copy first, so that an item whose file is the same is never
        // changed. The lambda below then repeats the update on the tile's own photo.
        if (!OvPicture(*picture).updateTimestamp()) continue;
        changed.insert(position);
        item.change([&reshaped](OvPageObject& object) {
            auto& photo = static_cast<OvPicture&>(object);
            photo.updateTimestamp();
            photo.followPhotoRotation();
            if (photo.matchPhotoAspect(true)) reshaped.insert(photo.getImageReference().location);
        });
    }
    return changed;
}

// ---- Breaks

void SortDoc::togglePageBreak(int position) {
    if (position <= 0 || position > getCount() || isAtStayingPage(position)) return;
    Rearrangement rows(*this);
    // Flips the break. The position may be getCount(), as there is a row behind the last tile that
    // holds the trailing break.
    rows[position].beginsPage = !isBreak(position);
    rows.finish();
}

void SortDoc::clearPageBreaks() {
    Rearrangement rows(*this);
    // The loop alters only the rows' flags, so m_breaks can be walked meanwhile.
    for (int position : m_breaks) {
        // Without their break two empty pages would run together into one. The check against
        // getCount() comes first because a trailing break has no tile behind it.
        const bool isBetweenEmptyPages =
            position < getCount() && m_items[position - 1].isEmptyPage() && m_items[position].isEmptyPage();
        if (canRemoveBreak(position) && !isBetweenEmptyPages) rows[position].beginsPage = false;
    }
    rows.finish();
}

void SortDoc::resetPageBreaks(int photosPerPage) {
    Rearrangement rows(*this);
    rows.shareOut(photosPerPage);
    rows.finish();
}
