// Pages that have become one on the Sort tab. Each was arranged for itself, so their words may lie on each
// other and on photos.
#pragma once

#include <optional>
#include <vector>

#include "engine/model/page/ovpage.h"

class OvDoc;
class OvPageObject;

namespace Ov {

/// On all objects of a page that has the words of several: which one each has come from, as a negative number
/// for a copy, 0 for none. It stays known there, since others may join them later.
void noteFormerPage(OvPageObject& object, int page);

/// It may be listed elsewhere than it lies on its page.
bool hasColumn(const OvPageObject& object);

/// Where words of different pages share photos, or lie on each other: the page with a column for what has
/// come from each, the words below the photos. What stands in a speech bubble stays where it is. Nothing
/// where the columns would be too small for all that.
std::optional<OvPage> partJoinedPages(const OvPage& page, const OvDoc& document, int index);

/// As `Sort::listOrderOf`, but where the words of several pages have columns, what has come from each stands
/// together, so that one page break parts them again.
std::vector<int> listByColumns(const OvPage& page);

}  // namespace Ov
