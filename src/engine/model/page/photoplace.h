#pragma once

class OvPage;
class OvPicture;

namespace Ov {

/// Puts a photo where a placeholder stands: it fills the place and takes its tilt, locks and frame.
/// Quarter turns that the user gave the photo stay.
void putPhotoInPlace(OvPage& page, int index, const OvPicture& photo);

}  // namespace Ov
