// What calendars and diaries read from the start script and from the element there that describes them.
#pragma once

#include <wx/string.h>

#include <cstdint>
#include <vector>

#include "engine/values/ovrect.h"

namespace Ov {
class XmlNode;
}

namespace Ov::DocType {

class ScriptNumbers;

struct FirstMonth {
    int32_t month;  // 1 January
    int32_t year;
};
/// Throws a TextException for a month or year that doesn't exist.
FirstMonth readFirstMonth(const ScriptNumbers& numbers);

/// The design's id for the name that the element gives; throws a TextException when there is none.
wxString calendarStyle(const XmlNode& element);
/// "x,y,w,h", with full stops whatever the locale. What isn't a number is skipped; when other than four are
/// left, it throws a TextException that ends with the message.
OvRect rectFromString(const wxString& text, const wxString& message);

namespace Calendar {

OvRect readGridRect(const XmlNode& element);
std::vector<OvRect> readPlaceholderRects(const XmlNode& element);

}  // namespace Calendar
}  // namespace Ov::DocType
