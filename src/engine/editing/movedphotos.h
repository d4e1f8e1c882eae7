// Where photos have gone that lay beside one that the user has located.
#pragma once

#include <wx/string.h>

#include <map>
#include <optional>
#include <vector>

class OvDoc;

namespace Ov {

bool isReadablePhoto(const wxString& location);
/// Cameras write capitals, and copying may have changed them, or how accents are written.
bool isSameFileName(const wxString& a, const wxString& b);

/// Where the user has located a photo.
struct LocatedFolder {
    wxString path;
    bool keepsTimes = false;  ///< copying can give all photos new ones
};
/// By the folders where the photos had been.
using LocatedFolders = std::map<wxString, LocatedFolder>;
/// Before the photo is relinked to its file.
LocatedFolder describeFolder(const OvDoc& document, const wxString& photo, const wxString& location);

/// All in which findMovedPhoto looks for one of the photos, each once.
std::vector<wxString> listSearchedFolders(const std::vector<wxString>& photos, const LocatedFolders& folders);
/// A file of the photo's name that can only be that photo. Two cameras give their photos the same names, and
/// copying can give them the same times. So first comes the folder where the photo's neighbours went, then
/// one that has moved along with a located one, and then these themselves. In a folder that isn't its own,
/// the file must also have the photo's shape, and belong to no other photo of the project.
std::optional<wxString> findMovedPhoto(const OvDoc& document, const wxString& photo,
                                       const LocatedFolders& folders);

}  // namespace Ov
