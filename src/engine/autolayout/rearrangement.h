#pragma once

#include <optional>

#include "engine/autolayout/sortdoc.h"

/// The list while tiles, breaks or backgrounds change, and the one place that knows what may stand where. An
/// edit only says what it wants; `finish` makes lawful pages of that, and marks those that need a new layout
/// because of it. A page that the edit hasn't reached stays as it was, whatever it holds.
class SortDoc::Rearrangement {
public:
    static constexpr int noPage = -1;
    struct Row {
        PageItem item = {};
        bool beginsPage = false;
        int oldPage = noPage;  // where it stood before
        bool wasBackground = false;
        bool arrives = false;  // it is new, or has been moved
        bool leaves = false;
        bool isLeftAlone = false;  // a paper that has lost all that lay on it goes, too
    };

    explicit Rearrangement(SortDoc& list);

    Row& operator[](int position) { return m_rows.at(position); }
    int getCount() const { return static_cast<int>(m_rows.size()) - 1; }

    /// The block joins the page of the tile that it is dropped on; when that is an empty page, it gives way.
    /// Only a week's page is closed: there the block joins the nearest other one, which mostly faces it, and
    /// gets one of its own below the last week. Answers where it begins.
    int insert(Drop drop, std::vector<Row> block);
    /// Shares the block out to the empty pages, so many rows on each; what finds no room stays in it.
    void fillEmptyPages(std::vector<Row>& block, int rowsPerPage);
    /// The same for photos and the last pages, evenly, where these wait for some. In waitingpages.cpp.
    void fillLastPages(std::vector<Row>& block, int photosPerPage);
    /// All photos on new pages, so many on each. In repagination.cpp.
    void shareOut(int photosPerPage);
    void finish();
    /// A page that came or went in front of it would turn weeks to the other side; -1 without any.
    int findLastWeek() const;

private:
    class NewPages;
    using Page = std::vector<Row>;

    /// Or a place for one.
    static bool isPhoto(const Row& row);
    /// The row's page.
    bool isClosedTo(const std::vector<Row>& block, int position) const;
    bool goesOnOverNext(int position) const;
    bool isFreePage(int position) const;
    void erase(int position);

    // Spreads that a photo over two pages fills: filledspreads.cpp

    /// Both stood on one of them.
    bool shareFilledSpread(const Row& a, const Row& b) const;
    /// The row's page has no room for a photo of the block, or the other way round.
    bool isFilledFor(const std::vector<Row>& block, int position) const;
    /// The block gets the next page, or when it was dropped above the first row that in front, and one of its
    /// own where that has no room either. Answers where it begins.
    int passFilledPages(int start, bool joinsAbove, std::vector<Row>& block);
    /// Those that have come to a right page go on to the next left one.
    void settlePanoramas(std::vector<Page>& pages) const;
    /// It goes along with the photo once nothing else lies there, and stays when the photo becomes the
    /// background of the left page.
    void matchRightPage(std::vector<Page>& pages, size_t left) const;
    /// A page on which the other half of a photo has come to lie on others gets a new layout.
    static void makeRoomForHalf(const Page& left, Page& right);

    void dropPapersLeftAlone();
    std::vector<Page> takePages();
    bool hasChanged(const Page& page) const;
    int findOwnOldPage(const Page& page) const;
    void keepOneBackground(Page& page) const;
    void layOnPaper(Page& page) const;
    std::optional<PageItem> findPaperOfBook() const;

    SortDoc& m_list;
    std::vector<Row> m_rows;  // and one behind the last tile, for a break there
    std::vector<int> m_oldPhotoCounts;
    std::vector<bool> m_isClosed;  // of the old pages
    std::vector<bool> m_isStaying;
    std::vector<int> m_filledSpreads;  // the left page of each, for its right one, too
};
