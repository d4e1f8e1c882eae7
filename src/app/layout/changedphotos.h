#pragma once

namespace Ov {

/// Takes over what other programs have made of the photos on a page of the project in the window. True when
/// the page has to be drawn anew.
bool takeOverChangedPhotos(int page);

}  // namespace Ov
