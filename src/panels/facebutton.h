#pragma once

#include <wx/bitmap.h>
#include <wx/control.h>

namespace Ov {

/// A button that is exactly its picture: the desktop's own would pad and frame it. It sends what a button of
/// the toolkit sends, and leaves the keyboard to the window behind it.
class FaceButton : public wxControl {
public:
    struct Faces {
        wxBitmap normal;
        wxBitmap hover;
        wxBitmap pressed;
        wxBitmap disabled;
    };

    FaceButton(wxWindow* parent, wxWindowID id, const wxString& name = "button");

    bool Enable(bool enable = true) override;
    bool AcceptsFocus() const override { return false; }
    bool AcceptsFocusFromKeyboard() const override { return false; }

protected:
    /// The button becomes as large as its normal picture; a larger place is filled with the colour.
    void setFaces(const Faces& faces, const wxColour& background);
    wxSize DoGetBestClientSize() const override;

    /// Sends the click; a toggle button changes first.
    virtual void click();

private:
    void onPaint(wxPaintEvent& event);
    void onMouse(wxMouseEvent& event);
    void onCaptureLost(wxMouseCaptureLostEvent& event);
    void setState(bool hover, bool pressed);

    Faces m_faces;
    bool m_hover = false;
    bool m_pressed = false;
};

}  // namespace Ov
