#pragma once

#include "app/starttab/script/guiengine.h"

namespace Ov::StartTab {

/// The command "generate-preview-buttons": a tile for each style that the current project may take, made from
/// the element's "style-button", after the one of its "nostyle-button". Answers where the script goes on.
Script::NodePtr onGeneratePreviewButtons(Script::GUIEngine& engine, const Script::NodePtr& element);

}  // namespace Ov::StartTab
