// Declaring, copying and reading the variables of a script.
#include "engine/script/variablelist.h"

#include "engine/core/xmlnode.h"
#include "engine/script/scriptexception.h"

using namespace Ov::Script;

std::shared_ptr<Variable> VariableList::find(const wxString& name) const {
    const auto found = m_variables.find(name);
    // A missing name throws, so callers that can do without the variable ask isDeclared first. The
    // pointer handed out stays valid after the name is replaced or removed, and keeps the old
    // value.
    if (found == m_variables.end()) throw Exception("variable %s is not declared", name);
    return found->second;
}

bool VariableList::add(std::shared_ptr<Variable> variable) {
    // Indexing creates an empty place for a new name, and the null test below tells that from a
    // variable already there. The caller must not pass null, since the name is read from the
    // variable itself.
    auto& place = m_variables[variable->getName()];
    // This compares type codes, not classes. A list of texts and a bool share code 4, so either
    // can take the other's place here.
    if (place && place->getType() != variable->getType()) return false;
    place = std::move(variable);
    return true;
}

void VariableList::setInt(const wxString& name, int32_t value) {
    // The result of add is dropped: when the name belongs to a variable of another type, that one
    // stays and the caller isn't told. The other two setters behave alike.
    add(std::make_shared<VariableInt>(name, value));
}

void VariableList::setBool(const wxString& name, bool value) {
    add(std::make_shared<VariableBool>(name, value));
}

void VariableList::setString(const wxString& name, const wxString& value) {
    add(std::make_shared<VariableString>(name, value));
}

bool VariableList::declare(const Ov::XmlNode& element) {
    const wxString type = element.getAttribute("type");
    // A type that fromText doesn't know throws before the list is touched.
    return add(Variable::fromText(type, element.getAttribute("id"), element));
}

void VariableList::assign(const Ov::XmlNode& element) {
    const wxString from = element.getAttribute("fromId");
    const wxString to = element.getAttribute("toId");
    if (!isDeclared(from)) throw Exception("assign from %s to %s, from doesn't exist", from, to);
    // Going round add skips its type check, so an int can give way to a string here. The clone
    // carries the target's name, which keeps the map's key and getName equal.
    m_variables.insert_or_assign(to, find(from)->clone(to));
}

template <class Kind>
std::shared_ptr<Kind> VariableList::get(const wxString& name, const char* getter) const {
    // The cast looks at the class because the type code can't tell a list from a bool. A missing
    // name and a wrong class both end as null and throw the same exception.
    const auto variable = isDeclared(name) ? std::dynamic_pointer_cast<Kind>(find(name)) : nullptr;
    if (!variable) throw Exception("VariableList::%s: %s improper declaration", getter, name);
    return variable;
}

bool VariableList::getBool(const wxString& name) const {
    return get<VariableBool>(name, "getBool")->getValue();
}

int32_t VariableList::getInt(const wxString& name) const {
    return get<VariableInt>(name, "getInt")->getValue();
}

wxString VariableList::getString(const wxString& name) const {
    return get<VariableString>(name, "getString")->getValue();
}

std::vector<wxString> VariableList::getVectorString(const wxString& name) const {
    return get<VariableVectorString>(name, "getVectorString")->getValue();
}

std::shared_ptr<VariableTextStyle> VariableList::getTextStyle(const wxString& name) const {
    return get<VariableTextStyle>(name, "getTextStyle");
}

bool VariableList::getBool(const wxString& name, bool defaultValue) const {
    return isDeclared(name) ? getBool(name) : defaultValue;
}

int32_t VariableList::getInt(const wxString& name, int32_t defaultValue) const {
    return isDeclared(name) ? getInt(name) : defaultValue;
}

wxString VariableList::getString(const wxString& name, const wxString& defaultValue) const {
    return isDeclared(name) ? getString(name) : defaultValue;
}

std::vector<wxString> VariableList::getVectorString(const wxString& name,
                                                    const std::vector<wxString>& defaultValue) const {
    return isDeclared(name) ? getVectorString(name) : defaultValue;
}
