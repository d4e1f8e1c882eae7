#pragma once

#include <wx/string.h>

#include <cstdint>
#include <vector>

/// What the program knows about itself from its build, whatever the partner calls it, and the memory of the
/// machine. Any thread.
class VersionInfo {
public:
    /// Texts that the crash reporter needs before any settings can be read.
    enum ResourceString { crashServerAddress = 2, crashAttachments = 3 };

    static wxString getProductName();
    /// In four parts.
    static wxString getProductVersion();
    static uint64_t getTotalPhysicalMemory();

    /// Empty when there is no such text.
    static wxString loadResourceString(int number);
    /// The same, split at "|".
    static std::vector<wxString> loadResourceStringList(int number);
};
