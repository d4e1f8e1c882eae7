#pragma once

class OvPage;
class OvPageObject;
class OvPicture;

namespace Ov {

/// A photo or a place for one: what OvPage::countPlaceholders counts.
bool isPhotoOrPlace(const OvPageObject& object);

/// Puts a photo where a placeholder stands: it fills the place and takes its tilt, locks and frame.
/// Quarter turns that the user gave the photo stay.
void putPhotoInPlace(OvPage& page, int index, const OvPicture& photo);

}  // namespace Ov
