#pragma once

#include "engine/media/store.h"
#include "engine/settings/appsettings.h"

/// The templates, styles and themes that ship with the program.
inline void installContent() {
    static std::once_flag installed;
    std::call_once(installed, [] {
        Ov::Media::Store::instance().reloadPackageLists(Ov::AppSettings::getInstance().getSoftwareCode());
    });
}
