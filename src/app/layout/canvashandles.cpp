/*
 * Loads the handle pictures from the branding when they are first asked for, and shares that one
 * set from then on.
 */
#include "app/layout/canvashandles.h"

#include "engine/image/brandingimage.h"

namespace Ov {

const CanvasHandles& CanvasHandles::instance() {
    static const CanvasHandles handles;
    return handles;
}

CanvasHandles::CanvasHandles() {
    // In the order of Place, which indexes both sets: "t-r" is third and so becomes topRight.
    const char* const places[] = {"t-l", "t", "t-r", "l", "r", "b-l", "b", "b-r"};
    for (size_t i = 0; i < std::size(places); ++i) {
        loadBrandingImage(wxString("handle_size_") + places[i] + ".png", size[i]);
        loadBrandingImage(wxString("handle_crop_") + places[i] + ".png", crop[i]);
    }
    loadBrandingImage("handle_rotate.png", rotate);
    loadBrandingImage("handle_rotate_topmost.png", rotateTopmost);
}

}  // namespace Ov
