// "Reset": the photos of the whole list on new pages, so many on each.
#include <optional>
#include <span>

#include "engine/autolayout/sortdoc.h"

namespace {

using PageItem = SortDoc::PageItem;
using Items = SortDoc::PageItemList;

/// Or a place for one.
bool isPhoto(const PageItem& item) {
    return item.getKind() == PageItem::Kind::placeholder ||
           (item.isPicture() && !item.getPageObject()->isPackageImage());
}

bool isWeek(const PageItem& item) {
    return item.getKind() == PageItem::Kind::diaryWeek;
}

/// Takes the old pages one by one.
class NewPages {
public:
    struct Page {
        Items tiles;
        std::optional<PageItem> background;
        int photos = 0;
    };

    explicit NewPages(int photosPerPage) : m_photosPerPage(photosPerPage) {}

    void add(std::span<const PageItem> oldPage) {
        const bool hasPhotoInFront = std::ranges::any_of(oldPage, [](const PageItem& item) {
            return isPhoto(item) && !item.isBackground() && !item.isSpanned();
        });
        // A photo that is alone on its page is one like the others.
        const auto isBehind = [=](const PageItem& item) {
            return item.isBackground() && (hasPhotoInFront || item.isPaper());
        };
        Items backgrounds;  // several where pages have been joined
        std::ranges::copy_if(oldPage, std::back_inserter(backgrounds), isBehind);
        const size_t halfPage = std::exchange(m_halfPage, 0);
        for (const PageItem& item : oldPage) {
            if (item.isEmptyPage()) {
                ++m_blankPages;
            } else if (isWeek(item)) {
                finishStretch();
                addWholePage(item);
            } else if (item.isSpanned()) {
                addWholePage(item);
                if (!hasPhotoInFront && !backgrounds.empty()) m_pages.back().background = backgrounds.front();
                m_pages.push_back({{PageItem()}});  // for its other half
                m_halfPage = m_pages.size();
            } else if (isBehind(item)) {
                continue;
            } else if (isPhoto(item)) {
                addPhoto(item);
                for (const PageItem& background : std::exchange(backgrounds, {})) addBackground(background);
            } else {
                m_waiting.push_back(item);
            }
        }
        if (m_isOpen) placeWaiting();  // it lay below the last photo
        if (backgrounds.empty()) return;
        if (halfPage > 0 && halfPage == m_pages.size()) {
            m_pages.back() = {{}, backgrounds.front()};  // it lies below the other half
        } else {
            m_waitingPaper = backgrounds.front();
        }
    }

    std::vector<Page> finish() {
        finishStretch();
        for (Page& page : m_pages) {
            // One that was alone on its page fills it only as long as it stays alone.
            if (page.photos < 2 && !page.background) continue;
            for (PageItem& item : page.tiles) item.setBackground(false);
        }
        return std::move(m_pages);
    }

private:
    void openPage() {
        m_pages.emplace_back();
        m_isOpen = true;
    }

    void placeWaiting() {
        Items& tiles = m_pages.back().tiles;
        tiles.insert(tiles.end(), m_waiting.begin(), m_waiting.end());
        m_waiting.clear();
    }

    void addPhoto(const PageItem& photo) {
        if (!m_isOpen || m_pages.back().photos == m_photosPerPage) openPage();
        placeWaiting();
        m_pages.back().tiles.push_back(photo);
        ++m_pages.back().photos;
        m_hasContent = true;
    }

    /// A page has one. Of the others only the user's photos stay.
    void addBackground(PageItem background) {
        if (!m_pages.back().background) {
            m_pages.back().background = std::move(background);
        } else if (!background.isPaper()) {
            background.setBackground(false);
            addPhoto(background);
        }
    }

    void addWholePage(const PageItem& item) {
        m_pages.push_back({{item}});
        m_isOpen = false;
        m_hasContent = m_hasContent || !isWeek(item);
    }

    /// Between two weeks. Where there are no photos for them, its blank pages stay.
    void finishStretch() {
        if (!m_waiting.empty()) {
            if (!m_isOpen) openPage();
            placeWaiting();
            if (m_waitingPaper) addBackground(*std::exchange(m_waitingPaper, {}));
            m_hasContent = true;
        }
        for (int i = 0; i < m_blankPages && !m_hasContent; ++i) m_pages.push_back({{PageItem()}});
        m_blankPages = 0;
        m_isOpen = m_hasContent = false;
    }

    const int m_photosPerPage;
    std::vector<Page> m_pages;
    bool m_isOpen = false;  // the last page takes more
    size_t m_halfPage = 0;  // how many pages there were with that of the old page's photo over two pages
    Items m_waiting;        // texts and the like, which go along with the next photo
    std::optional<PageItem> m_waitingPaper;
    int m_blankPages = 0;
    bool m_hasContent = false;
};

}  // namespace

void SortDoc::resetPageBreaks(int photosPerPage) {
    NewPages pages(photosPerPage);
    for (const Range& page : getPageRanges())
        pages.add(std::span(m_items).subspan(page.start, page.end - page.start));
    m_items.clear();
    m_breaks.clear();
    for (NewPages::Page& page : pages.finish()) {
        m_breaks.insert(getCount());
        m_items.insert(m_items.end(), page.tiles.begin(), page.tiles.end());
        if (page.background) m_items.push_back(*page.background);
    }
    m_breaks.erase(0);
    if (!m_items.empty() && isWeek(m_items.back())) m_breaks.insert(getCount());
    flagAllChanged();
    separateCalendarItems();
}
