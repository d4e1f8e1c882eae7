#pragma once

#include "engine/values/ovrect.h"

class OvPage;

namespace Ov::Template {

/// Narrows the places of a layout that would cut off the tops of the page's photos, where heads are. What
/// stands above or below them gets as narrow, and the others close up: no edge is out of line, and all stay
/// as high as they are. A photo alone keeps its sides, too, as far as there is room.
void giveHeadroom(OvPage& layout, const OvPage& page, const OvRect& room);

}  // namespace Ov::Template
