// Scaling pictures to their size in print and laying them on the page.
//
// A turned picture is prepared level, on a grid of pixels that is the page's own turned about its top left
// corner. So a photo, its mask and its frame meet exactly, and quarter turns only move pixels.
#pragma once

#include <wx/gdicmn.h>

#include "engine/image/resample.h"
#include "engine/values/ovrect.h"

namespace Ov::Export {

using RowOf = std::function<const uint32_t*(int y)>;

/// The edges go to the nearest pixel, so that pictures that touch leave no gap.
wxRect roundToPixels(const OvRect& rect);

/// A rectangle of the page that is turned about its middle, as it lies on the grid of that angle.
OvRect toTurnedGrid(const OvRect& rect, double degrees);
/// The part of that grid which can reach the page.
wxRect reachOfPage(const Image& page, double degrees);

/// Scales a part of a picture and nothing else of it.
class ScaledWindow {
public:
    /// The whole picture would fill `place`, of which the pixels `wanted` are made.
    ScaledWindow(PixelArea picture, const OvRect& place, const wxRect& wanted);

    /// The picture's pixels that are needed.
    const wxRect& source() const { return m_source; }
    /// The function is asked for rows of the picture from the top down, each from the source's left column
    /// on.
    Image scale(const RowOf& row) const;
    /// The same without keeping the result, whose rows count from 0.
    void scale(const RowOf& row, const WriteRow& write) const;
    Image scale(const Image& picture) const;

private:
    wxRect m_wanted;
    wxRect m_source;
    wxRect m_target;  // what the source becomes; it holds the wanted pixels
};

/// Lays pixels over others, whose own alpha means nothing.
void drawRow(const uint32_t* over, int count, uint32_t* under);
/// Lays a picture with that corner on the grid of that angle over the page, whose own alpha means nothing.
void drawLayer(Image& page, const Image& layer, const wxPoint& corner, double degrees = 0);

}  // namespace Ov::Export
