#pragma once

class OvDoc;
class OvPage;

namespace Ov {

/// Photos that would print badly if they were any larger look lost on white paper. They get a card that fills
/// the page, as old prints do in an album. A page with a background, texts or other photos stays as it is.
void putSmallPhotosOnCard(OvPage& page, const OvDoc& document, int index);

}  // namespace Ov
