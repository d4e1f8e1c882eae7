#pragma once

#include "engine/media/layoutitems.h"
#include "engine/script/scriptengine.h"

class QuickBook;
namespace Ov::DocType {
class Base;
}

namespace Ov::StartTab {

/// A style on offer: one quick book, or the same one in several shapes. Never empty.
using Style = std::vector<std::shared_ptr<const Media::StreamQuickBookItem>>;

// Both lists begin with the styles that fit their pages to the photos, and load no quick book.
// Those whose files are damaged are left out.

/// The quick books for this product in its shape, by their labels.
std::vector<Style> listStyles(const DocType::Base& product);
/// Those in any shape, together where their paths differ only in the shape's code; by these paths.
std::vector<Style> listStyleGroups(const DocType::Base& product);

/// Declares what the filling must know of a style. In a group every variable ends with the code of its shape.
/// Throws when a quick book can't be read.
void declareStyle(VariableList& variables, const Style& style, bool isGroup);

/// Whether "stylePath" names one.
bool hasChosenStyle(const Script::Engine& engine);
/// Null without one, and when its package is gone.
std::shared_ptr<const QuickBook> findChosenStyle(const Script::Engine& engine);

}  // namespace Ov::StartTab
