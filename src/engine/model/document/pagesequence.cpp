// Inserting, deleting and moving whole pages. An odd number of pages sends all later pages to the other side
// of their spreads: photos over two pages are parted there, and everything moves to the other margins.
#include "engine/core/messagetext.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/document/partedphotos.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/question.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/values/printmeasures.h"

using Ov::translate;

namespace {

constexpr int questionWidth = 345;
constexpr int blankPage = -1;

bool isOdd(int count) {
    return count % 2 != 0;
}

/// A missing photo over two pages has its place on one of them, and gets its other half when it comes back.
bool isPlaceOverFold(const OvDoc& document, int page, const OvPageObject& object) {
    if (!object.placeholderFlag() || object.isBackground()) return false;
    constexpr double slip = 1;  // millimetres
    const OvRect area = document.getPageRectRelative(page);
    const OvRect bounds = object.getRotatedBounds();
    const double beyond =
        document.isLeftPage(page) ? bounds.x + bounds.w - area.x - area.w : area.x - bounds.x;
    return beyond > Ov::bleed + slip;
}

void append(std::vector<int>& order, int first, int last) {
    for (int page = first; page <= last; ++page) order.push_back(page);
}

struct MovePlan {
    OvDoc::PageOrder order;  // empty when nothing moves
    int first = 0;           // new index of the first page moved
};

/// Blank pages keep every photo over two pages on the left page of a spread: where the block arrives, behind
/// it, and at its old place.
MovePlan planMove(const OvDoc& document, int first, int last, int target) {
    if (document.rightPageHasSpan(first)) --first;
    if (document.leftPageHasSpan(last)) ++last;
    if (target >= first - 1 && target <= last) return {{}, first};

    const bool forward = target > last;
    const bool odd = isOdd(last - first + 1);
    const bool spans = document.anyPageHasSpanIn(first, last);
    const bool between = forward ? document.anyPageHasSpanIn(last + 1, target)
                                 : document.anyPageHasSpanIn(target + 1, first - 1);
    const bool behind = document.anyPageHasSpanFrom(std::max(last, target) + 1);

    // Pages between the two places change sides when the block is odd, so a blank page makes up for it: where
    // the block stood when it moves forward, else behind the block.
    bool atOldPlace = odd && between && forward;
    const bool blockChangesSide = isOdd(forward ? target - last + atOldPlace : first - 1 - target);
    const bool before = spans && blockChangesSide;
    bool after = false;
    if (forward) {
        after = behind && isOdd(before + atOldPlace);
        // Behind a right page whole spreads follow; they stay together.
        after |= before && odd && !atOldPlace && document.isRightPage(target);
    } else {
        after = isOdd((odd ? 1 : 0) + before) && (between || (!odd && behind));
        atOldPlace = behind && isOdd(before + after);
    }

    MovePlan plan;
    const auto add = [&plan](int from, int to) { append(plan.order, from, to); };
    const auto addBlank = [&plan](bool wanted) {
        if (wanted) plan.order.push_back(blankPage);
    };
    const auto addBlock = [&] {
        addBlank(before);
        plan.first = static_cast<int>(plan.order.size());
        add(first, last);
        addBlank(after);
    };
    if (forward) {
        add(0, first - 1);
        addBlank(atOldPlace);
        add(last + 1, target);
        addBlock();
        add(target + 1, document.getNrPages());
    } else {
        add(0, target);
        addBlock();
        add(target + 1, first - 1);
        addBlank(atOldPlace);
        add(last + 1, document.getNrPages());
    }
    return plan;
}

}  // namespace

bool OvDoc::insertPages(int after, int count) {
    after = std::max(0, after);
    const int pages = getNrPages();
    const int threshold = Ov::AppSettings::getInstance().getNrPagesWarningThreshold(m_docType->getTypeName());
    if (threshold >= pages && threshold < pages + count &&
        !Ov::askUser(Ov::wrapMessageText(m_docType->getPageStockWarning(), questionWidth),
                     translate("Warning"))) {
        return false;
    }
    PageOrder order;
    append(order, 0, after);
    order.insert(order.end(), count, blankPage);
    append(order, after + 1, pages);
    arrangePages(order);
    return true;
}

int OvDoc::deletePages(int first, int last) {
    PageOrder order;
    append(order, 0, first - 1);
    append(order, std::max(first, last) + 1, getNrPages());
    arrangePages(order);
    return first > getNrPages() ? first - 1 : first;
}

void OvDoc::removeInitialPages() {
    const int count = std::min(m_docType->getInitialPageCount(), getNrPages());
    if (count > 0) deletePages(1, count);
}

OvDoc::MovedPages OvDoc::movePages(int first, int last, int target) {
    const MovePlan plan = planMove(*this, first, last, target);
    MovedPages moved{plan.first, {}};
    if (plan.order.empty()) return moved;
    for (int i = 0; i < static_cast<int>(plan.order.size()); ++i) {
        if (plan.order[i] == blankPage) moved.blankPages.push_back(i);
    }
    arrangePages(plan.order);
    return moved;
}

std::vector<OvPageObject*> OvDoc::partSpans(const PageOrder& order) {
    const auto newIndexOf = [&order](int page) {
        const auto place = std::ranges::find(order, page);
        return place == order.end() ? blankPage : static_cast<int>(place - order.begin());
    };
    std::vector<OvPageObject*> parted;
    for (int page = 1; page < getNrPages(); ++page) {
        if (!isLeftPage(page)) continue;
        const int left = newIndexOf(page), right = newIndexOf(page + 1);
        if (left != blankPage && right == left + 1 && isLeftPage(left)) continue;
        // Of two pages that both stay the first one keeps the photo. What is then left names no other half.
        const int keeper = left == blankPage ? page + 1 : page;
        for (const int side : {keeper, 2 * page + 1 - keeper}) {
            for (int i = 0; i < getPage(side).getObjectCount(); ++i) {
                OvPageObject& half = *getPage(side).getObject(i);
                if (isPlaceOverFold(*this, side, half)) parted.push_back(&half);
                if (!Ov::isSpanned(half)) continue;
                unSpanPicture(side, i, true);
                if (side == keeper) parted.push_back(&half);
            }
        }
    }
    return parted;
}

void OvDoc::arrangePages(const PageOrder& order) {
    const std::vector<OvPageObject*> parted = partSpans(order);
    PageList pages;
    for (int page : order) pages.push_back(page == blankPage ? OvPage() : std::move(getPage(page)));
    m_pages = std::move(pages);

    for (int page = 1; page <= getNrPages(); ++page) {
        const Ov::PageOfBook from{*this, order[page]}, to{*this, page};
        if (from.index != blankPage && !Ov::swapMargins(getPage(page), from, to))
            Ov::moveToPage(getPage(page), from, to);
        for (OvPageObject& object : getPage(page).objects()) {
            if (std::ranges::find(parted, &object) == parted.end()) continue;
            const OvRect before = object.getRotatedBounds();
            moveToFold(object, page);
            Ov::settlePartedPhoto(getPage(page), object, before, Ov::PageArea::of(*this, page));
        }
    }
    checkSpineAndMargins();
}

bool OvDoc::moveExceedsPageLimit(int first, int last, int target) const {
    const int maximum = m_docType->getMaxPageCount();
    const int pages = static_cast<int>(planMove(*this, first, last, target).order.size()) - 1;
    return maximum >= 0 && pages > getNrPages() && pages > maximum;
}

bool OvDoc::checkPageCount(int& multiple) const {
    return !m_docType->hasPageCountMultiple(multiple) || getNrPages() % multiple == 0;
}

bool OvDoc::checkPageCountMultiple() const {
    int multiple = 1;
    wxString fault;
    if (!checkPageCount(multiple) && m_docType->preventsExportForPageCount(multiple)) {
        fault = translate(
            "The final page count must be a multiple of %d, including the front and back cover.", multiple);
    } else if (m_docType->hasCoverAmongPages() && m_docType->isMinMaxPageCountEnabled() &&
               getNrPages() < m_docType->getMinPageCount()) {
        // The export would add the missing pages behind the back cover.
        fault = translate("Not enough pages (minimum = %i)", m_docType->getMinPageCount());
    }
    if (fault.empty()) return true;
    Ov::postNotice(fault, translate("Error"), Ov::NoticeKind::error);
    return false;
}

void OvDoc::refitPage(int page) {
    if (page < 1 && m_docType->isCoverWrapAround()) {
        relayoutPage(0, getPage(0));
        relayoutPage(-1, getPage(0));
    } else if (getPage(page).hasBackground()) {
        getPage(page).getObject(0)->fillRect(getPageRectNoFlapRelative(page, true));
    }
}

void OvDoc::refitPagesFrom(int first) {
    for (int page = first; page <= getNrPages(); ++page) refitPage(page);
}
