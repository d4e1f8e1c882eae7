#pragma once

#include <cstdlib>

#include "engine/autolayout/acesearch.h"
#include "engine/model/page/ovpage.h"
#include "engine/values/randomsource.h"

class OvDoc;

namespace Ov {

struct AceOptions {
    int wanted = 1;  ///< layouts of the search
    bool useGrid = false;
    bool checkResolution = false;  ///< photos that would print coarse get a smaller size class
    bool randomize = false;        ///< their size classes are drawn by lot
    bool forceSearch = false;      ///< for nine photos and more too
    bool applyPriorities = false;  ///< otherwise the search starts from the sizes that the photos have
    bool gridFirst = false;        ///< the grid comes before the layouts of the search
    bool searchLast = false;       ///< only where the photos can't line up in the sizes asked for
    bool freeSizes = false;        ///< nobody has chosen any: the photos fill the page as well as they can
};

/// Proposes layouts for one page: one photo is centred, a few line up in rows and columns or are arranged by
/// a search, many stand in a grid. All but photos and placeholders stays where it is, and so do photos over
/// both pages: the layouts keep clear of them. Any thread; the document gives its measures only and has to
/// outlive this.
class ACE {
public:
    /// `otherHalf` holds the rest of a cover in two halves.
    ACE(const OvDoc& document, int pageIndex, OvPage page, const OvPage& otherHalf = {});

    /// False when the search was cancelled; otherwise there is at least one layout.
    bool generateLayouts(const AceOptions& options, LayoutProgress& progress,
                         const RandomSource& random = std::rand);
    bool hasPhotos() const { return !m_photos.empty(); }
    int getLayoutCount() const { return static_cast<int>(m_layouts.size()); }
    /// The best one is 0.
    OvPage makePage(int rank) const;

private:
    std::vector<AcePhoto> measurePhotos(bool checkResolution) const;
    AceLayout layoutSingle(AcePhoto photo) const;
    AceLayout layoutGrid(const std::vector<AcePhoto>& photos) const;
    AceSearchTerms searchTerms(const AceOptions& options) const;

    const OvDoc& m_document;
    const int m_pageIndex;
    const OvPage m_page;
    std::vector<const OvPageObject*> m_photos;  // both in the order of the sort list
    std::vector<const OvPageObject*> m_fixed;
    OvRect m_room;  // on the page; the layouts count from its corner
    std::vector<AceLayout> m_layouts;
};

}  // namespace Ov
