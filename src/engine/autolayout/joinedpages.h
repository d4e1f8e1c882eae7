// Pages that have become one on the Sort tab. Each was arranged for itself, so their words may lie on each
// other.
#pragma once

class OvPage;
class OvPageObject;
class OvRect;

namespace Ov {

/// On all objects of a page that has the words of several: which one each has come from, 0 for none. It stays
/// known there, since others may join them later.
void noteFormerPage(OvPageObject& object, int page);

/// Whether words of different pages lie on each other, or did so until these got columns.
bool needsColumns(const OvPage& page, const OvRect& safe);

/// What has come from each page gets a column of its own, with the words below the photos. A title that
/// several pages had stays where it is, and so does what stands in a speech bubble. Answers false where the
/// columns are too small for all that.
bool partJoinedPages(OvPage& page, const OvRect& safe);

}  // namespace Ov
