#pragma once

#include <wx/event.h>

#include "engine/online/packageinstaller.h"

namespace Ov {

class HotPackInstallEvent;
inline const wxEventTypeTag<HotPackInstallEvent> EVT_HOT_PACK_INSTALL(wxNewEventType());

/// Asks the main window to install what the index lists, while the program runs.
class HotPackInstallEvent : public wxEvent {
public:
    explicit HotPackInstallEvent(PackageInstaller::Kind kind)
        : wxEvent(0, EVT_HOT_PACK_INSTALL), kind(kind) {}
    wxEvent* Clone() const override { return new HotPackInstallEvent(*this); }

    PackageInstaller::Kind kind;
};

}  // namespace Ov
