#pragma once

#include <functional>
#include <optional>
#include <set>
#include <vector>

#include "engine/library/thumb.h"

class OvPage;

namespace Ov {

/// The photos of a grid: their order, which of them have a cell, and which are selected. The selection names
/// photos by their location, so that it holds when cells change places.
class ThumbList {
public:
    enum SortOrder { byName = 251, byDate = 252 };

    /// Nothing is selected afterwards, and no photo has failed.
    void fill(std::vector<Thumb> thumbs);
    /// The folder as it is now; answers the photos that are new or have changed. Failed ones among them are
    /// tried again: they may have been seen while they were still being copied.
    std::vector<wxString> update(std::vector<Thumb> thumbs);
    /// Any other number leaves the order as it is.
    void sort(int order);
    const std::vector<Thumb>& getThumbs() const { return m_thumbs; }

    void setFailed(const wxString& location);
    /// The same, until an update finds it there again.
    void setGone(const wxString& location);
    using Filter = std::function<bool(const Thumb&)>;
    /// Photos for which it is true have no cell; null hides none. It is asked anew after `refilter`.
    void setHidden(Filter isHidden);
    void refilter();

    int getCellCount() const { return int(cells().size()); }
    /// Null where there is none.
    const Thumb* getCell(int cell) const;
    /// -1 when the photo has none.
    int findCell(const wxString& location) const;

    /// In the order in which they were selected. Each has a cell: nobody could see that the others are.
    const std::vector<wxString>& getSelection() const { return m_selection; }
    bool isSelected(const Thumb& thumb) const;
    void clearSelection() { m_selection.clear(); }
    void select(const Thumb& thumb) { m_selection.push_back(thumb.reference.location); }
    void deselect(const wxString& location) { std::erase(m_selection, location); }
    /// From the photo selected first, which stays the first.
    void selectUpTo(int cell);

    /// Empties the page and gives it a new picture of each selected photo. Those that are gone or have failed
    /// are no longer selected.
    void getSelectedPictures(OvPage& page, bool areBackgrounds);

private:
    const std::vector<int>& cells() const;

    std::vector<Thumb> m_thumbs;
    int m_order = 0;
    std::set<wxString> m_failed;
    std::set<wxString> m_gone;  // of the failed ones
    Filter m_isHidden;
    mutable std::optional<std::vector<int>> m_cells;  // places in m_thumbs
    std::vector<wxString> m_selection;
};

/// Adds a picture as the library hands it out: turned as the user turned it, and knowing its file's time.
void addLibraryPicture(OvPage& page, const ImageReference& photo, bool isBackground);

}  // namespace Ov
