/*
 * Draws a button's faces from pictures, a label and the colours of the skin. The public
 * constructors pack their arguments into a Design, and the private one shows it through onSwitch.
 * Changes of pictures, label or background go through show, which prepares a new Look only if
 * neither of the two kept ones fits. Then applyFaces gives the base class the set for the
 * switched-on or switched-off state. A toggle goes straight to applyFaces, because the look
 * already holds the faces for both.
 */
#include "app/widgets/switchbitmapbutton.h"

#include "app/widgets/buttonfaces.h"
#include "engine/image/brandingimage.h"
#include "engine/image/image.h"
#include "engine/settings/appsettings.h"
#include "engine/values/textstyledef.h"

namespace Ov {

namespace {

constexpr int toggledBrightening = 50;

double getDisabledOpacity() {
    return AppSettings::getInstance().getDisabledButtonOpacity();
}

}  // namespace

SwitchBitmapButton::SwitchBitmapButton(wxWindow* parent, wxWindowID id, const Design& design,
                                       SwitchColourId background)
    : FaceButton(parent, id), m_design(design), m_background(background) {
    // Named with its class, since during construction a virtual call would not reach an override
    // in a derived class.
    SwitchBitmapButton::onSwitch();
}

SwitchBitmapButton::SwitchBitmapButton(wxWindow* parent, wxWindowID id, const wxString& image,
                                       const wxString& toggledImage, const wxString& backgroundImage,
                                       const wxString& label, const wxString& toolTip,
                                       SwitchTextStyleId style, SwitchColourId background, long)
    : SwitchBitmapButton(parent, id,
                         Design{.form = Form::images,
                                .images = {image, toggledImage, "", backgroundImage},
                                .label = label,
                                .style = style},
                         background) {
    // This text is set once and stays. A SwitchTextId is kept in the design instead, and onSwitch
    // looks it up again.
    if (!toolTip.empty()) SetToolTip(toolTip);
}

SwitchBitmapButton::SwitchBitmapButton(wxWindow* parent, wxWindowID id, const wxString& image,
                                       const wxString& toggledImage, const wxString& backgroundImage,
                                       const wxString& label, SwitchTextId toolTip, SwitchTextStyleId style,
                                       SwitchColourId background, long)
    : SwitchBitmapButton(parent, id,
                         Design{.form = Form::images,
                                .images = {image, toggledImage, "", backgroundImage},
                                .label = label,
                                .style = style,
                                .toolTip = toolTip},
                         background) {}

SwitchBitmapButton::SwitchBitmapButton(wxWindow* parent, wxWindowID id, const ThreeImages& images,
                                       const wxString& label, const wxString& backgroundImage,
                                       SwitchTextStyleId style, SwitchColourId background, long)
    : SwitchBitmapButton(parent, id,
                         Design{.form = Form::threeImages,
                                .images = {images.left, images.centre, images.right, backgroundImage},
                                .label = label,
                                .style = style},
                         background) {}

SwitchBitmapButton::SwitchBitmapButton(wxWindow* parent, wxWindowID id, const wxString& label,
                                       const wxSize& size, SwitchTextStyleId style, SwitchColourId background,
                                       int alignment, int margin, long)
    : SwitchBitmapButton(parent, id,
                         Design{.form = Form::text,
                                .images = {},
                                .label = label,
                                .style = style,
                                .size = size,
                                .alignment = alignment,
                                .margin = margin},
                         background) {}

void SwitchBitmapButton::onSwitch() {
    // The kept faces have the old skin's colours, but show compares only the colour's id, the
    // pictures and the label, which a new skin leaves alone. Without the resets it would find the
    // look unchanged and draw nothing.
    m_look.reset();
    m_previousLook.reset();
    // The pictures come from the design, while the background stays the one that
    // setColourAndImages set last.
    show(m_design.images, m_design.label);
    if (m_design.toolTip) SetToolTip(getText(*m_design.toolTip));
}

void SwitchBitmapButton::setToggled(bool on) {
    if (on == m_toggled) return;
    m_toggled = on;
    applyFaces();
}

void SwitchBitmapButton::setLabel(const wxString& label) {
    if (label == m_design.label) return;
    m_design.label = label;
    show(m_design.images, label);
}

void SwitchBitmapButton::setImages(const wxString& image, const wxString& toggledImage,
                                   const wxString& backgroundImage) {
    // Shown without a label, though the design keeps its own.
    show({image, toggledImage, "", backgroundImage}, "");
}

void SwitchBitmapButton::setColourAndImages(SwitchColourId background, const wxString& image,
                                            const wxString& toggledImage, const wxString& backgroundImage) {
    // Has to be set before show, which compares the looks with this member.
    m_background = background;
    show({image, toggledImage, {}, backgroundImage}, m_design.label);
}

void SwitchBitmapButton::show(const Images& images, const wxString& label) {
    const auto isWanted = [&](const std::optional<Look>& look) {
        return look && look->background == m_background && look->images == images && look->label == label;
    };
    if (isWanted(m_look)) return;
    // The swap saves the current look and brings up the previous one as the candidate. If that
    // fits, its faces are used again; if not, it is overwritten. Going from A to B and back to A
    // prepares A once, and a third look C pushes out the older of the two.
    std::swap(m_look, m_previousLook);
    if (!isWanted(m_look)) {
        m_look = Look{m_background, images, label};
        makeFaces(*m_look);
    }
    applyFaces();
}

void SwitchBitmapButton::makeFaces(Look& look) const {
    // Looked up once for each look, so that all its faces and the colour given to setFaces agree.
    look.colour = getColour(look.background);
    const auto make = [&, colour = OvColour(look.colour)](bool on, int brightening, bool enabled) {
        // Colour, pictures and label are copied into the function, because the look may be
        // replaced while a face is still in use. The button itself is held by pointer, so a face
        // must not be drawn after the button is gone.
        return Face([=, this, images = look.images, label = look.label] {
            return makeFace(images, label, colour, on, brightening, enabled);
        });
    };
    const bool isText = m_design.form == Form::text;
    const int hover = isText ? 0 : hoverBrightening;
    look.faces = {make(false, 0, true), make(false, hover, true), make(true, hover, true),
                  make(false, 0, false)};
    // A switched-on button is brightened by 50 unless it is a label alone or has a second picture
    // to show its state. The form is checked as well, because with three pictures the second is
    // the centre of the bar.
    const bool hasOwnImage = m_design.form == Form::images && !look.images.second.empty();
    look.toggledFace = make(true, isText || hasOwnImage ? 0 : toggledBrightening, true);
}

// Sorts out the special forms first: three pictures, a label alone, and a button that has no
// picture at all. What is left has a picture or a background. Here on only chooses between the
// first and the second picture; brightening and greying come as separate arguments.
wxBitmap SwitchBitmapButton::makeFace(const Images& images, const wxString& label, const OvColour& plain,
                                      bool on, int brightening, bool enabled) const {
    if (m_design.form == Form::threeImages)
        return makeThreePartFace(images, label, plain, brightening, enabled);
    const TextStyleDef style = getTextStyle(m_design.style);
    const OvColour bright = plain.adjusted(brightening);
    const LabelPlace own{m_design.size, m_design.alignment, m_design.margin};
    if (m_design.form == Form::text) return makeTextFace(label, style, bright, enabled, own);

    constexpr int margin = 5;
    if (images.first.empty() && images.background.empty())
        return makeTextFace(label, style, bright, enabled, {wxDefaultSize, wxRIGHT | wxBOTTOM, margin});
    const wxString& image = on && !images.second.empty() ? images.second : images.first;
    const auto greyOpacity = enabled ? std::nullopt : std::optional(getDisabledOpacity());
    wxBitmap face = makeImageFace(image, images.background, plain, greyOpacity, uint8_t(brightening));
    // Without a valid face there is no size to place a label by, so the bitmap goes back as it is.
    if (label.empty() || !face.IsOk()) return face;
    // With only a background picture the label is drawn on it; otherwise it is joined on beside
    // the picture.
    if (images.first.empty()) {
        drawLabelCentred(face, label, style, enabled);
        return face;
    }
    // Where the picture tells that the button is on, its label needs no other colour.
    const LabelPlace beside{{-1, face.GetLogicalSize().y}, wxALIGN_CENTRE_VERTICAL | wxRIGHT, margin};
    const OvColour& behind = images.second.empty() ? bright : plain;
    return joinFaces(face, makeTextFace(label, style, behind, enabled, beside), behind);
}

// Makes a bar whose three parts share one height. The parts are loaded and coloured singly,
// stretched to fit the label, joined from left to right, and greyed at the end if the button is
// disabled.
wxBitmap SwitchBitmapButton::makeThreePartFace(const Images& images, const wxString& label,
                                               const OvColour& colour, int brightening, bool enabled) const {
    const auto part = [&](const wxString& name) -> wxBitmap {
        Image image;
        // A picture that does not load gives an invalid bitmap, which the steps below leave
        // unstretched.
        if (!loadBrandingIcon(name, image)) return {};
        // Brightened before it is flattened, so the picture gets lighter but the colour behind it
        // stays the plain one.
        image.brighten(uint8_t(brightening));
        image.flattenOnColour(colour);
        return toIconBitmap(image, false);
    };
    wxBitmap left = part(images.first), centre = part(images.second), right = part(images.third);
    if (centre.IsOk()) {
        const TextStyleDef style = getTextStyle(m_design.style);
        const wxSize text = measureLabel(label, style);
        const wxSize plain = centre.GetLogicalSize();
        const int height = std::max(plain.y, text.y);
        // The centre grows but does not shrink: a picture of 40 by 20 with a label of 65 by 16
        // becomes 65 by 20. The ends take on the height of 20 and keep their widths.
        centre = stretchFace(centre, {std::max(plain.x, text.x), height});
        for (wxBitmap* end : {&left, &right}) {
            if (end->IsOk()) *end = stretchFace(*end, {int(end->GetLogicalWidth()), height});
        }
        // Drawn as enabled even for a disabled button, since the greying below covers the whole
        // bar, label included.
        drawLabelCentred(centre, label, style, true);
    }
    const wxBitmap joined = joinFaces(joinFaces(left, centre, colour), right, colour);
    if (enabled || !joined.IsOk()) return joined;
    Image face(joined);
    face.greyOut(getDisabledOpacity());
    face.blendOnColour(images.background, colour, 0);
    return toIconBitmap(face, false);
}

void SwitchBitmapButton::applyFaces() {
    // Changed in a copy, so that the look still has its own faces when the button is switched off
    // again. There must be a look by now; the constructor sees to that through show.
    Faces faces = m_look->faces;
    if (m_toggled) {
        faces.normal = m_look->toggledFace;
        faces.hover = m_look->faces.pressed;
        // A dimmed box keeps its tick.
        faces.disabled =
            Face([this, images = m_look->images, label = m_look->label, colour = OvColour(m_look->colour)] {
                return makeFace(images, label, colour, true, 0, false);
            });
    }
    setFaces(faces, m_look->colour);
}

}  // namespace Ov
