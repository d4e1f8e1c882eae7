#pragma once

#include <wx/dcclient.h>
#include <wx/dcmemory.h>
#include <wx/image.h>

#include "support/window.h"

/// What the window shows.
inline wxImage look(wxWindow& window) {
    settle();
    bool painted = false;
    const auto notice = [&painted](wxPaintEvent& event) {
        painted = true;
        event.Skip();
    };
    window.Bind(wxEVT_PAINT, notice);
    window.Refresh();
    waitUntil([&] { return painted; });
    settle();
    window.Unbind(wxEVT_PAINT, notice);
    wxBitmap shown(window.GetClientSize());
    wxClientDC from(&window);
    wxMemoryDC to(shown);
    to.Blit({0, 0}, shown.GetSize(), &from, {0, 0});
    to.SelectObject(wxNullBitmap);
    return shown.ConvertToImage();
}

inline wxColour colourAt(const wxImage& image, int x, int y) {
    return {image.GetRed(x, y), image.GetGreen(x, y), image.GetBlue(x, y)};
}
