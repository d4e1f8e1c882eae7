#pragma once

#include <vector>

#include "engine/templates/doc.h"

namespace Ov::Template {

// The templates in the user's folder. Writing throws as Doc::save does. Window thread.

/// "LS_03_Name.qft" in the folder where templates are saved.
wxString savedTemplatePath(int orientation, int photoPlaces, const wxString& name);
/// The number in that name: pictures of every kind, and the places for more.
int countForFileName(const OvPage& page);
/// As the user last chose them.
SaveOptions lastSaveOptions();
/// The paths of those that the content store knows; damaged ones too, where their name has this orientation.
std::vector<wxString> listSavedTemplates(int orientation);

/// Every inner page, numbered in tens. The content store finds them when it is next built.
void saveAllPages(const OvDoc& document);
/// A square and a portrait twin of every "LS_" file that is a template.
void saveReshapedTwins();

}  // namespace Ov::Template
