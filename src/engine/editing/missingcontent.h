// What a project names and this computer doesn't have, and what can be done about it. A photo is meant by its
// location: all its pictures, and both halves of one that goes over two pages, fare alike. Each function
// names the document as the working one itself, and only while it runs.
#pragma once

#include <wx/string.h>

#include <optional>
#include <set>
#include <vector>

class OvDoc;

namespace Ov {

/// Both included; 0 is the cover.
struct PageSpan {
    int first;
    int last;
};

struct MissingImages {
    std::set<wxString> packages;
    std::vector<wxString> photos;  // each once, in the order of the book
};
MissingImages collectMissingImages(const OvDoc& document, PageSpan pages);
/// The packages of frames that aren't installed.
std::set<wxString> collectMissingFrames(const OvDoc& document, PageSpan pages);

/// On all pages. A photo of other proportions gets the missing one's room, as if it had been dropped there;
/// answers the first page with such a one.
std::optional<int> relinkPhoto(OvDoc& document, const wxString& photo, const wxString& location);
/// The places name the file, unless they keep the object type and so remain a calendar's own.
void replaceWithPlaceholders(OvDoc& document, PageSpan pages, const wxString& photo, bool keepObjectType);
/// A calendar keeps the empty places.
void removePhoto(OvDoc& document, PageSpan pages, const wxString& photo);
/// For photos that were away when the project was opened: reads how the camera was held. Answers their pages.
std::set<int> readPhotoTurns(OvDoc& document, const std::set<wxString>& photos);

}  // namespace Ov
