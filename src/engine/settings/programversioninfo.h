#pragma once

#include "engine/settings/versionnumber.h"

namespace Ov {

/// The running program's own version.
class ProgramVersionInfo {
public:
    static const VersionNumber& getInstance();
};

}  // namespace Ov
