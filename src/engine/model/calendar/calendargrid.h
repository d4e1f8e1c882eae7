#pragma once

#include <cstdint>
#include <optional>

#include "engine/model/calendar/calendarobject.h"

namespace Ov::PageObjects {

/// The month grid of a calendar page with its titles. It holds the month alone; how it looks is the calendar
/// style's, which the program brings.
class CalendarGrid : public CalendarObject {
public:
    CalendarGrid();
    CalendarGrid(int firstWeekday, int month, int year, const wxString& style);
    std::unique_ptr<OvPageObject> clone() const override;

    struct Cell {
        OvRect rect;
        std::optional<int> day;  // none in a cell that the month leaves empty
    };
    Cell getCellRect(int row, int column) const;
    OvRect getDayArea() const override;

    /// Format 2 gives two digits.
    static wxString dayNumberText(int format, int day);

    wxString getEdgeWarningTitle() const override { return {}; }
    void drawBackgroundLayer(Ov::Renderer& renderer, const Ov::DrawOptions& options) const override;
    void draw(Ov::Renderer& renderer, const Ov::DrawOptions& options) const override;
    bool prepareRender(Ov::PageImage& page) const override;
    bool drawToPdf(Ov::PdfPage& page, const Ov::Point& offset) const override;
    void serialize(persist::ArchiveCursor& archive) override;
    wxString dump() const override { return {}; }

    wxString styleID = "classic";
    int32_t month = 0;  // 0 January
    int32_t year;
    int32_t nrOfRows = 5;
    int32_t nrOfColumns = 7;
    int32_t firstColWeekDay = 0;  // 0 Sunday

private:
    /// Numbers out of range, as a damaged file may hold them, take their defaults.
    void repair();
};

}  // namespace Ov::PageObjects
