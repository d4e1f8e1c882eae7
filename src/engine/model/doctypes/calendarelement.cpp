/*
 * Turns attributes and numbers of the start script into checked values: a first month, a design id
 * and rectangles. What fails a check raises a TextException, so callers needn't test the results.
 * Both rectangle readers go through rectFromString and differ in the message they hand it.
 */
#include "engine/model/doctypes/calendarelement.h"

#include <wx/tokenzr.h>

#include <cmath>

#include "engine/core/textexception.h"
#include "engine/core/texts.h"
#include "engine/core/xmlnode.h"
#include "engine/model/doctypes/scriptnumbers.h"

namespace Ov::DocType {

FirstMonth readFirstMonth(const ScriptNumbers& numbers) {
    const FirstMonth first{numbers.getInt("startMonth"), numbers.getInt("startYear")};
    // Both limits are inclusive: 12/9998 passes, 0/2024 and 1/9999 throw.
    if (first.month < 1 || first.month > 12 || first.year < 1 || first.year > 9998)
        throw TextException(
            wxString::Format("DocType::Base::readFirstMonth: %d/%d improper start", first.month, first.year));
    return first;
}

wxString calendarStyle(const XmlNode& element) {
    constexpr const char* designs[][2] = {
        {"Classic", "classic"},   {"Elegant", "elegant"},     {"Sandy", "sandy"}, {"Impact", "impact"},
        {"Fresh", "fresh"},       {"Maroon", "maroon"},       {"Retro", "retro"}, {"Sun Kissed", "sunkissed"},
        {"Scarlett", "scarlett"}, {"Salamanca", "Salamanca"},
    };
    const wxString style = element.getAttribute("style");
    for (const auto& [name, id] : designs) {
        if (style == name) return id;
        // Desk designs share the table's entries: "Sun Kissed Desk" gives "sunkissedDesk". Case
        // and spaces must match exactly.
        if (style == wxString(name) + " Desk") return wxString(id) + "Desk";
    }
    throw TextException(wxString::Format("DocType::Base::calendarStyle: %s improper calendar style", style));
}

OvRect rectFromString(const wxString& text, const wxString& message) {
    std::vector<double> numbers;
    for (const wxString& piece : wxStringTokenize(text, ",", wxTOKEN_RET_EMPTY_ALL))
        if (double number = 0; stringToDouble(piece, number) && std::isfinite(number))
            numbers.push_back(number);
    // Counted after the skipping, so "1,2,x,3,4" passes as 1, 2, 3, 4 while "1,2,3" throws.
    if (numbers.size() != 4)
        throw TextException(wxString::Format("DocType::Base::rectFromString: %s %s", text, message));
    return {numbers[0], numbers[1], numbers[2], numbers[3]};
}

namespace Calendar {

OvRect readGridRect(const XmlNode& element) {
    return rectFromString(element.getAttribute("gridRect"), "improper calendar grid rect");
}

std::vector<OvRect> readPlaceholderRects(const XmlNode& element) {
    std::vector<OvRect> rects;
    // Spaces separate the rectangles, and several in a row count as one. Within a rectangle they
    // would split it: "1, 2,3,4" throws at the piece "1,". An empty attribute gives an empty list.
    for (const wxString& text :
         wxStringTokenize(element.getAttribute("placeHolderList"), " ", wxTOKEN_STRTOK))
        rects.push_back(rectFromString(text, "improper calendar placeholder rect"));
    return rects;
}

}  // namespace Calendar
}  // namespace Ov::DocType
