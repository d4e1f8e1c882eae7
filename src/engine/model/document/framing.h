#pragma once

class OvDoc;
class OvPageObject;

namespace Ov {

class FrameType;

/// Frames the photo, or takes its frame away: within the room that it had before its former frame, unless
/// something else lies there by now. One that reached the edge of the page goes on doing so: a strip of paper
/// would be left there. What lies on the picture keeps its place there.
void frameOnPage(OvDoc& document, int page, OvPageObject& photo, const FrameType& frame);

}  // namespace Ov
