#pragma once

class OvDoc;
namespace Ov::DocType {
class Base;
}

namespace Ov::StartTab {

/// Whether photos may lie over two pages; the pages of a diary come too far apart.
bool mayHavePanoramas(const DocType::Base& product);

/// The lowest photo of a left page goes over the next one, too: all over both, or whole in their middle where
/// that would cut off too much.
void layAcrossSpread(OvDoc& document, int leftPage);

/// Where the photos are shared out thinly, panoramas get both pages of a spread, and the photo beside them
/// goes to a page before or after, which takes no more than `mostPerPage`. For pages not laid out yet.
void spreadPanoramas(OvDoc& document, int mostPerPage);

}  // namespace Ov::StartTab
