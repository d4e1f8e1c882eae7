#pragma once

class OvPage;
class OvPageObject;
class OvPicture;

namespace Ov {

/// A photo or a place for one: what OvPage::countPlaceholders counts.
bool isPhotoOrPlace(const OvPageObject& object);
/// It waits for any photo, not for a missing one.
bool isEmptyPlace(const OvPageObject& object);
/// Half of a photo over both pages, or a photo that is locked in its place: no layout moves it.
bool isStaying(const OvPageObject& object);
/// A photo that layouts arrange, or the place that waits for a missing one.
bool isArranged(const OvPageObject& object);
bool showSamePhoto(const OvPageObject& a, const OvPageObject& b);

/// Puts a photo where a placeholder stands: it fills the place and takes its tilt, locks and frame.
/// Quarter turns that the user gave the photo stay.
void putPhotoInPlace(OvPage& page, int index, const OvPicture& photo);

}  // namespace Ov
