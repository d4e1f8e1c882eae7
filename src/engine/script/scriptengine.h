#pragma once

#include <functional>
#include <map>

#include "engine/core/xmlnode.h"
#include "engine/model/doctypes/scriptnumbers.h"
#include "engine/script/scriptexception.h"
#include "engine/script/scriptvariables.h"
#include "engine/script/variablelist.h"

namespace Ov::Script {

using NodePtr = std::shared_ptr<XmlNode>;

/// Runs XML scripts: each element is a statement, and its name selects the handler. It knows "set", "undef",
/// "if" and "assign"; its owner registers all the rest. An engine works on any thread, one at a time.
/// It catches nothing: an error ends the run, keeps what was done so far, and is the caller's to show.
class Engine : public DocType::ScriptNumbers, public ScriptVariables {
public:
    /// Answers the node to go on with, mostly the element's next sibling; null ends the sequence.
    using Handler = std::function<NodePtr(const NodePtr& element)>;

    Engine();
    Engine(const Engine&) = delete;
    Engine& operator=(const Engine&) = delete;

    /// The last registration of a name wins.
    void registerCommand(const wxString& name, Handler handler);
    /// For a handler that always goes on with the next sibling.
    void registerStatement(const wxString& name, std::function<void(const NodePtr& element)> action);

    /// Its document must outlive the runs.
    virtual void setRoot(NodePtr root) { m_root = std::move(root); }
    /// Variables stay from one run to the next.
    void run();
    void runChildren(NodePtr parent);
    NodePtr executeNode(const NodePtr& node);
    /// To be called by a handler that jumps. Throws when one run has jumped so often that it goes in a
    /// circle.
    void countJump(const XmlNode& element);

    VariableList& getVariables() { return m_variables; }
    const VariableList& getVariables() const { return m_variables; }
    void addVariable(std::shared_ptr<Variable> variable) { m_variables.add(std::move(variable)); }
    void undeclare(const wxString& name) { m_variables.remove(name); }
    bool isDeclared(const wxString& name) const override { return m_variables.isDeclared(name); }

    int32_t getInt(const wxString& name) const override { return m_variables.getInt(name); }
    int32_t getInt(const wxString& name, int32_t defaultValue) const {
        return m_variables.getInt(name, defaultValue);
    }
    bool getBool(const wxString& name, bool defaultValue) const {
        return m_variables.getBool(name, defaultValue);
    }
    wxString getString(const wxString& name) const override { return m_variables.getString(name); }
    wxString getString(const wxString& name, const wxString& defaultValue) const {
        return m_variables.getString(name, defaultValue);
    }
    std::shared_ptr<VariableTextStyle> getTextStyle(const wxString& name) const {
        return m_variables.getTextStyle(name);
    }
    std::vector<wxString> getVectorString(const wxString& name) const {
        return m_variables.getVectorString(name);
    }
    std::vector<wxString> getVectorString(const wxString& name,
                                          const std::vector<wxString>& defaultValue) const {
        return m_variables.getVectorString(name, defaultValue);
    }

protected:
    /// At the start of every run.
    virtual void reset() {}
    /// After the children of a node have run, nested ones too.
    virtual void childrenDone() {}
    /// The node whose children a run executes.
    virtual NodePtr getRoot() { return m_root; }

private:
    void registerStatements();
    void onSet(const NodePtr& element) { m_variables.declare(*element); }
    void onUndef(const NodePtr& element) { m_variables.remove(element->getAttribute("id")); }
    void onAssign(const NodePtr& element) { m_variables.assign(*element); }
    void onIf(const NodePtr& element);
    bool evaluateCondition(const XmlNode& element) const;
    bool isTrue(const wxString& name) const;

    VariableList m_variables;
    std::map<wxString, Handler> m_commands;
    NodePtr m_root;
    int m_openSequences = 0;
    int m_jumps = 0;  ///< since the outermost sequence began
};

}  // namespace Ov::Script
