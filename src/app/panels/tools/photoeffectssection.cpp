/*
 * Lets the user change tone, duotone colours, hue, saturation and opacity of the selected photos.
 * The tables below describe the controls, and the position of an entry is also its offset from the
 * first id of its group. In idle time followSelection() reads the first selected picture into
 * m_shown, and show() sets the controls from it. Tones and colours go straight to
 * changePictures(), while a slider writes to the photos as it moves and keeps their former state
 * in m_drag. endSliding() then turns the drag into a single command, so it has to run before
 * anything else changes the page.
 */
#include "app/panels/tools/photoeffectssection.h"

#include <wx/sizer.h>

#include <cmath>
#include <utility>

#include "app/dialogs/colour/colourchoicedialog.h"
#include "app/layout/canvaspanel.h"
#include "app/panels/tools/toolbuttons.h"
#include "app/widgets/colourbutton.h"
#include "app/widgets/mainwindow.h"
#include "app/widgets/switchcheckbox.h"
#include "app/widgets/switchslider.h"
#include "app/widgets/switchstaticbitmap.h"
#include "app/widgets/switchstatictext.h"
#include "engine/commands/canvascmdmovepageobjects.h"
#include "engine/commands/edits.h"
#include "engine/editing/effects.h"
#include "engine/editing/queries.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

/// In the order of ImageEffects::greyIndex.
constexpr struct {
    const char* icon;
    const char* name;
} tones[] = {{"none", "Full colour"}, {"grey", "Greyscale"}, {"warm", "Warm"}, {"duo", "Two colours"}};
// The place of "duo" in tones. As the last entry it also bounds the ids of the tone buttons, 10400
// to 10403, so a tone added behind it needs a wider Bind() in the constructor.
constexpr int twoColours = 3;

constexpr struct {
    const char* name;
    OvColour ImageEffects::*member;
    // Goes with an ImageEffects in which just this member has been set, to name the one that
    // counts.
    unsigned field;
} swatches[] = {{"Colour of the shadows", &ImageEffects::duotoneClr1, EffectField::duotoneClr1},
                {"Colour of the highlights", &ImageEffects::duotoneClr2, EffectField::duotoneClr2}};

constexpr struct SliderKind {
    const char* icon;
    const wchar_t* label;
    int minimum;
    int maximum;
    int neutral;
    double factor;  // from the slider to the effect
    int32_t ImageEffects::*member;
    unsigned field;
    // True for sliders that go dim as soon as greyIndex is above 0; opacity works with every tone.
    bool yieldsToTone;

    // Rounds, so that a value survives the way there and back: opacity 2 is stored as 5 (5.12),
    // and 5 / 2.56 = 1.95 gives 2 again, where cutting off would give 1.
    int valueOf(const ImageEffects& effects) const { return int(std::lround(effects.*member / factor)); }
    ImageEffects effectsAt(int value) const {
        ImageEffects effects;
        // All other members keep their defaults, so the result is of use only together with the
        // field of this kind.
        effects.*member = int32_t(std::lround(value * factor));
        return effects;
    }
} sliderKinds[] = {
    {"hue", L"Hue %s°", -180, 180, 0, 1, &ImageEffects::hue, EffectField::hue, true},
    {"saturation", L"Saturation %s", -128, 127, 0, 1, &ImageEffects::saturation, EffectField::saturation,
     true},
    {"opacity", L"Opacity %s %%", 0, 100, 100, 2.56, &ImageEffects::opacity, EffectField::opacity, false},
};

}  // namespace

PhotoEffectsSection::PhotoEffectsSection(wxWindow* parent, CanvasPanel& canvasPanel)
    : SizerWindow(parent, wxID_ANY), m_canvasPanel(canvasPanel) {
    SetSizer(new wxBoxSizer(wxVERTICAL));
    GetSizer()->Add(makeToneRow(), wxSizerFlags().Border(wxBOTTOM, 6));
    for (int i = 0; i < int(m_sliders.size()); ++i) addSlider(i);
    // Named with its class because virtual calls do not reach derived classes from a constructor.
    // It comes before show(), which clears the stale mark that this sets.
    PhotoEffectsSection::onSwitch();
    show({});

    Bind(wxEVT_BUTTON, &PhotoEffectsSection::onTone, this, firstToneId, firstToneId + twoColours);
    Bind(wxEVT_BUTTON, &PhotoEffectsSection::onSwatch, this, firstSwatchId, firstSwatchId + 1);
    Bind(EVT_COLOUR_CHOICE, &PhotoEffectsSection::onColourChosen, this);
    // The update event of the section's own id serves as a regular tick; nothing is enabled or
    // disabled through the event itself.
    Bind(
        wxEVT_UPDATE_UI, [this](wxUpdateUIEvent&) { followSelection(); }, GetId());
}

// Stands here because Drag owns a CanvasCmdMovePageObjects, which the header only declares;
// deleting it needs the full type.
PhotoEffectsSection::~PhotoEffectsSection() = default;

wxSizer* PhotoEffectsSection::makeToneRow() {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    for (size_t i = 0; i < m_tones.size(); ++i) {
        const wxString icon = wxString("tools-tone-") + tones[i].icon;
        m_tones[i] = new SwitchStateButton(this, firstToneId + i, icon + ".png", icon + "-on.png", "", "",
                                           translate(tones[i].name), Tools::textStyle, Tools::ground);
        row->Add(m_tones[i]);
    }
    row->AddSpacer(Tools::cell);
    // A swatch is 28 - 2 * 4 = 20 wide, and the border on all sides brings it back to a full cell.
    constexpr int inset = 4;
    for (size_t i = 0; i < m_swatches.size(); ++i) {
        m_swatches[i] = new ColourButton(this, firstSwatchId + i, *wxWHITE, wxDefaultPosition,
                                         wxSize(Tools::cell - 2 * inset, Tools::cell - 2 * inset));
        m_swatches[i]->SetToolTip(translate(swatches[i].name));
        row->Add(m_swatches[i], wxSizerFlags().Border(wxALL, inset));
    }
    return row;
}

void PhotoEffectsSection::addSlider(int number) {
    const SliderKind& kind = sliderKinds[number];
    Slider& slider = m_sliders[number];
    const wxString icon = wxString("tools-") + kind.icon;
    slider.ends = {addStaticBitmap(icon + "-low.png", Tools::ground),
                   addStaticBitmap(icon + "-high.png", Tools::ground)};
    // The slider gets what the two end icons leave of the 7 * 28 = 196 of the grid. Just the first
    // is measured, so both must be equally wide.
    const int width = Tools::columns * Tools::cell - 2 * slider.ends[0]->GetBestSize().x;
    slider.row = addSliderRow(GetSizer(), firstSliderId + number, kind.minimum, kind.maximum, kind.neutral,
                              slider.ends[0], slider.ends[1], width, Tools::textStyle, Tools::ground);
    wxSlider& control = *slider.row.slider;
    control.SetTick(kind.neutral);  // the knob clings to it, too
    control.SetPageSize(10);
    control.Bind(wxEVT_SLIDER, [=, this](wxCommandEvent&) { onSliderMoved(number); });
    control.Bind(wxEVT_SCROLL_CHANGED, [=, this](wxScrollEvent&) { onSliderLeft(number); });
    // A click that moves nothing sends neither.
    control.Bind(wxEVT_LEFT_UP, [=, this](wxMouseEvent& event) {
        // The control still has to handle the release itself, and CallAfter() waits until it has,
        // so that onSliderLeft() reads the final value.
        event.Skip();
        CallAfter([=, this] { onSliderLeft(number); });
    });
    // The event is not skipped here, so the wheel goes to the handler and does not turn the value
    // of a slider that happens to lie under the mouse.
    control.Bind(wxEVT_MOUSEWHEEL, [this](wxMouseEvent& event) {
        if (m_onWheel && event.GetWheelAxis() == wxMOUSE_WHEEL_VERTICAL) m_onWheel(event);
    });
}

void PhotoEffectsSection::onSwitch() {
    SetBackgroundColour(getColour(Tools::ground));
    // The label colours depend on the skin, so the next followSelection() must call show() even
    // when the effects are the same.
    m_isStale = true;
}

// ---- Showing the selection

void PhotoEffectsSection::followSelection() {
    // During a drag the knob leads and the photos follow; show() would set the controls under the
    // user's hand and replace the m_shown that the drag began with.
    if (m_drag) return;
    const MainWindow* window = MainWindow::get();
    const EditedSpread& spread = m_canvasPanel.getSpread();
    std::optional<ImageEffects> effects;
    if (window && window->isLayoutShown() && selectionHasEffectsUnlockedPicture(spread)) {
        if (const OvPicture* first = getFirstSelectedEffectsPicture(spread)) effects = first->imageEffects;
    }
    // The comparison of has_value() comes first, so *m_shown is read only when both sides hold
    // effects.
    if (m_isStale || effects.has_value() != m_shown.has_value() || (effects && effects->differs(*m_shown)))
        show(effects);
}

void PhotoEffectsSection::show(const std::optional<ImageEffects>& selected) {
    m_shown = selected;
    m_isStale = false;
    const bool usable = selected.has_value();
    const ImageEffects effects = selected.value_or(ImageEffects());
    for (int i = 0; i < int(m_tones.size()); ++i) {
        m_tones[i]->Enable(usable);
        m_tones[i]->setValue(usable && i == effects.greyIndex);
    }
    for (size_t i = 0; i < m_swatches.size(); ++i) {
        // The colours are set even while the swatches are disabled, so they are right as soon as
        // the tone becomes "duo".
        m_swatches[i]->Enable(usable && effects.greyIndex == twoColours);
        m_swatches[i]->setColour(ColourPickerBase::convert(effects.*swatches[i].member));
    }
    for (int i = 0; i < int(m_sliders.size()); ++i) {
        const Slider& slider = m_sliders[i];
        const bool on = usable && !(sliderKinds[i].yieldsToTone && effects.greyIndex > 0);
        slider.row.slider->Enable(on);
        slider.row.slider->SetValue(sliderKinds[i].valueOf(effects));
        slider.row.label->SetForegroundColour(on ? wxColour(getTextStyle(Tools::textStyle).colour)
                                                 : getColour(SwitchColourId::disabledText));
        for (SwitchStaticBitmap* end : slider.ends) end->setHighlighted(on);
        // Reads the value back from the control, so that the text agrees with the knob.
        showValue(i, slider.row.slider->GetValue());
    }
}

void PhotoEffectsSection::showValue(int slider, int value) {
    const SliderKind& kind = sliderKinds[slider];
    // Only ranges that go below zero get a plus sign: hue 30 reads "+30", opacity 30 reads "30".
    const wxString number = wxString::Format(kind.minimum < 0 && value > 0 ? "+%d" : "%d", value);
    m_sliders[slider].row.label->SetLabelText(translate(kind.label, number));
}

// ---- Changing it

void PhotoEffectsSection::onSliderMoved(int slider) {
    // m_drag has room for one slider, so the step of another is closed first. That may renew
    // m_shown, which is why it is tested only afterwards.
    if (m_drag && m_drag->slider != slider) endSliding();
    if (!m_shown) return;
    const SliderKind& kind = sliderKinds[slider];
    const int value = m_sliders[slider].row.slider->GetValue();
    EditedSpread& spread = m_canvasPanel.getSpread();
    if (!m_drag) {
        // Measured against the photo and not against the last event, so a click that leaves the
        // knob in place starts no drag.
        const int from = kind.valueOf(*m_shown);
        if (value == from) return;
        spread.getView().endGesture();
        // Must be made before the first applyEffects(), since endSliding() goes back to the state
        // that it holds.
        m_drag = Drag{slider, from, from, std::make_unique<CanvasCmdMovePageObjects>(spread)};
    }
    m_drag->to = value;
    showValue(slider, value);
    // Painting does the work, so values that are overtaken before it cost nothing.
    if (applyEffects(spread, kind.effectsAt(value), kind.field)) m_canvasPanel.refreshCanvases();
}

// One release can lead here twice, through the scroll event and through the mouse. The second call
// finds no drag and a knob that agrees with m_shown, and so adds no further step of undo.
void PhotoEffectsSection::onSliderLeft(int slider) {
    onSliderMoved(slider);  // after a key this comes before the news of the move
    endSliding();
    m_canvasPanel.SetFocus();
}

void PhotoEffectsSection::endSliding() {
    // Emptied before anything else, because followSelection() at the end does nothing while m_drag
    // is set.
    const std::optional<Drag> drag = std::exchange(m_drag, std::nullopt);
    if (!drag) return;
    // Takes back all the small changes, so that the command below covers the whole way. Opacity
    // drawn from 100 over 80 to 50 becomes one step from 256 to 128.
    drag->before->Undo();
    const SliderKind& kind = sliderKinds[drag->slider];
    if (drag->to != drag->from)
        changePictures(m_canvasPanel.getSpread(), applyEffects, kind.effectsAt(drag->to), kind.field);
    // m_shown still has the values from before the drag. Renewing it now, not at the next idle
    // time, gives a following onSliderMoved() the right start.
    m_isStale = true;
    followSelection();
}

void PhotoEffectsSection::onTone(wxCommandEvent& event) {
    ImageEffects effects;
    effects.greyIndex = event.GetId() - firstToneId;
    changePictures(m_canvasPanel.getSpread(), applyEffects, effects, EffectField::greyIndex);
    m_canvasPanel.SetFocus();
}

void PhotoEffectsSection::onSwatch(wxCommandEvent& event) {
    // The dialog is not modal, so the swatches can still be clicked. Keeping to one dialog also
    // keeps m_chosenSwatch true to it until onColourChosen() runs.
    if (m_colourDialog) return m_colourDialog->Raise();
    if (!m_shown) return;
    m_chosenSwatch = event.GetId() - firstSwatchId;
    const auto& swatch = swatches[m_chosenSwatch];
    m_colourDialog = new ColourChoiceDialog(wxGetTopLevelParent(this), translate(swatch.name), {},
                                            (*m_shown).*swatch.member, true, this);
    m_colourDialog->Show();
}

void PhotoEffectsSection::onColourChosen(ColourChoiceEvent& event) {
    const auto& swatch = swatches[m_chosenSwatch];
    ImageEffects effects;
    // The colour has to be read before the dialog is destroyed. A top-level window may live on for
    // a while after Destroy(), so Release() makes the reference forget it at once and the next
    // click opens a new one.
    effects.*swatch.member = OvColour(m_colourDialog->getColour());
    m_colourDialog->Destroy();
    m_colourDialog.Release();
    // The user may have left the layout while the dialog was open; the colour is then dropped.
    if (event.GetId() == wxID_OK && MainWindow::get()->isLayoutShown())
        changePictures(m_canvasPanel.getSpread(), applyEffects, effects, swatch.field);
    m_canvasPanel.SetFocus();
}

}  // namespace Ov
