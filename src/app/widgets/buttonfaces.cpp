/*
 * Draws the bitmaps that buttons show: plain areas, pictures on a colour, texts, and pictures with
 * a label beside them. The larger faces are put together from the smaller ones, with makePlainFace
 * as the canvas for texts and joined faces. Sizes are logical ones, and the bitmaps carry the icon
 * scale, so that they stay sharp on dense screens.
 */
#include "app/widgets/buttonfaces.h"

#include <wx/dcmemory.h>

#include "engine/image/brandingimage.h"
#include "engine/image/image.h"
#include "engine/settings/appsettings.h"
#include "engine/values/textstyledef.h"

namespace Ov {

namespace {

constexpr double disabledOpacity = 0.5;

wxColour textColour(const TextStyleDef& style, bool enabled) {
    return enabled ? style.colour : AppSettings::getInstance().getDisabledTextColour();
}

wxSize measure(const wxString& label, const wxFont& font) {
    // A memory DC can measure only with a bitmap selected into it; one pixel is enough, as nothing
    // is drawn.
    wxBitmap canvas(1, 1);
    wxMemoryDC dc(canvas);
    dc.SetFont(font);
    return dc.GetTextExtent(label);
}

void drawText(wxBitmap& bitmap, const wxString& label, const TextStyleDef& style, bool enabled,
              const wxPoint& place) {
    wxMemoryDC dc(bitmap);
    dc.SetFont(style.toWxFont());
    dc.SetTextForeground(textColour(style, enabled));
    dc.DrawText(label, place);
}

}  // namespace

wxBitmap makePlainFace(const wxSize& size, const wxColour& colour) {
    wxBitmap bitmap;
    // A bitmap can't be created with a side of 0, so an empty size yields one pixel.
    bitmap.CreateWithDIPSize(std::max(size.x, 1), std::max(size.y, 1), getIconScale());
    wxMemoryDC dc(bitmap);
    dc.SetBackground(wxBrush(colour));
    dc.Clear();
    return bitmap;
}

wxBitmap makeImageFace(const wxString& image, const wxString& backgroundImage, const OvColour& colour,
                       std::optional<double> greyOpacity, uint8_t brightening) {
    Image face;
    // Greys out only a picture that has been loaded. With an empty name the face is left to the
    // colour and the background image.
    if (!image.empty() && loadBrandingIcon(image, face) && greyOpacity) face.greyOut(*greyOpacity);
    face.blendOnColour(backgroundImage, colour, brightening);
    return toIconBitmap(face, false);
}

wxBitmap makeTextFace(const wxString& label, const TextStyleDef& style, const OvColour& background,
                      bool enabled, const LabelPlace& place) {
    const wxSize text = measure(label, style.toWxFont());
    // Gives the length of one side and where the text starts on it. A text of 60 in a given 100
    // yields 100 and, centred, a start at 20; in a given 40 the side grows to 60. A side of 0 or
    // less means as long as the text.
    const auto fit = [&](int given, int needed, int centred) {
        if (given <= 0) return std::pair(needed, 0);
        return std::pair(std::max(given, needed),
                         needed < given && (place.flags & centred) ? (given - needed) / 2 : 0);
    };
    auto [width, x] = fit(place.size.x, text.x, wxALIGN_CENTRE_HORIZONTAL);
    auto [height, y] = fit(place.size.y, text.y, wxALIGN_CENTRE_VERTICAL);
    // Added after the centring, so this margin lengthens the face without moving the text.
    if (place.flags & wxRIGHT) width += place.margin;
    if (place.flags & wxBOTTOM) height += place.margin;
    if (place.flags & wxLEFT) x += place.margin;
    if (place.flags & wxTOP) y += place.margin;
    wxBitmap face = makePlainFace({width, height}, background);
    drawText(face, label, style, enabled, {x, y});
    return face;
}

wxBitmap stretchFace(const wxBitmap& face, const wxSize& size) {
    if (!face.IsOk() || face.GetLogicalSize() == size) return face;
    const double scale = face.GetScaleFactor();
    // Scaling works on real pixels: a logical 40 by 20 at scale 2 becomes 80 by 40. The scale is
    // handed on to the result, which therefore still measures 40 by 20.
    const wxSize pixels = size * scale;
    return {face.ConvertToImage().Scale(pixels.x, pixels.y, wxIMAGE_QUALITY_HIGH), -1, scale};
}

wxSize measureLabel(const wxString& label, const TextStyleDef& style) {
    return measure(label, style.toWxFont());
}

void drawLabelCentred(wxBitmap& face, const wxString& label, const TextStyleDef& style, bool enabled) {
    const wxSize room = face.GetLogicalSize() - measure(label, style.toWxFont());
    drawText(face, label, style, enabled, {room.x / 2, room.y / 2});
}

wxBitmap joinFaces(const wxBitmap& first, const wxBitmap& second, const OvColour& background) {
    // A missing face leaves the other one unchanged; if both are missing, the result is an invalid
    // bitmap.
    if (!first.IsOk()) return second;
    if (!second.IsOk()) return first;
    const wxSize left = first.GetLogicalSize(), right = second.GetLogicalSize();
    const int height = std::max(left.y, right.y);
    wxBitmap both = makePlainFace({left.x + right.x, height}, background);
    wxMemoryDC dc(both);
    // The lower face is centred beside the higher one: heights of 24 and 16 put the second 4 down.
    dc.DrawBitmap(first, 0, (height - left.y) / 2);
    dc.DrawBitmap(second, left.x, (height - right.y) / 2);
    return both;
}

wxBitmap makeIconLabelFace(const wxString& image, const wxString& label, const TextStyleDef& style,
                           const OvColour& background, bool enabled) {
    const wxBitmap icon =
        makeImageFace(image, "", background, enabled ? std::nullopt : std::optional(disabledOpacity));
    if (label.empty()) return icon;
    constexpr int gap = 4;
    // The text takes the icon's height, or its own without an icon, and the gap ends up on its
    // right. An icon of 24 by 24 and a text of 50 by 16 make a text face of 54 by 24 and a whole
    // of 78 by 24.
    const LabelPlace place{
        {-1, icon.IsOk() ? icon.GetLogicalSize().y : -1}, wxALIGN_CENTRE_VERTICAL | wxRIGHT, gap};
    return joinFaces(icon, makeTextFace(label, style, background, enabled, place), background);
}

}  // namespace Ov
