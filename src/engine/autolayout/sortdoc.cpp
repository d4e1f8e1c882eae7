// The sort list's pages, and the edits that leave every tile in its row.
#include "engine/autolayout/sortdoc.h"

#include "engine/model/objects/ovpicture.h"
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
        if (!getItem(position).isPicture()) continue;
        m_items[position].change([right](OvPageObject& photo) {
            photo.setFineRotation(photo.getFineRotation() + (right ? 90 : -90));
        });
        flagPageChanged(position);
    }
}

void SortDoc::applyPhotoRotation(const wxString& location, double degrees) {
    for (PageItem& item : m_items) {
        if (!item.isPicture() || item.getPicture()->getImageReference().location != location) continue;
        item.change([degrees, hasBox = !item.isInserted()](OvPageObject& photo) {
            const OvRect framed = photo.getFramedRect();
            const bool goesSideways = Ov::liesAcross(degrees - photo.getQuarterRotation());
            photo.setQuarterRotation(degrees);
            if (goesSideways && hasBox) photo.fitToRect(framed.swapSizeAboutCentre());
        });
    }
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

void SortDoc::toggleBackground(int position) {
    const PageItem::Kind kind = getItem(position).getKind();
    if (kind != PageItem::Kind::picture && kind != PageItem::Kind::placeholder) return;
    if (m_items[position].isBackground()) {
        m_items[position].setBackground(false);
    } else {
        const Range page = pageRangeOf(position);
        for (int i = page.start; i < page.end; ++i) m_items[i].setBackground(i == position);
    }
    flagPageChanged(position);
}

void SortDoc::setOneBackgroundPerPage() {
    for (const Range& page : getPageRanges()) {
        int first = page.start;
        while (first < page.end && !m_items[first].canSetOrClearBackground()) ++first;
        for (int i = first; i < page.end; ++i) m_items[i].setBackground(i == first);
    }
}

// ---- Captions and colours

void SortDoc::setCaption(int position, const wxString& caption) {
    m_items.at(position).change([&caption](OvPageObject& photo) { photo.setText(caption); });
}

void SortDoc::changeCaptions(const std::function<void(OvPageObject&)>& action) {
    for (PageItem& item : m_items) {
        if (item.hasCaption()) item.change(action);
    }
}

void SortDoc::clearCaptions() {
    changeCaptions(&OvPageObject::clearText);
}

void SortDoc::captionsFromFileNames() {
    changeCaptions(&OvPageObject::resetTextFromSource);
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

void SortDoc::resetPageBreaks(int photosPerPage) {
    m_breaks.clear();
    flagAllChanged();
    for (int position = photosPerPage; position < getCount(); position += photosPerPage) {
        m_breaks.insert(position);
    }
    for (int position = 0; position < getCount(); ++position) {
        if (isDiaryWeek(m_items[position])) m_breaks.insert({position, position + 1});
    }
    m_breaks.erase(0);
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
