#pragma once

#include <glib.h>
#include <wx/gdicmn.h>
#include <wx/image.h>
#include <wx/string.h>

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/values/ovcolour.h"

/// Someone in front of the real program: they have the screen, the mouse and the keyboard, and nothing else.
/// They read texts with tesseract. What they wait for in vain throws, and leaves a screenshot in /tmp;
/// ORVELA_PATIENCE says after how many seconds.
class User {
public:
    ~User() { kill(); }

    void start(const wxString& program, const wxString& home, const wxString& project = "");
    void kill();
    /// The program's exit code.
    int waitForExit();

    void waitUntil(const std::string& what, const std::function<bool()>& condition);
    /// Where the window is whose title begins so, if it has the keyboard.
    std::optional<wxRect> findWindow(const std::string& title);
    wxRect waitForWindow(const std::string& title);
    /// Until the words stand in the area; answers their middle.
    wxPoint read(const std::string& words, const wxRect& area);
    /// Until the colour is in the area and has stopped moving; answers the box around it.
    wxRect waitForColour(const OvColour& colour, const wxRect& area);
    wxImage look();

    void click(const wxPoint& point, int times = 1);
    void click(const std::string& words, const wxRect& area) { click(read(words, area)); }
    /// Lets go when the screen shows that the program has followed.
    void drag(const wxPoint& from, const wxPoint& to);
    /// A click while the hand still moves: the button comes up just after a drag has begun.
    void slip(const wxPoint& point);
    /// Keys as xdotool names them, with blanks between.
    void press(const std::string& keys);
    /// ASCII, á and é.
    void type(const std::string& text);

private:
    void moveTo(const wxPoint& point);

    GPid m_program = 0;
    int m_attempt = 0;
};

/// Then the whole screen counts as each window: where they are only the desktop knows.
bool isUnderWayland();

/// The box around what has this colour in the area; empty when nothing has.
wxRect findColour(const wxImage& picture, const OvColour& colour, const wxRect& area);

inline wxPoint middleOf(const wxRect& rect) {
    return rect.GetPosition() + rect.GetSize() / 2;
}
