#pragma once

class OvDoc;
class OvPage;

namespace Ov {

/// Photos that would print badly if they were any larger look lost on a page. They get a card that fills it,
/// as old prints do in an album. A page with texts or other photos stays as it is.
void putSmallPhotosOnCard(OvPage& page, const OvDoc& document, int index);

/// Before the page is arranged anew, or it would get another one.
void takeCardAway(OvPage& page);

}  // namespace Ov
