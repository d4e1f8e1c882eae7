#pragma once

class OvDoc;

namespace Ov {

/// After a change of the pages' size: each month looks as in a new calendar of its design, with every text
/// and photo where it was on it. `before` is the document as it was. Whatever lies beside month and photos
/// has already been carried along.
void layOutMonthsAgain(const OvDoc& before, OvDoc& document);

}  // namespace Ov
