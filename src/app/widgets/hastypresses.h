#pragma once

namespace Ov {

/// While there is one, presses that quickly follow one another at the same place, and the repeats of a held
/// Return or Space, count only on the button or field where the first one was. The second half of a
/// double-click was meant for what stood there before, not for what has appeared in its place. A press that
/// begins to drag counts everywhere.
class HastyPresses {
public:
    HastyPresses();
    ~HastyPresses();
    HastyPresses(const HastyPresses&) = delete;
    HastyPresses& operator=(const HastyPresses&) = delete;

    /// The button that was pressed stays, but leads elsewhere from now on.
    static void forgetButton();
};

}  // namespace Ov
