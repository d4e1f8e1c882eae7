#pragma once

#include "engine/autolayout/layoutoptions.h"
#include "engine/model/page/pagelist.h"

class OvDoc;

namespace Ov {

/// The page has got another order: the other halves of its photos learn their new places. The position counts
/// in a list without the cover.
void relinkOtherHalves(PageList& pages, int position);

/// Where a photo over two pages leaves no room, the others that would be laid out with it get pages of their
/// own after the spread, and so does a second such photo. Pages come in pairs, so that later spreads stay
/// together. What the product has no pages for stays.
void partFromPanoramas(PageList& pages, const OvDoc& document, const LayoutOptions& options);

/// Where only one page of a spread has been laid out, the other half of its photo gets the same frame.
void matchOtherHalves(PageList& pages, const OvDoc& document);

/// For pages that stay as they are: what lies entirely under a photo over two pages comes above it.
void raiseFromUnderPanoramas(PageList& pages);

}  // namespace Ov
