#pragma once

#include <wx/datetime.h>
#include <wx/string.h>

#include <cstdint>
#include <optional>
#include <set>

class ImageReference;

namespace Ov {

// What the caches on disk have in common.

/// 32 lower-case hexadecimal digits, always the same for a key. An index that names another file is not to be
/// trusted: the caches delete files.
wxString makeCacheFileName(const wxString& key);

void deleteFile(const wxString& path);
/// Deletes all files directly in the folder but those.
void deleteFilesExcept(const wxString& folder, const std::set<wxString>& names);
/// -1 when there is no such file.
int64_t lengthOf(const wxString& path);

/// A photo's time as the caches store it, moved by the size of its file: two that were copied within one
/// second may change names. None when it has no time that they could store.
std::optional<uint32_t> toCacheSeconds(const ImageReference& photo, const wxDateTime& photoTime);

}  // namespace Ov
