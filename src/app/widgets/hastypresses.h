#pragma once

class wxWindow;

namespace Ov {

/// While there is one, a page, dialog or button that has just appeared takes no press, of the mouse, of
/// Return or of Space, until none has come for the length of a double-click. The second half of a
/// double-click, and what has been pressed while the program was busy, were meant for what stood there before.
class HastyPresses {
public:
    HastyPresses();
    ~HastyPresses();
    HastyPresses(const HastyPresses&) = delete;
    HastyPresses& operator=(const HastyPresses&) = delete;

    /// For a button that stays while what it is pressed for changes.
    static void treatAsNew(const wxWindow& button);

private:
    unsigned long m_hook;
};

}  // namespace Ov
