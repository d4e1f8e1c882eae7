// A network folder that has dropped out lets whoever asks for a file wait, perhaps for ever, and nothing ends
// that. So others ask here, and one waits for them only so long. Any thread.
#pragma once

#include <wx/string.h>

#include <chrono>
#include <cstdint>
#include <optional>
#include <set>
#include <vector>

namespace Ov::Media {

struct DiskAnswer {
    enum Kind { nothing, file, folder, other };

    Kind kind = nothing;
    int64_t time = 0;  ///< nanoseconds
    int64_t size = 0;
};

/// Disks that sleep take some seconds. Tests have less time.
inline std::chrono::milliseconds diskPatience{10'000};

/// For each path in its order, or none when its folder hangs, which keeps no other waiting longer than that.
/// Until the folder is back, nothing in it has an answer, and that at once.
std::vector<std::optional<DiskAnswer>> askDisk(const std::vector<wxString>& paths);

/// Those that are there. All are asked for at once: each that hangs by itself would cost its time.
std::set<wxString> findFolders(const std::set<wxString>& folders);
/// None when the disk hasn't answered within that time.
std::optional<bool> isFolderThere(const wxString& folder, std::chrono::milliseconds patience = diskPatience);
/// False when it surely isn't, which is known at once. A disk that takes longer may only be asleep.
bool mayFolderBeThere(const wxString& folder);

}  // namespace Ov::Media
