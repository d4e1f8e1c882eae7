/*
 * Decides what may be done with the pages of a document and words the refusals and questions,
 * without changing the document. An empty verdict means there is no objection, and an empty
 * question text means there is nothing to ask and the single choice holds. Entries are checked
 * first for numbers and pairs, then the action itself for covers, limits and spans. The ask
 * functions then answer with the pages or the count to use, which may be more than was entered.
 * Much of it turns on sides: a photo over two pages survives only if its pages stay left and right
 * of one spread.
 */
#include "engine/editing/pagerules.h"

#include "engine/core/messagetext.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

template <class... Arguments>
Refusal refuse(const wxString& title, const wxString& text, const Arguments&... arguments) {
    // The arguments go into the text only; the title takes none.
    return {translate(title), translate(text, arguments...)};
}

bool isOdd(int count) {
    return count % 2 != 0;
}

bool inPairs(const OvDoc& document) {
    return document.getDocType().usesPagePairs();
}

/// Where the cover is among the pages it stays: nothing goes before it or between its halves.
int countCoverPages(const OvDoc& document) {
    return DocType::countCoverPages(document.getDocType());
}

Verdict checkNumber(const OvDoc& document, int page, int lowest) {
    if (page >= lowest && page <= document.getNrPages()) return {};
    return refuse("Error", "Enter a page number between %d and %d.", lowest, document.getNrPages());
}

// The last page is measured against the first, so a reversed range is refused: for 5 to 3 in a
// book of 20 pages the message asks for a number between 5 and 20.
Verdict checkRange(const OvDoc& document, PageRange pages) {
    if (Verdict verdict = checkNumber(document, pages.first, countCoverPages(document) + 1)) return verdict;
    return checkNumber(document, pages.last, pages.first);
}

bool isWholeSpreads(const OvDoc& document, PageRange pages) {
    return document.isLeftPage(pages.first) && document.isRightPage(pages.last);
}

// The target is the page after which the others go. The end of the book also counts, even if its
// last page is a left one.
bool isBetweenSpreads(const OvDoc& document, int target) {
    return document.isRightPage(target) || target == document.getNrPages();
}

Verdict checkPairs(const OvDoc& document, bool keepsPairs) {
    if (keepsPairs || !inPairs(document)) return {};
    return refuse("Error", "Pages can only be added, moved or deleted in pairs.");
}

/// Also for those who ask without a dialog
Verdict checkCoverStays(const OvDoc& document, PageRange pages) {
    if (pages.first > countCoverPages(document)) return {};
    return refuse("Error", "The covers of $productGenericPlural can't be moved or deleted.");
}

Verdict checkOnePageStays(const OvDoc& document, PageRange pages) {
    if (pages.count() < document.getNrPages()) return {};
    return refuse("Error", "You can't delete all the pages.");
}

// With page 5 on the right, 5-6 becomes 4-7 if photos lie over 4 and 5 and over 6 and 7. One round
// is enough, as each page taken along completes its spread.
PageRange withSpannedNeighbours(const OvDoc& document, PageRange pages) {
    return {pages.first - (document.rightPageHasSpan(pages.first) ? 1 : 0),
            pages.last + (document.leftPageHasSpan(pages.last) ? 1 : 0)};
}

/// Page 1 stands alone, so there is no page before it to take along.
PageQuestion<PageRange> askDeletionFromStart(const OvDoc& document, PageRange pages) {
    wxString text;
    // After an odd number of pages the rest change sides: without page 1, a photo over 2 and 3
    // would lie on 1 and 2, which don't face each other. An even range from page 1 ends on a left
    // page, so only the photo that reaches from it to the next page can break.
    if (isOdd(pages.count()) && document.anyPageHasSpanFrom(pages.last + 1)) {
        text = translate("Delete the pages and break the following spans?");
    } else if (document.leftPageHasSpan(pages.last)) {
        text = translate("Delete the pages and break the span on page %d?", pages.last + 1);
    }
    return {text, {{{}, pages}}};
}

/// The pages to take so that no photo is parted; nothing when none would be.
std::optional<PageQuestion<PageRange>::Choice> widenForSpans(const OvDoc& document, PageRange pages) {
    PageRange wider = withSpannedNeighbours(document, pages);
    // Noted before the range may grow again below.
    const bool reachesBothWays = wider.count() == pages.count() + 2;
    const bool spansBehind = document.anyPageHasSpanFrom(wider.last + 1);
    // With an odd count, first and last page are on the same side. Two right ones need the page
    // before, two left ones the page after: with spans further on, page 5 alone becomes 4-5, and
    // so does page 4.
    if (spansBehind && isOdd(wider.count())) {
        // They keep their sides only when whole spreads go.
        document.isRightPage(wider.first) ? --wider.first : ++wider.last;
    }
    if (wider == pages) return {};

    const bool toKeep = spansBehind && !reachesBothWays;
    // Two more pages are one on each side, never two on one. If a photo lies over 4 and 5, the
    // range 5-6 first becomes 4-6, and with spans from page 7 on it becomes 4-7.
    if (wider.count() == pages.count() + 2) {
        return {{translate(toKeep ? "Also delete page %d and %d to keep spans" : "Also delete page %d and %d",
                           wider.first, wider.last),
                 wider}};
    }
    return {{translate(toKeep ? "Also delete page %d to keep spans" : "Also delete page %d",
                       wider.first < pages.first ? wider.first : wider.last),
             wider}};
}

}  // namespace

bool mayAddPages(const OvDoc& document) {
    return document.getDocType().canAddPages() && !document.lockAddNewPage;
}

// Offered only while the book has more pages than it began with. With pages that aren't for
// photos, the current page also has to allow it, and the cover never does.
bool mayDeletePages(const OvDoc& document, int currentPage) {
    const DocType::Base& product = document.getDocType();
    return product.canDeletePages() && !document.lockDeletePage &&
           document.getNrPages() > product.getInitialPageCount() &&
           (!product.hasNonPhotoPages() || (currentPage > 0 && document.getPage(currentPage).canDeleteAll()));
}

bool mayMovePages(const OvDoc& document, int currentPage) {
    const DocType::Base& product = document.getDocType();
    return product.canMovePages() && !document.lockMovePage && document.getNrPages() >= 2 &&
           (!product.hasNonPhotoPages() ||
            (currentPage > 0 && document.getPage(currentPage).isAllSelectable()));
}

// ---- What the dialogs offer at first

PageRange proposeRange(const OvDoc& document, int currentPage) {
    // On a cover the first page behind it is proposed.
    const int page = std::max(currentPage, countCoverPages(document) + 1);
    const int facing = facingPage(document, page);
    // Page 5 gives 4-5 where the product goes by pairs or a photo lies over both, else 5 alone. A
    // facing page of 0 means there is none.
    if (facing == 0 || !(inPairs(document) || document.pageHasSpan(page))) return {page, page};
    return {std::min(page, facing), std::max(page, facing)};
}

int proposeTarget(const OvDoc& document, int currentPage) {
    const int first = countCoverPages(document);
    // From a cover the new place is directly behind all cover pages. Elsewhere it is behind the
    // proposed range, so that a pair or a shared photo isn't parted.
    return currentPage <= first ? first : proposeRange(document, currentPage).last;
}

int proposeCount(const OvDoc& document, bool facingView) {
    return inPairs(document) || facingView ? 2 : 1;
}

// ---- The user's entries

Verdict checkInsertionEntries(const OvDoc& document, int count, int target) {
    // Also where the product has no limit, a slip of the finger mustn't fill the memory.
    constexpr int mostAtOnce = 999;
    // Asked before the range, so that too many pages for the product get the message about its
    // limit. A count of zero or less goes straight on to the range.
    if (Verdict verdict = count > 0 ? checkPageLimit(document, count) : Verdict()) return verdict;
    if (count < 1 || count > mostAtOnce) {
        // With a maximum of 100 and 90 pages in the book, an entry of 0 is answered with a range
        // of 1 to 10.
        const int maximum = document.getDocType().getMaxPageCount();
        return refuse("Error", "Enter a number of pages between %d and %d.", 1,
                      maximum < 0 ? mostAtOnce : maximum - document.getNrPages());
    }
    // The last cover page is allowed as a target, though not as a page to move: it means directly
    // behind the cover.
    if (Verdict verdict = checkNumber(document, target, countCoverPages(document))) return verdict;
    return checkPairs(document, !isOdd(count) && isBetweenSpreads(document, target));
}

Verdict checkDeletionEntries(const OvDoc& document, PageRange pages) {
    // Comes first, so that the later checks are given only pages that exist.
    if (Verdict verdict = checkRange(document, pages)) return verdict;
    if (Verdict verdict = checkOnePageStays(document, pages)) return verdict;
    return checkPairs(document, isWholeSpreads(document, pages));
}

Verdict checkMoveEntries(const OvDoc& document, PageRange pages, int target) {
    if (Verdict verdict = checkRange(document, pages)) return verdict;
    if (Verdict verdict = checkNumber(document, target, countCoverPages(document))) return verdict;
    // A page that shares a photo with them goes along.
    const PageRange moved = withSpannedNeighbours(document, pages);
    // Directly before the pages is where they are already. With 4-7 to move, targets 3 to 7 are
    // refused, while 2 and 8 pass.
    if (target >= moved.first - 1 && target <= moved.last)
        return refuse("Error", "Choose a page outside the pages to move.");
    return checkPairs(document, isWholeSpreads(document, pages) && isBetweenSpreads(document, target));
}

// ---- Adding

Verdict checkPageLimit(const OvDoc& document, int count) {
    const int maximum = document.getDocType().getMaxPageCount();
    // A negative maximum means no limit. The count is compared with what is left rather than added
    // to the pages, since it can come straight from the user's entry and a huge sum would
    // overflow.
    if (maximum < 0 || count <= maximum - document.getNrPages()) return {};
    return refuse(
        "Page Limit Reached",
        "The maximum page limit has been reached. $productGenericPlural can have a maximum of %d pages.",
        maximum);
}

int countForNewPageAtEnd(const OvDoc& document, bool facingView) {
    // In the facing view two pages are added only if two still fit: with 99 of 100 pages it is
    // one. A product with pairs gets two regardless.
    return proposeCount(document, facingView && !checkPageLimit(document, 2));
}

Verdict checkInsertion(const OvDoc& document, int target) {
    if (!document.leftPageHasSpan(target)) return {};
    return refuse("Error", "Pages can't be inserted between pages with spanned photos.");
}

PageQuestion<int> askInsertion(const OvDoc& document, int count, int target) {
    // An even count leaves the pages behind on their sides, and without spans there nothing can
    // break. One page put in after page 3 would push a photo from 4 and 5 to 5 and 6. The first
    // choice therefore adds one page more, which makes the count even.
    if (!isOdd(count) || !document.anyPageHasSpanFrom(target + 1)) return {{}, {{{}, count}}};
    return {translate("There are spanned photos later in this book.\n\nWhat would you like to do?"),
            {{count == 1 ? translate("Insert 2 pages and keep Spans")
                         : translate("Insert %d pages and keep Spans", count + 1),
              count + 1},
             {count == 1 ? translate("Insert 1 page and clear Spans")
                         : translate("Insert %d pages and clear Spans", count),
              count}}};
}

// ---- Deleting, moving, converting

Verdict checkDeletion(const OvDoc& document, PageRange pages) {
    if (Verdict verdict = checkCoverStays(document, pages)) return verdict;
    const DocType::Base& product = document.getDocType();
    // Measured by what would be left: with a minimum of 8 and 10 pages, two may go but not three.
    if (product.keepsMinPageCount() && document.getNrPages() - pages.count() < product.getMinPageCount())
        return refuse("Error",
                      "This number of pages can't be deleted.\nBooklets must have a minimum of 8 pages.");
    // A single page that can't be deleted refuses the whole range.
    for (int page = pages.first; page <= pages.last; ++page) {
        if (!document.getPage(page).canDeleteAll())
            return refuse("Error", "One or more of the selected pages can't be deleted.");
    }
    return checkOnePageStays(document, pages);
}

PageQuestion<PageRange> askDeletion(const OvDoc& document, PageRange pages) {
    if (document.getDocType().hasNonPhotoPages())
        return {translate("Are you sure you want to delete page %d?", pages.first), {{{}, pages}}};
    // Needs its own question, because the range can't be widened to a page before page 1.
    if (pages.first == 1 && document.isRightPage(1)) return askDeletionFromStart(document, pages);
    const auto wider = widenForSpans(document, pages);
    if (!wider) return {{}, {{{}, pages}}};
    // Each choice answers with the range to delete: first the one entered, then the one that
    // spares the photos.
    return {translate("This will break one or more spans.\n\nWhat would you like to do?"),
            {{translate("Delete pages and break spans"), pages}, *wider}};
}

Verdict checkMove(const OvDoc& document, PageRange pages, int target) {
    if (Verdict verdict = checkCoverStays(document, pages)) return verdict;
    if (document.leftPageHasSpan(target))
        return refuse("Move Page", "Pages can't be moved between pages with spanned photos.");
    // A move can make the book longer, by the blank pages that keep spans on their sides.
    if (!document.moveExceedsPageLimit(pages.first, pages.last, target)) return {};
    // Joined to the sentence before refuse translates it, so the two are handed to the translation
    // as one text. A change here alters both messages.
    const wxString reason =
        " Blank page(s) need to be inserted to keep the existing spans, causing maximum number of pages to "
        "be exceeded.";
    if (pages.count() == 1)
        return refuse("Move Page", "Cannot move page %d to after page %d." + reason, pages.first, target);
    return refuse("Move Page", "Cannot move pages %d-%d to after page %d." + reason, pages.first, pages.last,
                  target);
}

PageQuestion<PageRange> askMove(const OvDoc& document, PageRange pages) {
    const PageRange moved = withSpannedNeighbours(document, pages);
    wxString text;
    if (moved.count() == pages.count() + 2) {
        text = translate("Pages %d and %d share a photo with the pages to move and go along.\n\nProceed?",
                         moved.first, moved.last);
    } else if (moved != pages) {
        text = translate("Page %d shares a photo with the pages to move and goes along.\n\nProceed?",
                         moved.first < pages.first ? moved.first : moved.last);
    }
    // Agreeing means the wider range, so the caller has to move what is answered here and not the
    // pages it asked about.
    return {text, {{{}, moved}}};
}

Verdict checkConversion(const OvDoc& document, const wxString& typeName) {
    const DocType::Base& old = document.getDocType();
    int maximum = -1;
    // Made only to ask for its limit, in the page format and sort order of the present product. An
    // exception from this block is taken to mean that there is no such product.
    try {
        const auto product = DocType::Base::docType(typeName, old.getPageFormat(), old.getPhotoSortOrder());
        // Set before the maximum is asked for, so that the answer is for a product of this
        // document's size.
        product->setExportSize(document.getExportSize());
        maximum = product->getMaxPageCount();
    } catch (const std::exception&) {
        return refuse("Cannot Convert", "That product is not available in this shape and size.");
    }
    // A document with exactly the maximum number of pages still passes.
    if (maximum < 0 || document.getNrPages() <= maximum) return {};
    Refusal refusal =
        refuse("Cannot Convert",
               "There are too many pages in the current document. The maximum allowed is %d.", maximum);
    constexpr int width = 264;
    // Wrapped only after the translation, as the line ends depend on the final words and the
    // number put in.
    refusal.text = wrapMessageText(refusal.text, width);
    return refusal;
}

}  // namespace Ov
