#pragma once

#include <wx/datetime.h>

#include "engine/model/objects/ovtext.h"

namespace Ov::PageObjects {

/// The text in one day cell of a calendar month. Its day and month are those of its "Date" tag and its year
/// is the grid's: the stored moment shifts by a day when a project is opened in another time zone.
class CalendarCellText : public OvText {
public:
    static constexpr double offTheLine = 0.6;  // below the last line, in mm

    std::unique_ptr<OvPageObject> clone() const override;
    void draw(Renderer& renderer, const DrawOptions& options) const override;
    bool drawToPdf(PdfPage& page, const Point& offset) const override;
    void serialize(persist::ArchiveCursor& archive) override;

    wxDateTime calendarCellDate{time_t(0)};

private:
    /// As it is shown: long words are set smaller, so that they stay in their day and off its number.
    CalendarCellText fitted() const;
};

}  // namespace Ov::PageObjects
