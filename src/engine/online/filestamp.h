#pragma once

#include <wx/datetime.h>
#include <wx/string.h>

namespace Ov {

/// What tells that a file has changed, without reading it.
struct FileStamp {
    /// That of a missing file has the size -1.
    static FileStamp of(const wxString& path);
    static FileStamp ofOpenFile(int descriptor);

    wxDateTime getModificationTime() const { return wxDateTime(time_t(seconds)); }
    bool operator==(const FileStamp&) const = default;

    int64_t size = -1;
    int64_t seconds = 0;
    int64_t nanoseconds = 0;
};

}  // namespace Ov
