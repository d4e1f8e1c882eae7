/*
 * Gives pages their earlier look when a document returns to a product and format that it had. The
 * search follows a page back through the recorded changes, newest first, wherever its content
 * matches what a change left behind. Each call of follow searches first and records its own change
 * at the end.
 */
#include "engine/model/document/formerpages.h"

#include <ranges>

#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagewords.h"

namespace Ov {

const OvPage* FormerPages::find(const OvDoc& before, const OvDoc& document, int index) const {
    const OvPage* page = &before.getPage(index);
    for (const Change& change : std::views::reverse(m_changes)) {
        const int last = int(change.before.getPageCount()) - 1;
        // A cover has a spine for its number of pages.
        if (index > last || (index == 0 && last != document.getNrPages())) return nullptr;
        // A change that left the page with other content is passed over; otherwise the search goes
        // on with the page as it was before that change.
        if (!change.after.at(unsigned(index)).hasSameContent(*page)) continue;
        page = &change.before.at(unsigned(index));
        if (change.product == document.getDocType().getTypeName() &&
            change.format == document.getDocType().getPageFormat())
            return page;
    }
    return nullptr;
}

void FormerPages::follow(const OvDoc& before, OvDoc& document) {
    std::vector<const OvPage*> former;
    for (int page = 0; page <= document.getNrPages(); ++page) former.push_back(find(before, document, page));

    const WorkingDocument working(document);
    for (int page = 0; page <= document.getNrPages(); ++page) {
        // The halves of a photo over two pages go together.
        const int facing = document.pageHasSpan(page) ? facingPage(document, page) : page;
        // If one half has no earlier page, the other keeps its present look too.
        if (!former[size_t(page)] || !former[size_t(facing)]) continue;
        document.getPage(page) = *former[size_t(page)];
        measureWords(document.getPage(page));  // the styles may have changed
    }
    // Comes last: the pointers in former lead into m_changes, and adding to it may move what they
    // point to.
    m_changes.push_back({before.getDocType().getTypeName(), before.getDocType().getPageFormat(),
                         before.getPages(), document.getPages()});
}

}  // namespace Ov
