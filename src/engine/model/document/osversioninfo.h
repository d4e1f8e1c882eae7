#pragma once

#include <wx/string.h>

namespace persist {
class ArchiveCursor;
}

/// The system on which a project was saved; a new one tells of the running system.
class OSVersionInfo {
public:
    OSVersionInfo();

    /// Whether the project that was loaded comes from an edition for another kind of desktop.
    bool hasChanged() const { return !samePlatform; }
    void serialize(persist::ArchiveCursor& archive);

    bool samePlatform = true;
    wxString osVersion;
};
