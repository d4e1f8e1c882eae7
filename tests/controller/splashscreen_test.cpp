/*
 * Checks that a visible splash screen is hidden once a message box has come up.
 */
#include "controller/splashscreen.h"

#include "support/modaldialogs.h"

TEST(SplashScreen, MakesWayForMessages) {
    ModalDialogs dialogs;
    Ov::SplashScreen splash(wxRect(0, 0, 0, 0));
    EXPECT_TRUE(splash.IsShown());
    dialogs.answer(wxID_OK);
    wxMessageBox("Something is wrong");
    EXPECT_FALSE(splash.IsShown());
}
