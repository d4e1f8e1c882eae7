/*
 * Runs the program's start-up steps against a temporary folder: making folders, mending files,
 * opening the log and taking the lock that lets one copy run. The fixture points the environment
 * singleton at that folder, records notices in place of showing them, and puts everything back
 * when a test ends. The version number tests need none of this and do without the fixture.
 */
#include "engine/settings/programenvironment.h"

#include <sys/stat.h>
#include <wx/file.h>
#include <wx/log.h>
#include <wx/textfile.h>

#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programversioninfo.h"
#include "engine/settings/runningcopy.h"
#include "engine/settings/versioninfo.h"
#include "partnerfolder.h"

using namespace Ov;

namespace {

/// Moves the user's folders for one test, and collects what the user is told.
class ProgramEnvironmentTest : public testing::Test {
protected:
    ProgramEnvironmentTest() {
        environment.setDir(ProgramEnvironment::Folder::UserData, folder.path + "/user/");
        environment.setDir(ProgramEnvironment::Folder::Documents, folder.path);
        setNoticePresenter(
            [this](const wxString& text, const wxString&, NoticeKind) { notices.push_back(text); });
    }
    // The presenter captures this object, so it must go before the object does. The body runs
    // before members are destroyed, so the temporary folder still exists while the singleton is
    // pointed away from it.
    ~ProgramEnvironmentTest() override {
        setNoticePresenter({});
        environment.setDir(ProgramEnvironment::Folder::UserData, userDataDir);
        environment.setDir(ProgramEnvironment::Folder::Documents, documentsDir);
    }

    ProgramEnvironment& environment = ProgramEnvironment::getInstance();
    // Initialised before the constructor's body calls setDir, and so holds the folder to go back
    // to. The reference above must stay declared first, as this line uses it.
    const wxString userDataDir = environment.getUserDataDir();
    const wxString documentsDir = environment.getDocumentsDir();
    const TestFolder folder;
    std::vector<wxString> notices;
};

TEST_F(ProgramEnvironmentTest, makesItsFoldersOrTellsTheUser) {
    environment.createFolders();
    EXPECT_TRUE(wxFileName::DirExists(folder.path + "/user"));
    EXPECT_TRUE(wxFileName::DirExists(folder.path + "/Orvela"));
    EXPECT_TRUE(notices.empty());

    // A plain file stands where a parent folder would be needed, so the folder beneath it can't be
    // made whatever rights the user has.
    wxFile(folder.path + "/file", wxFile::write);
    environment.setDir(ProgramEnvironment::Folder::UserData, folder.path + "/file/user");
    const wxLogNull quiet;
    environment.createFolders();
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_EQ(notices[0], "Can't create application data directory '" + folder.path + "/file/user'");
}

// Takes all rights from three kinds of files: the preferences, the list of one-time dialogs and a
// template. The second createFolders must give the owner reading and writing back, and nobody else
// anything, hence 0600.
TEST_F(ProgramEnvironmentTest, itsFilesThatNobodyMayOpenAreMended) {
    environment.createFolders();
    const AppSettings& settings = AppSettings::getInstance();
    ASSERT_TRUE(wxFileName::Mkdir(settings.getUserTemplatesDir()));
    const wxString files[] = {folder.path + "/user/preferences.conf", settings.getOneTimeDialogEntriesPath(),
                              settings.getUserTemplatesDir() + "/LS_01_mine.qft"};
    for (const wxString& file : files) {
        ASSERT_TRUE(wxFile(file, wxFile::write).Write("text"));
        ASSERT_EQ(chmod(file.utf8_str(), 0), 0);
    }
    environment.createFolders();
    for (const wxString& file : files) {
        struct stat found {};
        ASSERT_EQ(stat(file.utf8_str(), &found), 0);
        EXPECT_EQ(found.st_mode & 0777, 0600u) << file;
    }
}

TEST_F(ProgramEnvironmentTest, eachRunBeginsItsLogAnew) {
    environment.createFolders();
    wxLog* const before = wxLog::GetActiveTarget();
    for (int run = 0; run < 2; ++run) {
        environment.openLog();
        wxLogWarning("Gr%c%ce", 0xFC, 0xDF);
        // SetActiveTarget hands back the log that openLog had installed, and the caller must
        // delete it. That ends the run, so that the next one can open the file anew.
        delete wxLog::SetActiveTarget(before);
    }
    wxTextFile log;
    ASSERT_TRUE(log.Open(folder.path + "/user/Orvela.log"));
    // Three opening lines and one warning: the lines of the first run are gone.
    ASSERT_EQ(log.GetLineCount(), 4u);
    EXPECT_TRUE(log[0].EndsWith(": start"));
    EXPECT_TRUE(log[1].EndsWith("Software version " + VersionInfo::getProductVersion() + " (Orvela)"));
    EXPECT_TRUE(log[2].Contains("OS version linux-"));
    // The two characters are logged by their code points and must be stored as UTF-8. The literal
    // is split because "\x9fe" would be read as one longer hex number.
    EXPECT_TRUE(
        log[3].EndsWith(wxString::FromUTF8(": Warning: Gr\xc3\xbc\xc3\x9f"
                                           "e")));
}

TEST_F(ProgramEnvironmentTest, letsOneCopyRun) {
    environment.createFolders();
    const auto pause = std::chrono::milliseconds(1);
    // Constructing it takes no lock: although it is made first, the copy in the block below still
    // gets its turn.
    RunningCopy next;
    {
        RunningCopy first;
        EXPECT_FALSE(first.alreadyRunning());
        // The two methods answer in opposite senses: alreadyRunningWait is false while the other
        // copy still runs when the time is up, and it tells the user nothing. alreadyRunning is
        // true then and shows the notice.
        EXPECT_FALSE(next.alreadyRunningWait(pause));
        EXPECT_TRUE(notices.empty());
        EXPECT_TRUE(next.alreadyRunning());
        EXPECT_EQ(notices, std::vector<wxString>{"You can only run one copy of Orvela at a time."});
    }
    // The first copy gave up its lock when its block ended.
    EXPECT_TRUE(next.alreadyRunningWait(pause));
    EXPECT_FALSE(next.alreadyRunning());

    notices.clear();
    environment.setDir(ProgramEnvironment::Folder::UserData, folder.path + "/missing");
    EXPECT_FALSE(RunningCopy().alreadyRunning()) << "a home that can't be written is no reason to refuse";

    environment.setDir(ProgramEnvironment::Folder::UserData, folder.path);
    // A folder in place of the lock file can't be opened as a file. Unlike a missing home, this
    // refuses the start and gives the user an error code.
    wxFileName::Mkdir(folder.path + "/OrvelaRunning.lock");
    EXPECT_TRUE(RunningCopy().alreadyRunning());
    EXPECT_EQ(notices, std::vector<wxString>{"Orvela is unable to run.\nError code 00000015."});
}

TEST_F(ProgramEnvironmentTest, describesItselfAndTheMachine) {
    EXPECT_EQ(ProgramEnvironment::buildServerQueryString(),
              "swCode=ONE&swVersion=" + VersionInfo::getProductVersion() + "&isPro=False");
    setBrandingKeys({{"isPro", "true"}});
    EXPECT_TRUE(ProgramEnvironment::buildServerQueryString().EndsWith("&isPro=True"));
    setBrandingKeys({});

    // Most values depend on the machine, so the number of line breaks and the first name are
    // checked. The address space is a fixed 4096, and the line breaks around it make sure that the
    // whole line fits.
    const wxString status = ProgramEnvironment::getMemoryStatusText();
    EXPECT_EQ(status.Freq('\n'), 7u);
    EXPECT_TRUE(status.StartsWith("MemoryInUsePercent = "));
    EXPECT_TRUE(status.Contains("\nUserAddressSpaceTotalMB = 4096\n"));
}

TEST(VersionNumber, readsFourParts) {
    const wxString own = ProgramVersionInfo::getInstance().versionText;
    const struct {
        wxString text;
        wxString version;
        wxString suffix;
    } cases[] = {
        {"2.3.0.40", "2.3.0.40", ""},
        {"2.3.0", "0.0.0.0", ""},
        {" 2.3.0.40", "0.0.0.0", ""},
        {"2.3.0.99999999999999999999", "2.3.0.4294967295", ""},
        {"9.0.0.0 You have $currentVersion, not $newVersion. ", "9.0.0.0",
         "You have " + own + ", not 9.0.0.0."},
    };
    for (const auto& [text, version, suffix] : cases) {
        SCOPED_TRACE(text);
        const VersionNumber number(text);
        EXPECT_EQ(number.versionText, version);
        EXPECT_EQ(number.suffix, suffix);
    }
}

TEST(VersionNumber, comparesThreeParts) {
    const VersionNumber version("2.3.0.999");
    EXPECT_FALSE(version < VersionNumber("2.3.0.1"));
    EXPECT_FALSE(VersionNumber("2.3.0.1") < version);
    EXPECT_TRUE(version < VersionNumber("2.3.1.0"));
    EXPECT_TRUE(version < VersionNumber("2.4.0.0"));
    EXPECT_TRUE(version < VersionNumber("10.0.0.0"));
}

}  // namespace
