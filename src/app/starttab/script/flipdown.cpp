// Groups of controls that open and close.
#include "app/starttab/script/flipdown.h"

#include <wx/scopeguard.h>

#include "app/starttab/script/guiengine.h"
#include "engine/settings/appsettings.h"

namespace Ov::Script {

void FlipDown::build(ControlHost& host, const NodePtr& node) {
    {
        // While placing is off, the children run like other elements, but addControl hides their
        // windows instead of putting them into rows.
        const bool wasPlacing = host.setAutoPlace(false);
        // Puts back the former state and not simply true. In a flip-down within another it was
        // already false, so the inner group isn't placed in a row either, but left for the outer
        // one to adopt.
        wxON_BLOCK_EXIT_OBJ1(host, ControlHost::setAutoPlace, wasPlacing);
        try {
            host.getEngine().runChildren(node);
        } catch (const Exception& error) {
            GUIEngine::showError(error);  // the group holds what was made so far
        }
    }
    host.addControl(std::make_unique<FlipDown>(host, node));
}

FlipDown::FlipDown(ControlHost& host, const NodePtr& node)
    : Control(host, node), m_name(node->getAttribute("name")) {
    auto* panel = own(host.createPanel());
    adoptChildren();
    panel->Show(AppSettings::getInstance().getStartTabOption(m_name, true));
}

void FlipDown::adoptChildren() {
    const int padding = std::max(0, leadingInt(m_node->getAttributeOrDefault("padding", "0")));
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    getWindow()->SetSizer(sizer);
    bool isFirst = true;
    for (NodePtr child = m_node->firstChild(); child; child = child->nextSibling(), isFirst = false) {
        const Control* control = m_host.findControlByNode(*child);
        wxWindow* window = control ? control->getWindow() : nullptr;
        // Some children become no control, and some controls have no window, such as a picture
        // that is missing.
        if (!window) continue;
        // From now on the group's window destroys this one along with itself. Command events still
        // climb through the parents to the layout panel, so the bound handlers keep working.
        window->Reparent(getWindow());
        const auto* group = dynamic_cast<const FlipDown*>(control);
        // Undoes the hiding by addControl. A nested group follows its own stored state instead, or
        // it would open each time the page is built.
        window->Show(!group || AppSettings::getInstance().getStartTabOption(group->m_name, true));
        if (!isFirst) sizer->AddSpacer(padding);
        sizer->Add(window);
    }
}

void FlipDown::activate() {
    const bool open = !getWindow()->IsShown();
    AppSettings::getInstance().setStartTabOption(m_name, open);
    getWindow()->Show(open);
    // A hidden window counts as 0 by 0 in the layout, so what follows moves up when the group
    // closes and down when it opens.
    m_host.getLayoutPanel()->relayout();
}

}  // namespace Ov::Script
