// The elements that a script builds its pages of, going from page to page, and telling its errors.
#include "app/starttab/script/guiengine.h"

#include "app/dialogs/messageboxes.h"
#include "app/dialogs/onetimeremindingdialog.h"
#include "app/starttab/script/button.h"
#include "app/starttab/script/choices.h"
#include "app/starttab/script/flipdown.h"
#include "app/starttab/script/labels.h"
#include "engine/core/exceptiontext.h"
#include "engine/core/xmldocument.h"
#include "engine/online/servers.h"

namespace Ov::Script {

namespace {

void showOneTimeDialog(const NodePtr& element) {
    const wxString title = element->getAttribute("title");
    const wxString key = element->getAttribute("confVarName");
    // ShowModal returns when the dialog is closed, so the statements after this one wait for the
    // user.
    OneTimeRemindingDialog(title, key, element->getAttribute("text")).ShowModal();
}

}  // namespace

GUIEngine::GUIEngine(wxWindow* parent, wxWindowID id) : m_host(*this, parent, id) {
    registerElements();
}

void GUIEngine::registerElements() {
    // The handlers below keep this pointer. That works because the host has the same panel all its
    // life; a page change empties it but doesn't replace it.
    LayoutPanel* const panel = m_host.getLayoutPanel();
    // Accepted without effect, so that scripts which contain it still run.
    registerStatement("set-page-width", [](const NodePtr&) {});
    registerStatement("text-style", [this](const NodePtr& element) {
        addVariable(std::make_shared<VariableTextStyle>(*element));
    });
    registerControl<Button>("button");
    registerControl<DateComboBox>("start-date-combobox");
    // Differs from the statements in that goToPage returns a node, the first one of the new page.
    registerCommand("go-to-page", std::bind_front(&GUIEngine::goToPage, this));
    registerControl<Text>("text");
    registerControl<HyperText>("a");
    registerStatement("p", [this, panel](const NodePtr& element) {
        m_host.addControl(std::make_unique<Text>(m_host, element));
        panel->newLine();
    });
    registerStatement("br", [panel](const NodePtr&) { panel->newLine(); });
    registerStatement("one-time-dialog", showOneTimeDialog);
    registerControl<ComboBox>("combo-box");
    registerControl<RadioBox>("radio-box");
    registerControl<RadioButtonGroup>("radio-button-group");
    registerControl<CheckBox>("check-box");
    registerStatement("flip-down", [this](const NodePtr& element) { FlipDown::build(m_host, element); });
    registerStatement("flip", [this](const NodePtr& element) {
        const wxString name = element->getAttribute("flipDownCtrlName");
        // A name that belongs to no flip-down on the page is passed over.
        if (auto* group = m_host.findControlByName<FlipDown>(name)) group->activate();
    });
    registerStatement("padding", [panel](const NodePtr& element) {
        panel->addPadding(leadingInt(element->getAttribute("size")));
    });
    registerStatement("open-url", [](const NodePtr& element) { openLink(element->getAttribute("href")); });
    registerControl<StaticImage>("img");
}

void GUIEngine::setScript(std::shared_ptr<const XmlDocument> script) {
    setRoot(script->root());
    // Only after setRoot has accepted the script, so one that is refused isn't kept. The set holds
    // a document once, even if it is set again.
    m_scripts.insert(std::move(script));
}

void GUIEngine::setRoot(NodePtr root) {
    // The new list is complete before it is assigned: if making it throws, the former list and
    // page are still in place.
    m_pageList = PageList(*root);
    m_currentPage = m_pageList->getInitialPage();
    // Comes last because it gives the root away, which the lines above still need.
    Engine::setRoot(std::move(root));
}

NodePtr GUIEngine::getRoot() {
    return m_currentPage = m_pageList ? m_pageList->getInitialPage() : nullptr;
}

NodePtr GUIEngine::goToPage(const NodePtr& element) {
    // Whatever can fail comes first, so that the old page stays.
    countJump(*element);
    const wxString id = element->getAttribute("id");
    m_currentPage = m_pageList->findPage(id);
    // From here the old page is gone, so the id must have been looked up before.
    m_host.clear();
    // Called when the old controls are cleared away but before the new page's statements run, so
    // these see what the callback sets.
    if (id.EndsWith("-size") && onSizePage) onSizePage();
    // Null for a page without elements.
    return m_currentPage->firstChild();
}

void GUIEngine::rerunCurrentPage() {
    // Both notes a wish and clears it. During a click the count is 1, so the flag becomes true and
    // nothing is built; tidyUp calls again at count 0, the flag becomes false and the page is
    // built. Several wishes during one click thus lead to one rebuild.
    m_needsRerun = m_actionsUnderWay > 0;
    if (m_needsRerun) return;
    runGuarded([this] {
        m_host.clear();
        runChildren(m_currentPage);
    });
}

void GUIEngine::runGuarded(const std::function<void()>& action) {
    // A count and not a flag, since a dialog opened by an action lets further events in, and their
    // handlers come through here as well. Only the outermost one has tidyUp called.
    ++m_actionsUnderWay;
    try {
        action();
    } catch (const std::exception& error) {
        // The page is made to answer and laid out before the message appears, since it may have
        // been left half built. The count is still above 0 during the message, so no control is
        // destroyed behind it.
        m_host.getLayoutPanel()->reviveCommands();
        m_host.getLayoutPanel()->relayout();
        showError(error);
    }
    // Later, since the toolkit isn't done with the window that was clicked.
    if (--m_actionsUnderWay == 0) m_host.getLayoutPanel()->CallAfter([this] { tidyUp(); });
}

void GUIEngine::tidyUp() {
    // A new action may have begun since this call was queued. It queues another one when it ends.
    if (m_actionsUnderWay > 0) return;
    // Before the rerun, which retires the present controls in its turn; those go with the tidyUp
    // that follows the rerun.
    m_host.releaseOldControls();
    if (m_needsRerun) rerunCurrentPage();
}

void GUIEngine::showError(const std::exception& error) {
    tell(textOf(error), "Script error", wxICON_ERROR);
}

}  // namespace Ov::Script
