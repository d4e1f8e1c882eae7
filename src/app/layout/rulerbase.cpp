/*
 * Draws a ruler along one side of the canvas, level or upright with the same code. The scale is
 * kept in a bitmap, and a paint copies it and puts the pointer's line on top, so a moving pointer
 * costs only two narrow strips. Whoever changes the zoom, the page, the size or the unit has to
 * drop the bitmap through `refreshScale`.
 */
#include "app/layout/rulerbase.h"

#include <wx/dcclient.h>
#include <wx/dcmemory.h>
#include <wx/menu.h>

#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "app/layout/rulerscale.h"
#include "app/widgets/commandid.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/text/textstyleid.h"

namespace Ov {

namespace {

// Shared by all rulers, so that they agree. A choice from the menu isn't written to the settings
// and lasts until the next ruler is made.
RulerUnit currentUnit = RulerUnit::millimetres;

RulerUnit preferredUnit() {
    const wxString unit = AppSettings::getInstance().getRulerUnit();
    if (unit == "inch") return RulerUnit::inches;
    // Any other text in the settings means millimetres.
    return unit == "pixel" ? RulerUnit::pixels : RulerUnit::millimetres;
}

}  // namespace

RulerBase::RulerBase(CanvasPanel* panel, wxOrientation direction)
    : wxWindow(panel, wxID_ANY, wxDefaultPosition, wxSize(thickness, thickness), 0, "panel"),
      m_panel(panel),
      m_direction(direction) {
    currentUnit = preferredUnit();
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetOwnFont(GetFont());  // or every painting asks the theme for it
    Bind(wxEVT_PAINT, &RulerBase::OnPaint, this);
    Bind(wxEVT_RIGHT_UP, &RulerBase::OnRightUp, this);
}

void RulerBase::setPointerPosition(int pixel) {
    if (pixel == m_pointer) return;
    // The list is evaluated from left to right, so it holds the old place and then the new one.
    // From 40 to 55, the strips around 40 and 55 are painted again.
    for (const int place : {std::exchange(m_pointer, pixel), pixel}) {
        const wxRect line = wxRect(at(place - 1, 0), at(place + 1, thickness)).Intersect(GetClientRect());
        if (!line.IsEmpty()) RefreshRect(line, false);
    }
}

void RulerBase::refreshScale() {
    m_scale = {};
    Refresh();
}

// Turns a place along the ruler and a depth across it into a point, so that the drawing needs no
// second version for the upright ruler.
wxPoint RulerBase::at(int along, int across) const {
    return m_direction == wxHORIZONTAL ? wxPoint(along, across) : wxPoint(across, along);
}

/// From the edge that touches the page.
void RulerBase::drawAcross(wxDC& dc, int place, int length) const {
    dc.DrawLine(at(place, thickness - length), at(place, thickness));
}

void RulerBase::drawScale(wxDC& dc) const {
    constexpr int shortLine = 3, longLine = 8, textMargin = 3, textSize = 6;
    const Canvas& canvas = getCanvas();
    const double zoom = canvas.getZoom();
    const RulerScale scale = RulerScale::at(zoom, currentUnit);
    // In pixels, between two neighbouring lines. It must be above zero, or the loops below
    // wouldn't end.
    const double distance = scale.spacing / scale.subdivisions;
    const bool isLevel = m_direction == wxHORIZONTAL;
    const Point origin = canvas.getRulerOrigin();
    const OvRect page = canvas.getPageSizeRect();
    const int zero = int((isLevel ? origin.x : origin.y) * zoom);
    const int end = int((isLevel ? page.w : page.h) * zoom);

    const TextStyleDef& style = TextStyleId("ruler").getStyle();
    wxFont font = style.toWxFont();
    font.SetPointSize(textSize);
    dc.SetFont(font);
    dc.SetTextForeground(style.colour);
    dc.SetPen(*wxBLACK_PEN);
    const auto drawLine = [&](int number, double place) {
        const bool isLong = number % scale.subdivisions == 0;
        drawAcross(dc, int(place), isLong ? longLine : shortLine);
        if (isLong) {
            dc.DrawText(wxString::Format("%d", number / scale.subdivisions * scale.step),
                        at(int(place), textMargin));
        }
    };
    // Both ways from zero
    for (int i = 0; zero + i * distance < end; ++i) drawLine(i, zero + i * distance);
    // Begins at 1, since zero is already drawn. The numbers grow on this side as well, without a
    // minus sign.
    for (int i = 1; zero - i * distance > 0; ++i) drawLine(i, zero - i * distance);
    dc.SetPen(*wxGREY_PEN);
    dc.DrawLine(at(0, thickness - 1), at(end, thickness - 1));
}

void RulerBase::OnPaint(wxPaintEvent&) {
    wxPaintDC dc(this);
    // The scale factor changes when the window moves to a screen with another one; the old bitmap
    // would then look blurred.
    if (!m_scale.IsOk() || m_scale.GetScaleFactor() != GetContentScaleFactor()) {
        m_scale.CreateWithDIPSize(GetClientSize(), GetContentScaleFactor(), 24);
        // Lives only in this block: the bitmap must be free of it before it is drawn below.
        wxMemoryDC scale(m_scale);
        scale.SetBackground(wxColour(AppSettings::getInstance().getRulerBackgroundColour()));
        scale.Clear();
        drawScale(scale);
    }
    dc.DrawBitmap(m_scale, 0, 0);
    dc.SetPen({*wxBLACK, 1, wxPENSTYLE_DOT});
    drawAcross(dc, m_pointer, thickness);
}

void RulerBase::OnRightUp(wxMouseEvent&) {
    using namespace CommandId;
    const struct {
        int id;
        const char* label;
        RulerUnit unit;
    } units[] = {{rulerMillimetres, "mms", RulerUnit::millimetres},
                 {rulerInches, "Inches", RulerUnit::inches},
                 {rulerPixels, "Pixels", RulerUnit::pixels}};
    wxMenu menu;
    for (const auto& unit : units) {
        menu.AppendRadioItem(unit.id, translate(unit.label))->Check(unit.unit == currentUnit);
    }
    // Closing the menu without a choice gives an id that matches no unit, so the unit stays.
    const int chosen = GetPopupMenuSelectionFromUser(menu);
    for (const auto& unit : units) {
        if (unit.id == chosen) currentUnit = unit.unit;
    }
    // Goes through the panel because the unit counts for the other rulers, too.
    m_panel->refreshRulers();
}

}  // namespace Ov
