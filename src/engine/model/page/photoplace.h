#pragma once

class OvPage;
class OvPicture;

namespace Ov {

/// Puts a photo where a placeholder stands: it fills the place and takes its turn, locks and frame.
void putPhotoInPlace(OvPage& page, int index, const OvPicture& photo);

}  // namespace Ov
