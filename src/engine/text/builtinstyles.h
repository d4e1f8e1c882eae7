#pragma once

#include <cstdint>
#include <span>

#include "engine/text/stylesheet.h"
#include "engine/values/ovcolour.h"
#include "engine/values/textalignment.h"

/// One style that a new document starts with; without a face it has the branding's default one.
struct BuiltInStyle {
    const char* id;
    const char* name;
    const char* face;
    double size;
    TextAlignment alignment;
    int32_t flags;
    OvColour colour;
    int32_t displayOrder = 0;
    bool includeInDialog = false;
};

std::span<const BuiltInStyle> commonStyles();
/// Those that only this product has, or has otherwise.
std::span<const BuiltInStyle> builtInStyles(StyleSheet::Product product);
