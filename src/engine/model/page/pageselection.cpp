/*
 * Keeps the selected object indexes of each page in a map sorted by page number, and answers
 * questions about them with the help of the document. The selection holds numbers, not objects:
 * whoever deletes an object has to renumber the indexes through removeObject. Since entries may be
 * empty, searches for the first or last page with a selection go through hasObjects. Queries about
 * single objects use forEachObject, which looks them up in the document.
 */
#include "engine/model/page/pageselection.h"

#include <algorithm>
#include <ranges>

#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/ovpage.h"

namespace {

/// Calls it with every selected object that the document has and the page it stands on.
template <class Visit>
void forEachObject(const PageSelection& selection, const OvDoc& document, Visit visit) {
    for (const auto& [page, indexes] : selection.pages()) {
        const OvPage& objects = document.getPage(page);
        for (int index : indexes) {
            // Indexes that the page doesn't have are skipped, so a selection that is out of date
            // does no harm here.
            if (index >= 0 && index < objects.getObjectCount()) visit(page, *objects.getObject(index));
        }
    }
}

bool hasObjects(const PageSelection::Entry& entry) {
    return !entry.second.empty();
}

}  // namespace

void PageSelection::addAll(const PageSelection& selection) {
    // An empty entry of the other selection creates none here, because the page's entry is made by
    // adding an index.
    for (const auto& [page, indexes] : selection.m_pages) {
        for (int index : indexes) add(page, index);
    }
}

void PageSelection::removeObject(int page, int index, bool renumber) {
    // Goes through find and not through the map's operator[], which would create an entry for a
    // page that has none.
    if (IndexSet* indexes = find(page)) indexes->removeAndRenumber(index, renumber);
}

IndexSet PageSelection::getIndexSet(int page) const {
    const IndexSet* indexes = find(page);
    return indexes ? *indexes : IndexSet();
}

IndexSet* PageSelection::find(int page) {
    const auto entry = m_pages.find(page);
    return entry != m_pages.end() ? &entry->second : nullptr;
}

const IndexSet* PageSelection::find(int page) const {
    // The other overload only looks up and changes nothing, so the cast has no effect on a const
    // selection.
    return const_cast<PageSelection*>(this)->find(page);
}

const PageSelection::Entry* PageSelection::firstEntry() const {
    const auto entry = std::ranges::find_if(m_pages, hasObjects);
    return entry != m_pages.end() ? &*entry : nullptr;
}

const PageSelection::Entry* PageSelection::lastEntry() const {
    const auto reversed = m_pages | std::views::reverse;
    const auto entry = std::ranges::find_if(reversed, hasObjects);
    // The pointer leads to the entry in the map, not into the reversed view, and so outlives this
    // method. It holds until the entry is erased.
    return entry != reversed.end() ? &*entry : nullptr;
}

int PageSelection::countPages() const {
    return static_cast<int>(std::ranges::count_if(m_pages, hasObjects));
}

int PageSelection::countSelected() const {
    int count = 0;
    for (const auto& [page, indexes] : m_pages) count += indexes.size();
    return count;
}

std::optional<std::pair<int, int>> PageSelection::getFirst() const {
    // firstEntry returns only entries with an index in them, so begin() can be read below.
    const Entry* entry = firstEntry();
    if (!entry) return {};
    return {{entry->first, *entry->second.begin()}};
}

OvPageObject* PageSelection::getFirstObject(OvDoc& document) const {
    const auto place = getFirst();
    if (!place) return nullptr;
    OvPage& page = document.getPage(place->first);
    // Null also when the index lies past the page's last object, for instance after objects have
    // been deleted without renumbering.
    return place->second < page.getObjectCount() ? page.getObject(place->second) : nullptr;
}

bool PageSelection::anyNotMovable(const OvDoc& document) const {
    return std::ranges::any_of(m_pages, [&](const Entry& entry) {
        return entry.second.anyNotMovable(document.getPage(entry.first));
    });
}

bool PageSelection::containsPhoto(const OvDoc& document) const {
    return std::ranges::any_of(
        m_pages, [&](const Entry& entry) { return entry.second.anyPhoto(document.getPage(entry.first)); });
}

int PageSelection::countOfKind(const OvDoc& document) const {
    int count = 0;
    for (const auto& [page, indexes] : m_pages) count += indexes.countOfKind(document.getPage(page));
    return count;
}

bool PageSelection::containsUnspannedPicture(const OvDoc& document, int page) const {
    bool found = false;
    forEachObject(*this, document, [&](int objectPage, const OvPageObject& object) {
        // The visit can't break off the loop, so the result is gathered over all pages and the
        // others are filtered out here.
        found |= objectPage == page && Ov::isExactly<OvPicture>(object) && !Ov::isSpanned(object);
    });
    return found;
}

int PageSelection::countSpannable(const OvDoc& document, bool onePerPair) const {
    int count = 0;
    forEachObject(*this, document, [&](int, const OvPageObject& object) {
        // The half that points left is the later one of its pair. With both halves selected,
        // onePerPair gives 1 instead of 2.
        const bool isSecondHalf = object.getSpan().direction == SpanRecord::left;
        if (object.canSpan() && !(onePerPair && isSecondHalf)) ++count;
    });
    return count;
}

bool PageSelection::isSingleObject(const OvDoc& document) const {
    // The halves of one photo lie on two pages, so two objects on the same page can't be a single
    // one.
    if (std::ranges::any_of(m_pages, [](const Entry& entry) { return entry.second.size() > 1; }))
        return false;
    bool spanned = false;
    forEachObject(*this, document,
                  [&](int, const OvPageObject& object) { spanned |= Ov::isSpanned(object); });
    const int count = countSelected();
    return count == 1 || (count == 2 && spanned);
}

void PageSelection::dropSpanPartners(const OvDoc& document, bool keepEarlierHalf) {
    // The earlier half is the one that points right. For halves on pages 4 and 5 with
    // keepEarlierHalf, the object on 4 is matched and its partner on 5 is taken out; the one on 5
    // points left and is passed by.
    const int kept = keepEarlierHalf ? SpanRecord::right : SpanRecord::left;
    // Goes by what was selected at first: the halves that go never belong to those that are kept.
    const PageSelection selected = *this;
    forEachObject(selected, document, [&](int page, const OvPageObject& object) {
        const SpanRecord& span = object.getSpan();
        // No renumbering: the partner is only deselected and stays on its page, so the other
        // indexes remain right.
        if (span.direction == kept) removeObject(span.getNeighbourPage(page), span.pointsToIndex, false);
    });
}
