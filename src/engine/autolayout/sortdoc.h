#pragma once

#include <set>
#include <vector>

#include "engine/autolayout/pageitem.h"
#include "engine/model/page/pagelist.h"

class OvDoc;
class PageSelection;

/// What the Sort tab edits: the book's objects as one list of tiles, and the positions at which a new page
/// begins. A plain value that is cheap to copy, so an undo step is a copy. Every edit marks the pages that
/// need a new layout because of it, and no others. What may stand where is the same after all of them: a page
/// has one background, and a new one the paper that its first photo lay on; the other background goes, or
/// stays as a photo if it is one of the user's. The page of a diary's week is closed: what lies there stays,
/// and nothing but a paper joins it. A page with something that can't be moved away stays, too, but is open.
/// A photo over two pages that leaves no room there has them to itself, and begins on a left one.
class SortDoc {
public:
    using PageItem = Ov::Sort::PageItem;
    using PageItemList = Ov::Sort::PageItemList;
    using Positions = std::set<int>;

    SortDoc() = default;
    SortDoc(PageItemList items, Positions breaks);
    bool operator==(const SortDoc&) const = default;

    // ---- Tiles and pages: sortdoc.cpp

    int getCount() const { return static_cast<int>(m_items.size()); }
    const PageItem& getItem(int position) const { return m_items.at(position); }
    const PageItemList& getItems() const { return m_items; }
    Positions getAllItemIndexes() const;
    /// Where a tile of this object stands; behind the last one when it isn't in the list.
    int findTile(const PageItem& item) const;
    int getPicCount() const;
    /// Of the image references of all photos.
    std::set<wxString> getPhotoPaths() const;
    bool hasColourCorrectable() const;
    /// Without the papers and embellishments.
    Positions getPhotosAndTexts() const;
    /// No tile, or only that of an empty page.
    bool isEmpty() const;

    /// None stands at 0. One behind the last tile makes no page, but sends what is added to a new one.
    const Positions& getBreaks() const { return m_breaks; }
    bool isBreak(int position) const { return m_breaks.contains(position); }
    /// A page that stays ends there, begins there, or lies all around: no break comes or goes.
    bool isAtStayingPage(int position) const;
    bool canRemoveBreak(int position) const { return !isBreak(position) || !isAtStayingPage(position); }

    struct Range {
        int start = 0;
        int end = 0;  ///< behind the last
        bool contains(int position) const { return start <= position && position < end; }
        bool operator==(const Range&) const = default;
    };
    Range pageRangeOf(int position) const;
    /// It holds a diary's week, or a photo that goes on over one.
    bool isClosed(const Range& page) const;
    /// A photo over two pages leaves no room for another one there.
    bool isFilled(const Range& page) const;
    /// Its place among those of `getPageRanges`, from 1.
    int pageNumberOf(int position) const;
    std::vector<Range> getPageRanges() const;

    // ---- Changes to tiles and breaks: sortdoc.cpp

    void rotateItems(const Positions& positions, bool right);
    /// After the user has turned a photo in the library. It keeps its box, so no page is marked.
    void applyPhotoRotation(const wxString& location, double degrees);
    void applyPriority(Priority priority, const Positions& positions);
    /// A row's own size button also makes a background a photo again.
    void setSizeOf(int position, Priority priority);
    /// A locked one stays.
    void toggleBackground(int position);
    void setOneBackgroundPerPage();
    void setCaption(int position, const wxString& caption);
    void setAutoColourCorrection(bool on, const Positions& positions);
    // These reach the photos of the cover, too.
    void clearCaptions();
    void captionsFromFileNames();
    void setAutoColourCorrectionOfAll(bool on);
    void togglePageBreak(int position);
    void clearPageBreaks();
    /// New pages with so many photos. Backgrounds don't count: they stay with the first photo of their page,
    /// and photos over two pages get these for themselves.
    void resetPageBreaks(int photosPerPage);
    /// Follows photo files that have changed; answers their tiles. Adds those that got another shape.
    Positions updateUsersImages(std::set<wxString>& reshaped);

    // ---- Adding, deleting and moving tiles: listedits.cpp

    /// Between two rows. Where a break stands there, a drop on the lower half of the row above ends that
    /// row's page, any other begins the next one.
    struct Drop {
        int position = 0;
        bool lowerHalf = false;
        bool operator==(const Drop&) const = default;
    };
    /// Many tiles get pages of their own, but not in front of a diary's weeks, which would turn to the other
    /// side. Behind the last row the empty pages come first: in a diary all of them, else the last ones, for
    /// photos alone. Pages with words that have been copied together stay as they are, in front of the one
    /// there, and so does a single one with as many tiles as a page takes. Answers where the first tile
    /// stands.
    int insertItems(Drop drop, const PageItemList& items, int photosPerPage);
    /// The first one becomes the background of its page, unless that is locked.
    void insertBackgrounds(Drop drop, PageItemList items, int photosPerPage);
    /// These leave locked tiles where they are.
    void deleteItems(const Positions& positions);
    void moveItems(Drop drop, const Positions& wanted);
    /// Without empty pages.
    PageItemList copyItems(const Positions& positions) const;

    // ---- From pages and back: conversion.cpp. Neither reads a photo.

    static SortDoc convertFrom(const OvDoc& document);
    /// The inner pages, at least one, without any new layout: what was placed stays, and new photos are
    /// cascaded. A page whose tiles are untouched is as it was. Those of a cover that lies among the pages
    /// come first.
    PageList convertTo(const OvDoc& document) const;
    /// The same for a list of any length: the last page that the product has measures for takes the rest, in
    /// the list's order.
    PageList convertAllTo(const OvDoc& document) const;
    int countPages(const OvDoc& document) const;
    /// Which pages of the document those of the list are going to be.
    std::vector<int> getPageNumbers(const OvDoc& document) const;
    /// As changes to all photos have left it.
    void storeCover(OvDoc& document) const;

    // ---- Tiles and objects: tileobjects.cpp

    /// The tiles of objects that are selected in the document from which the list has been made.
    Positions findItems(const PageSelection& selection) const;
    /// What these tiles have become in the document that holds the list's pages, laid out or not. Only the
    /// page of the first one is looked at; it has an entry even when it is empty.
    PageSelection findObjects(const Positions& positions, const OvDoc& document) const;

private:
    bool holds(const Range& page, bool (PageItem::*what)() const) const;
    void flagPageChanged(int position);
    void changeCaptions(const std::function<void(OvPageObject&)>& action);
    void changeCover(const std::function<void(OvPage&)>& action);
    /// Closed, or with something besides its paper that can't be moved away.
    bool isStaying(const Range& page) const;
    /// The page of this tile.
    bool hasLockedBackground(int position) const;
    void insert(Drop drop, const PageItemList& items, int photosPerPage, bool asBackgrounds);
    /// Of the cover that lies among the pages, as of stapled sheets.
    int countInnerCoverPages() const;
    /// The tiles of every page to be made; none for those of the cover, and for the blank ones that photos
    /// over two pages need.
    std::vector<Range> planPages(const OvDoc& document) const;

    // Pages that a photo over two leaves no room on: filledspreads.cpp

    /// By a photo that goes on from the page before.
    bool isFilledFromLeft(const Range& page) const;
    /// While the list is made: the page goes along with such a photo if nothing else lies there but a paper.
    void matchLastPage(const OvDoc& document);
    std::optional<PageItem> findPaperBeside(const std::vector<Range>& plan, int blank) const;

    class Rearrangement;

    PageItemList m_items;
    Positions m_breaks;
    /// Not in the list: page 0, and where the cover lies among the pages these. Null when the list hasn't
    /// been made from a document.
    std::shared_ptr<const PageList> m_cover;
    bool m_beginsOnLeft = false;
};
