// "Reset": the photos of the whole list on new pages, so many on each.
#include <span>

#include "engine/autolayout/rearrangement.h"

/// Takes the old pages one by one, and leaves those as they are that stay.
class SortDoc::Rearrangement::NewPages {
public:
    NewPages(int photosPerPage, int lastPage) : m_photosPerPage(photosPerPage), m_lastPage(lastPage) {}

    void add(std::span<Row> oldPage, bool isStaying, bool endsWithBreak) {
        m_endsWithBreak = isStaying && endsWithBreak;
        if (isStaying) {
            finishStretch();
            m_pages.push_back({{oldPage.begin(), oldPage.end()}});
            return;
        }
        // A photo that is alone on its page is one like the others.
        const bool hasPhotoInFront = std::ranges::any_of(oldPage, [](const Row& row) {
            return isPhoto(row) && !row.item.isBackground() && !row.item.isPanorama();
        });
        const auto staysBehind = [&](const Row& row) {
            return hasPhotoInFront && row.item.isBackground() && !row.item.isPaper();
        };
        std::ranges::stable_partition(oldPage, staysBehind);
        std::vector<Row> backgrounds;  // several where pages have been joined
        for (Row& row : oldPage) {
            row.arrives = !row.item.isPaper();
            if (row.item.isPaper()) {
                row.isLeftAlone = true;  // until a new page is laid on it
                m_papers.push_back(row);
            } else if (row.item.isEmptyPage()) {
                m_blankPages.push_back({{row}});
            } else if (row.item.isPanorama()) {
                m_pages.push_back({{row}});
                const int facing = std::min(row.oldPage + 1, m_lastPage);
                m_pages.push_back({{{.oldPage = facing, .arrives = true}}});  // for its other half
                m_isOpen = false;
                m_hasContent = true;
            } else if (staysBehind(row)) {
                backgrounds.push_back(row);
            } else if (isPhoto(row)) {
                addPhoto(row);
                for (const Row& background : std::exchange(backgrounds, {})) addBackground(background);
            } else {
                m_waiting.push_back(row);
            }
        }
        if (m_isOpen) placeWaiting();  // it lay below the last photo
    }

    std::vector<Row> finish() {
        finishStretch();
        std::vector<Row> rows = std::move(m_papers);
        for (Page& page : m_pages) {
            // One that was alone on its page fills it only as long as it stays alone.
            if (page.photos > 1 || page.background) {
                for (Row& row : page.rows) row.item.setBackground(false);
            }
            if (page.background) page.rows.push_back(*page.background);
            for (Row& row : page.rows) row.beginsPage = &row == &page.rows.front();
            rows.insert(rows.end(), page.rows.begin(), page.rows.end());
        }
        rows.push_back({.beginsPage = m_endsWithBreak});
        return rows;
    }

private:
    struct Page {
        std::vector<Row> rows;
        std::optional<Row> background = {};
        int photos = 0;
    };

    void placeWaiting() {
        std::ranges::move(std::exchange(m_waiting, {}), std::back_inserter(m_pages.back().rows));
    }

    void addPhoto(const Row& photo) {
        if (!m_isOpen || m_pages.back().photos == m_photosPerPage) m_pages.emplace_back();
        m_isOpen = m_hasContent = true;
        placeWaiting();
        m_pages.back().rows.push_back(photo);
        ++m_pages.back().photos;
    }

    /// One of the user's photos. A page has one.
    void addBackground(Row background) {
        if (!m_pages.back().background) {
            m_pages.back().background = std::move(background);
        } else {
            background.item.setBackground(false);
            addPhoto(background);
        }
    }

    /// Between two weeks. Where there are no photos for them, its blank pages stay.
    void finishStretch() {
        if (!m_waiting.empty()) {
            if (!m_isOpen) m_pages.emplace_back();
            placeWaiting();
            m_hasContent = true;
        }
        if (!m_hasContent) std::ranges::copy(m_blankPages, std::back_inserter(m_pages));
        m_blankPages.clear();
        m_isOpen = m_hasContent = false;
    }

    const int m_photosPerPage;
    const int m_lastPage;
    std::vector<Page> m_pages;
    std::vector<Row> m_papers;
    std::vector<Row> m_waiting;  // texts and the like, which go along with the next photo
    std::vector<Page> m_blankPages;
    bool m_isOpen = false;  // the last page takes more
    bool m_hasContent = false;
    bool m_endsWithBreak = false;
};

void SortDoc::Rearrangement::shareOut(int photosPerPage) {
    const std::vector<Range> oldPages = m_list.getPageRanges();
    NewPages pages(photosPerPage, int(oldPages.size()) - 1);
    for (const Range& page : oldPages)
        pages.add(std::span(m_rows).subspan(page.start, page.end - page.start),
                  m_list.isStaying(page) || m_list.isFilled(page),
                  m_list.isClosed(page) || m_rows[page.end].beginsPage);
    m_rows = pages.finish();
}
