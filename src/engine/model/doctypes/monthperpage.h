#pragma once

#include "engine/model/doctypes/fixedpages.h"
#include "engine/model/doctypes/product.h"

class StyleSheet;
namespace Ov {
class XmlNode;
}
namespace Ov::PageObjects {
class CalendarGrid;
}

namespace Ov::DocType {
class ScriptNumbers;
}

namespace Ov::DocType::Calendar {

/// A wall calendar with a month on each page. What it is made of is known only until its document is made:
/// of an opened calendar the pages tell.
class MonthPerPage : public Product<MonthPerPage, FixedPages> {
public:
    static constexpr const char* typeName = "Calendar::MonthPerPage";
    static constexpr const char* productName = "Calendar";

    using Product::Product;
    MonthPerPage() : Product(PageFormat(PageFormat::portrait, 1), PhotoSortOrder::none) {}

    /// From the start script and its product element. Throws for what they lack or say wrongly.
    static std::unique_ptr<MonthPerPage> createFromVariables(const ScriptNumbers& numbers,
                                                             const XmlNode& element);
    std::unique_ptr<OvDoc> createDocument() const override;

    void fixLoadedPages(PageList& pages, OvDoc& document) const override;
    void learnFromPages(const PageList& pages) override;
    bool getsPhotoOnCover() const override { return true; }
    wxString getPageName(int page) const override;

    bool forcesSinglePageView() const override { return true; }
    bool canApplyAceLayouts() const override { return false; }
    bool canApplyTemplates() const override { return false; }
    bool canSizeObjects() const override { return false; }
    bool hasSpineInCoverSpread() const override { return false; }
    int getBindingPatternStyle() const override { return 1; }
    bool hasCalendarDates() const override { return true; }
    int getPageGap(int) const override { return 5; }
    int getAveragePageGap() const override { return 5; }
    bool endsSpread(int) const override { return true; }
    bool endsSpreadOrBack(int) const override { return true; }
    bool supportsExportA3() const override { return true; }
    StyleSheet::Product getOwnTextStyles() const override { return StyleSheet::Product::monthCalendar; }
    int getNewEmbellishmentKind() const override { return 5; }

protected:
    void readVariables(const ScriptNumbers& numbers, const XmlNode& element);
    /// What stands in the days of a month: for each one a text and places for a photo and a small photo.
    virtual void addDays(OvPage& page, const PageObjects::CalendarGrid& grid, const StyleSheet& styles) const;

private:
    /// The month (1 to 12) and year of page 1, from which the pages take their names.
    void setStart(int month, int year);

    wxString m_calendarStyle;
    int32_t m_startMonth = 0;  // 0 until it is known
    int32_t m_startYear = 0;
    int32_t m_months = 0;
    OvRect m_gridRect;
};

}  // namespace Ov::DocType::Calendar
