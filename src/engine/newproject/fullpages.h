#pragma once

class OvDoc;

namespace Ov::StartTab {

/// Lets the only photo of a page have as much of it as suits both; a panorama may take the next page, too:
/// then true.
bool fillPageWithPhoto(OvDoc& document, int page);

}  // namespace Ov::StartTab
