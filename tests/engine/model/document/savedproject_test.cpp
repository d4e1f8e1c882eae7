/*
 * Checks that saving replaces a project completely or leaves it, its backup and the modified mark
 * as they were. Each test saves a small book in a temporary folder and looks at the names and
 * contents left there. Failures are brought about by own versions of link and rename, by a limit
 * on file size and by obstacles in the folder, and are told apart by their codes: 90-2-1 if the
 * new file can't be written, 90-3-1 if it can't be read back, 90-1-2 if it can't take the
 * project's place.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <wx/cmdproc.h>
#include <wx/filename.h>
#include <wx/wfstream.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "engine/core/textexception.h"
#include "engine/model/doctypes/weekperpage.h"
#include "engine/model/document/docsaveexception.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/page/pageobjectlist.h"
#include "engine/model/testbook.h"
#include "engine/persist/exception.h"
#include "engine/persist/ovexception.h"
#include "engine/persist/xmlarchive.h"
#include "engine/settings/partnerfolder.h"
#include "support/flushedfiles.h"

namespace fs = std::filesystem;

namespace {

/// What the disk can do. Many a stick knows no second name for a file.
struct {
    bool hasSecondNames = true;
    // With 1, one rename succeeds and the next fails. The counter then stands at -1, so later ones
    // succeed again; -1 from the start means that none fails.
    int renamesLeft = -1;  // before one fails
} disk;

int refuse() {
    // This is what Linux answers for a file system without hard links.
    errno = EPERM;
    return -1;
}

}  // namespace

// Defined in the test program, this takes the place of the C library's function. It passes the
// call on through linkat, as calling link would lead back here.
extern "C" int link(const char* file, const char* name) noexcept {
    return disk.hasSecondNames ? linkat(AT_FDCWD, file, AT_FDCWD, name, 0) : refuse();
}

extern "C" int rename(const char* from, const char* to) noexcept {
    if (disk.renamesLeft >= 0 && disk.renamesLeft-- == 0) return refuse();
    return renameat(AT_FDCWD, from, AT_FDCWD, to);
}

namespace {

/// The built content in a folder of the tests' own, where they may change the branding.
class OwnProgramFolder : public testing::Environment {
    void SetUp() override {
        Ov::ProgramEnvironment& program = Ov::ProgramEnvironment::getInstance();
        // Has to be asked before setDir below, which changes the answer.
        const fs::path built = program.getDataDir().ToStdString();
        const fs::path own = programFolder().path.ToStdString();
        // Links are enough for what is just read; the folder itself is the tests' own, so they can
        // put other files beside them.
        fs::create_symlink(built / "res.zip", own / "res.zip");
        fs::create_directory(own / "Packages");
        for (const auto& package : fs::directory_iterator(built / "Packages"))
            fs::create_symlink(package, own / "Packages" / package.path().filename());
        program.setDir(Ov::ProgramEnvironment::Folder::Data, programFolder().path);
    }
};
// The call has to run before the tests start, which the initialisation of this variable ensures.
// GoogleTest takes ownership of the environment and deletes it.
[[maybe_unused]] const auto* const ownProgramFolder = testing::AddGlobalTestEnvironment(new OwnProgramFolder);

class SavedProject : public testing::Test {
protected:
    SavedProject() {
        char name[] = "/tmp/orvela-project-XXXXXX";
        folder = mkdtemp(name);
        project = folder / "Holiday.qbk";
        backup = folder / "Holiday.bak";
        book->bookTitle = "First";
        book->getPage(1).addObject(makePhoto("a", {10, 10, 100, 80}));
        book->setFilePath(project.string());
    }
    ~SavedProject() override {
        // The disk is shared by the tests of the program, so a failure that was set up must not
        // reach the next one.
        disk = {};
        // A test may have taken away the right to list the folder, without which it can't be
        // emptied.
        fs::permissions(folder, fs::perms::owner_all);
        fs::remove_all(folder);
    }

    // Opens the file in a new book, so it also shows that the file can be read; if not, the
    // exception fails the test.
    wxString titleIn(const fs::path& path) const {
        const auto read = makeBook(0);
        read->load(path.string());
        return read->bookTitle;
    }
    /// Saves and answers the codes of the failure, empty after success.
    wxString save() {
        try {
            book->save();
            return {};
        } catch (const Ov::DocSaveException& failure) {
            return failure.message();
        }
    }
    std::vector<std::string> filesInFolder() const {
        std::vector<std::string> names;
        for (const auto& entry : fs::directory_iterator(folder)) names.push_back(entry.path().filename());
        std::ranges::sort(names);
        return names;
    }

    fs::path folder;
    fs::path project;
    fs::path backup;
    std::unique_ptr<OvDoc> book = makeBook(2);
};

TEST_F(SavedProject, KeepsThePreviousVersionBesideIt) {
    book->setModified(true);
    EXPECT_EQ(save(), "");
    EXPECT_FALSE(book->isModified());
    // Saving clears the modified mark but not this one, which looks back to the loading.
    EXPECT_TRUE(book->isChangedSinceLoad());
    // The first save has no previous version, so there is no backup yet.
    EXPECT_EQ(filesInFolder(), std::vector<std::string>{"Holiday.qbk"});

    for (const auto& [title, hasSecondNames] :
         {std::pair{"Second", true}, {"Third", true}, {"Last", false}}) {
        disk.hasSecondNames = hasSecondNames;
        const std::string before = readFile(project.string());
        book->bookTitle = title;
        EXPECT_EQ(save(), "");
        EXPECT_EQ(titleIn(project), title);
        // The backup must be the former project byte for byte, whether or not the disk knows
        // second names.
        EXPECT_EQ(readFile(backup.string()), before);
        EXPECT_EQ(filesInFolder(), (std::vector<std::string>{"Holiday.bak", "Holiday.qbk"}));
    }
}

TEST_F(SavedProject, IsOnAStickThatIsPulledOutAtOnce) {
    ASSERT_EQ(save(), "");
    EXPECT_EQ(FlushedFiles::namesIn(folder), std::set<std::string>{"Holiday.qbk"});
    // Without the right to read, the folder can't be opened for flushing, though files can still
    // be made in it.
    fs::permissions(folder, fs::perms::owner_write | fs::perms::owner_exec);
    EXPECT_EQ(save(), "") << "a folder that can't be flushed";
}

TEST_F(SavedProject, WhatAKilledProgramHasLeftIsNoHindrance) {
    const std::string left = project.string() + ".saving";
    std::ofstream(left) << "half a project";
    // The leftover can't be opened for writing, but removing it takes rights on the folder alone.
    fs::permissions(left, fs::perms::none);
    EXPECT_EQ(save(), "");
    EXPECT_EQ(filesInFolder(), std::vector<std::string>{"Holiday.qbk"});
}

TEST_F(SavedProject, MayHaveTheLongestNameThatTheDiskTakes) {
    // With .qbk this makes 255 characters, the usual limit on Linux. Appending .saving would
    // exceed it, so the temporary file needs another name here.
    const std::string longest(251, 'x');
    book->setFilePath((folder / (longest + ".qbk")).string());
    // The first save makes the project, the second its backup, and the third replaces a backup
    // that exists.
    for (int times = 0; times < 3; ++times) EXPECT_EQ(save(), "");
    EXPECT_EQ(filesInFolder(), (std::vector<std::string>{longest + ".bak", longest + ".qbk"}));
}

TEST_F(SavedProject, StaysBehindItsLinkAndWithThoseWhoMayReadIt) {
    ASSERT_EQ(save(), "");
    fs::permissions(project, fs::perms::owner_read | fs::perms::owner_write);
    fs::create_directory(folder / "links");
    const fs::path link = folder / "links" / "Link.qbk";
    // A relative target counts from the folder of the link, not from the current one.
    fs::create_symlink("../Holiday.qbk", link);
    book->setFilePath(link.string());
    book->bookTitle = "Second";
    EXPECT_EQ(save(), "");
    EXPECT_TRUE(fs::is_symlink(link));
    EXPECT_EQ(titleIn(project), "Second");
    EXPECT_EQ(titleIn(backup), "First");
    EXPECT_EQ(fs::status(project).permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

/// No file can grow beyond this, as on a full disk.
class FullDisk {
public:
    explicit FullDisk(rlim_t room) {
        // By default this signal ends the program when the limit is passed. Ignored, it lets the
        // write fail with an error, as a full disk does.
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &m_before);
        // Just the soft limit is lowered. The hard one stays, as a program without special rights
        // couldn't raise it again.
        const rlimit limit{room, m_before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &m_before); }

private:
    rlimit m_before;
};

TEST_F(SavedProject, FullDiskLeavesEverythingAsItWas) {
    ASSERT_EQ(save(), "");
    ASSERT_EQ(save(), "");
    const std::string projectBefore = readFile(project.string());
    const std::string backupBefore = readFile(backup.string());
    // The disk fails at once, early on, or 8 bytes before the end, when nearly everything is
    // written.
    for (const rlim_t room : {0u, 10u, 1000u, unsigned(projectBefore.size() - 8)}) {
        book->setModified(true);
        {
            // The limit holds for the whole process, so it ends with this block before the results
            // are read.
            const FullDisk full(room);
            for (int tries = 0; tries < 3; ++tries) EXPECT_EQ(save(), "90-2-1");
            EXPECT_FALSE(book->saveCopy((folder / "Holiday.bak").string()));
        }
        EXPECT_TRUE(book->isModified());
        EXPECT_EQ(readFile(project.string()), projectBefore);
        EXPECT_EQ(readFile(backup.string()), backupBefore);
        EXPECT_EQ(filesInFolder(), (std::vector<std::string>{"Holiday.bak", "Holiday.qbk"}));
    }
    EXPECT_EQ(save(), "");
}

TEST_F(SavedProject, DiskThatFailsHalfwayLeavesEverythingAsItWas) {
    ASSERT_EQ(save(), "");
    book->bookTitle = "Second";
    ASSERT_EQ(save(), "");
    for (const bool hasSecondNames : {true, false}) {
        // With second names a save needs at least two renames, without them at least three, and
        // each of these is made to fail once. Renames that follow the failure succeed, so what was
        // already moved can be put back.
        for (int renames = 0; renames < 3 - hasSecondNames; ++renames) {
            disk = {hasSecondNames, renames};
            EXPECT_NE(save(), "");
            ASSERT_EQ(filesInFolder(), (std::vector<std::string>{"Holiday.bak", "Holiday.qbk"}));
            EXPECT_EQ(titleIn(project), "Second");
            EXPECT_EQ(titleIn(backup), "First");
        }
    }
}

TEST_F(SavedProject, LogosThatAreNotStoredStayOnTheOpenCover) {
    Ov::PageObjects::Logo logo;
    logo.setStoredRect({10, 10, 30, 20});
    logo.resetCrop();
    book->getPage(0).addObject(logo);
    book->getPage(0).addObject(makePhoto("a", {50, 50, 100, 80}));
    const PageObjectList before = book->getPage(0).getObjects();

    for (const bool areStored : {false, true}) {
        // Logos that are to be replaced are left out of the file, so it then holds just the photo.
        setBrandingKeys({{"replaceLogos", areStored ? "false" : "true"}});
        {
            const FullDisk full(10);
            EXPECT_EQ(save(), "90-2-1");
        }
        // The open cover must be complete after a failed save as well as after a good one, also in
        // the order of its objects.
        EXPECT_EQ(book->getPage(0).getObjects(), before);
        EXPECT_EQ(save(), "");
        EXPECT_EQ(book->getPage(0).getObjects(), before);

        const auto stored = makeBook(0);
        wxFileInputStream file(project.string());
        stored->loadFromStream(file);
        EXPECT_EQ(stored->getPage(0).getObjectCount(), areStored ? 2 : 1);
    }
}

TEST_F(SavedProject, ShapesThatTheProductLacksAreLeftOut) {
    // Diaries are portrait only.
    book->setDocType(Ov::DocType::Diary::WeekPerPage());
    EXPECT_TRUE(book->saveCopyPerFormat());
    // A product without other shapes has nothing to write, which counts as success.
    EXPECT_TRUE(filesInFolder().empty());

    book->setDocType(TestBook());
    EXPECT_TRUE(book->saveCopyPerFormat());
    // Just the copies are written; the project itself isn't saved along with them.
    EXPECT_EQ(filesInFolder(), (std::vector<std::string>{"Holiday_PT.qbk", "Holiday_SQ.qbk"}));
}

TEST_F(SavedProject, FolderThatTakesNoFilesLeavesEverythingAsItWas) {
    ASSERT_EQ(save(), "");
    const std::string before = readFile(project.string());
    book->setModified(true);
    // Also for the superuser: a folder stands where the new file would be written.
    fs::create_directory(project.string() + ".saving");
    EXPECT_EQ(save(), "90-2-1");
    fs::remove(project.string() + ".saving");
    // Nobody can create folders in /proc, not even the superuser.
    book->setFilePath("/proc/nowhere/Holiday.qbk");
    EXPECT_EQ(save(), "90-2-1");
    EXPECT_TRUE(book->isModified());
    EXPECT_EQ(readFile(project.string()), before);
}

TEST_F(SavedProject, UnreadableContentNeverReplacesAGoodFile) {
    ASSERT_EQ(save(), "");
    const std::string before = readFile(project.string());
    // No factory knows this class, so the file can't be read back.
    class Unknown : public OvText {
        // A clone has to stay an Unknown, since one made as OvText could be read back.
        std::unique_ptr<OvPageObject> clone() const override { return std::make_unique<Unknown>(); }
    };
    book->getPage(1).addObject(Unknown());
    EXPECT_EQ(save(), "90-3-1");
    EXPECT_EQ(readFile(project.string()), before);
    EXPECT_EQ(filesInFolder(), std::vector<std::string>{"Holiday.qbk"});
}

TEST_F(SavedProject, PlaceThatCantBeTakenGivesItsOwnCode) {
    // Something else stands under the project's name.
    fs::create_directories(project / "inside");
    EXPECT_EQ(save(), "90-1-2");
    EXPECT_EQ(filesInFolder(), std::vector<std::string>{"Holiday.qbk"});
    EXPECT_TRUE(fs::is_directory(project / "inside"));
}

TEST_F(SavedProject, EmptiesTheUndoHistory) {
    class Nothing : public wxCommand {
        bool Do() override { return true; }
        bool Undo() override { return true; }

    public:
        Nothing() : wxCommand(true) {}
    };
    // The command processor owns the command and deletes it.
    book->getCommandProcessor().Submit(new Nothing, true);
    ASSERT_TRUE(book->getCommandProcessor().CanUndo());
    EXPECT_EQ(save(), "");
    EXPECT_FALSE(book->getCommandProcessor().CanUndo());
}

TEST_F(SavedProject, ExtensionIsAppendedUnlessItIsExactlyOurs) {
    // The comparison minds capitals, and a foreign extension is kept as part of the name. An empty
    // path stays empty, or a new project would seem to have a name.
    const std::pair<const char*, const char*> cases[] = {
        {"/a/Book.qbk", "/a/Book.qbk"},
        {"/a/Book", "/a/Book.qbk"},
        {"/a/Book.QBK", "/a/Book.QBK.qbk"},
        {"/a/My.Holiday", "/a/My.Holiday.qbk"},
        {"", ""},
    };
    for (const auto& [given, stored] : cases) {
        book->setFilePath(given);
        EXPECT_EQ(book->getFilePath(), stored);
    }
}

TEST_F(SavedProject, BadFilesAreRefusedWithTheirOwnMessage) {
    ASSERT_EQ(save(), "");
    const std::string good = readFile(project.string());
    const auto load = [this](const std::string& content) -> wxString {
        writeFile(project.string(), content);
        try {
            makeBook(0)->load(project.string());
            return "loaded";
        } catch (const Ov::TextException& failure) {
            return failure.message();
        } catch (const OvException&) {
            return "stream";
        } catch (const persist::exception& failure) {
            return failure.message();
        }
    };
    // Shows first that the helper itself can succeed, or the refusals below would prove nothing.
    EXPECT_EQ(load(good), "loaded");
    EXPECT_NE(load("not one of ours"), "loaded");
    EXPECT_NE(load(""), "loaded");
    for (const size_t length : {4u, 16u, 100u, unsigned(good.size() / 2), unsigned(good.size() - 20)}) {
        EXPECT_NE(load(good.substr(0, length)), "loaded") << length;
    }
    std::string garbled = good;
    // The first 200 bytes stay whole, so the beginning looks right and the damage must be noticed
    // further on.
    for (size_t i = 200; i < garbled.size(); i += 97) garbled[i] = char(garbled[i] + 1);
    EXPECT_NE(load(garbled), "loaded");
}

}  // namespace
