#pragma once

#include <wx/weakref.h>
#include <wx/window.h>

#include "engine/script/scriptengine.h"

namespace Ov::Script {

class ControlHost;

/// What a visible element of a script becomes. It owns one window, a child of the layout panel.
class Control {
public:
    Control(ControlHost& host, NodePtr node) : m_host(host), m_node(std::move(node)) {}
    virtual ~Control() { delete m_window.get(); }
    Control(const Control&) = delete;
    Control& operator=(const Control&) = delete;

    /// What a click, or a statement that names the control, does.
    virtual void activate() {}
    /// Statements have run: other controls and the variables may be new.
    virtual void onStatementsDone() {}
    /// Null where there is nothing to show.
    wxWindow* getWindow() const { return m_window; }
    const XmlNode& getNode() const { return *m_node; }

protected:
    template <class Window>
    Window* own(Window* window) {
        m_window = window;
        return window;
    }

    ControlHost& m_host;
    const NodePtr m_node;

private:
    wxWeakRef<wxWindow> m_window;  // one that a flip-down has adopted may go with it
};

}  // namespace Ov::Script
