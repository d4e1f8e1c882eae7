/*
 * Lists the objects of the inner pages of which nothing can be seen, and shows such a list to the
 * user. The search changes nothing and returns plain text, so its lines can still be shown when
 * the objects are gone.
 */
#include "engine/model/document/lostobjects.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/document/onpage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/platform/guithread.h"
#include "engine/settings/shortlist.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

wxString nameOf(const OvPageObject& object) {
    const auto* picture = dynamic_cast<const OvPicture*>(&object);
    return picture ? picture->getImageReference().name : object.getText().BeforeFirst('\n');
}

}  // namespace

std::vector<wxString> findLostObjects(const OvDoc& document) {
    std::vector<wxString> lost;
    // The cover is left out, and so is page 1 unless it is a left page.
    for (int page = document.isLeftPage(1) ? 1 : 2; page <= document.getNrPages(); ++page) {
        for (const OvPageObject& object : document.getPage(page).objects()) {
            const OvPageObject* otherHalf = document.getSpanPartnerOf(page, object);
            const int facing = object.getSpan().getNeighbourPage(page);
            // An object without a name would give an empty line. A half beside its page isn't lost
            // while its partner can be seen on the facing page.
            if (nameOf(object).empty() || isOnPage(document, page, object) ||
                (otherHalf && isOnPage(document, facing, *otherHalf)))
                continue;
            lost.push_back(translate("Page %s: %s", document.getDocType().getPageName(page), nameOf(object)));
        }
    }
    return lost;
}

void reportLostObjects(const std::vector<wxString>& objects) {
    if (objects.empty()) return;
    const wxString text =
        translate("These lay entirely beside their page, where nobody sees them, and have been removed:");
    postNotice(text + "\n" + listShortly(objects), translate("Photo Off Page"));
}

}  // namespace Ov
