#pragma once

#include "engine/model/objects/ovpageobject.h"

namespace Ov {

/// What a template brings under this tag is part of its design: it goes when the next template comes.
inline constexpr char decorationTag[] = "templateDecoration";
/// What a template has locked itself is kept from the user's hands, but not from the next template.
/// Whoever locks it by hand takes the mark away.
inline constexpr char templateLockTag[] = "templateLock";

inline bool isLockedByTemplate(const OvPageObject& object) {
    const TagEntry* ofTemplate = object.getTagTable().find(templateLockTag);
    return ofTemplate && !ofTemplate->value.empty();
}

/// Whoever made the page wants it to stay there, whatever layout comes.
inline bool outlivesLayouts(const OvPageObject& object) {
    return object.lockDelete && !isLockedByTemplate(object);
}

/// A sticker, mat or card that a template has brought.
inline bool isTemplatesSticker(const OvPageObject& object) {
    return object.isEmbellishment() && object.getTagTable().find(decorationTag);
}

inline bool isUsersSticker(const OvPageObject& object) {
    return object.isEmbellishment() && !object.isBackground() && !isTemplatesSticker(object);
}

/// Nobody has written anything into this text, or could have.
inline bool holdsTemplatesWords(const OvPageObject& text) {
    const TagEntry* ofTemplate = text.getTagTable().find(decorationTag);
    return text.isPlaceholder() || text.getText().empty() ||
           (ofTemplate && ofTemplate->value == text.getText()) || (text.lockText && isLockedByTemplate(text));
}

/// A text that a template has brought, whatever stands there now.
inline bool hadTemplatesPlace(const OvPageObject& text) {
    return !text.getDefaultText().empty() || text.getTagTable().find(decorationTag);
}

}  // namespace Ov
