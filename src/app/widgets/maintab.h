#pragma once

namespace Ov {

/// The main views of the window. Layout and cover are the same canvas, on an inner page and on the cover.
/// The preview has a window of its own and is never the active tab once that is closed.
enum class MainTab { start, sort, layout, cover, exporting, preview };

}  // namespace Ov
