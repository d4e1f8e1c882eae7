/*
 * Edits a book's pages as one vector, by position. Positions given to insert and erase aren't
 * checked, so callers keep them within the list. The layout queries leave the judgement to the
 * pages themselves.
 */
#include "engine/model/page/pagelist.h"

#include "engine/core/outofboundsexception.h"
#include "engine/model/objects/ovpageobject.h"

OvPage& PageList::at(unsigned index) {
    return const_cast<OvPage&>(std::as_const(*this).at(index));
}

const OvPage& PageList::at(unsigned index) const {
    if (index >= m_pages.size()) throw Ov::OutOfBoundsException(static_cast<int32_t>(index));
    return m_pages[index];
}

void PageList::insert(unsigned position, const OvPage& page) {
    m_pages.insert(m_pages.begin() + position, page);
}

void PageList::insert(unsigned position, const PageList& pages) {
    // The copy lets a list be inserted into itself; its pages are then moved in, not copied again.
    Pages copies = pages.m_pages;
    m_pages.insert(m_pages.begin() + position, std::make_move_iterator(copies.begin()),
                   std::make_move_iterator(copies.end()));
}

void PageList::erase(unsigned first, unsigned last) {
    // The vector wants the place behind the last page: erase(2, 4) takes out pages 2, 3 and 4.
    m_pages.erase(m_pages.begin() + first, m_pages.begin() + last + 1);
}

int PageList::countPagesNeedingLayout() const {
    return static_cast<int>(std::ranges::count_if(m_pages, &OvPage::hasObjectNeedingLayout));
}

bool PageList::layoutPagesHaveDefaultPriorities() const {
    bool anyPage = false;
    for (const OvPage& page : m_pages) {
        if (!page.hasObjectNeedingLayout()) continue;
        if (!page.hasOnlyDefaultPriorities()) return false;
        anyPage = true;
    }
    return anyPage;
}

void PageList::normalisePageSides(bool pageOneOnLeft) {
    const auto goesOn = [](const OvPageObject& object) {
        return object.getSpan().direction == SpanRecord::right;
    };
    // Right pages alone are looked at: nothing may go on from them.
    for (unsigned page = pageOneOnLeft ? 2 : 1; page < getPageCount(); page += 2) {
        // With page 1 on the right, a photo that goes on from 1 to 2 gets an empty page at 1 and
        // lies on 2 and 3. The step of two then goes to 3, again a right page.
        if (std::ranges::any_of(m_pages[page].objects(), goesOn)) insert(page, OvPage());
    }
}

void PageList::dump() const {
    for (unsigned i = 0; i < getPageCount(); ++i) m_pages[i].dump(wxString::Format("page %u:", i));
}
