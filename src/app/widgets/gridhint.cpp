/*
 * Renders a wrapped note into a bitmap of its own, with or without an icon at its left. Both
 * public functions choose a text width and an icon and leave measuring and drawing to makeHint.
 */
#include "app/widgets/gridhint.h"

#include <wx/dcmemory.h>
#include <wx/window.h>

#include "app/widgets/buttonfaces.h"
#include "app/widgets/notelines.h"
#include "engine/settings/appsettings.h"
#include "engine/values/textstyledef.h"

namespace Ov {

namespace {

/// The width is in millimetres.
wxBitmap makeHint(const wxWindow& grid, const wxString& text, double textWidth, const wxBitmap& icon) {
    const TextStyleDef style = AppSettings::getInstance().getLeftPanelInfoTextStyle();
    const auto [lines, lineHeight] = NoteLines(text, textWidth, style, 15);
    // Without an icon a margin of 5 pixels remains, which adds nothing to the height.
    const wxSize iconSize = icon.IsOk() ? icon.GetLogicalSize() : wxSize(5, 0);
    const int left = iconSize.x;
    // One empty line above the text and one below: 3 lines of 16 pixels make 80.
    const int bottom = lineHeight * (int(lines.size()) + 2);
    const wxFont font = style.toWxFont();
    int width = int(textWidth * TextLayout::pixelsPerMm);
    for (const WrappedLine& line : lines) {  // the screen's letters can be a little wider
        int lineWidth = 0;
        grid.GetTextExtent(line.text, &lineWidth, nullptr, nullptr, nullptr, &font);
        // The width only grows, so a line that comes out wider than planned isn't cut off.
        width = std::max(width, lineWidth);
    }

    wxBitmap hint = makePlainFace({left + width, std::max(bottom, iconSize.y)}, grid.GetBackgroundColour());
    wxMemoryDC dc(hint);
    dc.SetFont(font);
    dc.SetTextForeground(style.colour);
    int y = lineHeight;
    for (const WrappedLine& line : lines) {
        dc.DrawText(line.text, left, y);
        y += lineHeight;
    }
    if (icon.IsOk()) dc.DrawBitmap(icon, 0, 0);
    // The bitmap must be released from the DC before others can use it.
    dc.SelectObject(wxNullBitmap);
    return hint;
}

}  // namespace

wxBitmap makeGridHint(const wxWindow& grid, const wxString& text) {
    const OvColour background(grid.GetBackgroundColour());
    // The text is narrower than in the plain hint, which leaves room for the icon. If the image is
    // missing, makeHint falls back to the plain margin.
    return makeHint(grid, text, 48, makeImageFace("tab-icon-updater.png", "", background));
}

wxBitmap makePlainGridHint(const wxWindow& grid, const wxString& text) {
    return makeHint(grid, text, 54, wxNullBitmap);
}

}  // namespace Ov
