// What the user asks for where it takes more than to submit one command as it is. Each is one step of undo.
#pragma once

#include "engine/editing/editedspread.h"
#include "engine/editing/spacing.h"

namespace Ov {

class Clipboard;
class FrameType;

/// Also deletes what may not be copied.
void cutSelection(EditedSpread& spread, Clipboard& clipboard);
/// Onto the current page; tells the user when that would get too many photos.
void pasteClipboard(EditedSpread& spread, Clipboard& clipboard);

/// An empty frame type takes frames off.
void applyFrameToSelection(EditedSpread& spread, const FrameType& frame);
/// Spans the selected photo, or takes it back onto one page.
void spanSelection(EditedSpread& spread);
/// Asks whether the photo is to become the background instead.
void fillPage(EditedSpread& spread);
/// Tells the user when it would move objects off the page.
void spaceOnPage(EditedSpread& spread, Spacing spacing);

}  // namespace Ov
