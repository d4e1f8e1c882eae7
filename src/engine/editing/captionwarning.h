#pragma once

class OvDoc;
class OvPageObject;

namespace Ov {

/// Of a picture that is close to the page's edge: the photo itself stands well, and only the words below it
/// would be cut off or lie on another photo.
bool isOnlyCaptionClose(const OvDoc& document, const OvPageObject& object, int page);

}  // namespace Ov
