#pragma once

#include <wx/string.h>

#include <map>

/// Pictures once came with the program and were stored by their paths; the branding's table "imagemap.dat"
/// says which references stand for them now. Read only, on any thread.
class ImageMap {
public:
    static const ImageMap& getInstance();
    /// A line of the table holds the old path and, after tabs, the reference.
    explicit ImageMap(const wxString& table);

    /// The reference for a picture's path as a file holds it.
    wxString resolve(const wxString& storedPath) const;

private:
    std::map<wxString, wxString> m_references;
};
