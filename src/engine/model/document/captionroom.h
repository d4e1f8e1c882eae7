#pragma once

class OvDoc;
class OvPage;
class OvPageObject;
class OvRect;

namespace Ov {

/// A photo with words below it.
bool hasCaption(const OvPageObject& photo);

/// The words below a photo keep the size of their letters, and take the lines that its width asks for. Where
/// they would leave the safe rectangle, or lie on the next photo, the photos get a little lower, or all of
/// them smaller. If that isn't enough, their letters get smaller, and at last they are cut off, with a
/// warning. Photos that reach out of the safe rectangle stay as they are.
void makeRoomForCaptions(OvPage& page, const OvRect& safe);
/// The same on inner pages that have got other measures than `before`: letters stay as large on smaller ones.
/// Where the user has put words on a photo, they stay there.
void keepRoomForCaptions(const OvDoc& before, OvDoc& document);
/// For automatic pages: photos that would take their words over the edge of the page come inside, too, and
/// all others with them. Words that a photo may still get will stand on the page, too, if it has room below.
/// No sticker of a template on a photo's corner covers either.
void bringCaptionsInside(OvPage& page, const OvRect& safe);

}  // namespace Ov
