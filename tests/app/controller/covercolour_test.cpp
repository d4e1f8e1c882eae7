/*
 * Runs the dialog for the cover colour in a real window and checks when a colour that is merely
 * tried becomes part of the project. The document takes the colour at once as a preview; OK,
 * Cancel, saving, auto-saving and the question before another project each decide what remains of
 * it. The tests start from tryBlue() and then compare the document's colour, its modified flag and
 * the dialogs that are still open.
 */
#include "app/controller/autosavefiles.h"
#include "app/controller/testwindow.h"
#include "app/dialogs/colour/colourchoicedialog.h"
#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "app/widgets/commandid.h"
#include "engine/settings/programenvironment.h"
#include "support/modaldialogs.h"

using namespace Ov;

namespace {

// White is the colour of a new cover, and blue has to match the suggestion that tryBlue() presses.
constexpr OvColour white(255, 255, 255), blue(48, 105, 135);

class CoverColour : public WindowTest {
protected:
    void SetUp() override { open(3).goToPage(0); }
    std::vector<ColourChoiceDialog*> openDialogs() const {
        std::vector<ColourChoiceDialog*> dialogs;
        for (wxWindow* child : m_frame->GetChildren()) {
            if (auto* dialog = dynamic_cast<ColourChoiceDialog*>(child)) dialogs.push_back(dialog);
        }
        return dialogs;
    }
    // When this returns, the document is already blue though nothing is confirmed. Without an open
    // dialog, at(0) throws. The reference is good only until the dialog is closed.
    ColourChoiceDialog& tryBlue() {
        choose(*m_frame, CommandId::coverBackgroundColour);
        ColourChoiceDialog& dialog = *openDialogs().at(0);
        ::press(dialog, ColourChoiceDialog::firstSuggestedId + 10);
        EXPECT_EQ(windowDocument()->coverColour, blue);
        return dialog;
    }
};

TEST_F(CoverColour, OnlyOkKeepsWhatWasTried) {
    // Cancel has to come first: it leaves the cover white and the project unmodified for the
    // second round, which OK would not.
    for (const int button : {wxID_CANCEL, wxID_OK}) {
        ColourChoiceDialog& dialog = tryBlue();
        // Choosing the command again must not open a second dialog beside the first.
        choose(*m_frame, CommandId::coverBackgroundColour);
        EXPECT_EQ(openDialogs().size(), 1u);
        ::press(dialog, button);
        settle();
        EXPECT_TRUE(openDialogs().empty());
        EXPECT_EQ(windowDocument()->coverColour, button == wxID_OK ? blue : white);
        EXPECT_EQ(windowDocument()->isModified(), button == wxID_OK);
    }
}

TEST_F(CoverColour, IsCancelledBeforeAnotherProjectComes) {
    tryBlue();
    m_frame->askSaveChanges(false);
    EXPECT_EQ(windowDocument()->coverColour, white);
    // Stands for the colour of the next project. The dialog on its way out must not write its own
    // old colour over it.
    windowDocument()->coverColour = {1, 2, 3};
    settle();
    EXPECT_TRUE(openDialogs().empty());
    EXPECT_EQ(windowDocument()->coverColour, OvColour(1, 2, 3));
}

TEST_F(CoverColour, SavingKeepsWhatIsSeenSoThatFileAndWindowAgree) {
    const wxString path = ProgramEnvironment::getInstance().getTempDir() + "/cover.qbk";
    // Gives the project a path, so that the save command below has a file to write to.
    windowDocument()->saveAs(path);
    tryBlue();
    choose(*m_frame, wxID_SAVE);
    settle();
    EXPECT_TRUE(openDialogs().empty());
    EXPECT_EQ(windowDocument()->coverColour, blue);
    EXPECT_FALSE(windowDocument()->isModified());
}

TEST_F(CoverColour, AnAutoSaveLeavesOutWhatIsOnlyTried) {
    windowDocument()->setModified(true);
    tryBlue();
    m_frame->autoSave();
    const wxString copy = findAutoSave(windowDocument()->getFilePath());
    ASSERT_TRUE(waitUntil([&] { return wxFileExists(copy); }));
    const auto saved = makeBook(1);
    // The copy starts out blue, so white can only have come from the loaded file.
    saved->coverColour = blue;
    ASSERT_TRUE(saved->load(copy));
    EXPECT_EQ(saved->coverColour, white);
    EXPECT_EQ(windowDocument()->coverColour, blue);
    wxRemoveFile(copy);
}

TEST_F(CoverColour, TheEyedropperReadsTheCanvasUnderThePointerAndEscapeEndsIt) {
    CanvasPanel& panel = *m_frame->getCanvasPanel();
    ColourChoiceDialog& dialog = tryBlue();
    // ASSERT macros need a function without a result and leave only this lambda, so the test
    // itself goes on after a failure here.
    const auto startPicking = [&] {
        dialog.Raise();
        ASSERT_TRUE(waitUntil([&] { return dialog.IsActive(); }));
        ::press(dialog, ColourChoiceDialog::eyedropperId);
        ASSERT_TRUE(dialog.HasCapture());
    };
    const auto pickFrom = [&](Canvas& canvas) {
        repaint(canvas);
        startPicking();
        // A canvas of 600 by 300 is clicked at (200, 100), away from its middle and edges.
        simulator().MouseMove(canvas.ClientToScreen(wxPoint(0, 0) + canvas.GetSize() / 3));
        simulator().MouseClick();
        EXPECT_TRUE(waitUntil([&] { return !dialog.HasCapture(); }));
        return OvColour(dialog.getColour());
    };
    windowDocument()->coverColour = {120, 160, 90};
    const OvColour picked = pickFrom(*panel.getCurrentCanvas());
    EXPECT_LE(std::abs(picked.r - 120) + std::abs(picked.g - 160) + std::abs(picked.b - 90), 3)
        << picked.toHex();

    panel.showSpreads();
    m_frame->goToPage(2);
    // Page 3 is beside the current page. Its white differs from the cover's colour, so reading the
    // wrong canvas would show.
    EXPECT_EQ(pickFrom(*panel.getCanvasForPage(3)), white);

    startPicking();
    simulator().Char(WXK_ESCAPE);
    EXPECT_TRUE(waitUntil([&] { return !dialog.HasCapture(); }));
    settle();
    // Escape ends the picking but leaves the dialog open.
    EXPECT_EQ(openDialogs().size(), 1u);
}

}  // namespace
