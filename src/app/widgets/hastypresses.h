#pragma once

class wxWindow;

namespace Ov {

/// While there is one, a page, dialog or button that has just appeared, or come free of a dialog, takes no
/// press, of the mouse, of Return or of Space, until none has come for the length of a double-click. The
/// second half of a double-click, and what has been pressed while the program was busy, were meant for what
/// stood there before. Fields of text are always free to click into.
class HastyPresses {
public:
    HastyPresses();
    ~HastyPresses();
    HastyPresses(const HastyPresses&) = delete;
    HastyPresses& operator=(const HastyPresses&) = delete;

    /// For a button that stays while what it is pressed for changes.
    static void treatAsNew(const wxWindow& button);

private:
    const unsigned long m_mapHook;
    const unsigned long m_unmapHook;
};

}  // namespace Ov
