#pragma once

typedef struct _PangoFontMap PangoFontMap;

namespace Ov {

/// Keeps the file of every font open that the map finds from now on. Cairo keeps ten: for another one it
/// closes any that no thread holds at that moment, also one that a thread is just about to use, and the
/// program crashes. So every map must be given to this before its first text. It also chooses letters there
/// that can't be mistaken.
void keepFontsOpen(PangoFontMap* fonts);

}  // namespace Ov
