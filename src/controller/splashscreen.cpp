/*
 * Puts up the partner's picture as a shaped window, with a status text on it if the settings want
 * one. It paints itself at once instead of waiting for the event loop, and hides when a modal
 * dialog is announced to Enter.
 */
#include "controller/splashscreen.h"

#include <wx/dcbuffer.h>
#include <wx/region.h>

#include "image/brandingimage.h"
#include "panels/bitmapbackedstatictext.h"
#include "settings/appsettings.h"

namespace Ov {

SplashScreen::SplashScreen(const wxRect& statusRect)
    : wxFrame(nullptr, wxID_ANY, "", wxDefaultPosition, wxDefaultSize,
              wxSTAY_ON_TOP | wxFRAME_SHAPED | wxFRAME_NO_TASKBAR),
      m_picture(getBrandingBitmap("splash-logo.png")) {
    SetExtraStyle(wxWS_EX_TRANSIENT);  // no parent for messages
    // The buffered DC in onPaint needs this style.
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Bind(wxEVT_PAINT, &SplashScreen::onPaint, this);
    // Without a picture the window shrinks to one pixel.
    SetClientSize(m_picture.IsOk() ? m_picture.GetSize() : wxSize(1, 1));
    if (const wxBitmap mask = getBrandingBitmap("splash-logo-mask.png"); mask.IsOk())
        SetShape(wxRegion(mask, *wxWHITE));

    const AppSettings& settings = AppSettings::getInstance();
    // GetSubBitmap takes only a rectangle inside the picture, so what sticks out is cut off.
    const wxRect place = statusRect.Intersect(wxRect(GetClientSize()));
    if (settings.getShowPackageLoadingInfoOnSplash() && m_picture.IsOk() && !place.IsEmpty()) {
        m_status = new BitmapBackedStaticText(
            this, wxID_ANY, "", m_picture.GetSubBitmap(place), wxFontInfo(10).FaceName("Tahoma"),
            settings.getSplashScreenTextColour(), place.GetPosition(), place.GetSize(), wxALIGN_CENTRE);
    }
    CentreOnScreen();
    Show();
    Update();
    Register();
}

int SplashScreen::Enter(wxDialog*) {
    Hide();
    // To wxWidgets this answer means that the dialog opens as usual.
    return wxID_NONE;
}

void SplashScreen::setStatus(const wxString& text) {
    if (!m_status) return;
    m_status->SetLabel(text);
    Update();
}

void SplashScreen::onPaint(wxPaintEvent&) {
    wxAutoBufferedPaintDC dc(this);
    if (m_picture.IsOk()) dc.DrawBitmap(m_picture, 0, 0);
}

}  // namespace Ov
