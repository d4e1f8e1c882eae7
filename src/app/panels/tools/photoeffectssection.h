#pragma once

#include <wx/weakref.h>

#include <array>
#include <functional>
#include <memory>
#include <optional>

#include "app/widgets/sizerwindow.h"
#include "engine/values/imageeffects.h"

namespace Ov {

class CanvasCmdMovePageObjects;
class CanvasPanel;
class ColourButton;
class ColourChoiceDialog;
class ColourChoiceEvent;
class SwitchStateButton;

/// Tone, hue, saturation and opacity of the selected photos. It shows those of the first one, and follows the
/// selection when the program is idle.
class PhotoEffectsSection : public SizerWindow, public SwitchObject {
public:
    /// Plus the tone, the number of the colour, and 0 hue, 1 saturation, 2 opacity.
    enum { firstToneId = 10400, firstSwatchId = 10410, firstSliderId = 10420 };

    PhotoEffectsSection(wxWindow* parent, CanvasPanel& canvasPanel);
    ~PhotoEffectsSection() override;

    void setWheelHandler(std::function<void(wxMouseEvent&)> handler) { m_onWheel = std::move(handler); }
    /// The whole drag becomes one step of undo, or none when the slider stands where it began.
    void endSliding();
    void onSwitch() override;

private:
    struct Slider {
        SliderRow row;
        std::array<SwitchStaticBitmap*, 2> ends;
    };
    struct Drag {
        int slider;
        int from;
        int to;
        std::unique_ptr<CanvasCmdMovePageObjects> before;
    };

    wxSizer* makeToneRow();
    void addSlider(int number);

    void followSelection();
    /// Dimmed, with the neutral values, without any.
    void show(const std::optional<ImageEffects>& effects);
    void showValue(int slider, int value);

    void onSliderMoved(int slider);
    void onSliderLeft(int slider);
    void onTone(wxCommandEvent& event);
    void onSwatch(wxCommandEvent& event);
    void onColourChosen(ColourChoiceEvent& event);

    CanvasPanel& m_canvasPanel;
    std::array<SwitchStateButton*, 4> m_tones{};
    std::array<ColourButton*, 2> m_swatches{};
    std::array<Slider, 3> m_sliders{};
    std::function<void(wxMouseEvent&)> m_onWheel;

    std::optional<ImageEffects> m_shown;
    bool m_isStale = true;  // the controls may show something else than that
    std::optional<Drag> m_drag;
    wxWeakRef<ColourChoiceDialog> m_colourDialog;
    int m_chosenSwatch = 0;
};

}  // namespace Ov
