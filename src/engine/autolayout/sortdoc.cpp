// The sort list's pages, and the edits that leave every tile in its row.
#include "engine/autolayout/sortdoc.h"

#include <ranges>

#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/page/ovpage.h"
#include "engine/values/rects.h"

namespace {

bool isDiaryWeek(const SortDoc::PageItem& item) {
    return item.getKind() == SortDoc::PageItem::Kind::diaryWeek;
}

}  // namespace

SortDoc::SortDoc(PageItemList items, Positions breaks)
    : m_items(std::move(items)), m_breaks(std::move(breaks)) {
    std::erase_if(m_breaks, [this](int position) { return position <= 0 || position > getCount(); });
}

// ---- Tiles and pages

SortDoc::Positions SortDoc::getAllItemIndexes() const {
    Positions all;
    for (int i = 0; i < getCount(); ++i) all.insert(all.end(), i);
    return all;
}

int SortDoc::getPicCount() const {
    return static_cast<int>(std::ranges::count_if(m_items, &PageItem::isPicture));
}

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

bool SortDoc::canRemoveBreak(int position) const {
    if (!isBreak(position)) return true;
    return std::count_if(m_items.begin() + pageRangeOf(position - 1).start,
                         m_items.begin() + pageRangeOf(position).end, isDiaryWeek) < 2;
}

SortDoc::Range SortDoc::pageRangeOf(int position) const {
    const auto next = m_breaks.upper_bound(position);
    return {next == m_breaks.begin() ? 0 : *std::prev(next), next == m_breaks.end() ? getCount() : *next};
}

int SortDoc::pageNumberOf(int position) const {
    return 1 + static_cast<int>(std::distance(m_breaks.begin(), m_breaks.upper_bound(position)));
}

std::vector<SortDoc::Range> SortDoc::getPageRanges() const {
    std::vector<Range> pages;
    for (int start = 0; start < getCount(); start = pages.back().end) pages.push_back(pageRangeOf(start));
    return pages;
}

void SortDoc::flagPageChanged(int position) {
    const Range page = pageRangeOf(position);
    for (int i = page.start; i < page.end; ++i) m_items[i].changed = true;
}

void SortDoc::flagAllChanged() {
    for (PageItem& item : m_items) item.changed = true;
}

// ---- Turns, sizes and backgrounds

void SortDoc::rotateItems(const Positions& positions, bool right) {
    for (int position : positions) {
        if (!getItem(position).isPicture() || getItem(position).getPageObject()->lockRotate) continue;
        m_items[position].change([right](OvPageObject& photo) {
            photo.setFineRotation(photo.getFineRotation() + (right ? 90 : -90));
        });
        flagPageChanged(position);
    }
}

void SortDoc::applyPhotoRotation(const wxString& location, double degrees) {
    const auto shows = [&location](const OvPageObject& object) {
        const auto* picture = dynamic_cast<const OvPicture*>(&object);
        return picture && picture->getImageReference().location == location;
    };
    const auto turn = [degrees](OvPageObject& photo, bool hasBox) {
        const OvRect framed = photo.getFramedRect();
        const bool goesSideways = Ov::liesAcross(degrees - photo.getQuarterRotation());
        photo.setQuarterRotation(degrees);
        if (goesSideways && hasBox) photo.fitToRect(framed.swapSizeAboutCentre());
    };
    for (PageItem& item : m_items) {
        if (item.isPicture() && shows(*item.getPageObject()))
            item.change([&, hasBox = !item.isInserted()](OvPageObject& photo) { turn(photo, hasBox); });
    }
    changeCover([&](OvPage& cover) {
        for (OvPageObject& object : cover.objects()) {
            if (shows(object)) turn(object, true);
        }
    });
}

void SortDoc::applyPriority(Priority priority, const Positions& positions) {
    for (int position : positions) {
        if (!getItem(position).isPicture()) continue;
        m_items[position].setPriority(priority);
        m_items[position].changed = true;
    }
}

void SortDoc::setSizeOf(int position, Priority priority) {
    m_items.at(position).setPriority(priority);
    m_items[position].setBackground(false);
    flagPageChanged(position);
}

void SortDoc::eraseItems(const Positions& positions) {
    for (int position : positions | std::views::reverse) {
        m_items.erase(m_items.begin() + position);
        Positions breaks;
        for (int each : m_breaks) breaks.insert(each > position ? each - 1 : each);
        m_breaks = std::move(breaks);
    }
}

bool SortDoc::makeBackground(int position) {
    const Range page = pageRangeOf(position);
    const auto begin = m_items.begin();
    if (std::any_of(begin + page.start, begin + page.end, std::mem_fn(&PageItem::isLockedBackground)))
        return false;
    Positions papers;
    for (int i = page.start; i < page.end; ++i) {
        if (i != position && m_items[i].isPaper()) papers.insert(i);
        m_items[i].setBackground(i == position);
    }
    eraseItems(papers);
    return true;
}

void SortDoc::toggleBackground(int position) {
    const PageItem& item = getItem(position);
    const bool changes = item.isBackground() ? !item.isLockedBackground() : item.canBecomeBackground();
    if (!changes) return;
    flagPageChanged(position);
    if (item.isBackground()) {
        m_items[position].setBackground(false);
    } else {
        makeBackground(position);
    }
}

void SortDoc::setOneBackgroundPerPage() {
    for (const Range& page : getPageRanges() | std::views::reverse) {
        int first = page.start;
        while (first < page.end && !m_items[first].canBecomeBackground()) ++first;
        if (first < page.end) makeBackground(first);
    }
}

// ---- Captions and colours

void SortDoc::setCaption(int position, const wxString& caption) {
    m_items.at(position).change([&caption](OvPageObject& photo) {
        photo.setText(caption);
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

void SortDoc::changeCover(const std::function<void(OvPage&)>& action) {
    if (!m_cover) return;
    auto changed = std::make_shared<OvPage>(*m_cover);
    action(*changed);
    if (!changed->hasSameContent(*m_cover)) m_cover = std::move(changed);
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
    if (position <= 0 || position > getCount()) return;
    if (m_breaks.erase(position) == 0) m_breaks.insert(position);
    if (position == getCount()) return;  // the last page holds what it held
    flagPageChanged(position - 1);
    flagPageChanged(position);
}

void SortDoc::clearPageBreaks() {
    m_breaks.clear();
    flagAllChanged();
    separateCalendarItems();
}

void SortDoc::separateCalendarItems() {
    bool pageHasOne = false;
    for (int position = 0; position < getCount(); ++position) {
        if (isBreak(position)) pageHasOne = false;
        if (!m_items[position].isWholePage()) continue;
        if (pageHasOne) m_breaks.insert(position);
        pageHasOne = true;
    }
}
