// Where the exports of a project lie: in its folder, under its name and a suffix.
#pragma once

#include <wx/string.h>

namespace Ov::Export {

/// "Trip MASTER.qbf"
wxString getMasterFilePath(const wxString& projectPath);
/// The project beside such a file; empty for one of another name.
wxString getProjectPath(const wxString& masterFile);
/// "Trip PROOF.pdf" or "Trip PREVIEW.pdf", as the partner calls it.
wxString getProofPath(const wxString& projectPath);
/// What earlier versions called the proof; empty where that is still its name.
wxString getFormerProofPath(const wxString& projectPath);

}  // namespace Ov::Export
