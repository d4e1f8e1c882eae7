#pragma once

class OvDoc;

namespace Ov::StartTab {

/// Where the photos are shared out thinly, panoramas get both pages of a spread, and the photo beside them
/// goes to a page before or after, which takes no more than `mostPerPage`. For pages not laid out yet.
void spreadPanoramas(OvDoc& document, int mostPerPage);

}  // namespace Ov::StartTab
