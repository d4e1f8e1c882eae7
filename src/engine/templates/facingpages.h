#pragma once

#include "engine/model/document/pagearea.h"

class OvPage;

namespace Ov::Template {

struct FacingPage {
    OvPage& page;
    PageArea area;
    bool mayChange = true;
};

/// Upper or lower edges of the photos that nearly meet those of the facing page come into one line with them,
/// or it would look like a mistake. What differs more looks intended. No head is cut for it, and no photo
/// grows until it prints coarse. Gaps between photos one above the other do likewise beside the fold, where
/// no photo loses more at its top.
void lineUpFacing(const FacingPage& left, const FacingPage& right);

}  // namespace Ov::Template
