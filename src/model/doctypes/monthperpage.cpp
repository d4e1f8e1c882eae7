/*
 * Names the pages of a month calendar from its start month, and brings the embellishments of
 * loaded pages to the kind this product uses.
 */
#include "model/doctypes/monthperpage.h"

#include "model/ovpageobject.h"
#include "model/pagelist.h"

namespace Ov::DocType::Calendar {

void MonthPerPage::setStart(int month, int year) {
    m_startMonth = month;
    m_startYear = year;
}

// Whatever kind an embellishment was loaded with is overwritten; other objects stay as they are.
void MonthPerPage::fixLoadedPages(PageList& pages, OvDoc&) const {
    for (OvPage& page : pages)
        for (OvPageObject& object : page.objects())
            if (object.isEmbellishment()) object.setEmbellishmentKind(getNewEmbellishmentKind());
}

wxString MonthPerPage::getPageName(int page) const {
    if (page == 0) return PartnerTextVariables::translate("Cover");
    const char* const months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                  "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    // Page 1 bears the start month: from 11, page 1 gives 10, "Nov", and page 3 gives 0, "Jan". A
    // start of 0 gives -1 for page 1, since the remainder keeps its sign, and adding 12 makes that
    // "Dec".
    const int month = (m_startMonth + page - 2) % 12;
    return PartnerTextVariables::translate(months[month < 0 ? month + 12 : month]);
}

}  // namespace Ov::DocType::Calendar
