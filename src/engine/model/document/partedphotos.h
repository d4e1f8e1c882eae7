#pragma once

#include "engine/values/ovrect.h"

class OvPage;
class OvPageObject;

namespace Ov {

struct PageArea;

/// A photo that lay over two pages has come to the fold of the one that keeps it. One that is wider than that
/// page gets smaller until it is seen whole. Where it hides others there, or they hide it, it takes the part
/// of the page that it covered before; if that would make a stamp of it, the others give it room.
void settlePartedPhoto(OvPage& page, OvPageObject& photo, const OvRect& before, const PageArea& area);

}  // namespace Ov
