#pragma once

#include <wx/string.h>

#include <cstddef>
#include <string>

namespace Ov {

// Files that have their name only once they are whole: until then, and when anything fails, the old one
// stays. Any thread.
//
// The toolkit's wxTempFile, wxTextFile, wxCopyFile and wxRenameFile do the same, but change the file mask of
// the whole process for a moment. Two threads at once could leave it so that nobody may read a new file.

enum class FileUse {
    cache,     ///< for whoever could read the old one; a power cut may take it
    personal,  ///< for its user alone, and on the disk before the old one goes
};

/// False, with the system's error in errno, when it can't be written.
bool writeWholeFile(const wxString& path, const void* bytes, size_t size, FileUse use);
/// The same up to the moment when the file takes its name: answers the one that it has until then, else none.
std::string writeBeside(const wxString& path, const void* bytes, size_t size, FileUse use);
/// Within a disk, over what is there. False, with the system's error in errno, when all stays as it was.
bool moveFile(const wxString& from, const wxString& to);
/// With its rights, under a name that is free, and on the disk when it returns. Half a copy may stay where
/// that fails; the log says why.
bool copyFile(const wxString& from, const wxString& to);
/// A new name lies in its folder, which reaches the disk half a minute later. Who has told the user that a
/// file is there must not wait for that: a stick may be pulled out at once.
void flushFolderOf(const wxString& path);

}  // namespace Ov
