/*
 * Checks that a message box hides the splash screen, and that the status text keeps the rectangle
 * given to the constructor while the picture behind fills the window.
 */
#include "app/controller/splashscreen.h"

#include "app/widgets/bitmapbackedstatictext.h"
#include "support/modaldialogs.h"
#include "support/window.h"

TEST(SplashScreen, MakesWayForMessages) {
    ModalDialogs dialogs;
    Ov::SplashScreen splash(wxRect(0, 0, 0, 0));
    EXPECT_TRUE(splash.IsShown());
    // Prepared beforehand, because the message box blocks until it is answered.
    dialogs.answer(wxID_OK);
    wxMessageBox("Something is wrong");
    EXPECT_FALSE(splash.IsShown());
}

// The toolkit spreads the only child of a window over all of it.
TEST(SplashScreen, TheStatusStandsInItsPlaceOnThePicture) {
    const wxRect place(20, 244, 440, 20);
    const Ov::SplashScreen splash(place);
    settle();
    // The status is the last child, the picture the first.
    const auto* status = dynamic_cast<Ov::BitmapBackedStaticText*>(splash.GetChildren().back());
    ASSERT_TRUE(status);
    EXPECT_EQ(status->GetRect(), place);
    EXPECT_EQ(splash.GetChildren().front()->GetSize(), splash.GetClientSize());
}
