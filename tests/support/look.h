#pragma once

#include <wx/dcclient.h>
#include <wx/dcmemory.h>
#include <wx/image.h>

#include "support/window.h"

/// What is on the screen now, while events may still wait.
inline wxImage lookAtOnce(wxWindow& window) {
    wxBitmap shown(window.GetClientSize());
    wxClientDC from(&window);
    wxMemoryDC to(shown);
    to.Blit({0, 0}, shown.GetSize(), &from, {0, 0});
    to.SelectObject(wxNullBitmap);
    return shown.ConvertToImage();
}

/// What the window shows.
inline wxImage look(wxWindow& window) {
    settle();
    repaint(window);
    settle();
    return lookAtOnce(window);
}

inline wxColour colourAt(const wxImage& image, int x, int y) {
    return {image.GetRed(x, y), image.GetGreen(x, y), image.GetBlue(x, y)};
}
