#pragma once

#include "engine/model/renderer.h"

namespace Ov {

// What photo placeholders are drawn with. All plain values, made anew for every caller, so that any thread
// may draw them.

inline Renderer::Pen placeholderLightPen() {
    return {{187, 187, 187}, 1, Surface::Line::solid};
}
inline Renderer::Pen placeholderDarkPen() {
    return {{128, 128, 128}, 1, Surface::Line::solid};
}
inline Font placeholderLabelFont() {
    return Font(FontSpec{"Tahoma", 10, 700, false, false});
}

}  // namespace Ov
