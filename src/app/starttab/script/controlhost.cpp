// The life of the controls of a script's page.
#include "app/starttab/script/controlhost.h"

#include "app/starttab/script/guiengine.h"
#include "app/widgets/compactcontrols.h"
#include "engine/image/brandingimage.h"
#include "engine/settings/appsettings.h"

namespace Ov::Script {

namespace {

constexpr wxWindowID highestId = 32766;  // the toolkit allows no more

wxColour groundColour() {
    return AppSettings::getInstance().getStartTabTopGradientBackgroundColour();
}

/// So the keyboard meets a page's choices before the way back, which stands above them.
void moveToEndOfTabOrder(wxWindow* window) {
    wxWindow* const last = window->GetParent()->GetChildren().back();
    // A window can't be moved behind itself, so one that is already last stays where it is.
    if (window != last) window->MoveAfterInTabOrder(last);
}

}  // namespace

ControlHost::ControlHost(GUIEngine& engine, wxWindow* parent, wxWindowID baseId)
    : m_engine(engine),
      m_layoutPanel(new LayoutPanel(parent, baseId, std::bind_front(&GUIEngine::runGuarded, &engine))),
      m_baseId(baseId),
      m_lastId(baseId) {
    m_layoutPanel->SetBackgroundColour(groundColour());
    keepFieldsLight(*m_layoutPanel);
}

wxWindowID ControlHost::newId() {
    if (m_lastId == highestId) m_lastId = m_baseId;  // the first pages are long gone
    // With a base of 6000 the controls get 6001, 6002 and so on up to 32766, then 6001 again. The
    // base itself stays with the layout panel.
    return ++m_lastId;
}

Image ControlHost::drawTile(const TileInfo& tile) {
    return tile.draw(m_engine, getIconScale(), m_tileBackgrounds);
}

wxWindow* ControlHost::createPanel() {
    auto* panel = new wxPanel(m_layoutPanel, newId());
    panel->SetBackgroundColour(m_layoutPanel->GetBackgroundColour());
    return panel;
}

void ControlHost::addControl(std::unique_ptr<Control> control) {
    // A control without a window takes no place in a row, but it is still kept below, so it can be
    // found by name or node.
    if (wxWindow* window = control->getWindow()) {
        if (m_autoPlace) {
            m_layoutPanel->addWindow(window);
        } else {
            // Such a window waits, hidden, until a flip-down adopts and shows it.
            window->Hide();
        }
    }
    m_controls.push_back(std::move(control));
}

void ControlHost::clear() {
    // Asked before the windows are hidden, while the focus can still be found among them.
    if (m_layoutPanel->IsDescendant(wxWindow::FindFocus())) m_layoutPanel->holdKeyboard();
    for (auto& control : m_controls) {
        if (wxWindow* window = control->getWindow()) window->Hide();
        // Added to those already there: if one action leaves two pages, the controls of both wait
        // for releaseOldControls.
        m_oldControls.push_back(std::move(control));
    }
    m_controls.clear();
    m_tileBackgrounds.clear();
    // Forgets the rows and the commands, so a late event of a hidden control finds no handler.
    m_layoutPanel->clear();
    m_layoutPanel->SetBackgroundColour(groundColour());  // the partner may have changed
}

void ControlHost::onStatementsDone() {
    for (const auto& control : m_controls) control->onStatementsDone();
    // Each marked window goes to the very end in turn, so several keep their order: A becomes
    // last, then B goes behind it.
    for (const auto& control : m_controls) {
        if (control->getNode().getBoolAttributeOrDefault("tabKeyLast", false))
            moveToEndOfTabOrder(control->getWindow());
    }
    // Must follow the controls' own onStatementsDone, which may have changed texts and with them
    // sizes.
    m_layoutPanel->relayout();
}

Control* ControlHost::findNamed(const wxString& name) const {
    for (const auto& control : m_controls) {
        if (control->getNode().getAttributeOrDefault("name", "") == name) return control.get();
    }
    return nullptr;
}

Control* ControlHost::findControlByNode(const XmlNode& node) const {
    // Compares the place in the document and not the address, so the two sides needn't hold the
    // same node object.
    const wxString location = node.getLocationText();  // a page's controls are all of one document
    for (const auto& control : m_controls) {
        if (control->getNode().getLocationText() == location) return control.get();
    }
    return nullptr;
}

}  // namespace Ov::Script
