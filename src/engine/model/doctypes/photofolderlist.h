#pragma once

#include <wx/string.h>

#include <vector>

#include "engine/model/doctypes/photosortorder.h"

/// The photos of some folders, folder by folder, each one in the given order. Workers read the disk while it
/// is made, behind a progress dialog if that takes long. Window thread.
class PhotoFolderList {
public:
    PhotoFolderList(const std::vector<wxString>& folders, PhotoSortOrder order);

    std::vector<wxString> files;      ///< full paths, each once
    std::vector<double> proportions;  ///< width by height of each file
    std::vector<int> widths;          ///< in pixels
    std::vector<wxString> leftOut;    ///< folders and photos that can't be read

    /// Tells the user what was left out, if anything.
    void reportLeftOut() const;

private:
    void addFolder(const wxString& folder, PhotoSortOrder order);
};
