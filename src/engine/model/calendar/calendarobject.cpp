/*
 * Supplies the translated warning about an item close to the page's edge, which calendar parts
 * inherit although their checksPageEdge() answers false; the English wording is what goes to
 * translate().
 */
#include "engine/model/calendar/calendarobject.h"

#include "engine/settings/translate.h"

namespace Ov::PageObjects {

wxString CalendarObject::getEdgeWarningText() const {
    return translate(
        "You have placed an item so that its edge is close to the edge.\n\nIf you want the item to print to "
        "the edge, move the item outwards until the edge warning icon disappears.\n\nTo ensure the item is "
        "entirely on the page, move the item inwards until the edge warning icon disappears.");
}

}  // namespace Ov::PageObjects
