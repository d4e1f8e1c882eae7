// Which tiles of the sort list are which objects of the pages: for the selection, which goes along from tab
// to tab.
#include "engine/autolayout/sortdoc.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/pageselection.h"

namespace {

/// How sure it is that the object on a page has been made of the tile's: 0 not at all, 2 it hasn't even
/// moved.
int likeness(const SortDoc::PageItem& item, const OvPageObject& object) {
    const OvPageObject& own = *item.getPageObject();
    if (typeid(own) != typeid(object) || own.getText() != object.getText() ||
        own.isBackground() != object.isBackground()) {
        return 0;
    }
    const OvPicture* picture = item.getPicture();
    if (picture &&
        picture->getImageReference() != static_cast<const OvPicture&>(object).getImageReference()) {
        return 0;
    }
    return own.getRect() == object.getRect() ? 2 : 1;
}

}  // namespace

SortDoc::Positions SortDoc::findItems(const PageSelection& selection) const {
    const auto isSelected = [&selection](Ov::Sort::Place place) {
        const IndexSet* indexes = place.page > 0 ? selection.find(place.page) : nullptr;
        return indexes && indexes->contains(place.index);
    };
    Positions positions;
    for (int i = 0; i < getCount(); ++i) {
        const PageItem& item = m_items[i];
        if (isSelected(item.getPlace()) || isSelected(item.getPlaceOfOtherHalf())) positions.insert(i);
    }
    return positions;
}

PageSelection SortDoc::findObjects(const Positions& positions, const OvDoc& document) const {
    PageSelection selection;
    if (positions.empty()) return selection;
    const Range range = pageRangeOf(*positions.begin());
    const std::vector<Range> plan = planPages(document);
    const int planned = static_cast<int>(std::ranges::find(plan, range) - plan.begin()) + 1;
    if (planned > document.getNrPages()) return selection;

    // Every tile of the page takes its object, so that those of one photo each get their own.
    const auto findOn = [&](int pageIndex) {
        const OvPage& page = document.getPage(pageIndex);
        IndexSet selected;
        std::vector<int> free = Ov::Sort::listOrderOf(page);
        for (int position = range.start; position < range.end; ++position) {
            const PageItem& item = m_items[position];
            if (item.isEmptyPage()) continue;
            const auto likenessOf = [&](int index) { return likeness(item, *page.getObject(index)); };
            const auto best = std::ranges::max_element(free, {}, likenessOf);
            if (best == free.end() || likenessOf(*best) == 0) continue;
            if (positions.contains(position)) selected.insert(*best);
            free.erase(best);
        }
        return selected;
    };
    // A layout may have given photos pages of their own before this one.
    for (int page = planned; page <= document.getNrPages(); ++page) {
        const IndexSet selected = findOn(page);
        if (selected.empty()) continue;
        selection.getOrCreate(page) = selected;
        return selection;
    }
    selection.getOrCreate(planned);
    return selection;
}
