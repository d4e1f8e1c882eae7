// A network folder that has dropped out lets whoever asks for a file wait, perhaps for ever, and nothing ends
// that. So others ask here, and one waits for them only so long. Any thread.
#pragma once

#include <wx/string.h>

#include <chrono>
#include <cstdint>
#include <optional>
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

/// For each path in its order, or none when its disk hangs. Then all others in that folder have no answer
/// either, at once, until the disk is back.
std::vector<std::optional<DiskAnswer>> askDisk(const std::vector<wxString>& paths);

/// None when the disk hasn't answered within that time.
std::optional<bool> isFolderThere(const wxString& folder, std::chrono::milliseconds patience = diskPatience);

}  // namespace Ov::Media
