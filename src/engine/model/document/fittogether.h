#pragma once

#include <vector>

#include "engine/values/ovrect.h"

class OvPageObject;

namespace Ov {

/// All of them get smaller together, in their proportions, until the box around them lies in the middle of
/// this one.
void fitTogether(const std::vector<OvPageObject*>& objects, const OvRect& box);

}  // namespace Ov
