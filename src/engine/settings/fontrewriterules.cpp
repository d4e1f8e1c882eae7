#include "engine/settings/fontrewriterules.h"

#include <wx/tokenzr.h>

FontRewriteRules FontRewriteRules::parse(const wxString& text) {
    FontRewriteRules rules;
    // A carriage return stays part of the line, and its rule then excludes nothing: partners' files count on
    // it.
    wxStringTokenizer lines(text, "\n", wxTOKEN_STRTOK);
    while (lines.HasMoreTokens()) {
        const wxArrayString parts = wxStringTokenize(lines.GetNextToken(), "\t", wxTOKEN_STRTOK);
        if (parts.size() == 2) rules.push_back({parts[0], parts[1]});
    }
    return rules;
}
