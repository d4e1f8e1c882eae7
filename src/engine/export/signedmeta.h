// "meta.txt" of a Master File: lines of key and value below a line with their signature.
#pragma once

#include <wx/string.h>

#include <map>
#include <optional>

namespace Ov::Export {

/// The lines with their signature above them.
wxString signMetaText(const wxString& lines);

using MetaValues = std::map<wxString, wxString>;
/// Keys and values without blanks around them; of a key that comes twice the last. Nothing for a file that is
/// no Master File, or whose signature doesn't fit. Any thread.
std::optional<MetaValues> readSignedMeta(const wxString& masterFilePath);

}  // namespace Ov::Export
