#include "engine/settings/userpreferences.h"

#include <sys/stat.h>

#include <clocale>
#include <thread>

#include "engine/settings/appsettings.h"
#include "engine/settings/uservarswx.h"
#include "partnerfolder.h"

using namespace Ov;

namespace {

AppSettings& settings() {
    return AppSettings::getInstance();
}

}  // namespace

TEST(UserVars, TheUsersValueHidesThePartnersDefault) {
    UserVarsWx& values = UserVarsWx::getInstance();
    EXPECT_EQ(values.getInt("/Canvas/TidyPageEpsilon"), 300);
    EXPECT_FALSE(values.hasEntry("/Canvas/TidyPageEpsilon"));
    values.setInt("/Canvas/TidyPageEpsilon", 250);
    EXPECT_EQ(settings().getTidyPageEpsilon(), 2.5);
    values.deleteGroup("/Canvas");
    EXPECT_EQ(settings().getTidyPageEpsilon(), 3);

    EXPECT_EQ(values.getBool("/Edit/ReplaceMode"), false) << "any other word than true";
    EXPECT_EQ(values.getInt("/HistoryStates"), std::nullopt) << "no whole number";
    EXPECT_EQ(settings().getHistoryStates(), 50);
}

TEST(UserPreferences, ValuesOutOfRangeGiveTheDefault) {
    settings().setStartTabSortType(7);
    EXPECT_EQ(settings().getStartTabSortType(), 252);
    EXPECT_EQ(UserVarsWx::getInstance().getInt("/StartTab/SortType"), 252) << "written back";
    settings().setStartTabSortType(251);
    EXPECT_EQ(settings().getStartTabSortType(), 251);
    settings().setLastTimeViewedLayoutsPanel(3);
    EXPECT_EQ(settings().getLastTimeViewedLayoutsPanel(), 10005);

    settings().setHistoryStates(0);
    EXPECT_EQ(settings().getHistoryStates(), 1) << "the first edit would end the program";
    settings().setHistoryStates(-1);
    EXPECT_EQ(settings().getHistoryStates(), -1) << "all of them";
    UserVarsWx::getInstance().deleteEntry("/HistoryStates");

    EXPECT_EQ(settings().getExportResolution(), 300u);
    EXPECT_EQ(settings().getDynamicLifter(), 85);
}

TEST(UserPreferences, ExportThreadsFollowTheProcessors) {
    const int processors = int(std::thread::hardware_concurrency());
    const std::pair<int, int> cases[] = {{0, processors}, {3, 3}, {-1, processors}, {-1000000, 1}};
    for (const auto& [stored, threads] : cases) {
        UserVarsWx::getInstance().setInt("/Exporter/NrThreads", stored);
        EXPECT_EQ(settings().getExporterNrThreads(), threads) << stored;
    }
}

TEST(UserPreferences, TheDefaultFrameComesBackAsItWasStored) {
    EXPECT_EQ(settings().getDefaultFrame(), FrameType());
    for (const FrameType& frame :
         {FrameType(OvColour(255, 0, 7, 128), 0.5), FrameType("pkg://Frames/a b/c"), FrameType()}) {
        settings().setDefaultFrame(frame);
        EXPECT_EQ(settings().getDefaultFrame(), frame);
        EXPECT_EQ(settings().getDefaultFrame().colour.a, frame.colour.a);
    }
    setBrandingKeys({{"keylineFrameThicknessStep", "0.75"}});
    const std::pair<const char*, FrameType> cases[] = {
        {"1 thick", FrameType(OvColour(0, 0, 0), 0.75)},
        {"1 0.5/255/0/0/x", FrameType(OvColour(0, 0, 0), 0.75)},
        {"7 word", FrameType()},
        {"word", FrameType()},
    };
    for (const auto& [stored, frame] : cases) {
        settings().setString("/Canvas/DefaultFrame", stored);
        EXPECT_EQ(settings().getDefaultFrame(), frame) << stored;
    }
    setBrandingKeys({});
}

TEST(UserPreferences, NumbersKeepTheirFullStopUnderAGermanLocale) {
    const std::string home = getenv("HOME");
    ASSERT_EQ(std::system(("localedef -i de_DE -f ISO-8859-1 " + home + "/comma").c_str()), 0);
    setenv("LOCPATH", home.c_str(), 1);
    ASSERT_TRUE(setlocale(LC_NUMERIC, "comma"));
    const FrameType keyline(OvColour(1, 2, 3), 0.7);
    settings().setDefaultFrame(keyline);
    EXPECT_EQ(settings().getDefaultFrame(), keyline);
    EXPECT_EQ(OvRect(0.5, 1, 2, 3).toText(), "0.500000,1.000000,2.000000,3.000000");
    setlocale(LC_NUMERIC, "C");
    unsetenv("LOCPATH");
    settings().setDefaultFrame(FrameType());
}

TEST(UserPreferences, TheTextDialogOpensWhereItWasClosed) {
    settings().setTextEditDialogPosition({40, 60});
    EXPECT_EQ(settings().getTextEditDialogPosition(), wxPoint(40, 60));
    for (const char* stored : {"somewhere", "99999999999,1"}) {
        settings().setString("/Canvas/TextEditDialogPosition", stored);
        EXPECT_EQ(settings().getTextEditDialogPosition(), wxPoint(100, 100)) << stored;
    }
}

TEST(UserPreferences, AnInterruptedUploadIsRememberedAndForgottenAsAWhole) {
    const int64_t large = 5'000'000'000;
    const wxDateTime modified(28, wxDateTime::Feb, 2024, 23, 59, 58);
    settings().setUploaderUploadID("u1");
    settings().setUploaderFileSize(large);
    settings().setUploaderBytesTransferred(large - 1);
    settings().setUploaderFileModifiedTime(modified);
    EXPECT_EQ(settings().getUploaderFileSize(), large);
    EXPECT_EQ(settings().getUploaderBytesTransferred(), large - 1);
    wxDateTime time;
    EXPECT_TRUE(settings().getUploaderFileModifiedTime(time));
    EXPECT_EQ(time, modified);

    settings().setUploaderFileSize(int32_t(3'000'000'000u));
    EXPECT_EQ(settings().getUploaderFileSize(), 3'000'000'000) << "as 32 bits once held it";

    settings().clearUploaderState();
    EXPECT_EQ(settings().getUploaderUploadID(), "");
    EXPECT_EQ(settings().getUploaderFileSize(), 0);
    EXPECT_FALSE(settings().getUploaderFileModifiedTime(time));
    EXPECT_EQ(time, modified) << "unchanged";
}

TEST(UserPreferences, CustomerDetailsSurviveEmptyFieldsAndStrayCharacters) {
    UserInfo details;
    EXPECT_FALSE(settings().getUserInfo(details));
    details.firstName = "Ann\tMary";
    details.email = "ann@mail.example";
    settings().setUserInfo(details);
    UserInfo stored;
    EXPECT_TRUE(settings().getUserInfo(stored));
    EXPECT_EQ(stored.toText(),
              "FirstName = Ann Mary\nLastName = \nEmail = ann@mail.example\nPhoneNumber = \n");

    settings().setString("/UserInfo", "firstName\tAnn\nlastName\n");
    EXPECT_FALSE(settings().getUserInfo(stored));
    EXPECT_EQ(stored.firstName, "Ann Mary") << "unchanged";
}

TEST(ProxySettings, ThePasswordIsStoredEncipheredUnderAKeyOfTheUser) {
    ProxySettings proxy = settings().getProxySettings(0);
    EXPECT_EQ(proxy.getProxyText(), "");
    proxy.set(true, "http", "  http://proxy.example ", 8080, true, "me@home", "a|b:%c");
    EXPECT_EQ(proxy.getProxyText(), "http://me%40home:a|b%3a%25c@proxy.example:8080");

    const ProxySettings stored = settings().getProxySettings(0);
    EXPECT_EQ(stored.getProxyText(), proxy.getProxyText());
    EXPECT_EQ(stored.password, "a|b:%c");
    EXPECT_FALSE(settings().getProxySettings(1).enabled);

    EXPECT_TRUE(settings().getString("/Proxy/HttpSettings", "").StartsWith("OV01"));
    struct stat file {};
    const wxString path = ProgramEnvironment::getInstance().getUserDataDir() + "/user.key";
    ASSERT_EQ(stat(path.utf8_str(), &file), 0);
    EXPECT_EQ(file.st_mode & 0777, 0600u);
    EXPECT_EQ(file.st_size, 16);

    proxy.set(false, "ftp", "ftp://files.example", 21, false, "", "");
    EXPECT_EQ(settings().getProxySettings(0).host, "files.example");
    EXPECT_EQ(proxy.getProxyText(), "");
    for (const char* damaged : {"typed by hand", "OV01"}) {
        settings().setString("/Proxy/HttpSettings", damaged);
        EXPECT_EQ(settings().getProxySettings(0).host, "");
    }
}
