/*
 * Builds the paths of a project's exports from its folder, its name without the extension and a
 * suffix, and finds the way back from a master file by cutting the suffix off. The software code
 * decides between the two names of the proof, and both of these go through the translation.
 */
#include "engine/export/exportpaths.h"

#include <wx/filename.h>

#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov::Export {
namespace {

constexpr const char* masterSuffix = " MASTER.qbf";

wxString besideProject(const wxString& projectPath, const wxString& suffix) {
    const wxFileName project(projectPath);
    return project.GetPathWithSep() + project.GetName() + suffix;
}

bool partnerSaysProof() {
    const std::set<wxString> codes{"ORV", "ORP", "ORT", "NZV", "NZR"};
    return codes.contains(AppSettings::getInstance().getSoftwareCode());
}

wxString previewPath(const wxString& projectPath) {
    return besideProject(projectPath, translate(" PREVIEW.pdf"));
}

}  // namespace

wxString getMasterFilePath(const wxString& projectPath) {
    return besideProject(projectPath, masterSuffix);
}

// EndsWith leaves what stands before the suffix in project, folder included: "Trip MASTER.qbf"
// becomes "Trip.qbk".
wxString getProjectPath(const wxString& masterFile) {
    wxString project;
    return masterFile.EndsWith(masterSuffix, &project) ? project + ".qbk" : wxString();
}

wxString getProofPath(const wxString& projectPath) {
    if (!partnerSaysProof()) return previewPath(projectPath);
    return besideProject(projectPath, translate(" PROOF.pdf"));
}

wxString getFormerProofPath(const wxString& projectPath) {
    const wxString former = previewPath(projectPath);
    // They are equal for codes that partnerSaysProof doesn't list, and wherever both suffixes
    // translate alike.
    return former == getProofPath(projectPath) ? wxString() : former;
}

}  // namespace Ov::Export
