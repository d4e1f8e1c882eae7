/*
 * Looks for a reason not to export before any page is processed, and shows the first one found to
 * the user.
 */
#include "engine/export/projectcheck.h"

#include "engine/core/files.h"
#include "engine/core/messagetext.h"
#include "engine/export/docwarninglist.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"

namespace Ov::Export {

PageProcessor::Answer ProjectCheck::preCheck() {
    const wxString obstacle = describeObstacle();
    if (obstacle.empty()) return Answer::Continue;
    // The text is wrapped for display, and the export ends here without an exception.
    m_context.observer.refuse(wrapMessageText(obstacle, 340).Trim(), translate("Export warning"));
    return Answer::Abort;
}

wxString ProjectCheck::describeObstacle() const {
    if (m_context.document.hasPagesNeedingLayout()) {
        return translate(
            "The project was saved on the Sort tab, and its pages have no layout yet. Please open it, go "
            "from there to the Layout tab, and save it before you export it.");
    }
    // Draft paths are tested, as those are the names written to first. The Master File's name
    // doesn't count for a quick export.
    if (isNameTooLong(m_context.proofFile.getDraftPath()) ||
        (!m_context.quick && isNameTooLong(m_context.masterFile.getDraftPath()))) {
        return translate("The file's name is too long.") + "\n\n" +
               translate(
                   "The exported files are named after the project, with a few letters more. Please save it "
                   "under a shorter name before you export it.");
    }
    // Passed on as it is: an empty text lets the export go on.
    return DocWarningList::describeExcessPages(m_context.document);
}

}  // namespace Ov::Export
