// Photos that are added at the end: the last pages that still wait for some come before new ones.
#include "engine/autolayout/rearrangement.h"
#include "engine/model/doctypes/photoshares.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/photoplace.h"

namespace {

using Ov::Sort::PageItem;

/// Any photo may come there, and the next layout would take it away.
bool isUntouchedPlace(const PageItem& item) {
    const auto* place = dynamic_cast<const Ov::PageObjects::PicturePlaceHolder*>(item.getPageObject());
    return place && Ov::isEmptyPlace(*place) && !Ov::outlivesLayouts(*place) && !place->getPhoto();
}

bool isWaiting(const PageItem& item) {
    return item.isEmptyPage() || item.isPaper() || isUntouchedPlace(item);
}

/// It can have a page to itself, and doesn't need two.
bool isLoosePhoto(const PageItem& item) {
    return item.isPicture() && item.getPageObject()->isUserPhoto() && !item.isSpanned();
}

}  // namespace

void SortDoc::Rearrangement::fillLastPages(std::vector<Row>& block, int photosPerPage) {
    std::vector<int> starts{getCount()};  // of these pages, and where the last one ends
    for (int i = getCount() - 1; i >= 0 && isWaiting(m_rows[i].item); --i) {
        if (!m_rows[i].beginsPage) continue;
        if (goesOnOverNext(i - 1)) break;
        starts.insert(starts.begin(), i);
    }
    const int pages = static_cast<int>(starts.size()) - 1;
    if (pages == 0 || !std::ranges::all_of(block, isLoosePhoto, &Row::item)) return;

    const int photos = static_cast<int>(block.size());
    const int most = std::min((photos + pages - 1) / pages, photosPerPage);
    const std::vector<int> shares =
        Ov::DocType::shareOver(pages, photos, std::clamp(photos / pages, 1, most), most);
    for (Row& row : block) row.arrives = true;
    int added = 0;
    for (int page = 0; page < pages; ++page) {
        if (shares[page] == 0) break;
        for (int i = starts[page] + added; i < starts[page + 1] + added; ++i)
            m_rows[i].leaves = !m_rows[i].item.isPaper();
        const auto first = block.begin() + added;
        m_rows.insert(m_rows.begin() + starts[page] + added + 1, first, first + shares[page]);
        added += shares[page];
    }
    block.erase(block.begin(), block.begin() + added);
    m_rows.back().beginsPage |= shares.back() == photosPerPage;  // the last page is full
}
