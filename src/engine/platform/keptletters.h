#pragma once

namespace Ov {

/// For as long as the program runs, a font in use keeps the letters that were drawn with it. Else threads
/// that write side by side could wait for each other for ever.
void keepLetters();

}  // namespace Ov
