/*
 * Drives the upload controls of the right panel against a print lab that takes text commands and
 * keeps what it receives in a folder. Many cases stall a transfer after 1000000 bytes, disturb it
 * by a pause, an exit, another file or an export, and then look at the state, the settings and the
 * messages. Replies to dialogs are queued before the step that raises them, in the order in which
 * the dialogs come. A resumed upload passes if the received bytes equal the file and the lab was
 * asked to append.
 */
#include <wx/textctrl.h>

#include "app/export/exportprogressdialog.h"
#include "app/export/runexport.h"
#include "app/library/library.h"
#include "app/online/closeappdialog.h"
#include "app/online/onlinewindow.h"
#include "app/online/uploaderdisplayitem.h"
#include "app/widgets/commandid.h"
#include "engine/media/store.h"
#include "engine/platform/wholefile.h"

using namespace Ov;
using Export::ExportProgressDialog;
using Uploader::UploadState;
using Item = UploaderDisplayItem;
using testing::ElementsAre;

namespace {

class UploaderTest : public OnlineWindowTest {
protected:
    // The members below are initialised before this body runs, so the Master File is on disk when
    // the window opens.
    UploaderTest() { open(); }

    // Looked up afresh at each call, since a test may close the window and open another one.
    Item& item() const { return *rightPanel().getUploader(); }
    wxTextCtrl& field(int id) const { return dynamic_cast<wxTextCtrl&>(*item().FindWindow(id)); }
    void start(const wxString& password = PrintLab::password) {
        ASSERT_TRUE(frame->uploadMasterFile(file));
        field(Item::passwordId).SetValue(password);
        press(item(), Item::startId);
    }
    void startAndStall() {
        // The transfer has to stop short of its end, or nothing would be left to pause, cancel or
        // resume.
        lab.tell("trouble stall 1000000");
        // Otherwise a second call in the same test would find the old file, already long enough,
        // and return before the new transfer has got anywhere.
        std::filesystem::remove(received.utf8_string());  // of an earlier upload
        start();
        ASSERT_TRUE(waitUntil([&] { return readFile(received).size() >= 1000000; }));
    }
    void pause() {
        // The button that starts an upload also pauses a running one. The new state comes with
        // later events, hence the wait.
        press(item(), Item::startId);
        ASSERT_TRUE(waitUntil([&] { return item().getState() == UploadState::interrupted; }));
    }
    /// Its Master File is the one that is uploaded.
    void openProject() {
        Media::Store::instance().rescanPackages();
        windowDocument()->saveAs(scratch("Book.qbk"));
        // Saving makes the project newer than the Master File, which would raise the question
        // about a book changed after its export. The touch brings the file up to date again.
        wxFileName(file).Touch();
        settle();
    }
    void letExportRun() {
        // Looks at the dialog without pressing anything, so that the export behind it runs to its
        // end.
        dialogs.use([](wxDialog& dialog) { EXPECT_TRUE(dynamic_cast<ExportProgressDialog*>(&dialog)); });
    }
    bool isOffered(const wxString& name) const {
        return item().getState() == UploadState::idle &&
               wxWindow::FindWindowByLabel("File: " + name, &item());
    }
    /// To be called last: it expects the dialog of success.
    void expectResumedArrival() {
        dialogs.answer(wxID_OK);
        EXPECT_TRUE(waitUntil([&] { return item().getState() == UploadState::idle; }));
        // Equal contents show that the two parts join without a gap or an overlap. Inside
        // EXPECT_TRUE a failure does not print both files.
        EXPECT_TRUE(readFile(received) == readFile(file));
        // APPE is the FTP command that appends to a file. An upload begun again from the first
        // byte would pass the comparison above, but not this.
        EXPECT_THAT(lab.tell("asked"), Says("APPE"));
    }

    const wxString file = writeMasterFile(scratch("Book MASTER.qbf"), 24);
    const wxString received = lab.path("received/Book MASTER.qbf");
};

}  // namespace

TEST_F(UploaderTest, WithoutALabItSaysSoBeforeItAsksForALogin) {
    disconnect();
    EXPECT_FALSE(item().FindWindow(Item::startId)->IsEnabled());
    frame->offerMasterFile(file);
    EXPECT_EQ(field(Item::emailId).GetValue(), "ann&bo@home.test");
    dialogs.answer(wxID_OK);
    press(item(), Item::startId);
    // Exactly one message: no password has been typed, so if that were checked first, the request
    // for it would show up here.
    EXPECT_THAT(dialogs.messages, ElementsAre(AllOf(Says("not connected to a print lab"), Says(file))));
    EXPECT_EQ(settings.getUploaderFileName(), "");
}

TEST_F(UploaderTest, NothingStartsWithoutAMasterFileAndAPassword) {
    writeFile(scratch("other.qbf"), "no zip");
    frame->uploadMasterFile(file);
    EXPECT_EQ(rightPanel().getCurrentTab(), CommandId::uploaderTab);
    EXPECT_TRUE(waitUntil([&] { return field(Item::passwordId).HasFocus(); }));
    dialogs.answer(wxID_OK);
    EXPECT_FALSE(frame->uploadMasterFile(scratch("other.qbf")));
    dialogs.answer(wxID_OK);
    press(item(), Item::startId);
    EXPECT_THAT(dialogs.messages, ElementsAre(Says("not a valid QBF"), Says("Enter the password")));
    EXPECT_EQ(item().getState(), UploadState::idle);
}

TEST_F(UploaderTest, ABookThatWasCorrectedAfterItsExportIsAskedAbout) {
    openProject();
    // Gives the Master File a time and the project a state, tries to start, and returns the
    // messages. Cancel and the empty password keep each case from getting as far as an upload.
    const auto askedWith = [&](const wxDateTime& exported, bool isChanged) {
        wxFileName(file).SetTimes(nullptr, &exported, nullptr);
        windowDocument()->setModified(isChanged);
        dialogs.messages.clear();
        dialogs.answer(wxID_CANCEL);
        start("");  // which is asked for afterwards
        EXPECT_EQ(item().getState(), UploadState::idle);
        return dialogs.messages;
    };
    const wxDateTime saved = wxFileName(scratch("Book.qbk")).GetModificationTime();
    const auto isAsked = ElementsAre(Says("after Book MASTER.qbf was exported"));
    // With a project saved at 12:00, a file of 11:59 is asked about, and so is one of 12:00 if
    // there are unsaved changes. With equal times and no changes the start gets as far as the
    // missing password.
    EXPECT_THAT(askedWith(saved - wxTimeSpan::Minute(), false), isAsked);
    EXPECT_THAT(askedWith(saved, true), isAsked);
    EXPECT_THAT(askedWith(saved, false), ElementsAre(Says("Enter the password")));

    startAndStall();
    pause();
    // Resuming asks the same question as starting. Cancel must leave the upload interrupted, so
    // that it can still be resumed.
    windowDocument()->setModified(true);
    dialogs.messages.clear();
    dialogs.answer(wxID_CANCEL);
    press(item(), Item::startId);
    EXPECT_THAT(dialogs.messages, isAsked);
    EXPECT_EQ(item().getState(), UploadState::interrupted);
}

TEST_F(UploaderTest, AQuickNoToCancellingGoesOn) {
    startAndStall();
    EXPECT_FALSE(item().FindWindow(Item::selectId)->IsEnabled());
    dialogs.answer(wxID_NO);
    press(item(), Item::cancelId);
    expectResumedArrival();
}

TEST_F(UploaderTest, AFileExportedMeanwhileFollowsAndLeavesTheKeyboardWhereItIs) {
    startAndStall();
    frame->offerMasterFile(writeMasterFile(scratch("Next MASTER.qbf"), 24));
    wxWindow& elsewhere = *frame->getLibrary();
    elsewhere.SetFocus();
    ASSERT_TRUE(waitUntil([&] { return elsewhere.HasFocus(); }));
    item().cancelUpload();
    ASSERT_TRUE(waitUntil([&] { return item().getState() == UploadState::idle; }));
    // Gives a late grab at the focus time to show itself before the check.
    settle();
    EXPECT_TRUE(elsewhere.HasFocus());
    EXPECT_TRUE(std::ranges::any_of(item().GetChildren(), [](const wxWindow* line) {
        return line->GetLabel().Contains("Next MASTER.qbf");
    }));
}

TEST_F(UploaderTest, CancelAtExitGoesOn) {
    startAndStall();
    dialogs.answer(CloseAppDialog::cancelId);
    EXPECT_FALSE(frame->Close());
    expectResumedArrival();
}

TEST_F(UploaderTest, CancelAtTheQuestionAboutChangesGoesOn) {
    startAndStall();
    windowDocument()->setModified(true);
    // Two questions come in this order: about the upload, then about the unsaved changes. The
    // first answer agrees to leave and the second calls it off, so the upload has to go on after
    // all.
    dialogs.answer(CloseAppDialog::exitId);
    dialogs.answer(wxID_CANCEL);
    EXPECT_FALSE(frame->Close());
    windowDocument()->setModified(false);
    expectResumedArrival();
}

TEST_F(UploaderTest, ASilentLabKeepsNobodyFromLeaving) {
    // The bytes arrive, but the closing request gets no answer, so the state stays at finishing.
    lab.tell("reply uploadSuccess 200 SILENT");
    start();
    ASSERT_TRUE(waitUntil([&] { return item().getState() == UploadState::finishing; }));
    EXPECT_TRUE(item().FindWindow(Item::startId)->IsEnabled());
    EXPECT_TRUE(item().FindWindow(Item::cancelId)->IsEnabled());
    dialogs.answer(CloseAppDialog::exitId);
    EXPECT_TRUE(frame->Close());
    // The lab has not confirmed the upload, so the file stays on record for the next start.
    EXPECT_EQ(settings.getUploaderFileName(), file);
}

TEST_F(UploaderTest, ARefusedPasswordIsCorrectedAndReturnStartsTheUpload) {
    start();
    dialogs.answer(wxID_OK);
    ASSERT_TRUE(waitUntil([&] { return item().getState() == UploadState::idle; }));

    lab.tell("reply requestUpload 200 <accessDeniedResponse/>");  // the login has run out
    dialogs.answer(wxID_OK);
    start("changed since");
    ASSERT_TRUE(waitForMessages(1));
    EXPECT_THAT(dialogs.messages, ElementsAre(Says("Wrong password")));
    lab.tell("reply requestUpload");
    ASSERT_TRUE(waitUntil([&] { return field(Item::passwordId).HasFocus(); }));
    field(Item::passwordId).SetValue(PrintLab::password);
    dialogs.answer(wxID_OK);
    // The key goes to the window that has the focus, hence the wait for the password field above.
    simulator().Char(WXK_RETURN);
    EXPECT_TRUE(waitUntil([&] { return item().getState() == UploadState::idle; }));
}

TEST_F(UploaderTest, WhatItHasToSayWaitsForTheEndOfADrag) {
    // One password is refused and the other accepted, so both the complaint and the dialog of
    // success are tried.
    for (const char* password : {"changed since", PrintLab::password}) {
        SCOPED_TRACE(password);
        frame->CaptureMouse();
        start(password);
        ASSERT_TRUE(waitUntil([&] { return !item().isRunning(); }));
        settle();
        bool isSaid = false;
        // Registered after the events have settled: a dialog that came during the drag would have
        // found no reply waiting.
        dialogs.run([&] { isSaid = true; });
        frame->ReleaseMouse();
        EXPECT_TRUE(waitUntil([&] { return settle(), isSaid; }));
        item().cancelUpload();
    }
}

TEST_F(UploaderTest, ARefusedPasswordLeavesTheKeyboardToWhoeverTypesElsewhere) {
    ASSERT_TRUE(frame->uploadMasterFile(file));
    field(Item::passwordId).SetValue("changed since");
    wxTextCtrl caption(frame, wxID_ANY);
    caption.SetFocus();
    ASSERT_TRUE(waitUntil([&] { return caption.HasFocus(); }));
    dialogs.answer(wxID_OK);
    press(item(), Item::startId);
    ASSERT_TRUE(waitForMessages(1));
    settle();
    EXPECT_TRUE(caption.HasFocus());
}

TEST_F(UploaderTest, ExitPausesAndTheNextStartGoesOn) {
    startAndStall();
    dialogs.answer(CloseAppDialog::exitId);
    EXPECT_TRUE(frame->Close());
    // The window is destroyed some time after Close returns. It must be gone before open() makes
    // the next one.
    ASSERT_TRUE(waitUntil([&] { return settle(), !frame; }));
    EXPECT_GE(settings.getUploaderBytesTransferred(), 1000000);

    open();
    dialogs.answer(wxID_OK);
    frame->promptResumeUpload();
    EXPECT_FALSE(field(Item::emailId).IsEnabled());
    field(Item::passwordId).SetValue(PrintLab::password);
    press(item(), Item::startId);
    expectResumedArrival();
}

TEST_F(UploaderTest, AMovedFileCanBeLocated) {
    startAndStall();
    pause();
    const wxString moved = scratch("Moved.qbf");
    wxRenameFile(file, moved);
    dialogs.answer(wxID_OK);
    dialogs.chooseFile(moved);
    press(item(), Item::startId);
    // expectResumedArrival reads the old path, so the contents are put back there.
    copyFile(moved, file);
    expectResumedArrival();
}

TEST_F(UploaderTest, AChangedFileEndsTheUpload) {
    startAndStall();
    pause();
    // The rest of a different file must not be appended to the first part of the old one.
    writeMasterFile(file, 2);
    dialogs.answer(wxID_OK);
    press(item(), Item::startId);
    EXPECT_THAT(dialogs.messages, ElementsAre(Says("modified")));
    EXPECT_EQ(item().getState(), UploadState::idle);
    EXPECT_EQ(settings.getUploaderUploadID(), "");
}

TEST_F(UploaderTest, AFileThatIsExportedMeanwhileComesNext) {
    startAndStall();
    frame->offerMasterFile(writeMasterFile(scratch("Next.qbf"), 1));
    pause();
    EXPECT_TRUE(wxWindow::FindWindowByLabel("File: Book MASTER.qbf", &item()));
    press(item(), Item::startId);
    expectResumedArrival();
    EXPECT_TRUE(wxWindow::FindWindowByLabel("File: Next.qbf", &item()));
}

TEST_F(UploaderTest, AnotherFileTakesThePlaceOfARunningUpload) {
    startAndStall();
    const wxString other = writeMasterFile(scratch("Other.qbf"), 1);
    frame->offerMasterFile(other);
    // An offer does not touch a running upload, whereas uploadMasterFile below asks and, on OK,
    // takes its place.
    EXPECT_EQ(item().getState(), UploadState::uploading);
    dialogs.answer(wxID_OK);
    EXPECT_TRUE(frame->uploadMasterFile(other));
    frame->getLibrary()->SetFocus();  // while the lab is told
    ASSERT_TRUE(waitUntil([&] { return item().getState() == UploadState::idle; }));
    settle();
    EXPECT_TRUE(wxWindow::FindWindowByLabel("File: Other.qbf", &item()));
    EXPECT_TRUE(frame->getLibrary()->HasFocus());
}

TEST_F(UploaderTest, AnExportOverTheFileEndsItsUploadHoweverThatStands) {
    openProject();
    const UserInfo customer{"Ada", "Byron", "ada@example.org", "12345678"};
    for (const bool isPaused : {false, true}) {
        SCOPED_TRACE(isPaused);
        // The export of the first round has replaced the file, so the second round needs the long
        // one again to stall.
        writeMasterFile(file, 24);
        startAndStall();
        if (isPaused) pause();
        dialogs.messages.clear();
        dialogs.answer(wxID_OK);
        letExportRun();
        dialogs.answer(wxID_OK);  // of "Export Complete"
        EXPECT_FALSE(Export::runExport(frame.get(), false, &customer));
        EXPECT_THAT(dialogs.messages, ElementsAre(Says("upload will be stopped")));
        EXPECT_TRUE(isOffered("Book MASTER.qbf"));
        EXPECT_THAT(lab.tell("asked"), Not(Says("uploadSuccess")));
        EXPECT_EQ(settings.getUploaderFileName(), "");
    }
}

TEST_F(UploaderTest, AQuickProofEndsTheUploadOfTheFileThatItDeletes) {
    openProject();
    startAndStall();
    dialogs.answer(wxID_OK);
    letExportRun();
    dialogs.answer(wxID_YES);
    dialogs.answer(wxID_OK);
    Export::runExport(frame.get(), true, nullptr);
    EXPECT_EQ(item().getState(), UploadState::idle);
    EXPECT_FALSE(item().FindWindow(Item::startId)->IsEnabled());
}

TEST_F(UploaderTest, AnExportThatComesToNothingLeavesTheUploadAsItWas) {
    openProject();
    startAndStall();
    dialogs.answer(wxID_CANCEL);
    EXPECT_FALSE(Export::runExport(frame.get(), false, nullptr));
    EXPECT_EQ(item().getState(), UploadState::uploading);

    dialogs.answer(wxID_OK);
    // This time the export begins and is cancelled in its progress dialog. The Master File must
    // still be the old one, since its remaining bytes are appended to what the lab already has.
    dialogs.use([](wxDialog& dialog) { press(dialog, wxID_CANCEL); });
    dialogs.answer(wxID_OK);
    EXPECT_FALSE(Export::runExport(frame.get(), false, nullptr));
    expectResumedArrival();
}
