#pragma once

#include <wx/string.h>

#include <vector>

/// Which installed fonts the font dialog leaves out.
class FontRewriteRule {
public:
    bool excludes() const { return replacement == "(exclude)"; }

    wxString pattern;  // a regular expression, searched anywhere in a face's name
    wxString replacement;
};

class FontRewriteRules : public std::vector<FontRewriteRule> {
public:
    /// A line for each rule: pattern, tab, replacement. Other lines are skipped.
    static FontRewriteRules parse(const wxString& text);
    /// The rules when the partner gives none: names that begin with a point.
    static FontRewriteRules defaults() { return parse("^\\.\t(exclude)"); }
};
