// What is written on pages, after the styles of the book have become others.
#pragma once

class OvDoc;
class OvPage;
class StyleSheet;

namespace Ov {

/// Boxes and captions get as high as their lines, and letters that are smaller in their room follow the
/// styles, too. On inner pages without days, words in a layout's place get as large as fits there, as while
/// they are written. In the styles of the current document.
void followStyles(OvPage& page, const OvDoc& document, int index, StyleSheet before);
/// On every page of the document, in its own styles.
void followStyles(OvDoc& document, const StyleSheet& before);

}  // namespace Ov
