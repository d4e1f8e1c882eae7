#include "controller/splashscreen.h"

#include <wx/dcbuffer.h>
#include <wx/region.h>

#include "image/brandingimage.h"
#include "settings/appsettings.h"
#include "text/font.h"

namespace Ov {

SplashScreen::SplashScreen(const wxRect& statusRect)
    : wxFrame(nullptr, wxID_ANY, "", wxDefaultPosition, wxDefaultSize,
              wxSTAY_ON_TOP | wxFRAME_SHAPED | wxFRAME_NO_TASKBAR),
      m_statusRect(statusRect),
      m_showsStatus(AppSettings::getInstance().getShowPackageLoadingInfoOnSplash()),
      m_picture(getBrandingBitmap("splash-logo.png")) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Bind(wxEVT_PAINT, &SplashScreen::onPaint, this);
    SetClientSize(m_picture.IsOk() ? m_picture.GetSize() : wxSize(1, 1));
    if (const wxBitmap mask = getBrandingBitmap("splash-logo-mask.png"); mask.IsOk())
        SetShape(wxRegion(mask, *wxWHITE));
    CentreOnScreen();
    Show();
    Update();
}

void SplashScreen::setStatus(const wxString& text) {
    if (!m_showsStatus) return;
    m_status = text;
    Refresh();
    Update();
}

void SplashScreen::onPaint(wxPaintEvent&) {
    wxAutoBufferedPaintDC dc(this);
    if (m_picture.IsOk()) dc.DrawBitmap(m_picture, 0, 0);
    if (m_status.empty()) return;
    dc.SetFont(wxFontInfo(10).FaceName("Tahoma"));
    dc.SetTextForeground(AppSettings::getInstance().getSplashScreenTextColour());
    dc.DrawLabel(m_status, m_statusRect, wxALIGN_CENTRE);
}

}  // namespace Ov
