// What the user asks for where it takes more than to submit one command as it is. Each is one step of undo.
#pragma once

#include <functional>
#include <memory>

#include "engine/editing/editedspread.h"
#include "engine/values/textalignment.h"

namespace Ov {

class Clipboard;
class FrameType;
class TextStyleBase;

/// Also deletes what may not be copied.
void cutSelection(EditedSpread& spread, Clipboard& clipboard);
/// Onto the current page; tells the user when that would get too many photos.
void pasteClipboard(EditedSpread& spread, Clipboard& clipboard);

void clearCropping(EditedSpread& spread);
/// An empty frame type takes frames off.
void applyFrameToSelection(EditedSpread& spread, const FrameType& frame);
/// Spans the selected photo, or takes it back onto one page.
void spanSelection(EditedSpread& spread);
/// Asks whether the photo is to become the background instead.
void fillPage(EditedSpread& spread);

/// For a change to any pages that has no command of its own; it answers whether there was one. Were it no
/// step, undoing an earlier one would wipe it out unasked.
void changeBook(EditedSpread& spread, std::function<bool()> change);

void alignTextInSelection(EditedSpread& spread, TextAlignment alignment);
void applyTextStyleToSelection(EditedSpread& spread, const std::shared_ptr<const TextStyleBase>& style);

}  // namespace Ov
