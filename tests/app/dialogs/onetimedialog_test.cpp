/*
 * Drives a reminder dialog whose "don't show again" tick is kept as a line in a text file. The
 * fixture's helpers queue an answer in m_dialogs before show() opens the dialog, and then read or
 * rewrite that file to see what the next show() does. The list lives in the user's settings and
 * outlasts a single test, so SetUp() empties it first.
 */
#include <wx/checkbox.h>
#include <wx/ffile.h>

#include "app/dialogs/onetimeremindingdialog.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/onetimedialogentries.h"
#include "engine/settings/programenvironment.h"
#include "support/modaldialogs.h"

using namespace Ov;

namespace {

class OneTimeDialogs : public testing::Test {
protected:
    void SetUp() override {
        ProgramEnvironment::getInstance().createFolders();
        resetOneTimeDialogs();
    }

    int show() const { return OneTimeRemindingDialog("Title", m_key, "Mind the gap").ShowModal(); }
    /// Shows the notice, ticks its box and closes it.
    void silence() {
        // Closing the window instead of pressing OK shows that the tick is stored, and wxID_OK
        // returned, on that way out too.
        m_dialogs.use([](wxDialog& dialog) {
            static_cast<wxCheckBox*>(dialog.FindWindow("check"))->SetValue(true);
            dialog.Close();
        });
        EXPECT_EQ(show(), wxID_OK);
    }
    void expectShown() {
        m_dialogs.use([](wxDialog& dialog) { press(dialog, wxID_OK); });
        EXPECT_EQ(show(), wxID_OK);
    }

    static wxString entries() {
        wxString text;
        wxFFile(AppSettings::getInstance().getOneTimeDialogEntriesPath(), "rb").ReadAll(&text);
        return text;
    }
    static void writeEntries(const wxString& text) {
        wxFFile(AppSettings::getInstance().getOneTimeDialogEntriesPath(), "wb").Write(text);
    }

    wxString m_key = "/Canvas/ReplaceDontAsk";
    ModalDialogs m_dialogs;
};

TEST_F(OneTimeDialogs, AreNotShownAgainOnceTheBoxWasTicked) {
    expectShown();
    silence();
    EXPECT_EQ(entries(), m_key + "\r\n");
    EXPECT_EQ(show(), wxID_OK);  // nothing is shown: no answer is ready

    resetOneTimeDialogs();
    EXPECT_EQ(entries(), "");
    expectShown();
}

// A start script may name none.
TEST_F(OneTimeDialogs, CanDoWithoutAKey) {
    // Silencing works without a key as well: the second show() has no answer queued, so a dialog
    // appearing there would be noticed.
    m_key = "";
    silence();
    EXPECT_EQ(show(), wxID_OK);
}

TEST_F(OneTimeDialogs, TheListDecidesLineByLine) {
    // Just a whole line in the same spelling counts. In the last case one line has a trailing
    // blank and the other is in lower case, so the dialog is shown.
    const std::pair<const char*, bool> cases[] = {
        {"", false},
        {"/Other\n/Canvas/ReplaceDontAsk\n", true},
        {"/Canvas/ReplaceDontAsk \n/canvas/replacedontask\r\n", false},
    };
    for (const auto& [list, silenced] : cases) {
        // Without this reset the key left by the round before could keep the dialog in silence()
        // from opening, and its queued answer would be left over.
        resetOneTimeDialogs();
        silence();
        writeEntries(list);
        if (silenced) {
            EXPECT_EQ(show(), wxID_OK) << list;
        } else {
            expectShown();
        }
    }
}

TEST_F(OneTimeDialogs, OldLinesKeepTheirEnds) {
    writeEntries("/One\n/Two\r\n");
    silence();
    // The new line is appended with "\r\n", while the "\n" after "/One" stays as it was.
    EXPECT_EQ(entries(), "/One\n/Two\r\n" + m_key + "\r\n");
}

TEST_F(OneTimeDialogs, AResetAsksHowToFillThePageAgain) {
    AppSettings& settings = AppSettings::getInstance();
    settings.setFillPageOrSetAsBackgroundChoiceFixed(true);
    EXPECT_TRUE(settings.getFillPageOrSetAsBackgroundChoiceFixed());
    resetOneTimeDialogs();
    EXPECT_FALSE(settings.getFillPageOrSetAsBackgroundChoiceFixed());
}

}  // namespace
