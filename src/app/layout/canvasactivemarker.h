#pragma once

#include <wx/window.h>

#include "app/widgets/switchobject.h"

namespace Ov {

/// Stands under the page of a spread on which commands work, and points at it.
class CanvasActiveMarker : public wxWindow, public SwitchObject {
public:
    static constexpr int width = 10;
    static constexpr int margin = 2;
    static constexpr int height = int(width * 0.707 + 2 * margin);

    explicit CanvasActiveMarker(wxWindow* parent);
    void onSwitch() override;

private:
    void OnPaint(wxPaintEvent& event);
};

}  // namespace Ov
