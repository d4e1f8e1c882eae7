#pragma once

#include <wx/datetime.h>

#include <cstdint>
#include <optional>

#include "engine/model/calendar/calendarobject.h"

namespace Ov::PageObjects::Diary {

/// The printed frame of one week of a diary. Its place is fixed; only date, year and style are stored.
class WeekPerPage : public CalendarObject {
public:
    WeekPerPage();
    WeekPerPage(const wxDateTime& startDate, int year, const wxString& style);
    std::unique_ptr<OvPageObject> clone() const override;

    /// The week's dates: "DEC 30 - JAN 5".
    wxString getDayLabel() const;
    OvRect getDayArea() const override;
    /// The column of days at this place; none above and below them.
    std::optional<OvRect> findColumnAt(const Ov::Point& point) const;

    wxString getEdgeWarningTitle() const override;
    void drawBackgroundLayer(Ov::Renderer&, const Ov::DrawOptions&) const override {}
    void draw(Ov::Renderer& renderer, const Ov::DrawOptions& options) const override;
    bool drawToPdf(Ov::PdfPage& page, const Ov::Point& offset) const override;
    void serialize(persist::ArchiveCursor& archive) override;
    wxString dump() const override;

    wxDateTime startDate{time_t(0)};
    int32_t year;
    wxString styleID = "classic";
};

}  // namespace Ov::PageObjects::Diary
