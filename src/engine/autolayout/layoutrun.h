// The layout run. Its page lists hold the inner pages alone: page 1 stands at 0.
#pragma once

#include <cstdlib>

#include "engine/autolayout/layoutoptions.h"
#include "engine/autolayout/layoutprogress.h"
#include "engine/model/page/pagelist.h"

class OvDoc;

namespace Ov {

PageList innerPagesOf(const OvDoc& document);

/// False for more pages than the product can have; it has told the user then. Comes before a long list is
/// made into pages, since a product knows no measures for any number of them.
bool checkPageCount(int count, const OvDoc& document);
/// The same, and for too many photos on a page.
bool checkPageLimits(const PageList& pages, const OvDoc& document);

int countPagesToLayOut(const PageList& pages, const LayoutOptions& options);

/// Any thread; the document is its own copy, and gives measures and styles only. Cancelling stops the
/// searches, not the run. A page whose search is cancelled or whose layout fails stays as it is; the user
/// hears of the first failure. The log tells of each page why it looks as it does; the same seed lays them
/// out alike again.
PageList layOutPages(PageList pages, OvDoc& document, const LayoutOptions& options, LayoutProgress& progress,
                     unsigned seed = std::rand());

/// Puts the pages behind the document's cover.
void storeInnerPages(OvDoc& document, PageList pages);
/// The end of a run: stores the pages, none of which needs a layout any more, and empties the undo history.
void finishLayoutRun(OvDoc& document, PageList pages);

}  // namespace Ov
