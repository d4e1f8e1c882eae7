#pragma once

class OvPage;
class OvRect;

namespace Ov::Template {

/// The words below a photo keep the size of their letters, and take the lines that its width asks for. Where
/// they would leave the safe rectangle, or lie on the next photo, the photos get a little lower, or all of
/// them smaller. Those that reach out of the safe rectangle stay as they are.
void makeRoomForCaptions(OvPage& page, const OvRect& safe);

}  // namespace Ov::Template
