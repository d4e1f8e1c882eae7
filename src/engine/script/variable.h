#pragma once

#include <wx/string.h>

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/text/font.h"
#include "engine/values/ovcolour.h"

namespace Ov {
class XmlNode;
}

namespace Ov::Script {

/// A named value that a script and the program share. It never changes, so several may hold it.
class Variable {
public:
    /// A list of texts has the code of a bool: one replaces the other, and a condition refuses the list.
    enum Type : int32_t {
        typeInt = 1,
        typeDouble = 2,
        typeString = 3,
        typeBool = 4,
        typeVectorString = typeBool,
        typeTextStyle = 6
    };

    virtual ~Variable() = default;

    /// The same value under a name of the caller's choice.
    virtual std::shared_ptr<Variable> clone(const wxString& name) const = 0;
    Type getType() const { return m_type; }
    const wxString& getName() const { return m_name; }
    virtual wxString toString() const = 0;

    /// Of the type called "int", "double", "string" or "bool", with the element's text as its value.
    static std::shared_ptr<Variable> fromText(const wxString& type, const wxString& name,
                                              const XmlNode& element);

protected:
    Variable(Type type, const wxString& name) : m_type(type), m_name(name) {}

private:
    Type m_type;
    wxString m_name;
};

template <class Value, Variable::Type type>
class VariableOf : public Variable {
public:
    VariableOf(const wxString& name, Value value) : Variable(type, name), m_value(std::move(value)) {}

    const Value& getValue() const { return m_value; }
    std::shared_ptr<Variable> clone(const wxString& name) const override {
        return std::make_shared<VariableOf>(name, m_value);
    }
    wxString toString() const override;

private:
    Value m_value;
};

using VariableInt = VariableOf<int32_t, Variable::typeInt>;
using VariableDouble = VariableOf<double, Variable::typeDouble>;
using VariableString = VariableOf<wxString, Variable::typeString>;
using VariableBool = VariableOf<bool, Variable::typeBool>;
using VariableVectorString = VariableOf<std::vector<wxString>, Variable::typeVectorString>;

template <>
wxString VariableInt::toString() const;
template <>
wxString VariableDouble::toString() const;
template <>
wxString VariableString::toString() const;
template <>
wxString VariableBool::toString() const;
template <>
wxString VariableVectorString::toString() const;

class VariableTextStyle : public Variable {
public:
    /// From the attributes of a "text-style" element.
    explicit VariableTextStyle(const XmlNode& element);
    VariableTextStyle(const wxString& name, const Font& font, OvColour colour)
        : Variable(typeTextStyle, name), m_font(font), m_colour(colour) {}

    const Font& getFont() const { return m_font; }
    OvColour getColour() const { return m_colour; }
    std::shared_ptr<Variable> clone(const wxString& name) const override {
        return std::make_shared<VariableTextStyle>(name, m_font, m_colour);
    }
    wxString toString() const override { return "VariableTextStyle"; }

private:
    Font m_font;
    OvColour m_colour;
};

/// The number that a text begins with, as in "12px"; the default when it begins with none.
int32_t leadingInt(const wxString& text, int32_t defaultValue = 0, int base = 10);

}  // namespace Ov::Script
