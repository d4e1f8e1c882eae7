#pragma once

#include <wx/string.h>

#include <cstdint>
#include <optional>

namespace Ov {

// A number that the disk keeps with a file, apart from what it holds; some disks keep none. The system lets
// users have names that begin with "user.". Any thread.

void writeFileAttribute(const wxString& path, const char* name, uint64_t number);
std::optional<uint64_t> readFileAttribute(const wxString& path, const char* name);

}  // namespace Ov
