// The values of script variables: how they are read from a script, and shown as text.
#include "engine/script/variable.h"

#include "engine/core/texts.h"
#include "engine/core/xmlnode.h"

namespace Ov::Script {

// Leading blanks and a sign are accepted, and reading stops at the first character that is no
// digit of the base. In base 16 a leading "0x" is accepted too.
int32_t leadingInt(const wxString& text, int32_t defaultValue, int base) {
    const std::wstring characters = text.ToStdWstring();
    wchar_t* end = nullptr;
    const long long value = std::wcstoll(characters.c_str(), &end, base);
    // The end pointer hasn't moved when there was nothing to convert, which tells "px" or an empty
    // text from a real 0.
    if (end == characters.c_str()) return defaultValue;
    // The value is read in 64 bits and limited here, so "3000000000" gives 2147483647 instead of
    // wrapping to a negative number.
    return int32_t(std::clamp<long long>(value, INT32_MIN, INT32_MAX));
}

std::shared_ptr<Variable> Variable::fromText(const wxString& type, const wxString& name,
                                             const XmlNode& element) {
    if (type == "int") return std::make_shared<VariableInt>(name, element.getInt());
    if (type == "double") return std::make_shared<VariableDouble>(name, element.getDouble());
    if (type == "string") return std::make_shared<VariableString>(name, element.getText());
    // Nothing but the exact text "true" counts as true; "True" and "1" both give false.
    if (type == "bool") return std::make_shared<VariableBool>(name, element.getText() == "true");
    throw XmlException(element, wxString::Format("unknown type '%s'", type));
}

template <>
wxString VariableInt::toString() const {
    return wxString::Format("%d", m_value);
}

template <>
wxString VariableDouble::toString() const {
    return doubleToString(m_value, 2);
}

template <>
wxString VariableString::toString() const {
    return m_value;
}

template <>
wxString VariableBool::toString() const {
    return m_value ? "true" : "false";
}

template <>
wxString VariableVectorString::toString() const {
    return "VariableVectorString";
}

VariableTextStyle::VariableTextStyle(const XmlNode& element)
    : Variable(typeTextStyle, element.getAttribute("id")) {
    m_font.face = element.getAttribute("font");
    m_font.pointSize = leadingInt(element.getAttribute("size"));
    // Six hex digits hold red, green and blue from the top down: "FF8000" gives 255, 128, 0. A
    // text that begins with no hex digit gives 0, which is black.
    const int32_t rgb = leadingInt(element.getAttribute("colour"), 0, 16);
    m_colour = OvColour(uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb));
}

}  // namespace Ov::Script
