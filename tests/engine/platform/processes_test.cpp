/*
 * Exercises process-level services with real processes, files and signals: a lock-file guard, work
 * done before a forced end, handing arguments to a started script, opening files through the
 * shell, and system figures. The fixture gives each test a new folder under /tmp, which its
 * destructor deletes, and makeScript puts executable shell scripts there. Where two processes must
 * meet, the tests wait for a pipe to close or poll a result file instead of relying on a fixed
 * delay.
 */
#include <fcntl.h>
#include <glib.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>
#include <wx/file.h>
#include <wx/filename.h>
#include <wx/log.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "engine/platform/forcedend.h"
#include "engine/platform/processguard.h"
#include "engine/platform/shell.h"
#include "engine/platform/systeminfo.h"

using namespace Ov;

namespace {

class ProcessesTest : public testing::Test {
protected:
    ProcessesTest() {
        char name[] = "/tmp/orvela-test-XXXXXX";
        folder = mkdtemp(name);
    }
    ~ProcessesTest() override { wxFileName::Rmdir(folder, wxPATH_RMDIR_RECURSIVE); }

    wxString makeScript(const wxString& name, const wxString& text) const {
        const wxString path = folder + "/" + name;
        wxFile(path, wxFile::write).Write("#!/bin/sh\n" + text);
        chmod(path.fn_str(), 0700);
        return path;
    }

    wxString folder;
};

TEST_F(ProcessesTest, guardLetsOneInAtATime) {
    const wxString path = folder + "/lock";
    // Declared outside the block, so that it outlives first and can claim the same path again once
    // that guard is destroyed.
    ProcessGuard second(path);
    {
        ProcessGuard first(path);
        EXPECT_EQ(first.claim(), ProcessGuard::Result::claimed);
        // A holder that claims again is told claimed; only another guard on the same path gets
        // taken.
        EXPECT_EQ(first.claim(), ProcessGuard::Result::claimed);
        EXPECT_EQ(second.claim(), ProcessGuard::Result::taken);
    }
    EXPECT_EQ(second.claim(), ProcessGuard::Result::claimed);
    ProcessGuard homeless(folder + "/missing/lock");
    EXPECT_EQ(homeless.claim(), ProcessGuard::Result::failed);
    EXPECT_EQ(homeless.getError(), ENOENT);
}

TEST_F(ProcessesTest, startedProgramsDontInheritTheGuard) {
    const wxString path = folder + "/lock";
    pid_t child;
    {
        ProcessGuard guard(path);
        ASSERT_EQ(guard.claim(), ProcessGuard::Result::claimed);
        int started[2];
        // O_CLOEXEC closes the child's write end at execl, so the parent reads end of file just
        // when sleep has replaced the forked copy. Otherwise sleep would hold the pipe open and
        // the read would block for its 60 seconds.
        ASSERT_EQ(pipe2(started, O_CLOEXEC), 0);
        child = fork();
        if (child == 0) {
            execl("/bin/sleep", "sleep", "60", nullptr);
            _exit(1);
        }
        // The parent must give up its own write end too, or the read below never sees the end of
        // the pipe.
        close(started[1]);
        char none;
        EXPECT_EQ(read(started[0], &none, 1), 0) << "ends when the child runs another program";
        close(started[0]);
    }
    // The guard is gone but sleep still runs, so this claim succeeds only if sleep did not take
    // the lock along.
    EXPECT_EQ(ProcessGuard(path).claim(), ProcessGuard::Result::claimed);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
}

TEST_F(ProcessesTest, aStoppedProgramDoesItsLastWork) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto run = [] {
        // The parent checks both facts: the text reached stderr, and SIGTERM is still what ended
        // the process.
        beforeForcedEnd([] { std::fputs("saved", stderr); });
        raise(SIGTERM);
        while (true) g_main_context_iteration(nullptr, true);
    };
    EXPECT_EXIT(run(), testing::KilledBySignal(SIGTERM), "saved");
}

TEST_F(ProcessesTest, companionGetsItsArgumentsAndReports) {
    // The script ends every argument with a bar and writes to the file named by the first one, so
    // the empty last argument shows up as the second bar in the expected text.
    const wxString script = makeScript("Companion test", "printf '%s|' \"$@\" > \"$1\"");
    const wxString result = folder + "/result";
    // The shell creates the file before printf fills it, so a size of 0 means that the script is
    // not done yet.
    std::thread companion([&] {
        while (wxFileName::GetSize(result) == wxInvalidSize || wxFileName::GetSize(result) == 0) usleep(1000);
        reportTakenOver("Companion test");
    });
    EXPECT_TRUE(shellOpenWithArgument("\"" + script + "\"", {result, "$(id) \"a\" b", ""}));
    companion.join();
    wxString text;
    wxFile(result).ReadAll(&text);
    EXPECT_EQ(text, result + "|$(id) \"a\" b||");

    const auto start = std::chrono::steady_clock::now();
    EXPECT_FALSE(shellOpenWithArgument(folder + "/missing", {}));
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10)) << "nobody will report";
}

TEST_F(ProcessesTest, shellTellsWhyItOpensNothing) {
    EXPECT_EQ(shellOpen(makeScript("program", "exit 0")), ShellResult::opened);
    const wxString unknown = folder + "/file.orvela-unknown";
    wxFile(unknown, wxFile::write).Write("\1\2\3", 3);
    EXPECT_EQ(shellOpen(unknown), ShellResult::noApplication);
}

TEST_F(ProcessesTest, systemInfoTellsSizesAndMemory) {
    const wxString path = folder + "/file";
    EXPECT_EQ(getFileSize(path), 0);
    wxFile(path, wxFile::write).Write("12345", 5);
    EXPECT_EQ(getFileSize(path), 5);
    EXPECT_GT(getFreeSpace(folder), 0);
    // A missing folder gives -1, whereas getFileSize above gives 0 for a missing file.
    EXPECT_EQ(getFreeSpace(folder + "/missing"), -1);

    const MemoryStatus status = getMemoryStatus();
    EXPECT_GT(status.physicalFree, 0u);
    EXPECT_GE(status.physicalTotal, status.physicalFree);
    EXPECT_GE(status.pagingTotal, status.physicalTotal);
    EXPECT_GE(status.addressSpaceTotal, status.addressSpaceFree);
    EXPECT_TRUE(getOsVersionText().Matches("linux-?*.?*"));
}

}  // namespace
