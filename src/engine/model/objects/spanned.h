#pragma once

#include "engine/model/objects/ovpageobject.h"

namespace Ov {

/// It is one half of a photo over two pages.
inline bool isSpanned(const OvPageObject& object) {
    return object.getSpan().direction != SpanRecord::none;
}

}  // namespace Ov
