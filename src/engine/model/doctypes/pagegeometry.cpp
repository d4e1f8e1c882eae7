// Where the pages and margins of a product lie.
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/rects.h"
#include "engine/settings/appsettings.h"
#include "engine/values/ovcolour.h"

namespace Ov::DocType {

namespace {

// Falls back on the first record if the number is out of range: in a table of 2, both -1 and 5
// give record 0. An empty table gives a default rectangle, so callers needn't check the number or
// the length.
OvRect entry(const MarginTable& table, int number) {
    const auto& records = table.records;
    if (records.empty()) return {};
    return records[number >= 0 && number < static_cast<int>(records.size()) ? number : 0].rect;
}

const char* exportSizeName(ExportSize size) {
    switch (size) {
        case ExportSize::a3:
            return "A3";
        case ExportSize::a4:
            return "A4";
        case ExportSize::a5:
            return "A5";
        case ExportSize::a6:
            return "A6";
        default:
            return "";
    }
}

}  // namespace

OvRect Base::getPageRect(int page) const {
    return getPageRectForFormat(page, m_pageFormat);
}

// The page plays no part here: each one has the size of the format.
OvRect Base::getPageRectForFormat(int, const PageFormat& format) const {
    return format.getPageSize();
}

OvRect Base::getPageRectRelative(int page) const {
    return getPageRectRelativeForFormat(page, m_pageFormat);
}

// Takes the page's size, moved to zero, and expresses it relative to the point that
// getMarginOrigin() gives for the page.
OvRect Base::getPageRectRelativeForFormat(int page, const PageFormat& format) const {
    return relativeTo(getMarginOrigin(page), getPageSizeForFormat(page, format));
}

// Base knows no flaps, so the rectangle without one is the page's own, and getFlapRect() gives
// noRect.
OvRect Base::getPageRectNoFlap(int page) const {
    return getPageRect(page);
}

OvRect Base::getPageRectNoFlapRelative(int page) const {
    return relativeTo(getMarginOrigin(page), getPageSizeNoFlap(page));
}

OvRect Base::getPageSize(int page) const {
    return getPageSizeForFormat(page, m_pageFormat);
}

OvRect Base::getPageSizeForFormat(int page, const PageFormat& format) const {
    return atZero(getPageRectForFormat(page, format));
}

OvRect Base::getPageSizeNoFlap(int page) const {
    return atZero(getPageRect(page));
}

OvRect Base::getFormatPageSize(int) const {
    return m_pageFormat.getPageSize();
}

Point Base::getPageOffset() const {
    return {};
}

OvRect Base::getFullPageRect(int page) const {
    return getPageRect(page);
}

OvRect Base::getFullPageRectRelative(int page) const {
    return relativeTo(getMarginOrigin(page), getCoverCentredRect(page));
}

// The rectangle starts at zero, except for a cover in a product whose numbering begins at -1.
// There the full width holds both halves and x = 0 lies in the middle: a width of 400 starts at
// -200 and ends at 200.
OvRect Base::getCoverCentredRect(int page) const {
    const OvRect full = getFullPageRect(page);
    const bool halves = page < 1 && getFirstPageNumber() == -1;
    return {halves ? -full.w / 2 : 0, 0, full.w, full.h};
}

// Base has no cover rectangle to offer: this method and the five after it give noRect. Only
// getCoverNoFlapRectInFull() has a fallback, the size of page 0.
OvRect Base::getCoverRect() const {
    return noRect;
}
OvRect Base::getCoverSpreadRectShifted() const {
    return noRect;
}
OvRect Base::getCoverRectRelative() const {
    return noRect;
}
OvRect Base::getCoverRectNoFlap() const {
    return noRect;
}
OvRect Base::getCoverRectNoFlapShifted() const {
    return noRect;
}
OvRect Base::getCoverRectNoFlapRelative() const {
    return noRect;
}
OvRect Base::getCoverNoFlapRectInFull() const {
    return getPageSizeNoFlap(0);
}
OvRect Base::getFlapRect(int) const {
    return noRect;
}

MarginTable Base::getMarginTable(int page) const {
    return *marginTable(page);
}

std::vector<OvRect> Base::getMarginRects(int page) const {
    return marginTable(page)->getRects();
}

// The settings are asked directly because marginTable() takes no format; the same holds for
// getMarginRect() with a format.
std::vector<OvRect> Base::getMarginRects(int page, const PageFormat& format) const {
    return AppSettings::getInstance().getMargins(getTypeName(), page, format)->getRects();
}

OvRect Base::getMarginRect(int page, int number) const {
    return entry(*marginTable(page), number);
}

OvRect Base::getMarginRect(int page, int number, const PageFormat& format) const {
    return entry(*AppSettings::getInstance().getMargins(getTypeName(), page, format), number);
}

OvRect Base::getMarginRectOnPage(int page, int number) const {
    return relativeTo(getMarginOrigin(page), getMarginRect(page, number));
}

// The point from which the relative rectangles are measured. Pages above 0 use the corner of their
// own first margin, while 0 and -1 share that of the front cover. The fixed origins of -3 and -2
// must be answered first, or these pages would get the front cover's too.
Point Base::getMarginOrigin(int page) const {
    if (page == -3) return {5, 5};
    if (page == -2) return {0, 0};
    const OvRect reference = page > 0 ? getMarginRect(page, 0) : getFrontCoverMarginRect();
    return {reference.x, reference.y};
}

OvRect Base::getFrontCoverMarginRect() const {
    const auto table = marginTable(0);
    const size_t count = table->records.size();
    // The length of the table tells which record belongs to the front: the third of 4, the second
    // of 2, otherwise the first. An empty table ends in the default rectangle of entry().
    return entry(*table, count == 4 ? 2 : count == 2 ? 1 : 0);
}

OvRect Base::getPageMarginRect(int page) const {
    return getMarginRect(page, 0);
}

OvRect Base::getSafeRect(int page) const {
    // For a page above 0 the origin is the corner of this same margin. For page 0 the two can
    // differ: in a table of 4, the margin is record 0 but the origin comes from record 2.
    return relativeTo(getMarginOrigin(page), getPageMarginRect(page));
}

int Base::getMaskType() const {
    return AppSettings::getInstance().getMaskType(getTypeName());
}

MaskSpec Base::getMask(int page) const {
    return AppSettings::getInstance().getMask(page, getTypeName(), m_pageFormat,
                                              exportSizeName(m_exportSize));
}

OvRect Base::getMaskRect(int page, bool useMask) const {
    if (useMask) {
        const OvRect rect = getMask(page).rect;
        // A width or height of -1 means that the mask has no rectangle of its own. One of them is
        // enough to fall back on the size of the page, as when no mask is wanted.
        if (rect.w != -1 && rect.h != -1) return rect;
    }
    return getPageSize(page);
}

OvColour Base::getMaskColour() const {
    return AppSettings::getInstance().getMaskColour(getTypeName());
}

}  // namespace Ov::DocType
