#include "engine/media/store.h"
#include "engine/online/crashreports.h"
#include "engine/online/packagedownloadworkitem.h"
#include "engine/online/serverqueries.h"
#include "engine/online/updatecheck.h"
#include "engine/online/urldownloader.h"
#include "engine/work/eventhandlerregistry.h"
#include "support/labtest.h"
#include "support/window.h"

using namespace Ov;
using Report = UrlDownloader::Report;

namespace {

class DownloadTest : public LabTest {
protected:
    DownloadTest() {
        EventHandlerRegistry::getInstance().add(&window);
        window.Bind(EVT_DOWNLOAD, [this](DownloadEvent& event) {
            if (event.kind != DownloadEvent::progress) told << int(event.kind);
            if (event.kind == DownloadEvent::failed) told << event.text;
        });
    }
    ~DownloadTest() override { EventHandlerRegistry::getInstance().remove(&window); }

    /// The kinds of the events, with the texts of failures.
    wxString download(const wxString& address, Report report, bool succeeds) {
        EXPECT_EQ(downloader.downloadToFile(address, file, report), succeeds) << address;
        EXPECT_EQ(wxFileExists(file), succeeds) << address;
        settle();
        return std::exchange(told, {});
    }

    wxEvtHandler window;
    wxString told;
    std::atomic<bool> stop = false;
    UrlDownloader downloader{&window, stop};
    wxString file = scratch("downloaded");
};

class UpdateCheckTest : public LabTest {
protected:
    UpdateCheckTest() { setLastChecks(40, 40); }
    void setLastChecks(int daysAgo, int contentDaysAgo) {
        settings.setLastUpdateCheck(wxDateTime::Now() - wxTimeSpan::Days(daysAgo));
        settings.setLastEmbellishmentUpdateCheck(wxDateTime::Now() - wxTimeSpan::Days(contentDaysAgo));
    }
    UpdateCheckResult check(const wxString& reply, bool interactive = true) {
        lab.tell("reply /version " + reply);
        return checkForUpdates(interactive, stop);
    }
    std::atomic<bool> stop = false;
};

}  // namespace

TEST_F(DownloadTest, AFileArrivesWholeOrNotAtAll) {
    writeFile(lab.path("www/a b.qpk"), "content");
    EXPECT_EQ(download(lab.https("a b.qpk"), Report::everything, true), "02");
    EXPECT_EQ(readFile(file), "content");
    EXPECT_EQ(download(lab.http("a b.qpk"), Report::refusals, true), "");
    for (const char* reply : {"500 sorry", "421 elsewhere", "200 CUT", "302 file:///etc/passwd"}) {
        lab.tell(wxString("reply /x ") + reply);
        EXPECT_EQ(download(lab.http("x"), Report::refusals, false), "") << reply;
        EXPECT_THAT(download(lab.http("x"), Report::everything, false), Says("03There has been a problem"))
            << reply;
    }
    download("file:///etc/passwd", Report::refusals, false);
    download("http://127.0.0.1:1/refused", Report::refusals, false);
}

TEST_F(DownloadTest, AMissingPageIsToldButNoPictureAndNothingAtTheStart) {
    EXPECT_THAT(download(lab.http("x.qpk"), Report::refusals, false), Says("Http Code: (0x404)"));
    EXPECT_EQ(download(lab.http("x.png"), Report::refusals, false), "");
    UrlDownloader::setStartingUp(true);
    EXPECT_EQ(download(lab.http("x.qpk"), Report::refusals, false), "");
    UrlDownloader::setStartingUp(false);
}

TEST_F(DownloadTest, TheLabsWordsArriveAsItWroteThem) {
    const wxString words = wxString::FromUTF8("Nur für Grünwald");
    lab.tell("reply /package 200 ERROR\n" + words);
    PackageDownloadWorkItem(0, downloader, {"Sun", file}).run(&window);
    settle();
    EXPECT_EQ(told, "3" + words);
}

TEST_F(DownloadTest, FollowsThePresentProxySetting) {
    writeFile(lab.path("www/a"), "content");
    useProxy(false);
    for (const wxString& address : {lab.http("a"), lab.https("a")})
        EXPECT_THAT(download(address, Report::refusals, false), Says("Proxy authentication failed."));
    useProxy(true);
    download(lab.https("a"), Report::refusals, true);
    settings.getProxySettings(0).set(false, "http", "127.0.0.1", 1, false, "", "");
    download(lab.http("a"), Report::refusals, true);
}

TEST_F(DownloadTest, AFullDiskAndACancelAreTold) {
    writeFile(lab.path("www/a"), "content");
    std::filesystem::remove(file.utf8_string());
    std::filesystem::create_symlink("/dev/full", file.utf8_string());
    EXPECT_FALSE(downloader.downloadToFile(lab.http("a"), file, Report::refusals));
    settle();
    EXPECT_THAT(std::exchange(told, {}), Says("this disk is full: /"));
    std::filesystem::remove(file.utf8_string());
    stop = true;
    EXPECT_EQ(download(lab.http("a"), Report::refusals, false), "4");
}

TEST_F(DownloadTest, NoValueChangesAQuery) {
    settings.setUserInfo({"Ann", "Lee", "ann@home.test", "12345678"});
    EXPECT_THAT(buildPackageDownloadQuery("Sun & Sea #2"),
                AllOf(Says("?isPro=False&isSD=False&swVersion=8."),
                      Says("&collection=Sun%20%26%20Sea%20%232&uniqueid="), Not(Says("home.test"))));
    lab.configure("updaterHideEmail", "false");
    Media::Store::instance().rescanPackages();
    EXPECT_THAT(buildUpdaterQuery(),
                AllOf(Says("&packages=ProductDb-"), Says("-&email=ann@home.test&os=linux")));
    lab.configure("updaterHideEmail", "true");
}

TEST_F(UpdateCheckTest, ReadsTheReply) {
    using enum UpdateCheckResult::Status;
    const std::pair<const char*, UpdateCheckResult::Status> replies[] = {
        {"200 NO_UPDATES", noUpdates}, {"200 ", noUpdates},        {"200 NEEDS_UPDATE\nnew", updateAvailable},
        {"200 what?", failed},         {"500 NO_UPDATES", failed}, {"200 ENDLESS", failed}};
    for (const auto& [reply, status] : replies) EXPECT_EQ(check(reply).status, status) << reply;
    lab.tell("asked");
    EXPECT_EQ(check("200 ERROR busy").text, "ERROR busy");
    EXPECT_EQ(wxString(lab.tell("asked")).Freq('\n'), 1);

    const auto offer =
        check("200 NEEDS_UPDATE\n<a href='http://h/news'></a><a target=download href=\"https://h/new.exe\">");
    EXPECT_EQ(offer.link + " " + offer.target, "https://h/new.exe download");
    EXPECT_EQ(check("200 NEEDS_UPDATE\n<a target=browser href='http://h/news'>").link, "http://h/news");
}

TEST_F(UpdateCheckTest, GoesOutOnceAWeekAndAsksForContentEveryFour) {
    setLastChecks(8, 27);
    check("200 NO_UPDATES", false);
    EXPECT_THAT(lab.tell("asked"), AllOf(Says("GET /version?swCode="), Not(Says("checkEmbellishments"))));
    wxDateTime content;
    settings.getLastEmbellishmentUpdateCheck(content);
    EXPECT_GE((wxDateTime::Now() - content).GetDays(), 26);

    EXPECT_EQ(check("200 NO_UPDATES", false).status, UpdateCheckResult::skipped);
    setLastChecks(8, 29);
    check("200 NO_UPDATES", false);
    EXPECT_THAT(lab.tell("asked"), Says("&checkEmbellishments=True"));

    setLastChecks(8, 8);
    lab.configure("versionCheckURL", "https://updates.orvela.example/");
    EXPECT_FALSE(isUpdateCheckDue());
}

TEST_F(DownloadTest, ACrashReportIsOnePostAndStaysUntilItHasArrived) {
    const wxString report = ProgramEnvironment::getInstance().getUserDataDir() + "/crashDb/1-2-c";
    std::filesystem::create_directories(report.utf8_string());
    writeFile(report + "/annotations.txt", "Version=8.0\n");
    writeFile(report + "/crash.txt", "signal 11");
    lab.tell("reply /crash 500 later");
    EXPECT_FALSE(sendCrashReport(report, stop));
    EXPECT_THAT(lab.tell("asked"),
                AllOf(Says("name=\"Version\""), Says("filename=\"crash.txt\""), Says("signal 11")));
    EXPECT_EQ(findNewCrashReports(), std::vector{report});
    declineCrashReport(report);
    EXPECT_TRUE(findNewCrashReports().empty());
    lab.tell("reply /crash");
    EXPECT_TRUE(sendCrashReport(report, stop));
    EXPECT_FALSE(wxDirExists(report));
}
