#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <vector>

class OvPage;

/// Selected objects of one page, or items of a grid, by their index: in the order in which they were added,
/// and quick to ask.
class IndexSet {
public:
    using value_type = int32_t;
    using const_iterator = std::vector<int32_t>::const_iterator;

    void insert(int index);
    /// For an empty set: first to last, both included.
    void insertRange(int first, int last);
    void clear();

    bool contains(int index) const { return m_members.contains(index); }
    bool empty() const { return m_order.empty(); }
    int size() const { return static_cast<int>(m_order.size()); }
    /// The one added last, -1 when empty.
    int last() const { return m_order.empty() ? -1 : m_order.back(); }
    const_iterator begin() const { return m_order.begin(); }
    const_iterator end() const { return m_order.end(); }
    /// In ascending order.
    const std::set<int32_t>& members() const { return m_members; }

    // After objects were added, deleted or moved on the page
    void shiftDownAbove(int threshold, int count);
    void shiftFrom(int first, int delta);
    void offsetAll(int delta);
    /// From old to new indexes; those that the map lacks stay.
    void remap(const std::map<int, int>& newIndexes);
    /// Renumbering moves all greater indexes down by one, as for an object deleted from the page, whether it
    /// was selected or not.
    void removeAndRenumber(int index, bool renumber);

    // Whether a selected object is one. Photos, embellishments and texts are those alone: logos, barcodes,
    // spine texts and calendar texts are none. An index that the page lacks counts as nothing.
    bool anyBackground(const OvPage& page) const;
    bool anyNotMovable(const OvPage& page) const;
    bool anyEmbellishment(const OvPage& page) const;
    bool anyPhoto(const OvPage& page) const;
    bool anyPlaceholder(const OvPage& page) const;
    bool anyText(const OvPage& page) const;
    /// Photos and embellishments.
    int countOfKind(const OvPage& page) const;
    /// -1 without a photo, or when an index before it lies past the end of the page.
    int firstPhotoIndex(const OvPage& page) const;

private:
    template <class Change>
    void changeAll(Change change);
    template <class Test>
    bool any(const OvPage& page, Test test) const;

    std::vector<int32_t> m_order;
    std::set<int32_t> m_members;  // the same values
};
