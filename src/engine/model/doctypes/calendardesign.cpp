/*
 * Finds, in the start tab's script, the element that creates a calendar of the same product, page
 * format and style, and reads the month's and photos' rectangles from it. The search goes depth
 * first and ends at the first match. A BasicException thrown on the way ends it too: findDesign
 * logs it and returns no design.
 */
#include "engine/model/doctypes/calendardesign.h"

#include <wx/log.h>

#include "engine/core/xmldocument.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/calendarelement.h"
#include "engine/model/doctypes/productelement.h"

namespace Ov::DocType::Calendar {

namespace {

bool describes(const XmlNode& element, const Base& calendar, const wxString& style) {
    // Must precede the reads below: calendarStyle throws for a style name it doesn't know, so an
    // element of some other product could otherwise end the whole search.
    if (element.getName() != "create-doc" || element.getAttribute("productName") != calendar.getTypeName())
        return false;
    const PageFormat format = readPageFormat(element);
    return format.orientation == calendar.getPageFormat().orientation &&
           format.size == calendar.getPageFormat().size && calendarStyle(element) == style;
}

std::optional<Design> findIn(const XmlNode& node, const Base& calendar, const wxString& style) {
    for (auto child = node.firstChild(); child; child = child->nextSibling()) {
        if (child->type() != XmlNode::element) continue;
        if (describes(*child, calendar, style))
            return Design{readGridRect(*child), readPlaceholderRects(*child)};
        if (auto found = findIn(*child, calendar, style)) return found;
    }
    return {};
}

}  // namespace

std::optional<Design> findDesign(const Base& calendar, const wxString& style) {
    const auto script = Media::Store::instance().getXmlItem("pkg://StartTab/start-script.xml");
    try {
        return script ? findIn(*script->getDocument()->root(), calendar, style) : std::nullopt;
    } catch (const BasicException& error) {
        wxLogWarning("Calendar::findDesign: %s", error.message());
        return {};
    }
}

}  // namespace Ov::DocType::Calendar
