/*
 * Tests that whole-file writes, copies and moves give a complete file with the expected rights,
 * and that a failed write leaves the former file and nothing beside it. Each test has its own
 * folder. The helpers write through the engine but read back with standard streams and stat, so
 * the engine is not checked by itself. Counting the files in the folder reveals a temporary one
 * that stayed behind.
 */
#include "engine/platform/wholefile.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <wx/dir.h>
#include <wx/file.h>
#include <wx/filename.h>
#include <wx/log.h>

#include <atomic>
#include <cerrno>
#include <csignal>
#include <fstream>
#include <iterator>
#include <thread>

#include "support/flushedfiles.h"

using namespace Ov;

namespace {

class WholeFile : public testing::Test {
protected:
    WholeFile() {
        char name[] = "/tmp/orvela-test-XXXXXX";
        folder = mkdtemp(name);
        path = folder + "/file";
    }
    ~WholeFile() override { wxFileName::Rmdir(folder, wxPATH_RMDIR_RECURSIVE); }

    static bool write(const wxString& path, const std::string& text, FileUse use = FileUse::cache) {
        return writeWholeFile(path, text.data(), text.size(), use);
    }
    static std::string read(const wxString& path) {
        std::ifstream file(path.utf8_string(), std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    static mode_t rightsOf(const wxString& path) {
        // Zeroed, so that a stat that fails gives rights of 0.
        struct stat found {};
        stat(path.utf8_str(), &found);
        return found.st_mode & 0777;
    }
    size_t countFiles() const {
        wxArrayString files;
        return wxDir::GetAllFiles(folder, &files);
    }

    wxString folder;
    wxString path;
};

TEST_F(WholeFile, ManyThreadsCanReadWhatTheyWrite) {
    // A file created in the plain way shows which rights the current umask allows, as the measure
    // for the files below.
    ASSERT_TRUE(wxFile().Create(folder + "/usual"));
    const mode_t usual = rightsOf(folder + "/usual");
    std::atomic<int> wrong = 0;
    {
        // The threads join at the end of this block, so wrong is final when it is checked after
        // 1600 writes.
        std::vector<std::jthread> threads;
        for (int thread = 0; thread < 8; ++thread) {
            threads.emplace_back([&, thread] {
                for (int i = 0; i < 200; ++i) {
                    const wxString name = folder + wxString::Format("/%d-%d", thread, i);
                    if (!write(name, "text") || rightsOf(name) != usual || read(name) != "text") ++wrong;
                }
            });
        }
    }
    EXPECT_EQ(wrong, 0);
}

TEST_F(WholeFile, KeepsTheRightsOfTheFormerFileUnlessItHasNone) {
    ASSERT_TRUE(write(path, "first"));
    const mode_t usual = rightsOf(path);
    // Cache files keep the former rights, except that 0 gives way to the usual ones. Personal
    // files get 0600 in either case, even where 0644 was set before.
    for (const auto& [former, use, expected] : {std::tuple(mode_t(0640), FileUse::cache, mode_t(0640)),
                                                std::tuple(mode_t(0), FileUse::cache, usual),
                                                std::tuple(mode_t(0), FileUse::personal, mode_t(0600)),
                                                std::tuple(mode_t(0644), FileUse::personal, mode_t(0600))}) {
        ASSERT_EQ(chmod(path.utf8_str(), former), 0);
        EXPECT_TRUE(write(path, "second", use));
        EXPECT_EQ(rightsOf(path), expected) << former;
        EXPECT_EQ(read(path), "second");
    }
}

TEST_F(WholeFile, WhatFailsLeavesTheFormerFileAndNoOther) {
    EXPECT_FALSE(write(folder + "/missing/file", "text"));
    EXPECT_EQ(errno, ENOENT);
    // A folder that isn't empty can't be replaced by a file. The file inside is the one that is
    // counted at the end.
    ASSERT_TRUE(wxFileName::Mkdir(path));
    ASSERT_TRUE(wxFile().Create(path + "/inside"));
    EXPECT_FALSE(write(path, "text"));
    EXPECT_EQ(errno, EISDIR);
    EXPECT_EQ(countFiles(), 1u);
}

TEST_F(WholeFile, AFullDiskLeavesTheFormerFile) {
    ASSERT_TRUE(write(path, "former"));
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    // Only the soft limit is lowered; a process without privileges could not raise the hard one
    // again.
    const rlimit small{1000, usual.rlim_max};
    // By default this signal ends the process. When it is ignored, the write that passes the limit
    // fails with EFBIG instead.
    const auto onTooLarge = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &small);  // a part is written, as on a disk that gets full
    const bool isWritten = write(path, std::string(2000, 'x'));
    // Kept at once, since the calls that restore the limit and the signal may change errno.
    const int error = errno;
    setrlimit(RLIMIT_FSIZE, &usual);
    std::signal(SIGXFSZ, onTooLarge);
    EXPECT_FALSE(isWritten);
    EXPECT_EQ(error, EFBIG);
    EXPECT_EQ(read(path), "former");
    EXPECT_EQ(countFiles(), 1u);
}

TEST_F(WholeFile, ACopyTakesNoOtherFilesPlace) {
    ASSERT_TRUE(write(path, "text"));
    ASSERT_EQ(chmod(path.utf8_str(), 0640), 0);
    ASSERT_TRUE(copyFile(path, folder + "/copy"));
    EXPECT_EQ(read(folder + "/copy"), "text");
    EXPECT_EQ(rightsOf(folder + "/copy"), 0640u);
    EXPECT_TRUE(FlushedFiles::contains((folder + "/copy").utf8_string()));
    EXPECT_EQ(FlushedFiles::namesIn(folder.utf8_string()), (std::set<std::string>{"copy", "file"}));
    const wxLogNull quiet;
    EXPECT_FALSE(copyFile(path, folder + "/copy"));
    // Unlike the copy just refused, a move does replace its target, so two files become one.
    EXPECT_TRUE(moveFile(path, folder + "/copy"));
    EXPECT_EQ(countFiles(), 1u);
}

}  // namespace
