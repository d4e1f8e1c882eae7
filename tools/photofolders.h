#pragma once

#include <wx/string.h>
#include <vector>

struct PhotoFolder {
    wxString name;
    wxString path;
};

/// Twelve kinds of photos that people bring, one kind in each folder below this one. They are drawn when they
/// aren't there yet; folders that somebody has added are listed, too.
std::vector<PhotoFolder> drawPhotoFolders(const wxString& parent);
