/*
 * Loads a table of old paths once, on first use, and turns stored paths into references by looking
 * them up there.
 */
#include "engine/model/objects/imagemap.h"

#include <wx/tokenzr.h>

#include "engine/settings/brandingconfig.h"

const ImageMap& ImageMap::getInstance() {
    static const ImageMap map(Ov::BrandingConfig::getInstance().readTable("imagemap.dat"));
    return map;
}

ImageMap::ImageMap(const wxString& table) {
    wxStringTokenizer lines(table, "\r\n", wxTOKEN_STRTOK);
    while (lines.HasMoreTokens()) {
        wxStringTokenizer fields(lines.GetNextToken(), "\t", wxTOKEN_STRTOK);
        const wxString path = fields.GetNextToken();
        // When a path occurs twice, the later line wins.
        m_references[path] = fields.GetNextToken();
    }
}

wxString ImageMap::resolve(const wxString& storedPath) const {
    if (storedPath.StartsWith("file://") || storedPath.StartsWith("pkg://")) return storedPath;
    wxString path = storedPath;
    path.Replace("\\", "/");
    const auto found = m_references.find(path);
    return found != m_references.end() ? found->second : "file://" + path;
}
