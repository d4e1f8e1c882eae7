#pragma once

#include <functional>
#include <map>
#include <set>
#include <vector>

#include "app/widgets/scrolledpanel.h"

namespace Ov::Script {

/// Places windows as a text places words: in rows, which end at a line break or where the panel is too
/// narrow. The whole block stands in the middle, and scrolls when it is too high. Hidden windows take no
/// room.
class LayoutPanel : public ScrolledPanel {
public:
    using Handler = std::function<void()>;
    /// Every handler is called through the guard.
    using Guard = std::function<void(const Handler& handler)>;

    LayoutPanel(wxWindow* parent, wxWindowID id, Guard guard);

    void addWindow(wxWindow* window);
    void addPadding(int width);
    void newLine();
    /// Forgets rows and handlers; the windows are their controls' to destroy.
    void clear();
    /// Goes back to the top.
    void relayout();

    /// Gives the keyboard to the first control of the page.
    void SetFocus() override;
    /// Takes the keyboard without marking a control. While no window has it, the first Tab would be lost.
    void holdKeyboard() { SetFocusIgnoringChildren(); }

    /// Numbers and lists would change when the wheel scrolls the page below the pointer.
    static void letWheelPass(wxWindow& control);

    void bindCommand(wxWindowID id, wxEventType type, Handler handler);
    /// The page answers no more, until it is cleared or revived.
    void dropCommands() { m_isAnswering = false; }
    void reviveCommands() { m_isAnswering = true; }

    /// Gives a label a colour that can be read on the panel, whatever the desktop's theme is.
    template <class Window>
    Window* tint(Window* window) const {
        window->SetForegroundColour(getTextColour());
        return window;
    }

private:
    struct Item {
        wxWindow* window;  // null for a gap
        int gap;
        wxSize getSize() const;
    };
    using Line = std::vector<Item>;

    void dispatchCommand(wxEvent& event);
    wxColour getTextColour() const;

    const Guard m_guard;
    std::vector<Line> m_lines{1};
    std::map<std::pair<wxWindowID, wxEventType>, Handler> m_commands;
    std::set<wxEventType> m_boundTypes;
    bool m_isAnswering = true;
};

}  // namespace Ov::Script
