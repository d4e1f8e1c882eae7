#pragma once

#include <cstddef>
#include <vector>

#include "engine/model/page/ovpage.h"

/// The pages of a book in order, the cover first. A plain value: every copy owns copies of all objects.
class PageList {
public:
    using Pages = std::vector<OvPage>;

    /// Throws Ov::OutOfBoundsException past the end; the only access that checks.
    OvPage& at(unsigned index);
    const OvPage& at(unsigned index) const;

    unsigned getPageCount() const { return static_cast<unsigned>(m_pages.size()); }
    bool empty() const { return m_pages.empty(); }
    Pages::iterator begin() { return m_pages.begin(); }
    Pages::iterator end() { return m_pages.end(); }
    Pages::const_iterator begin() const { return m_pages.begin(); }
    Pages::const_iterator end() const { return m_pages.end(); }

    void push_back(const OvPage& page) { m_pages.push_back(page); }
    void push_back(OvPage&& page) { m_pages.push_back(std::move(page)); }
    /// Inserts before the position; the position behind the last page appends.
    void insert(unsigned position, const OvPage& page);
    void insert(unsigned position, const PageList& pages);
    void erase(unsigned position) { erase(position, position); }
    /// Both ends go too.
    void erase(unsigned first, unsigned last);
    void clear() { m_pages.clear(); }

    int countPagesNeedingLayout() const;
    /// Some page needs layout, and all that do hold pictures of the default priority only.
    bool layoutPagesHaveDefaultPriorities() const;

    /// Photos over two pages begin on the left page of a spread: empty pages move them there.
    void normalisePageSides(bool pageOneOnLeft);

    void dump() const;

private:
    Pages m_pages;
};
