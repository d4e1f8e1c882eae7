// Which products have text styles of their own.
#include "engine/text/stylesheet.h"

#include "engine/model/doctypes/base.h"

namespace {

StyleSheet::Product stylesOf(const wxString& typeName) {
    if (typeName == "Diary") return StyleSheet::Product::weekDiary;
    if (typeName == "Calendar::MonthPerPage") return StyleSheet::Product::monthCalendar;
    if (typeName == "Calendar::DesktopCalendar") return StyleSheet::Product::deskCalendar;
    return StyleSheet::Product::other;
}

}  // namespace

StyleSheet::StyleSheet(const Ov::DocType::Base& docType) : StyleSheet(stylesOf(docType.getTypeName())) {}
