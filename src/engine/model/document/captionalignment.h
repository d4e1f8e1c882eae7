// At which end of a photo its words stand, so that they stay on the page.
#pragma once

class OvPageObject;
class OvRect;

namespace Ov {

/// The user may still write below it, or below the photo that comes into this place.
bool awaitsCaption(const OvPageObject& photo);
/// Words that a photo may still get would end beyond the cut where it reaches over a side of the page: they
/// will stand at its other end, or in its middle, until it has come inside.
void alignComingWords(OvPageObject& photo, const OvRect& page);
/// The words of a photo that reaches over one side of the page stand at its other end.
void keepWordsOnPage(OvPageObject& photo, const OvRect& page);
/// The same on a page that has come to the other side of its spread. When it comes back, so do they.
void turnWords(OvPageObject& photo, const OvRect& page);

}  // namespace Ov
