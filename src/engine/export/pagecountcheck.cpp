/*
 * Asks DocWarningList to describe the excess pages and, unless that text is empty, shows it to the
 * user through the observer before aborting.
 */
#include "engine/export/pagecountcheck.h"

#include "engine/export/docwarninglist.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov::Export {

PageProcessor::Answer PageCountCheck::preCheck() {
    const wxString excess = DocWarningList::describeExcessPages(m_context.document);
    if (excess.empty()) return Answer::Continue;
    m_context.observer.refuse(excess, PartnerTextVariables::translate("Export warning"));
    return Answer::Abort;
}

}  // namespace Ov::Export
