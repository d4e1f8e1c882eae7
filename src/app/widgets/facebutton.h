#pragma once

#include <wx/bitmap.h>
#include <wx/control.h>

#include <functional>
#include <memory>
#include <utility>

namespace Ov {

/// A button that is exactly its picture: the desktop's own would pad and frame it. It sends what a button of
/// the toolkit sends. The mouse leaves the keyboard where it is; the tab key gives it to the button.
class FaceButton : public wxControl {
public:
    /// Made when it is first needed, for most are never seen.
    class Face {
    public:
        Face() = default;
        explicit Face(std::function<wxBitmap()> make)
            : m_picture(std::make_shared<Picture>(std::move(make))) {}
        /// Invalid when there is none.
        wxBitmap get() const;

    private:
        struct Picture {
            std::function<wxBitmap()> make;
            wxBitmap bitmap = {};
        };
        std::shared_ptr<Picture> m_picture;  // copies share what was made
    };
    struct Faces {
        Face normal;
        Face hover;
        Face pressed;
        Face disabled;
    };

    FaceButton(wxWindow* parent, wxWindowID id, const wxString& name = "button");

    bool Enable(bool enable = true) override;
    bool AcceptsFocus() const override { return false; }
    bool AcceptsFocusFromKeyboard() const override { return true; }
    void SetFocus() override;

protected:
    /// The button becomes as large as its normal picture; a larger place is filled with the colour.
    void setFaces(const Faces& faces, const wxColour& background);
    wxSize DoGetBestClientSize() const override;

    /// Sends the click; a toggle button changes first.
    virtual void click();
    virtual void clickByKey() { click(); }

private:
    void onPaint(wxPaintEvent& event);
    void onMouse(wxMouseEvent& event);
    void onKeyDown(wxKeyEvent& event);
    void onFocus(wxFocusEvent& event);
    void onCaptureLost(wxMouseCaptureLostEvent& event);
    void onIdle(wxIdleEvent& event);
    void setState(bool hover, bool pressed);

    Faces m_faces;
    wxColour m_background;  // the toolkit's own takes a style sheet to change
    bool m_hover = false;
    bool m_pressed = false;
};

}  // namespace Ov
