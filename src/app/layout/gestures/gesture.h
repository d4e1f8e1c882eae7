#pragma once

#include <cmath>

#include "engine/values/point.h"

namespace Ov {

class MarkList;

/// Hands slip when they click. The toolkit's drag distance is twice as far, too much for placing photos.
inline bool isStillClick(const Point& press, const Point& pixel) {
    constexpr double slip = 4;  // pixels
    return std::abs(pixel.x - press.x) <= slip && std::abs(pixel.y - press.y) <= slip;
}

/// What the user is doing with the mouse or the arrow keys: there is one at a time for the whole spread. It
/// owns its start values and its undo record. Pixels are the panel's.
class Gesture {
public:
    virtual ~Gesture() = default;

    virtual void step(const Point& /*pixel*/) {}
    /// Its own lines and highlights; the selection is marked in any case.
    virtual void draw(MarkList&) const {}
    /// The button or key is up, and the mouse is free again: it may ask questions.
    virtual void finish() = 0;
    virtual void cancel() {}
    /// Something else needs the pages now.
    virtual void interrupt() { cancel(); }

    virtual bool isMovingObjects() const { return false; }
};

}  // namespace Ov
