#pragma once

#include <wx/bitmap.h>
#include <wx/frame.h>

namespace Ov {

class BitmapBackedStaticText;

/// The partner's picture that stands on the screen until the main window is there. Any message must hide it
/// first: it stays on top.
class SplashScreen : public wxFrame {
public:
    /// The rectangle is where the status text stands on the picture, if the partner wants one.
    explicit SplashScreen(const wxRect& statusRect);

    /// Painted at once.
    void setStatus(const wxString& text);

private:
    void onPaint(wxPaintEvent& event);

    const wxBitmap m_picture;
    BitmapBackedStaticText* m_status = nullptr;
};

}  // namespace Ov
