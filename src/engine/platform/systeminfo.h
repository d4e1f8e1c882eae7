#pragma once

#include <wx/string.h>

#include <cstdint>

namespace Ov {

/// "linux-6.1"
wxString getOsVersionText();

/// Bytes; all 0 when the system doesn't tell.
struct MemoryStatus {
    uint64_t physicalTotal = 0;
    uint64_t physicalFree = 0;  ///< what programs can still get
    uint64_t pagingTotal = 0;   ///< physical memory and swap
    uint64_t pagingFree = 0;
    uint64_t addressSpaceTotal = 0;
    uint64_t addressSpaceFree = 0;
};
MemoryStatus getMemoryStatus();

/// As the user's desktop names them; the home folder when it doesn't.
wxString findDocumentsDir();
wxString findPicturesDir();

/// In bytes, 0 when the file can't be read.
double getFileSize(const wxString& path);
/// What the user may still write in the folder's file system; -1 when it can't be told.
int64_t getFreeSpace(const wxString& folder);
/// The name of the folder's file system: where it is mounted.
wxString findMountPoint(const wxString& folder);

}  // namespace Ov
