#pragma once

#include <wx/string.h>

#include <map>

namespace Ov {

/// The entries of a text with lines such as: key = "value". Other lines are skipped.
class KeyValueFile : public std::map<wxString, wxString> {
public:
    KeyValueFile() = default;
    explicit KeyValueFile(const wxString& text) { load(text); }

    /// Later lines win over earlier ones and over what was there.
    void load(const wxString& text);
    /// The other's values win.
    void merge(const KeyValueFile& other);
    /// Replaces each key in the text by its value, in the order of the keys: a value may hold later keys.
    void expand(wxString& text) const;
};

}  // namespace Ov
