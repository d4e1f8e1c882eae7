/*
 * Drives the program settings dialog as a user would and checks what is stored, refused or reset.
 * use() queues an action before it opens the dialog, because a modal dialog holds up the call that
 * opens it until it ends. Answers to messages are queued in the same way, before the button that
 * brings them up. The settings are one object for the whole program, so the tests for the proxy
 * and the colours put back what they change.
 */
#include <sys/resource.h>
#include <wx/checkbox.h>
#include <wx/cmdproc.h>
#include <wx/textctrl.h>

#include "app/controller/testwindow.h"
#include "app/dialogs/preferences/programsettingsdialog.h"
#include "engine/library/thumb.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/onetimedialogentries.h"
#include "engine/settings/programenvironment.h"
#include "support/modaldialogs.h"
#include "support/photos.h"

using namespace Ov;

namespace {

using Id = ProgramSettingsDialog::Id;

class Preferences : public WindowTest {
protected:
    void SetUp() override {
        ProgramEnvironment::getInstance().createFolders();
        open(2);
    }
    /// Cancels, unless the dialog has ended meanwhile.
    void use(const std::function<void(wxDialog&)>& action) {
        m_dialogs.use([action](wxDialog& dialog) {
            action(dialog);
            if (dialog.IsModal()) dialog.EndModal(wxID_CANCEL);
        });
        choose(*m_frame, wxID_PREFERENCES);
    }
    static wxTextCtrl& field(wxDialog& dialog, int id) {
        return *static_cast<wxTextCtrl*>(dialog.FindWindow(id));
    }
    // SetValue sends no event, so one is made and handled by hand, as if the box had been clicked.
    static void toggle(wxDialog& dialog, int id) {
        auto* box = static_cast<wxCheckBox*>(dialog.FindWindow(id));
        box->SetValue(!box->GetValue());
        wxCommandEvent event(wxEVT_CHECKBOX, id);
        event.SetInt(box->GetValue());
        event.SetEventObject(box);
        box->HandleWindowEvent(event);
    }
    void expectRefusal(wxDialog& dialog) {
        m_dialogs.answer(wxID_OK);
        ::press(dialog, wxID_OK);
        EXPECT_TRUE(dialog.IsModal());
    }

    ModalDialogs m_dialogs;
    AppSettings& m_settings = AppSettings::getInstance();
};

}  // namespace

TEST_F(Preferences, StoreNothingUntilAllNumbersCanBe) {
    use([&](wxDialog& dialog) {
        // 19 is too small, 4096 too large, and the others are no plain numbers. The field returns
        // to the stored 500 each time.
        for (const char* size : {"19", "4096", "", "50 MB"}) {
            field(dialog, Id::cacheSize).SetValue(size);
            expectRefusal(dialog);
            EXPECT_EQ(field(dialog, Id::cacheSize).GetValue(), "500");
        }
        field(dialog, Id::cacheSize).SetValue(" 4095");
        field(dialog, Id::undoSteps).SetValue("1e3");
        expectRefusal(dialog);
        // The valid 4095 is not stored either while the undo steps are refused: it is all or
        // nothing.
        EXPECT_EQ(m_settings.getDiskCacheSize(), 500 << 20);
        field(dialog, Id::undoSteps).SetValue("1000");
        ::press(dialog, wxID_OK);
    });
    // This is 4095 times 1048576, too much for a signed 32-bit number. 4096 would give 4294967296,
    // which no longer fits an unsigned one either.
    EXPECT_EQ(m_settings.getDiskCacheSize(), 4293918720);
    EXPECT_EQ(m_settings.getHistoryStates(), 1000);

    const auto project = windowDocument();
    project->saveAs(wxGetHomeDir() + "/next.qbk");
    ASSERT_TRUE(m_frame->openBook(project->getFilePath(), true, false));
    EXPECT_EQ(project->getCommandProcessor().GetMaxCommands(), 1000);
}

TEST_F(Preferences, AProxyNeedsAPort) {
    constexpr int host = 1003, port = 1004;
    use([&](wxDialog& dialog) {
        static_cast<wxCheckBox*>(wxWindow::FindWindowByLabel("Enable manual HTTP proxy support", &dialog))
            ->SetValue(true);
        field(dialog, host).SetValue("127.0.0.1");
        // One more than 65535, the highest port there is.
        field(dialog, port).SetValue("65536");
        expectRefusal(dialog);
        field(dialog, port).SetValue("3128");
        ::press(dialog, wxID_OK);
    });
    EXPECT_EQ(m_settings.getProxySettings(0).getProxyText(), "http://127.0.0.1:3128");
    m_settings.getProxySettings(0).set(false, "http", "", 0, false, "", "");
}

TEST_F(Preferences, TheColoursOfTheScreenCountForThumbnailsToo) {
    const ImageReference photo("file://" + wxGetHomeDir() + "/a.jpg");
    photos::save(photo.path, photos::makeJpeg({}));
    ASSERT_TRUE(getThumbImage(photo, true, 1));
    ASSERT_TRUE(getThumbImage(photo, false, 1));
    // The box has to work at once: use() cancels the dialog afterwards, yet the thumbnail in the
    // old colours must be gone.
    use([&](wxDialog& dialog) { toggle(dialog, Id::monitorColours); });
    EXPECT_FALSE(getThumbImage(photo, false, 1)) << "still in the old ones";
    use([&](wxDialog& dialog) { toggle(dialog, Id::monitorColours); });
}

TEST_F(Preferences, ResetWarningsAndTurnsAndTellWhenTheyCant) {
    const ImageReference photo("file:///photos/a.jpg");
    storeUserRotation(photo, 90);
    addOneTimeDialogEntry("/Seen");
    use([&](wxDialog& dialog) {
        for (const int answer : {wxID_NO, wxID_YES}) {
            // Holds on both passes, so the answer no has left the rotation alone.
            EXPECT_EQ(getUserRotation(photo), 90);
            m_dialogs.answer(answer);
            ::press(dialog, Id::clearMetaDataCache);
        }
        m_dialogs.answer(wxID_OK);
        ::press(dialog, Id::resetWarnings);
        EXPECT_FALSE(hasOneTimeDialogEntry("/Seen"));

        rlimit files{};
        getrlimit(RLIMIT_NOFILE, &files);
        // Just the soft limit drops to 0, so no further file can be opened. The hard limit is
        // kept, which allows raising the soft one again when the message appears.
        const rlimit none{0, files.rlim_max};  // stops root too
        setrlimit(RLIMIT_NOFILE, &none);
        m_dialogs.run([&] { setrlimit(RLIMIT_NOFILE, &files); });
        ::press(dialog, Id::resetWarnings);
    });
    EXPECT_EQ(getUserRotation(photo), 0);
    // Messages 0 and 1 were the two questions about the cache.
    EXPECT_EQ(m_dialogs.messages.at(2), "All warning messages will now appear again.");
    EXPECT_EQ(m_dialogs.messages.at(3), "The warning messages could not be reset.");
}
