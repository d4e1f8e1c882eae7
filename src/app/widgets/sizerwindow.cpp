/*
 * Creates skinned children of this window and puts them into sizers that the caller passes in, so
 * the order of the calls is the order on the panel. The window owns the children, while the sizers
 * only place them. A bitmap is merely returned, for the caller to place.
 */
#include "app/widgets/sizerwindow.h"

#include <wx/sizer.h>

#include "app/widgets/switchslider.h"
#include "app/widgets/switchstaticbitmap.h"
#include "app/widgets/switchstatictext.h"
#include "app/widgets/switchwindow.h"

namespace Ov {

SizerWindow::SizerWindow(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size)
    : wxWindow(parent, id, position, size, 0, "panel") {}

SwitchStaticText* SizerWindow::addStaticText(wxSizer* sizer, wxWindowID id, const wxString& label,
                                             SwitchTextStyleId style, SwitchColourId colour, int flags,
                                             int border) {
    auto* text = new SwitchStaticText(this, id, label, style, colour);
    sizer->Add(text, 0, flags, border);
    return text;
}

SwitchStaticBitmap* SizerWindow::addStaticBitmap(const wxString& image, SwitchColourId colour, wxWindowID id,
                                                 const wxPoint& position, const wxSize& size) {
    return new SwitchStaticBitmap(this, id, image, "", colour, position, size);
}

// Stands the number above the slider: a column holds the label, and below it a row with the left
// icon, the slider and the right icon. The label is written once, from the starting value.
SizerWindow::SliderRow SizerWindow::addSliderRow(wxSizer* sizer, wxWindowID id, int minimum, int maximum,
                                                 int value, wxWindow* leftIcon, wxWindow* rightIcon,
                                                 int width, SwitchTextStyleId style, SwitchColourId colour) {
    auto* column = new wxBoxSizer(wxVERTICAL);
    sizer->Add(column);
    auto* label = addStaticText(column, wxID_ANY, wxString::Format("%d", value), style, colour, wxBOTTOM, 2);
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    column->Add(row);
    // The caller makes the icons, and as children of this window, since a sizer places windows but
    // does not adopt them.
    if (leftIcon) row->Add(leftIcon, wxSizerFlags().CentreVertical());
    auto* slider =
        new SwitchSlider(this, id, value, minimum, maximum, colour, wxDefaultPosition, wxSize(width, -1));
    // In a horizontal row Expand stretches the height alone; the width stays the one asked for.
    row->Add(slider, wxSizerFlags().Expand());
    if (rightIcon) row->Add(rightIcon, wxSizerFlags().CentreVertical());
    return {slider, label};
}

// The bar is put together from plain coloured windows around the title: 3 pixels above and below,
// 5 at the left and the rest of the width at the right.
void SizerWindow::addBorderedSection(wxSizer* sizer, const wxString& title, SwitchTextStyleId style,
                                     SwitchColourId colour) {
    const auto strip = [&](int width, int height) {
        return new SwitchWindow(this, wxID_ANY, colour, wxDefaultPosition, wxSize(width, height));
    };
    sizer->Add(strip(1, 3), wxSizerFlags().Expand());
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    sizer->Add(row, wxSizerFlags().Expand());
    row->Add(strip(5, 1), wxSizerFlags().Expand());
    addStaticText(row, wxID_ANY, title, style, colour, 0, 0);
    // The one item with a proportion, so it takes what the title leaves and the bar reaches the
    // right edge.
    row->Add(strip(1, 1), wxSizerFlags(1).Expand());
    sizer->Add(strip(1, 3), wxSizerFlags().Expand());
    sizer->AddSpacer(5);
}

}  // namespace Ov
