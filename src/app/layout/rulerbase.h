#pragma once

#include <wx/bitmap.h>
#include <wx/window.h>

namespace Ov {

class Canvas;
class CanvasPanel;

/// A ruler along the edge of a page. It counts from where the objects' places do, and follows the pointer.
/// All rulers have the same unit, which a right click changes.
class RulerBase : public wxWindow {
public:
    static constexpr int thickness = 20;

    /// Where the pointer is over the page, in pixels along the ruler.
    void setPointerPosition(int pixel);
    /// After the page, its size or the unit has changed.
    void refreshScale();

protected:
    RulerBase(CanvasPanel* panel, wxOrientation direction);

    CanvasPanel* const m_panel;

private:
    /// The one that it measures.
    virtual const Canvas& getCanvas() const = 0;

    void drawScale(wxDC& dc) const;
    void drawAcross(wxDC& dc, int place, int length) const;
    wxPoint at(int along, int across) const;
    void OnPaint(wxPaintEvent& event);
    void OnRightUp(wxMouseEvent& event);

    const wxOrientation m_direction;
    int m_pointer = -1;
    wxBitmap m_scale;  // kept: the pointer moves far more often than it changes
};

}  // namespace Ov
