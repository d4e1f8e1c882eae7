// Writing on a page: new text boxes and the editing of texts and captions, each one step of undo. No empty
// box is ever left behind.
#pragma once

#include <functional>

#include "engine/editing/editedspread.h"
#include "engine/values/ovrect.h"

namespace Ov {

/// Lets the user change the object, and its other half unless that is null. False when they cancel, and both
/// are as they were.
using TextEditor = std::function<bool(OvPageObject& object, OvPageObject* partner)>;

void editText(EditedSpread& spread, int page, int index, const TextEditor& editor);
/// In the style for paragraphs. Nothing happens beside the page, or in a book that takes no more texts.
void addTextBox(EditedSpread& spread, int page, const OvRect& box, const TextEditor& editor);

}  // namespace Ov
