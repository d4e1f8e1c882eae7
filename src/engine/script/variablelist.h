#pragma once

#include <map>

#include "engine/script/variable.h"

/// The variables of a script by their names. What goes wrong throws Ov::Script::Exception.
class VariableList {
public:
    using Variable = Ov::Script::Variable;

    std::shared_ptr<Variable> find(const wxString& name) const;
    bool isDeclared(const wxString& name) const { return m_variables.contains(name); }

    /// Replaces a variable of that name and type. False when one of another type has the name: that stays.
    bool add(std::shared_ptr<Variable> variable);
    void setInt(const wxString& name, int32_t value);
    void setBool(const wxString& name, bool value);
    void setString(const wxString& name, const wxString& value);
    void remove(const wxString& name) { m_variables.erase(name); }
    void clear() { m_variables.clear(); }

    /// The statements "set" and "assign". Only the second can change the type behind a name.
    bool declare(const Ov::XmlNode& element);
    void assign(const Ov::XmlNode& element);

    bool getBool(const wxString& name) const;
    int32_t getInt(const wxString& name) const;
    wxString getString(const wxString& name) const;
    std::vector<wxString> getVectorString(const wxString& name) const;
    std::shared_ptr<Ov::Script::VariableTextStyle> getTextStyle(const wxString& name) const;

    /// The default stands in for a name that isn't declared, never for a variable of another type.
    bool getBool(const wxString& name, bool defaultValue) const;
    int32_t getInt(const wxString& name, int32_t defaultValue) const;
    wxString getString(const wxString& name, const wxString& defaultValue) const;
    std::vector<wxString> getVectorString(const wxString& name,
                                          const std::vector<wxString>& defaultValue) const;

private:
    template <class Kind>
    std::shared_ptr<Kind> get(const wxString& name, const char* getter) const;

    std::map<wxString, std::shared_ptr<Variable>> m_variables;
};
