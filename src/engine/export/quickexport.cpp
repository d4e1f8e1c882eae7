/*
 * Asks the user, before a quick proof is made, whether an existing Master File may go, and stops
 * the export if not.
 */
#include "engine/export/quickexport.h"

#include <wx/filefn.h>
#include <wx/filename.h>

#include "engine/core/messagetext.h"
#include "engine/settings/translate.h"

namespace Ov::Export {

PageProcessor::Answer QuickExport::preCheck() {
    const wxString path = m_context.masterFile.getPath();
    // Without a Master File there is nothing to ask.
    if (!wxFileExists(path)) return Answer::Continue;

    const wxString question = translate(
        "Warning\n\nA Master File exists for this project. Exporting a Quick Proof PDF will delete this "
        "Master File.\n\nProceed?");
    if (!m_context.observer.ask(wrapMessageText(question, 340), translate("QBF exists")))
        return Answer::Abort;
    // It goes once the proof is there: who cancels keeps it.
    if (wxFileName::IsDirWritable(wxPathOnly(path))) return Answer::Continue;
    // The folder's write access is tested before the export begins, because deleting a file
    // changes its folder.
    m_context.observer.refuse(
        translate("Couldn't delete QBF. Check that the file is not in use by another application."),
        translate("Export Error"));
    return Answer::Abort;
}

}  // namespace Ov::Export
