#include "engine/model/product/copyrighttextstyle.h"

#include "engine/core/xmlnode.h"
#include "engine/model/product/exception.h"

using Ov::Model::Product::Exception;

namespace {

/// The first six hex digits in a row, so that "#RRGGBB" and "RRGGBB" both do.
OvColour readColour(const wxString& text) {
    // "#1A2B3C" fails at 0 because of the "#" and fits at 1, giving 26, 43, 60.
    for (size_t start = 0; start + 6 <= text.length(); ++start) {
        const wxString digits = text.Mid(start, 6);
        unsigned long value = 0;
        // The digits are checked first because ToULong alone would also take a "0x" prefix.
        if (digits.find_first_not_of("0123456789ABCDEFabcdef") == wxString::npos &&
            digits.ToULong(&value, 16))
            return OvColour(value >> 16 & 255, value >> 8 & 255, value & 255);
    }
    throw Exception("unknown copyright text font colour");
}

}  // namespace

CopyrightTextStyle CopyrightTextStyle::read(const Ov::XmlNode& element) {
    CopyrightTextStyle style;
    style.enabled = element.getBoolAttribute("enabled");
    // A disabled style needs no font element.
    if (!style.enabled) return style;
    const auto font = element.firstChildElement("font");
    if (!font) throw Exception("unknown copyright text font");
    style.face = font->getAttribute("face");
    style.size = font->getIntAttribute("size");
    style.colour = readColour(font->getAttribute("colour"));
    return style;
}
