#pragma once

namespace Ov {

enum class RulerUnit { millimetres, inches, pixels };

/// How a ruler is divided: long lines with numbers and short ones between them.
struct RulerScale {
    /// The zoom is pixels for a millimetre.
    static RulerScale at(double zoom, RulerUnit unit);

    int step;          // from one number to the next
    double spacing;    // the same in pixels
    int subdivisions;  // of a step
};

}  // namespace Ov
