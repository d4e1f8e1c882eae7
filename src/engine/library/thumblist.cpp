/*
 * Keeps the photos of a grid in one list and derives the cells from it on demand. A cell number is
 * a place in the cached list of shown photos, which in turn holds places in `m_thumbs`; whatever
 * reorders, hides or fails photos drops that cache, and the next call to `cells` builds it again.
 * Selected, failed and gone photos are remembered by location instead, so a sort doesn't disturb
 * them. `getSelectedPictures` finally turns the selection into pictures on a page.
 */
#include "engine/library/thumblist.h"

#include <numeric>
#include <string_view>
#include <unordered_map>

#include "engine/media/photofiles.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"

namespace Ov {

namespace {

// The view borrows the thumb's own text, so it holds only while that thumb is neither moved nor
// destroyed.
std::wstring_view keyOf(const Thumb& thumb) {
    return {thumb.reference.location.wc_str(), thumb.reference.location.length()};
}

}  // namespace

void ThumbList::fill(std::vector<Thumb> thumbs) {
    m_thumbs = std::move(thumbs);
    // Neither `byName` nor `byDate`: the photos keep the order they came in until `sort` is
    // called.
    m_order = 0;
    m_failed.clear();
    m_gone.clear();
    m_selection.clear();
    refilter();
}

std::vector<wxString> ThumbList::update(std::vector<Thumb> thumbs) {
    const std::vector<Thumb> before = std::exchange(m_thumbs, std::move(thumbs));
    // Needed even when the order is 0, for `sort` also drops the cells, which still hold places in
    // the old list.
    sort(m_order);
    std::unordered_map<std::wstring_view, const Thumb*> known;
    for (const Thumb& thumb : before) known.emplace(keyOf(thumb), &thumb);
    std::vector<wxString> fresh;
    for (const Thumb& thumb : m_thumbs) {
        const auto old = known.find(keyOf(thumb));
        // A photo that was gone is answered even with its old time and size; one that merely
        // failed stays failed until either changes.
        if (old != known.end() && old->second->fileTime == thumb.fileTime &&
            old->second->fileSize == thumb.fileSize && !m_gone.contains(thumb.reference.location))
            continue;
        fresh.push_back(thumb.reference.location);
        m_failed.erase(thumb.reference.location);
    }
    m_gone.clear();
    refilter();
    return fresh;
}

void ThumbList::sort(int order) {
    m_order = order;
    m_cells.reset();
    if (order != byName && order != byDate) return;
    // A record is many texts: only their places are moved about.
    std::vector<size_t> places(m_thumbs.size());
    std::iota(places.begin(), places.end(), 0);
    // Dates of 2024, 2022 and 2023 give the places 1, 2, 0. Equal names or dates keep the order
    // they had.
    std::ranges::stable_sort(places, [&](size_t a, size_t b) {
        const Thumb &first = m_thumbs[a], &second = m_thumbs[b];
        if (order == byDate) return first.dateTaken < second.dateTaken;
        return first.reference.name.CmpNoCase(second.reference.name) < 0;
    });
    if (std::ranges::is_sorted(places)) return;
    std::vector<Thumb> sorted;
    sorted.reserve(places.size());
    for (const size_t place : places) sorted.push_back(std::move(m_thumbs[place]));
    m_thumbs = std::move(sorted);
}

// ---- Cells

void ThumbList::setFailed(const wxString& location) {
    if (!m_failed.insert(location).second) return;
    m_cells.reset();  // not now: thousands may fail one after the other when their disk is pulled out
    std::erase(m_selection, location);
}

void ThumbList::setGone(const wxString& location) {
    m_gone.insert(location);
    setFailed(location);
}

void ThumbList::setHidden(Filter isHidden) {
    m_isHidden = std::move(isHidden);
    refilter();
}

void ThumbList::refilter() {
    m_cells.reset();
    // Without a selection the filter needn't run before somebody asks for a cell. With one it runs
    // at once, as photos that have lost their cell must be deselected.
    if (m_selection.empty()) return;
    std::set<wxString> shown;
    for (const int place : cells()) shown.insert(m_thumbs[place].reference.location);
    std::erase_if(m_selection, [&shown](const wxString& location) { return !shown.contains(location); });
}

const std::vector<int>& ThumbList::cells() const {
    if (m_cells) return *m_cells;
    std::vector<int> cells;
    for (int i = 0; i < int(m_thumbs.size()); ++i) {
        const Thumb& thumb = m_thumbs[i];
        if (!m_failed.contains(thumb.reference.location) && !(m_isHidden && m_isHidden(thumb)))
            cells.push_back(i);
    }
    return m_cells.emplace(std::move(cells));
}

const Thumb* ThumbList::getCell(int cell) const {
    return cell >= 0 && cell < getCellCount() ? &m_thumbs[cells()[cell]] : nullptr;
}

int ThumbList::findCell(const wxString& location) const {
    for (int cell = 0; cell < getCellCount(); ++cell) {
        if (getCell(cell)->reference.location == location) return cell;
    }
    return -1;
}

// ---- The selection

bool ThumbList::isSelected(const Thumb& thumb) const {
    return std::ranges::find(m_selection, thumb.reference.location) != m_selection.end();
}

// `cell` must exist, for the result of `getCell` is used unchecked. With cell 5 selected first and
// `cell` 2, it selects 5, 4, 3, 2 in that order, so 5 stays the anchor of the next call. Without a
// selection only `cell` is selected.
void ThumbList::selectUpTo(int cell) {
    const int first = m_selection.empty() ? -1 : findCell(m_selection.front());
    const int anchor = first < 0 ? cell : first;
    const int step = anchor <= cell ? 1 : -1;
    clearSelection();
    for (int each = anchor; each != cell + step; each += step) select(*getCell(each));
}

void ThumbList::getSelectedPictures(OvPage& page, bool areBackgrounds) {
    page.flush();
    // A slow disk is asked for all of them at once, not again for each thing that a picture wants to know.
    std::vector<wxString> paths;
    for (const wxString& location : m_selection) {
        if (const ImageReference photo(location); photo.isFile()) paths.push_back(photo.path);
    }
    const Media::KnownPhotoFiles known(Media::findPhotoFiles(paths));
    std::erase_if(m_selection, [this](const wxString& location) {
        return m_failed.contains(location) || !Media::Store::instance().hasItem(location);
    });
    for (const wxString& location : m_selection)
        addLibraryPicture(page, ImageReference(location), areBackgrounds);
}

// Takes the page format from the current document, so there must be one. Backgrounds get neither
// colour correction nor a timestamp.
void addLibraryPicture(OvPage& page, const ImageReference& photo, bool isBackground) {
    OvPicture picture(photo.location, currentDocument()->getDocType().getPageFormat());
    picture.setQuarterRotation(getUserRotation(photo));
    picture.setBackgroundFromPackage(isBackground);
    if (isBackground) {
        picture.setAutoColourCorrection(false);
    } else {
        picture.updateTimestamp();
    }
    page.addObject(picture);
}

}  // namespace Ov
