#pragma once

#include <wx/gdicmn.h>

#include <vector>

class OvDoc;

namespace Ov {

/// Which pages the book preview shows, and where its buttons lead. In the facing view a pair is meant by its
/// first page; -1 and 0 are the pair of a cover in two halves.
class PreviewPages {
public:
    PreviewPages(const OvDoc& document, int page, bool facing);

    int getCurrent() const { return m_current; }
    /// One or two.
    std::vector<int> getShown() const;
    /// Any number will do: the nearest page there is, or the pair it belongs to. False when that is shown.
    bool goTo(int page);

    bool isFacing() const { return m_facing; }
    void setFacing(bool on);

    int getLowest() const { return m_lowest; }
    int getLast() const { return m_count; }
    int getPrevious() const { return m_current - 1; }
    int getNext() const { return getShown().back() + 1; }
    bool canGoBack() const { return m_current > m_lowest; }
    bool canGoOn() const { return getNext() <= m_count; }
    bool canGoToCover() const { return m_lowest <= 0 && m_current > 0; }

private:
    bool opensPair(int page) const;

    const int m_lowest;
    const int m_count;
    const bool m_pageOneOnLeft;
    bool m_facing;
    int m_current = 0;
};

/// A page in the preview, in pixels.
struct PreviewPlace {
    int page;
    wxSize size;     ///< of the page as the canvas has it
    wxRect part;     ///< of that, without what a pair hides in its gutter
    wxPoint corner;  ///< of the part, in the window
};

/// As large as the area allows. A page that stands alone in the facing view keeps its side of the book.
/// Nothing when there is no room.
std::vector<PreviewPlace> placePreviewPages(const OvDoc& document, const PreviewPages& pages,
                                            const wxSize& area);

}  // namespace Ov
