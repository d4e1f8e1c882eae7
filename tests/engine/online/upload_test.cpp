/*
 * Sends a master file to a lab server and interrupts, misleads or starves the transfer at chosen
 * moments. The fixture is the upload's listener too: the callbacks collect how each run ended,
 * outcome() waits for that, and expectArrival() compares the received file with the one sent. The
 * lab is steered with tell(), whose "asked" returns the requests since it was last asked and so
 * also serves to forget them. What the upload keeps in the settings links a run to the one that
 * resumes it, even after restore() has replaced the object.
 */
#include "engine/online/upload.h"

#include "engine/work/workqueue.h"
#include "support/labtest.h"
#include "support/window.h"

using namespace Ov;
using namespace Ov::Uploader;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

constexpr int megabytes = 24;  // more than the system's buffers swallow
const char* const name = "Trip  #1? 50%41 MASTER.qbf";

class UploadTest : public LabTest, public Upload::Listener {
protected:
    UploadTest() { restartProgram(); }

    void restartProgram() {
        // The old upload goes first. The assignment alone would build the new one while the old
        // one still lived and reported to the same listener.
        upload.reset();
        upload = std::make_unique<Upload>(std::make_shared<WorkQueue>(nullptr, "Upload", 1), *this);
    }
    void start(const wxString& password = PrintLab::password) {
        ASSERT_TRUE(upload->takeFile(file));
        upload->setLogin("ann@home.test", password);
        upload->start();
    }
    // Returns with the transfer standing still after 1000000 bytes, so that a test can act in the
    // middle of it.
    void startAndStall() {
        lab.tell("trouble stall 1000000");
        start();
        waitForBytes(1000000);
    }
    void waitForBytes(uintmax_t count) {
        std::error_code none;
        ASSERT_TRUE(waitUntil([&] {
            // The file may not exist yet. The error code turns that into another round of waiting
            // where the other overload would throw.
            const auto size = std::filesystem::file_size(received().utf8_string(), none);
            return !none && size >= count;
        }));
    }
    /// The program is started again, after it was killed.
    void restore() {
        restartProgram();
        upload->restore(settings.getUploaderFileName(), settings.getUploaderUploadID(),
                        settings.getUploaderEmailID(), settings.getUploaderBytesTransferred());
        // The email comes back from the settings, but the password has to be given anew.
        upload->setLogin(upload->getEmail(), PrintLab::password);
    }
    /// How the run has ended: "completed", "paused", "cancelled" or the error.
    wxString outcome() {
        EXPECT_TRUE(waitUntil([&] { return !outcomes.empty(); }));
        // A second report would arrive here, and a run must end exactly once. Taking the list's
        // content away readies it for the next run.
        settle();
        EXPECT_EQ(outcomes.size(), 1u);
        return outcomes.empty() ? wxString() : std::exchange(outcomes, {}).front();
    }
    wxString received() const { return lab.path("received/") + name; }
    void expectArrival() {
        EXPECT_EQ(outcome(), "completed");
        // Comparing inside EXPECT_TRUE keeps a mismatch from printing both files, which are
        // megabytes long.
        EXPECT_TRUE(readFile(received()) == readFile(file));
        EXPECT_EQ(settings.getUploaderFileName(), "");
        EXPECT_EQ(upload->getState(), UploadState::idle);
    }
    void expectToGoOnFromWhatTheLabHas() {
        // Drops the requests of the earlier run, so that the list below holds those of the resumed
        // one. It must append at an offset other than zero, or the bytes already there would be
        // sent twice.
        lab.tell("asked");
        upload->resume();
        expectArrival();
        const std::string asked = lab.tell("asked");
        EXPECT_THAT(asked, HasSubstr("requestResume\nAPPE at "));
        EXPECT_THAT(asked, Not(HasSubstr("at 0")));
    }

    void onStateChanged() override {}
    void onProgress(int64_t, int64_t) override { ++progressReports; }
    void onFinishing(const wxString&) override {}
    void onInterrupted(const wxString& text) override { outcomes.push_back(text.empty() ? "paused" : text); }
    void onCompleted(const wxString&, const wxString& url) override { launchURL = url; }
    // An end without a launch URL counts as a cancellation. A test with several runs must
    // therefore clear launchURL between them, or a later cancellation would pass for a completed
    // upload.
    void onEnded() override { outcomes.push_back(launchURL.empty() ? "cancelled" : "completed"); }

    const wxString file = writeMasterFile(scratch(name), megabytes);
    std::unique_ptr<Upload> upload;
    std::vector<wxString> outcomes;
    wxString launchURL;
    int progressReports = 0;
};

}  // namespace

TEST_F(UploadTest, ArrivesAfterALogin) {
    const wxStopWatch watch;
    start();
    expectArrival();
    // The first request is turned down for want of a login, so it is repeated after requestLogin.
    // The file follows, and uploadSuccess comes last.
    EXPECT_EQ(lab.tell("asked"), "requestUpload\nrequestLogin\nrequestUpload\nSTOR\nuploadSuccess");
    EXPECT_EQ(launchURL, lab.https("order"));
    EXPECT_GE(progressReports, 1);
    // Allows one report for each 100 ms and two more: a run of 1000 ms may make at most 12.
    EXPECT_LE(progressReports, 2 + watch.Time() / 100);
}

TEST_F(UploadTest, GoesThroughTheProxyAndLogsNoSecret) {
    useProxy(true);
    settings.setBool("/EnableUploaderLogging", true);
    start();
    expectArrival();
    settings.setBool("/EnableUploaderLogging", false);
    // Cuts the host and port out of the FTP address, from behind the login's last @ up to the next
    // slash.
    const wxString ftpPort = wxString(lab.tell("ftp")).AfterLast('@').BeforeFirst('/');
    EXPECT_THAT(readFile(lab.path("proxy.log")),
                AllOf(Says("CONNECT " + ftpPort), Says("CONNECT " + lab.https("").Mid(8).RemoveLast())));
    const std::string log = readFile(ProgramEnvironment::getInstance().getUserDataDir() + "/upload.log");
    EXPECT_THAT(log, AllOf(HasSubstr("using proxy 'http://gate:***@"), HasSubstr("<requestUploadResponse>")));
    // The password with the @ is looked for in its percent-encoded form too, as it would stand in
    // a URL.
    for (const char* secret : {"keeper", "horse", "s3cr3t", "p@ss", "p%40ss"})
        EXPECT_THAT(log, Not(HasSubstr(secret)));
}

TEST_F(UploadTest, AProxyThatWantsALoginIsNamed) {
    for (const bool withLogin : {false, true}) {
        restartProgram();
        useProxy(withLogin, "guess");
        start();
        EXPECT_THAT(outcome(), Says("proxy settings could not be verified"));
    }
}

TEST_F(UploadTest, ThePasswordGoesToNoServerWithoutATrustedCertificate) {
    // Without this variable the lab's certificate isn't trusted. The connection must fail before
    // any request is sent, hence the empty list.
    unsetenv("SSL_CERT_FILE");
    start();
    EXPECT_THAT(outcome(), Says("code 02-12-60"));
    EXPECT_EQ(lab.tell("asked"), "");
}

TEST_F(UploadTest, GoesOnAfterACutOrAFullDisk) {
    useProxy(true);  // which is not to blame
    for (const auto& [trouble, words] : {std::pair{"cut", "code 04-09-"}, {"full", "It may be full"}}) {
        lab.tell(wxString::Format("trouble %s 3000000", trouble));
        // The round before has completed and left its URL, which would make this round's end look
        // completed as well.
        launchURL.clear();
        start();
        EXPECT_THAT(outcome(), AllOf(Says(words), Not(Says("password"))));
        EXPECT_GE(settings.getUploaderBytesTransferred(), 3000000);
        expectToGoOnFromWhatTheLabHas();
    }
}

TEST_F(UploadTest, GoesOnAfterAPause) {
    startAndStall();
    upload->pause();
    EXPECT_EQ(outcome(), "paused");
    expectToGoOnFromWhatTheLabHas();
}

TEST_F(UploadTest, GoesOnAfterTheProgramWasKilled) {
    startAndStall();
    // Restoring needs the upload ID, so the kill must not come before it has reached the settings.
    ASSERT_TRUE(waitUntil([&] { return !settings.getUploaderUploadID().empty(); }));
    restore();
    EXPECT_EQ(upload->getEmail(), "ann@home.test");
    // A wrong password after the restart must be reported without spoiling the upload, which then
    // goes on with the right one.
    upload->setLogin(upload->getEmail(), "guess");
    upload->resume();
    EXPECT_THAT(outcome(), Says("Wrong password"));
    upload->setLogin(upload->getEmail(), PrintLab::password);
    expectToGoOnFromWhatTheLabHas();
}

TEST_F(UploadTest, ComesWholeWhereTheServerAppendsToNoFile) {
    // Resuming cannot append here, so it has to fall back to a new request and send the file from
    // its start.
    lab.tell("whole");
    lab.tell("trouble cut 3000000");
    start();
    outcome();
    upload->resume();
    expectArrival();
    EXPECT_THAT(lab.tell("asked"), testing::EndsWith("requestUpload\nSTOR\nuploadSuccess"));
}

TEST_F(UploadTest, ArrivesAtAStockServerHoweverItIsInterrupted) {
    lab.tell("stock 6000000");  // slow enough to be busy with the old connection when the new one comes
    start();
    waitForBytes(2000000);
    lab.tell("asked");
    // Resuming straight after pausing, without waiting for the pause to be reported, brings the
    // new connection while the server is still busy with the old one.
    upload->pause();
    upload->resume();
    waitForBytes(9000000);
    lab.tell("cut");
    EXPECT_THAT(outcome(), Says("code 04-09-"));
    upload->resume();
    waitForBytes(15000000);
    // The third interruption, after the pause at 2000000 and the cut at 9000000 bytes: now the
    // upload goes on from the settings alone.
    restore();
    upload->resume();
    expectArrival();
    EXPECT_THAT(lab.tell("asked"), Not(HasSubstr("requestUpload")));  // never anew
}

TEST_F(UploadTest, GoesOnAfterAPauseInWhichTheServerReceivesTheRest) {
    // With 2 megabytes the sending side is done long before the slow server is. By the time of the
    // resume the server has the rest, so nothing is left to append.
    writeMasterFile(file, 2);
    lab.tell("stock 1000000");
    start();  // the system's buffers take it all
    waitForBytes(1);
    upload->pause();
    EXPECT_EQ(outcome(), "paused");
    upload->resume();
    expectArrival();
    EXPECT_THAT(lab.tell("asked"), Not(HasSubstr("APPE")));
}

TEST_F(UploadTest, CanBeLeftWhileTheLabIsSilentAtTheEnd) {
    lab.tell("reply uploadSuccess 200 SILENT");
    start();
    ASSERT_TRUE(waitUntil([&] { return upload->getState() == UploadState::finishing; }));
    upload->pause();
    EXPECT_EQ(outcome(), "paused");
    // Without a status and a text the lab goes back to its usual answer.
    lab.tell("reply uploadSuccess");
    lab.tell("asked");
    restore();
    upload->resume();
    expectArrival();
    // The whole file had arrived before the pause, so just the closing request has to be made
    // again.
    EXPECT_THAT(lab.tell("asked"), Not(HasSubstr("STOR")));
}

TEST_F(UploadTest, AnAnswerGivenWhilePausingIsCarriedOutAfterwards) {
    startAndStall();
    upload->pause();
    // The resume is given before the pause has been reported. As outcome() accepts a single end,
    // the pause in between must not show up as one.
    upload->resume();
    expectArrival();

    launchURL.clear();
    // Otherwise the old file would satisfy the wait for bytes at once, before the new transfer has
    // begun.
    wxRemoveFile(received());
    startAndStall();
    upload->pause();
    upload->cancel();
    EXPECT_EQ(outcome(), "cancelled");
    EXPECT_EQ(settings.getUploaderUploadID(), "");
}

TEST_F(UploadTest, ARunThatFinishedInSpiteOfAPauseIsComplete) {
    // The test shares the queue so that it can end the thread itself. Sleeping handles no events,
    // so the run's reports are still waiting when pause() is called, and they must win over it.
    const auto queue = std::make_shared<WorkQueue>(nullptr, "Upload", 1);
    upload = std::make_unique<Upload>(queue, *this);
    start();
    while (queue->getQueuedCount() > 0) wxMilliSleep(1);
    queue->deleteThreads();  // the run is over, and the window has heard nothing of it
    upload->pause();
    expectArrival();
}

TEST_F(UploadTest, APauseReachesARequestThatIsNeverAnswered) {
    lab.tell("reply requestUpload 200 SILENT");
    start();
    // Waits until the request has reached the lab, so the pause has to break off a wait for an
    // answer and not merely keep the request from being sent.
    ASSERT_TRUE(waitUntil([&] { return !lab.tell("asked").empty(); }));
    upload->pause();
    EXPECT_EQ(outcome(), "paused");
}

TEST_F(UploadTest, FailsWhenItStandsStill) {
    // Shortens the time allowed for silence, so that the stalled transfer fails soon.
    lab.configure("httpResponseTimeout", "2");
    startAndStall();
    EXPECT_THAT(outcome(), Says("code 04-09-28"));
}

TEST_F(UploadTest, EachBadReplyHasItsTextAndLeavesItResumable) {
    // Each reply names the request, the status and the body, which may be empty. The failure may
    // come before the file is sent or, with uploadSuccess, after it.
    const std::pair<const char*, const char*> cases[] = {
        {"requestUpload 200 ", "Invalid Response from server"},
        {"requestUpload 200 <html>Hello</html>", "Invalid Response from server"},
        {"requestUpload 200 CUT", "code 02-12-18"},
        {"requestUpload 200 ENDLESS", "code 02-12-23"},
        {"requestUpload 404 gone", "code 02-13-404"},
        {"requestUpload 302 file:///etc/passwd", "code 02-12-1"},
        {"requestUpload 200 <errorResponse><errorCode>3</errorCode><errorString>Too "
         "large</errorString></errorResponse>",
         "Too large"},
        {"requestUpload 200 <errorResponse/>", "code 04-09-"},
        {"requestUpload 200 <accessDeniedResponse/>", "code 54-01-0"},
        {"uploadSuccess 200 <uploadSuccessResponse><errorCode>9</errorCode></uploadSuccessResponse>",
         "code 50-01-9"},
        {"uploadSuccess 200 <errorResponse/>", "code 50-01-0"},
        {"uploadSuccess 200 <accessDeniedResponse/>", "code 54-01-0"},
    };
    writeMasterFile(file, 1);
    for (const auto& [reply, text] : cases) {
        SCOPED_TRACE(reply);
        launchURL.clear();
        lab.tell(wxString("reply ") + reply);
        start();
        EXPECT_THAT(outcome(), Says(text));
        // The request's name alone restores the lab's usual answer, with which the same upload
        // must then complete.
        lab.tell("reply " + wxString(reply).BeforeFirst(' '));
        upload->resume();
        expectArrival();
    }
}

TEST_F(UploadTest, AWrongPasswordIsTriedOnceAndAnotherUserLogsOutFirst) {
    start("guess");
    EXPECT_THAT(outcome(), AllOf(Says("Wrong password"), Says("code 54-01-0")));
    EXPECT_EQ(lab.tell("asked"), "requestUpload\nrequestLogin");
    upload->setLogin(upload->getEmail(), PrintLab::password);
    upload->resume();
    expectArrival();

    lab.tell("asked");
    upload->takeFile(file);
    // Another email than the one logged in must end the old session before the new upload is
    // requested.
    upload->setLogin("bo@home.test", PrintLab::password);
    upload->start();
    expectArrival();
    EXPECT_THAT(lab.tell("asked"), StartsWith("requestLogout\nrequestUpload\nrequestLogin"));

    EXPECT_TRUE(upload->isLoggedIn());
    lab.tell("reply requestUpload 200 <accessDeniedResponse/>");  // the login has run out
    launchURL.clear();
    // The upload believes it is logged in and is denied, so it tries the password it was given.
    // That fails as well, and the login must not count any longer.
    start("changed since");
    EXPECT_THAT(outcome(), Says("Wrong password"));
    EXPECT_FALSE(upload->isLoggedIn());
}

TEST_F(UploadTest, NoRedirectionLeadsThePasswordIntoTheClearOrToAnotherHost) {
    wxString elsewhere = lab.http("upload");
    // Both names lead to the same machine, but the redirection is to be judged by the name.
    elsewhere.Replace("127.0.0.1", "localhost");
    const std::pair<wxString, wxString> cases[] = {{lab.https("upload"), lab.http("upload")},
                                                   {lab.http("upload"), elsewhere}};
    for (const auto& [endpoint, target] : cases) {
        restartProgram();
        lab.configure("uploaderStartURL", endpoint);
        // Status 307 has the request repeated with its body, so following it would send the
        // password to the new address.
        lab.tell("reply requestLogin 307 " + target);
        start();
        EXPECT_THAT(outcome(), Says("code 02-12-9"));
        EXPECT_EQ(lab.tell("asked"), "requestUpload\nrequestLogin");
    }
}

TEST_F(UploadTest, TheEnvironmentsProxiesAreForOtherPrograms) {
    const char* const variables[] = {"http_proxy", "https_proxy", "ftp_proxy", "all_proxy"};
    // Port 1 on this machine is expected to answer nobody, so using one of these proxies would
    // make the upload fail. They are unset at the end because the environment outlives the test.
    for (const char* variable : variables) setenv(variable, "http://127.0.0.1:1", 1);
    start();
    expectArrival();
    for (const char* variable : variables) unsetenv(variable);
}

TEST_F(UploadTest, WhatTheLabHoldsDecidesHowItGoesOn) {
    lab.tell("trouble cut 1");
    start();
    outcome();
    // The lab still knows the upload but holds no byte of it. The same upload therefore goes on
    // without a new requestUpload, and with STOR instead of an append.
    writeFile(received(), "");
    lab.tell("asked");
    upload->resume();
    expectArrival();
    EXPECT_EQ(lab.tell("asked"), "requestResume\nrequestResume\nSTOR\nuploadSuccess");
}

TEST_F(UploadTest, BeginsAnewWhereTheLabHasNoBeginningOfTheFile) {
    const std::string whole = readFile(file);
    // The first two are given away by their length, the second because it exceeds the roughly
    // 3000000 bytes that were sent. The third is shorter than that, so its content has to be
    // compared.
    const std::pair<const char*, std::string> cases[] = {
        {"longer than the file", whole + "more"},
        {"longer than what was sent", whole.substr(0, whole.size() - 1)},
        {"as long, but another", std::string(1000000, 'x')},
    };
    for (const auto& [what, held] : cases) {
        SCOPED_TRACE(what);
        launchURL.clear();
        lab.tell("trouble cut 3000000");
        start();
        outcome();
        writeFile(received(), held);
        upload->resume();
        expectArrival();
        EXPECT_THAT(lab.tell("asked"), testing::EndsWith("requestUpload\nSTOR\nuploadSuccess"));
    }

    launchURL.clear();
    lab.tell("trouble cut 3000000");
    start();
    outcome();
    // Now it is the upload itself that the lab no longer knows, while the program still has its
    // ID.
    lab.tell("forget");
    upload->resume();
    expectArrival();
}

TEST_F(UploadTest, WhatAnExportHasReplacedIsNeverReadyToOrder) {
    const wxString elsewhere = scratch("elsewhere.qbf");
    // Moves the cut far beyond the file's length, which lets the stalled transfer run to its end.
    const char* const goOn = "trouble cut 1000000000";
    startAndStall();
    wxRenameFile(file, elsewhere);
    lab.tell(goOn);
    EXPECT_EQ(outcome(), "completed") << "a file that was merely moved is still the user's";

    wxRenameFile(elsewhere, file);
    launchURL.clear();
    wxRemoveFile(received());
    lab.tell("asked");
    startAndStall();
    // The replacement takes over the path in the middle of the transfer and is as many megabytes
    // long, so its length tells nothing. The upload must fail before it announces success.
    wxRenameFile(writeMasterFile(elsewhere, megabytes, 2), file);
    lab.tell(goOn);
    EXPECT_THAT(outcome(), Says("code 04-09-"));
    EXPECT_THAT(lab.tell("asked"), Not(HasSubstr("uploadSuccess")));
}

TEST_F(UploadTest, SendsTheFileOfANewExportWholeAndNeverItsTail) {
    ASSERT_TRUE(upload->takeFile(file));
    // Has the hash worked out from the old content, so that anything remembered from it is out of
    // date once the file is replaced by a longer one.
    upload->getFile()->getFileHash();
    writeMasterFile(file, megabytes + 1, 2);
    upload->setLogin("ann@home.test", PrintLab::password);
    upload->start();
    expectArrival();

    wxRemoveFile(received());
    startAndStall();
    upload->pause();
    outcome();
    // After a pause the replaced file fits neither the bytes at the lab nor the upload's ID, so
    // resume() must leave the state as it is.
    writeMasterFile(file, megabytes, 3);
    EXPECT_FALSE(upload->isFileUnchanged());
    upload->resume();
    EXPECT_EQ(upload->getState(), UploadState::interrupted);
}

TEST_F(UploadTest, ARefusedFileLeavesTheFormerChoice) {
    ASSERT_TRUE(upload->takeFile(file));
    writeZip(scratch("forged.qbf"), {{"meta.txt", "v = 0\nEmail = x\n"}});
    EXPECT_FALSE(upload->takeFile(scratch("forged.qbf")));
    // The email is still that of the first file, so the refused one has replaced nothing.
    EXPECT_EQ(upload->getFile()->getEmail(), "ann&bo@home.test");
}
