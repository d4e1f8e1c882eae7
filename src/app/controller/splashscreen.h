#pragma once

#include <wx/frame.h>
#include <wx/modalhook.h>

namespace Ov {

class BitmapBackedStaticText;

/// The partner's picture that stands on top of the screen until the main window is there, or a message that
/// it would cover.
class SplashScreen : public wxFrame, wxModalDialogHook {
public:
    /// The rectangle is where the status text stands on the picture, if the partner wants one.
    explicit SplashScreen(const wxRect& statusRect);

    /// Painted at once.
    void setStatus(const wxString& text);

private:
    int Enter(wxDialog*) override;

    BitmapBackedStaticText* m_status = nullptr;
};

}  // namespace Ov
