#pragma once

#include <wx/string.h>

#include <cstdint>

#include "engine/values/ovcolour.h"

namespace persist {
class ArchiveCursor;
}

/// The colour effects and the opacity that the user gave to one picture.
class ImageEffects {
public:
    ImageEffects() = default;
    ImageEffects(int greyIndex, int hue, int saturation, int opacity)
        : greyIndex(greyIndex), hue(hue), saturation(saturation), opacity(opacity) {}

    bool differs(const ImageEffects& other) const;
    /// Whether any colour changes; the opacity doesn't count.
    bool isActive() const { return greyIndex > 0 || hue != 0 || saturation != 0; }
    /// Names the effects in the keys of image caches.
    wxString getCacheKey() const;
    void serialize(persist::ArchiveCursor& archive);

    int32_t greyIndex = 0;  // above 0: a tone, drawn with the two colours
    int32_t hue = 0;
    int32_t saturation = 0;  // -128 leaves no colour
    int32_t opacity = 256;   // 256 is opaque
    OvColour duotoneClr1{0, 0, 0};
    OvColour duotoneClr2{255, 255, 255};
};
