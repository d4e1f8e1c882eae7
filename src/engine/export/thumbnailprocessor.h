#pragma once

#include <wx/gdicmn.h>

#include "engine/export/pageprocessor.h"

namespace Ov::Export {

/// Makes a small picture of every page, with its texts and in sRGB: for whoever watches the export and, in a
/// full one, for the lab's shop.
class ThumbnailProcessor : public PageProcessor {
public:
    using PageProcessor::PageProcessor;

    Answer processRenderedPage(int index, const OvPage& page, RenderedPage& rendered) override;

    /// Pixels for pages of that width for their height.
    static wxSize thumbnailSize(double aspect);

private:
    Image shrinkPage(int index, const RenderedPage& rendered) const;
    /// With the spine between its halves.
    Image shrinkCover(const RenderedPage& rendered) const;
    void store(const Image& thumbnail, int index, bool isCoverSpread);
};

}  // namespace Ov::Export
