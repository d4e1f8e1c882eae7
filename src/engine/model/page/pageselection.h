#pragma once

#include <map>
#include <optional>
#include <utility>

#include "engine/model/page/indexset.h"

class OvDoc;
class OvPageObject;

/// Selected objects on several pages, such as the two of a spread. A page keeps its entry when its last
/// object is taken out.
class PageSelection {
public:
    using Pages = std::map<int, IndexSet>;
    using Entry = Pages::value_type;

    void add(int page, int index) { m_pages[page].insert(index); }
    void addAll(const PageSelection& selection);
    /// Renumbering is for an object that has been deleted from the page.
    void removeObject(int page, int index, bool renumber);
    void setPage(int page, const IndexSet& indexes) { m_pages[page] = indexes; }
    /// Empty when the page has no entry.
    IndexSet getIndexSet(int page) const;
    /// Null when the page has no entry.
    IndexSet* find(int page);
    const IndexSet* find(int page) const;
    IndexSet& getOrCreate(int page) { return m_pages[page]; }
    const Pages& pages() const { return m_pages; }

    /// Of all entries, empty ones included; -1 without any.
    int firstPage() const { return m_pages.empty() ? -1 : m_pages.begin()->first; }
    int lastPage() const { return m_pages.empty() ? -1 : m_pages.rbegin()->first; }

    // Pages without a selected object don't count here.
    const Entry* firstEntry() const;
    const Entry* lastEntry() const;
    int countPages() const;
    int countSelected() const;
    /// Page and index of the object selected first on the first page.
    std::optional<std::pair<int, int>> getFirst() const;

    OvPageObject* getFirstObject(OvDoc& document) const;
    bool anyNotMovable(const OvDoc& document) const;
    bool containsPhoto(const OvDoc& document) const;
    /// Photos and embellishments.
    int countOfKind(const OvDoc& document) const;
    bool containsUnspannedPicture(const OvDoc& document, int page) const;
    /// With one per pair the two halves of a photo count once.
    int countSpannable(const OvDoc& document, bool onePerPair) const;
    /// One object, or the two halves of one.
    bool isSingleObject(const OvDoc& document) const;
    /// Of a photo whose halves are both selected, only one stays.
    void dropSpanPartners(const OvDoc& document, bool keepEarlierHalf);

private:
    Pages m_pages;
};
