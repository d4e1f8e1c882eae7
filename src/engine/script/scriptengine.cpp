// The interpreter: it walks a script's elements and hands each to its handler.
#include "engine/script/scriptengine.h"

#include <wx/scopeguard.h>

namespace Ov::Script {

namespace {

// Far more than any script needs, and few enough for the stack when each jump stands deep in "if"s.
constexpr int mostJumps = 20;

bool isElement(const XmlNode& node) {
    return node.type() == XmlNode::element;
}

}  // namespace

Engine::Engine() {
    registerStatements();
}

void Engine::registerStatements() {
    // The handlers keep a pointer to this engine, which is why it can't be copied.
    registerStatement("set", std::bind_front(&Engine::onSet, this));
    registerStatement("undef", std::bind_front(&Engine::onUndef, this));
    registerStatement("if", std::bind_front(&Engine::onIf, this));
    registerStatement("assign", std::bind_front(&Engine::onAssign, this));
}

void Engine::registerCommand(const wxString& name, Handler handler) {
    m_commands[name] = std::move(handler);
}

void Engine::registerStatement(const wxString& name, std::function<void(const NodePtr&)> action) {
    registerCommand(name, [action = std::move(action)](const NodePtr& element) {
        action(element);
        // The sibling is looked up after the action, so it reflects what the action did to the
        // tree.
        return element->nextSibling();
    });
}

void Engine::run() {
    reset();
    runChildren(getRoot());
}

void Engine::runChildren(NodePtr parent) {
    if (!parent) return;
    // Handlers may call this again for nested children. Only the outermost call starts the count
    // anew, or a circle of jumps through nested sequences would never reach the limit.
    if (m_openSequences == 0) m_jumps = 0;
    // Restores the depth when a handler throws, too; otherwise the next run would pass for a
    // nested one and keep the old count.
    wxON_BLOCK_EXIT_SET(m_openSequences, m_openSequences);
    ++m_openSequences;

    for (NodePtr node = parent->firstChild(); node;) node = executeNode(node);
    childrenDone();
}

NodePtr Engine::executeNode(const NodePtr& node) {
    // Text and comments between the elements are passed over.
    if (!isElement(*node)) return node->nextSibling();
    const auto command = m_commands.find(node->getName());
    if (command == m_commands.end()) {
        throw XmlException(node, wxString::Format("unknown command '%s'", node->getName()));
    }
    return command->second(node);
}

void Engine::countJump(const XmlNode& element) {
    // Twenty jumps pass, the next one throws.
    if (++m_jumps > mostJumps) throw XmlException(element, "the script jumps in a circle");
}

void Engine::onIf(const NodePtr& element) {
    // When true, the children of the "if" itself run, up to its "else"; when false, those of the
    // "else", if there is one.
    const NodePtr branch = evaluateCondition(*element) ? element : element->firstChildElement("else");
    NodePtr node = branch ? branch->firstChild() : nullptr;
    while (node && !(isElement(*node) && node->getName() == "else")) node = executeNode(node);
}

bool Engine::evaluateCondition(const XmlNode& element) const {
    const wxString condition = element.getAttribute("condition");
    wxString negated;
    // "!name" is true for a variable that is false or not declared.
    return condition.StartsWith("!", &negated) ? !isTrue(negated) : isTrue(condition);
}

bool Engine::isTrue(const wxString& name) const {
    if (!isDeclared(name)) return false;
    // A declared variable of another type counts as true, whatever it holds.
    return m_variables.find(name)->getType() != Variable::typeBool || m_variables.getBool(name);
}

}  // namespace Ov::Script
