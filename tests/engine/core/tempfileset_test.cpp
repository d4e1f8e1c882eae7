/*
 * Covers the private folder for temporary files and the sets of uniquely named files inside it.
 * The fixture points TMPDIR at a folder of its own before a test and undoes that afterwards. A set
 * is made from a name prefix and a flag, and with the flag true it first clears leftovers of that
 * prefix, sparing those of a program that still runs.
 */
#include "engine/core/tempfileset.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>
#include <wx/file.h>
#include <wx/filefn.h>
#include <wx/filename.h>
#include <wx/utils.h>

#include <cstdlib>

#include "engine/core/experr.h"
#include "engine/core/privatetempfolder.h"

namespace {

/// Stands in for the system's temporary folder.
class TempFilesTest : public testing::Test {
protected:
    void SetUp() override {
        m_before = wxGetenv("TMPDIR");
        wxFileName::Mkdir(base, 0700);
        setenv("TMPDIR", base.utf8_str(), 1);
    }
    void TearDown() override {
        // The chosen folder is process-wide state. Without this, the next test would go on with
        // it, for instance with "/proc/nowhere".
        Ov::setPrivateTempFolder({});
        wxFileName::Rmdir(base, wxPATH_RMDIR_RECURSIVE);
        // An unset variable was read as an empty string, so empty is turned back into unset.
        m_before.empty() ? unsetenv("TMPDIR") : setenv("TMPDIR", m_before.utf8_str(), 1);
    }

    static bool make(const wxString& path) { return wxFile().Create(path); }

    const wxString base = wxGetHomeDir() + "/temporary.tmp";

private:
    wxString m_before;
};

}  // namespace

TEST_F(TempFilesTest, TheFolderIsOursAlone) {
    const wxString folder = Ov::privateTempFolder();
    EXPECT_TRUE(folder.StartsWith(base + "/"));
    struct stat status;
    ASSERT_EQ(lstat(folder.utf8_str(), &status), 0);
    EXPECT_EQ(status.st_mode & 0777, 0700u);
    chmod(folder.utf8_str(), 0777);
    // Asking again keeps the folder and repairs its rights: 0777 is 0700 again afterwards.
    EXPECT_EQ(Ov::privateTempFolder(), folder);
    lstat(folder.utf8_str(), &status);
    EXPECT_EQ(status.st_mode & 0777, 0700u);

    // Somebody else was there first, with a link to a folder of the user's.
    wxFileName::Rmdir(folder);
    ASSERT_EQ(symlink("/tmp", folder.utf8_str()), 0);
    const wxString other = Ov::privateTempFolder();
    EXPECT_NE(other, folder);
    EXPECT_TRUE(wxDirExists(other));
    EXPECT_EQ(Ov::privateTempFolder(), other);
}

TEST_F(TempFilesTest, NamesAreUniqueAndEndAsAsked) {
    Ov::TempFileSet files("exc", false);
    const wxString first = files.newTempFile();
    EXPECT_NE(first, files.newTempFile());
    // A name is handed out without its file, which the caller has to make.
    EXPECT_FALSE(wxFileExists(first));
    // The folder's own ".tmp" stays.
    EXPECT_TRUE(first.StartsWith(Ov::privateTempFolder() + "/exc"));
    EXPECT_TRUE(first.EndsWith(".tmx"));
    EXPECT_TRUE(files.newTempFile(8).EndsWith(".jpg"));
    EXPECT_TRUE(files.newTempFile(9).EndsWith(".html"));

    make(first);
    files.removeAll();
    EXPECT_FALSE(wxFileExists(first));
}

TEST_F(TempFilesTest, LeftoversGoWhereverTheyAreOursAndNowhereElse) {
    const wxString folder = Ov::privateTempFolder();
    for (const wxString& name : {folder + "/dlold", folder + "/other-dl", base + "/dlforeign"}) make(name);
    Ov::TempFileSet("dl", false);
    EXPECT_TRUE(wxFileExists(folder + "/dlold"));
    // The prefix must stand at the start of the name: "dlold" goes, "other-dl" stays.
    Ov::TempFileSet("dl", true);
    EXPECT_FALSE(wxFileExists(folder + "/dlold"));
    EXPECT_TRUE(wxFileExists(folder + "/other-dl"));
    EXPECT_TRUE(wxFileExists(base + "/dlforeign"));
}

TEST_F(TempFilesTest, FilesOfAnotherProgramGoWhenItHasEnded) {
    const pid_t other = fork();
    if (other == 0) {
        Ov::TempFileSet("exc", false).newTempFile();
        raise(SIGSTOP);
    }
    // WUNTRACED makes this return once the child has stopped; without it the wait would be for an
    // end that doesn't come. A stopped process still counts as running.
    waitpid(other, nullptr, WUNTRACED);

    const wxString files = Ov::privateTempFolder() + "/exc*";
    Ov::TempFileSet("exc", true);
    EXPECT_NE(wxFindFirstFile(files), "") << "it may be in the middle of an export";
    kill(other, SIGKILL);
    // Until it is reaped, the killed child is a zombie whose process id still exists.
    waitpid(other, nullptr, 0);
    Ov::TempFileSet("exc", true);
    EXPECT_EQ(wxFindFirstFile(files), "");
}

TEST_F(TempFilesTest, AFolderThatCantBeMadeIsAnExportFailure) {
    Ov::setPrivateTempFolder("/proc/nowhere");
    try {
        Ov::TempFileSet("exc", true);
        ADD_FAILURE();
    } catch (const Ov::Export::ExpErr& error) {
        EXPECT_EQ(error.message(), "\n\n Export Failure Code: 97-01-0\n");
    }
}
