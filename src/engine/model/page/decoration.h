#pragma once

#include "engine/model/objects/ovpageobject.h"

namespace Ov {

/// What a template brings under this tag is part of its design: it goes when the next template comes.
inline constexpr char decorationTag[] = "templateDecoration";
/// What a template has locked itself is kept from the user's hands, but not from the next template.
inline constexpr char templateLockTag[] = "templateLock";

/// Whoever made the page wants it to stay there, whatever layout comes.
inline bool outlivesLayouts(const OvPageObject& object) {
    return object.lockDelete && !object.getTagTable().find(templateLockTag);
}

}  // namespace Ov
