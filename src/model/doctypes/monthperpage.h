/*
 * Describes a calendar of single pages, mostly through fixed answers to the questions put to a
 * product. Only the page names depend on state, the start month given to setStart.
 */
#pragma once

#include "model/doctypes/fixedpages.h"
#include "model/doctypes/product.h"

namespace Ov::DocType::Calendar {

/// A wall calendar with a month on each page.
class MonthPerPage : public Product<MonthPerPage, FixedPages> {
public:
    // Projects hold this name behind "class Ov::DocType::", so changing it would stop saved
    // calendars from being recognised.
    static constexpr const char* typeName = "Calendar::MonthPerPage";
    static constexpr const char* productName = "Calendar";

    using Product::Product;
    // The product table makes calendars with this constructor, so a format or order asked for
    // there has no effect.
    MonthPerPage() : Product(PageFormat(PageFormat::portrait, 1), PhotoSortOrder::none) {}

    /// The month (1 to 12) and year of page 1, from which the pages take their names.
    void setStart(int month, int year);

    void fixLoadedPages(PageList& pages, OvDoc& document) const override;
    wxString getPageName(int page) const override;

    bool forcesSinglePageView() const override { return true; }
    bool canApplyAceLayouts() const override { return false; }
    bool canApplyTemplates() const override { return false; }
    bool canSizeObjects() const override { return false; }
    bool hasSpineInCoverSpread() const override { return false; }
    int getBindingPatternStyle() const override { return 1; }
    bool hasCalendarDates() const override { return true; }
    // The gap is the same after every page, so the average below must change along with it.
    int getPageGap(int) const override { return 5; }
    int getAveragePageGap() const override { return 5; }
    // Each page is a spread by itself, in keeping with the forced single page view.
    bool endsSpread(int) const override { return true; }
    bool endsSpreadOrBack(int) const override { return true; }
    bool supportsExportA3() const override { return true; }
    // Also given to the embellishments of loaded projects, by fixLoadedPages.
    int getNewEmbellishmentKind() const override { return 5; }

private:
    int32_t m_startMonth = 0;  // 0 until it is known
    int32_t m_startYear = 0;
};

}  // namespace Ov::DocType::Calendar
