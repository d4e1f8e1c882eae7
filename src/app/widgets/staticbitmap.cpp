/*
 * Turns a picture or a wrapped text into one bitmap while the window is made, and from then on
 * only paints it. The constructors for picture names and for notes build the bitmap first and
 * delegate to the one that takes a bitmap, which settles the size and binds the painting. The
 * bitmap is const, so other content needs a new window.
 */
#include "app/widgets/staticbitmap.h"

#include <wx/dcbuffer.h>
#include <wx/dcmemory.h>

#include "app/widgets/buttonfaces.h"
#include "app/widgets/notelines.h"
#include "engine/image/brandingimage.h"
#include "engine/platform/textlayout.h"
#include "engine/settings/appsettings.h"
#include "engine/values/textstyledef.h"

namespace Ov {

namespace {

wxBitmap makeNote(const wxString& text, const OvColour& background, int wrapWidthMm, int plainLineStep,
                  const TextStyleDef& style, int leftMargin) {
    const auto [lines, lineStep] = NoteLines(text, wrapWidthMm, style, plainLineStep);
    // Room in steps, added to the sum of the line heights: at a lineStep of 12, four lines get 2.5
    // steps, which is 30 pixels, and a single line gets half a step, which is 6.
    const double space = lines.size() > 1 ? double(lines.size()) - 1.5 : 0.5;
    double height = lineStep * space;
    for (const WrappedLine& line : lines) height += line.heightPx;
    wxBitmap bitmap =
        makePlainFace({leftMargin + int(wrapWidthMm * TextLayout::pixelsPerMm), int(height)}, background);

    wxMemoryDC dc(bitmap);
    dc.SetFont(style.toWxFont());
    dc.SetTextForeground(style.colour);
    // The first line starts 2 pixels down and each further one a lineStep lower, whatever its own
    // height; the heights count for the bitmap alone.
    int y = 2;
    for (const WrappedLine& line : lines) {
        dc.DrawText(line.text, leftMargin, y);
        y += lineStep;
    }
    return bitmap;
}

}  // namespace

StaticBitmap::StaticBitmap(wxWindow* parent, wxWindowID id, const wxBitmap& bitmap, const wxPoint& position,
                           const wxSize& size, bool tile)
    : wxWindow(parent, id, position, size, 0, "panel"), m_bitmap(bitmap), m_tile(tile) {
    Bind(wxEVT_PAINT, &StaticBitmap::onPaint, this);
    wxSize full = size;
    // Fills in only the dimensions left at -1; a width or height that the caller gave stays.
    if (m_bitmap.IsOk()) full.SetDefaults(m_bitmap.GetLogicalSize());
    SetInitialSize(full);
}

StaticBitmap::StaticBitmap(wxWindow* parent, wxWindowID id, const wxString& image,
                           const wxString& backgroundImage, const OvColour& background,
                           const wxPoint& position, const wxSize& size, bool tile)
    : StaticBitmap(parent, id, makeImageFace(image, backgroundImage, background), position, size, tile) {
    SetBackgroundColour(background);
    // Takes the place of the minimum that SetInitialSize set, so that sizers leave room for the
    // whole picture even where a smaller size was given.
    if (m_bitmap.IsOk()) SetMinSize(m_bitmap.GetLogicalSize());
}

StaticBitmap::StaticBitmap(wxWindow* parent, wxWindowID id, const wxString& text, const OvColour& background,
                           int wrapWidthMm, int lineStep, const TextStyleDef& style, int leftMargin,
                           bool tile)
    : StaticBitmap(parent, id, makeNote(text, background, wrapWidthMm, lineStep, style, leftMargin),
                   wxDefaultPosition, wxDefaultSize, tile) {
    SetBackgroundColour(background);
}

void StaticBitmap::onPaint(wxPaintEvent&) {
    // The toolkit wants this object in every paint handler, so it is made before the early return.
    wxPaintDC dc(this);
    if (!m_bitmap.IsOk()) return;
    const wxSize tile = m_bitmap.GetLogicalSize();
    // An area of one pixel lets both loops run once, which draws a single bitmap in the corner. As
    // a tile 100 wide in a window of 250, it is drawn at 0, 100 and 200, and the window's edge
    // cuts the last one.
    const wxSize area = m_tile ? GetClientSize() : wxSize(1, 1);
    for (int y = 0; y < area.y; y += tile.y) {
        for (int x = 0; x < area.x; x += tile.x) drawIcon(dc, m_bitmap, {x, y});
    }
}

StaticBitmap* makeWarningNote(wxWindow* parent, const wxString& text) {
    constexpr int widthMm = 61, lineStep = 12, leftMargin = 5;
    const AppSettings& settings = AppSettings::getInstance();
    return new StaticBitmap(parent, wxID_ANY, text, settings.getWarningMessageBackgroundColour(), widthMm,
                            lineStep, settings.getWarningMessageTextStyle(), leftMargin);
}

}  // namespace Ov
