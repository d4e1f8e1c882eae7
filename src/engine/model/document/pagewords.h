// What is written on pages, measured again. Call it wherever a page, its size, its styles or the room of a
// photo have changed; the commands do so by themselves.
#pragma once

class OvDoc;
class OvPage;

namespace Ov {

/// Boxes and captions get as high as their lines, and titles as large as their room allows. A text that still
/// waits for its words keeps what the design has left for them. In the styles of the current document.
void measureWords(OvPage& page);
/// All pages, in the document's own styles.
void measureWords(OvDoc& document);

}  // namespace Ov
