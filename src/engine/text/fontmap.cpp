/*
 * Reads the branding's face table on the first lookup and answers from that map from then on.
 * defaultFace hands the lookup to AppSettings before it asks for the default face, so the table is
 * in place by then.
 */
#include "engine/text/fontmap.h"

#include <wx/tokenzr.h>

#include "engine/settings/appsettings.h"
#include "engine/settings/brandingconfig.h"

namespace Ov {
namespace {

wxString unescape(wxString name) {
    name.Replace("\\t", "\t");
    name.Replace("\\n", "\n");
    return name;
}

}  // namespace

wxString FontMap::lookup(const wxString& face) {
    static const std::map<wxString, wxString> table =
        parse(BrandingConfig::getInstance().readTable("fontMap.dat"));
    const auto found = table.find(face);
    return found == table.end() ? wxString() : found->second;
}

std::map<wxString, wxString> FontMap::parse(const wxString& text) {
    std::map<wxString, wxString> table;
    for (const wxString& line : wxStringTokenize(text, "\r\n", wxTOKEN_STRTOK)) {
        const wxArrayString pieces = wxStringTokenize(line, "\t", wxTOKEN_STRTOK);
        if (pieces.empty()) continue;
        // Names are unescaped only after the split, so a written "\t" can't pass for a separator.
        // A repeated face keeps its last line, and a face alone on its line maps to an empty name.
        table[unescape(pieces[0])] = pieces.size() > 1 ? unescape(pieces[1]) : wxString();
    }
    return table;
}

wxString defaultFace() {
    static const bool connected = [] {
        AppSettings::setFontSubstitution(FontMap::lookup);
        return true;
    }();
    (void)connected;
    return AppSettings::getInstance().getDefaultTextStyleFont();
}

}  // namespace Ov
