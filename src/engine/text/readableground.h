#pragma once

#include "engine/values/ovcolour.h"

namespace Ov {

/// Paper white, or dark grey below letters that would hardly be seen on white.
OvColour groundFor(const OvColour& letters);

}  // namespace Ov
