#pragma once

#include <wx/bitmap.h>
#include <wx/gdicmn.h>

#include "app/sort/thumbnails.h"
#include "engine/autolayout/pageitem.h"

class wxDC;
class wxWindow;

namespace Ov::Sort {

constexpr int marginWidth = 34;

/// What a point of a row stands for.
enum class RowPart {
    nothing,
    thumbnail,
    caption,
    rotateLeft,
    rotateRight,
    small,
    medium,
    large,
    background,
    remove
};

/// How a tile looks in its row, and where its parts lie. A row is given by the rectangle that it may use,
/// which begins at the window's left edge.
class Rows {
public:
    /// In the window's font, with the pictures and words of the present skin.
    explicit Rows(const wxWindow& window);

    void draw(wxDC& dc, const PageItem& item, const wxRect& row, const Thumbnails::Shown& photo);
    /// A button that would change nothing is nothing.
    RowPart hitTest(const PageItem& item, const wxRect& row, const wxPoint& point,
                    const wxBitmap& thumbnail) const;
    wxRect getCaptionRect(const wxRect& row) const;
    int getLineHeight() const { return m_lineHeight; }
    /// Room for the buttons, and for three lines of text.
    int getHeight() const;
    void drawMargin(wxDC& dc, const wxRect& row, bool isChanged);

    /// A picture of the branding, loaded once.
    const wxBitmap& getBitmap(const wxString& name);

private:
    void drawPhoto(wxDC& dc, const PageItem& item, const wxRect& row, const Thumbnails::Shown& photo);
    void drawButtons(wxDC& dc, const PageItem& item, const wxRect& row);
    void drawIconAndLine(wxDC& dc, const wxRect& row, const wxString& icon, wxString line);

    const wxString m_fileNameLabel;
    const wxString m_dateLabel;
    const wxString m_dateFormat;
    const wxString m_captionLabel;
    const int m_lineHeight;
    const int m_captionTextX;
    std::map<wxString, wxBitmap> m_bitmaps;
};

}  // namespace Ov::Sort
