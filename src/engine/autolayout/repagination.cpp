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

/// Takes the old pages one by one.
class NewPages {
public:
    struct Page {
        Items tiles = {};
        std::optional<PageItem> background = {};
        int photos = 0;
    };

    explicit NewPages(int photosPerPage) : m_photosPerPage(photosPerPage) {}

    void add(std::span<const PageItem> oldPage) {
        const auto paper = std::ranges::find_if(oldPage, &PageItem::isPaper);
        m_paper = paper != oldPage.end() ? std::optional(paper->asPaperOfAnother()) : std::nullopt;
        if (const size_t half = std::exchange(m_halfPage, 0)) m_pages[half].background = m_paper;

        // A photo that is alone on its page is one like the others.
        const bool hasPhotoInFront = std::ranges::any_of(oldPage, [](const PageItem& item) {
            return isPhoto(item) && !item.isBackground() && !item.isPanorama();
        });
        Items backgrounds;  // several where pages have been joined
        for (const PageItem& item : oldPage) {
            if (item.isBackground() && !item.isPaper() && hasPhotoInFront) backgrounds.push_back(item);
        }
        for (const PageItem& item : oldPage) {
            if (item.isEmptyPage()) {
                ++m_blankPages;
            } else if (item.isCalendar()) {
                finishStretch();
                addWholePage(item);
            } else if (item.isPanorama()) {
                addWholePage(item);
                m_pages.back().background = m_paper;
                m_halfPage = m_pages.size();
                m_pages.push_back({{PageItem()}, m_paper});
            } else if (item.isPaper() || (item.isBackground() && hasPhotoInFront)) {
                continue;
            } else if (isPhoto(item)) {
                addPhoto(item);
                for (const PageItem& background : std::exchange(backgrounds, {})) addBackground(background);
            } else {
                m_waiting.push_back(item);
                m_waitingPaper = m_paper;
            }
        }
        if (m_isOpen) placeWaiting();  // it lay below the last photo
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
    /// On the paper that its first photo lay on.
    void openPage(const std::optional<PageItem>& paper) {
        m_pages.push_back({.background = paper});
        m_isOpen = true;
    }

    void placeWaiting() {
        Items& tiles = m_pages.back().tiles;
        tiles.insert(tiles.end(), m_waiting.begin(), m_waiting.end());
        m_waiting.clear();
    }

    void addPhoto(const PageItem& photo) {
        if (!m_isOpen || m_pages.back().photos == m_photosPerPage) openPage(m_paper);
        placeWaiting();
        m_pages.back().tiles.push_back(photo);
        ++m_pages.back().photos;
        m_hasContent = true;
    }

    /// One of the user's photos. A page has one.
    void addBackground(PageItem background) {
        std::optional<PageItem>& own = m_pages.back().background;
        if (!own || own->isPaper()) {
            own = std::move(background);
        } else {
            background.setBackground(false);
            addPhoto(background);
        }
    }

    void addWholePage(const PageItem& item) {
        m_pages.push_back({{item}});
        m_isOpen = false;
        m_hasContent = m_hasContent || !item.isCalendar();
    }

    /// Between two weeks. Where there are no photos for them, its blank pages stay.
    void finishStretch() {
        if (!m_waiting.empty()) {
            if (!m_isOpen) openPage(m_waitingPaper);
            placeWaiting();
            m_hasContent = true;
        }
        for (int i = 0; i < m_blankPages && !m_hasContent; ++i) m_pages.push_back({{PageItem()}});
        m_blankPages = 0;
        m_isOpen = m_hasContent = false;
    }

    const int m_photosPerPage;
    std::vector<Page> m_pages;
    bool m_isOpen = false;  // the last page takes more
    size_t m_halfPage = 0;  // for the other half of a photo over two pages, whose old page comes next
    std::optional<PageItem> m_paper;  // of the old page
    Items m_waiting;                  // texts and the like, which go along with the next photo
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
    if (!m_items.empty() && m_items.back().isCalendar()) m_breaks.insert(getCount());
    flagAllChanged();
}
