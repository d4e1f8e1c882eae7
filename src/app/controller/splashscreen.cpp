/*
 * Shows a shaped picture on top of the screen while the program starts, with a line of status text
 * if the settings want one. The constructor builds, shows and paints the window at once, and then
 * registers it as a hook for modal dialogs. The first such dialog hides it, and nothing here shows
 * it again.
 */
#include "app/controller/splashscreen.h"

#include <wx/region.h>

#include "app/widgets/bitmapbackedstatictext.h"
#include "app/widgets/staticbitmap.h"
#include "engine/image/brandingimage.h"
#include "engine/settings/appsettings.h"

namespace Ov {

SplashScreen::SplashScreen(const wxRect& statusRect)
    : wxFrame(nullptr, wxID_ANY, "", wxDefaultPosition, wxDefaultSize,
              wxSTAY_ON_TOP | wxFRAME_SHAPED | wxFRAME_NO_TASKBAR) {
    SetExtraStyle(wxWS_EX_TRANSIENT);  // no parent for messages
    const wxBitmap picture = getBrandingBitmap("splash-logo.png");
    new StaticBitmap(this, wxID_ANY, picture, wxDefaultPosition, wxDefaultSize, true);
    SetClientSize(picture.IsOk() ? picture.GetLogicalSize() : wxSize(1, 1));
    if (const wxImage mask = getBrandingWxImage("splash-logo-mask.png"); mask.IsOk())
        SetShape(wxRegion(wxBitmap(mask), *wxWHITE));

    const AppSettings& settings = AppSettings::getInstance();
    // Clipped to the picture, since GetSubBitmap() needs a rectangle inside the bitmap: one
    // starting at x = 10 and 500 wide becomes 390 wide on a picture of 400.
    const wxRect place = statusRect.Intersect(wxRect(GetClientSize()));
    if (settings.getShowPackageLoadingInfoOnSplash() && picture.IsOk() && !place.IsEmpty()) {
        m_status = new BitmapBackedStaticText(
            this, wxID_ANY, "", picture.GetSubBitmap(place), wxFontInfo(10).FaceName("Tahoma"),
            settings.getSplashScreenTextColour(), place.GetPosition(), place.GetSize(), wxALIGN_CENTRE);
    }
    CentreOnScreen();
    Show();
    Update();
    Register();
}

int SplashScreen::Enter(wxDialog*) {
    Hide();
    // This value lets the dialog open as usual; another one would be taken as its result.
    return wxID_NONE;
}

void SplashScreen::setStatus(const wxString& text) {
    // Null when the settings want no text, the picture is missing or the place lies outside it.
    if (!m_status) return;
    m_status->SetLabel(text);
    Update();
}

}  // namespace Ov
