// Whatever goes wrong: a clear text, the old files untouched, nothing left behind, and the next export works.
#include <linux/capability.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <csignal>
#include <thread>

#include "engine/core/experr.h"
#include "engine/core/privatetempfolder.h"
#include "engine/export/diskspacecheck.h"
#include "engine/export/exporting.h"
#include "engine/export/pipeline.h"
#include "engine/export/renderedpage.h"
#include "engine/media/packagewriter.h"
#include "engine/media/store.h"
#include "engine/settings/uservarswx.h"

using namespace Ov;
using namespace Ov::Export;
using testing::AllOf;
using testing::HasSubstr;
namespace fs = std::filesystem;

namespace {

// Each test begins after a successful export, with m_before holding the bytes of the project's
// folder and the temporary one. A failed or stopped export must leave exactly those files. A test
// that exports successfully, or adds files itself, has to take m_before again before it compares.
class ExportFailures : public Exporting {
protected:
    void SetUp() override {
        Exporting::SetUp();
        start("Photobook");
        mustExport();
        m_before = files();
    }

    /// Beside the project, and among the temporary ones.
    Files files() const {
        // Folders are neither entered nor listed, so a test can put a folder in the way of a file
        // without upsetting the comparison.
        Files found;
        for (const wxString& folder : {m_folder, privateTempFolder()}) {
            for (const auto& file : fs::directory_iterator(folder.utf8_string())) {
                if (file.is_regular_file()) found[file.path().string()] = readFile(file.path().string());
            }
        }
        return found;
    }
    // Compared inside EXPECT_TRUE because EXPECT_EQ would print the contents of whole files on a
    // mismatch.
    void expectUntouched() const { EXPECT_TRUE(files() == m_before); }
    std::string failure() {
        const ExportResult result = exportProject();
        EXPECT_EQ(result.outcome, ExportResult::failed);
        expectUntouched();
        return result.errorText.utf8_string();
    }
    wxString photoOnPageTwo() const { return m_photos[3].Mid(7); }

    Files m_before;
};

/// Cancels when it has been asked so often.
struct Impatient : ExportObserver {
    explicit Impatient(int patience) : patience(patience) {}
    // With a patience of 2 the first two questions get false, the third and later ones true. With
    // 0 the first question already cancels.
    bool isCancelled() const override { return ++asked > patience; }
    const int patience;
    // Mutable because isCancelled() is const, and atomic because exports with several threads may
    // ask at the same time.
    mutable std::atomic<int> asked = 0;
};

struct Answering : ExportObserver {
    explicit Answering(bool answer) : answer(answer) {}
    // The comma stores the caption and then returns the answer. An empty `asked` therefore means
    // that no question came.
    bool ask(const wxString&, const wxString& caption) override { return asked = caption, answer; }
    const bool answer;
    wxString asked;
};

struct Refused : ExportObserver {
    void refuse(const wxString& text, const wxString& caption) override { told = caption + ": " + text; }
    wxString told;
};

/// Root writes everywhere. This thread, and those that it starts, then mind the rights of files as users
/// must.
void giveUpPrivileges() {
    // The 0 stands for the calling thread. Version 3 of the call expects two data blocks, and with
    // both zeroed no capability is left. They can't be taken back, so call this on a thread that
    // ends soon.
    __user_cap_header_struct header{_LINUX_CAPABILITY_VERSION_3, 0};
    __user_cap_data_struct none[2]{};
    ASSERT_EQ(syscall(SYS_capset, &header, none), 0);
}

/// For what needs a process of its own, in which nothing has been read yet.
class ExportDeathTest : public Exporting {
protected:
    void SetUp() override {
        // In this style the child process starts the program anew and runs the test from SetUp()
        // up to its EXPECT_EXIT, instead of carrying on with what the parent has in memory.
        GTEST_FLAG_SET(death_test_style, "threadsafe");
        Exporting::SetUp();
        start("Photobook");
    }
    /// That process doesn't come to the end of `main`.
    static void removeHome() { fs::remove_all(wxGetHomeDir().utf8_string()); }
};

/// Notes what it is asked, and answers so for page 1.
struct Step : PageProcessor {
    Step(ExportContext& context, std::string& notes, char name, Answer answer)
        : PageProcessor(context), notes(notes), name(name), answer(answer) {}
    Answer processPage(int index, const OvPage&) override {
        notes += name + std::to_string(index) + " ";
        return index == 1 ? answer : Answer::Continue;
    }
    // With a plain literal, adding a char would move a pointer instead of joining text, hence the
    // std::string.
    Answer finish() override { return notes += name + std::string(". "), Answer::Continue; }
    // Shared by the steps of a chain, so the notes show in which order their calls interleave.
    std::string& notes;
    const char name;
    const Answer answer;
};

}  // namespace

TEST_F(ExportFailures, APhotoThatIsMissingOrNoPictureIsNamedWithItsPage) {
    const auto named = AllOf(HasSubstr("95-01"), HasSubstr(photoOnPageTwo().utf8_string() + "\nPage: 2"));
    // Two bytes that no decoder takes for a picture. The missing file further down has to give the
    // same code, path and page.
    photos::save(photoOnPageTwo(), {'n', 'o'});
    EXPECT_THAT(failure(), named);
    wxRemoveFile(photoOnPageTwo());
    EXPECT_THAT(failure(), named);

    auto cutPng = MagickImage(photos::draw(600, 400)).writeBlob("PNG");
    cutPng.resize(cutPng.size() / 2);
    photos::save(m_photos[0].Mid(7), cutPng);
    // The photo on page 2 is still missing, so one failure must list both pages: the export
    // doesn't stop at the first bad photo.
    EXPECT_THAT(failure(), AllOf(named, HasSubstr(m_photos[0].Mid(7).utf8_string() + "\nPage: 1")))
        << "all at once";

    m_project->getPage(0).addObject(OvPicture("file:///gone.jpg", 10, false));
    EXPECT_THAT(failure(), HasSubstr("/gone.jpg\nPage: Front Cover"));
}

TEST_F(ExportFailures, AFrameIsPrintedFromAPackageThatWasReplacedAndMissedInADamagedOne) {
    const wxString path = programFile("Packages/Test.qpk");
    // The `before` bytes of filler stand ahead of the frame, so another number moves the frame to
    // another place in the file.
    const auto write = [&](size_t before) {
        const std::string meta =
            "<package><name>Test</name><version>1</version><items><frame path='Red' under='true' "
            "innerRect='100,100,100,100' outerRect='0,0,300,300'/></items></package>";
        Image red(300, 300);
        red.fill(OvColour(255, 0, 0));
        Media::PackageWriter package(path);
        package.add("other", std::vector<uint8_t>(before));
        package.add("Red/frame", MagickImage(red).writeBlob("PNG"));
        package.add("meta.xml", {meta.begin(), meta.end()});
        package.finish();
    };
    write(0);
    Media::Store::instance().rescanPackages();
    OvPage& page = m_project->getPage(1);
    page.flush();
    OvPicture photo(m_photos[0], 10, false);
    photo.fillRectTrimmed({50, 50, 40, 40}, true);
    photo.setFrameType(FrameType("pkg://Test/Red"));
    page.addObject(photo);

    // No rescan follows, so the store still knows the package as it was with the frame further
    // forward. The export has to find the frame in the new file all the same.
    write(5000);  // as a package manager does under the running program
    mustExport();
    EXPECT_THAT(colourAt(part("pages"), 3, {50, 70}), IsColourNear(OvColour(255, 0, 0), 60));
    // The successful export has replaced the files, so they are the ones that the next failure
    // must leave alone.
    m_before = files();
    Media::Store::instance().rescanPackages();
    // Damaged after the rescan, so the store has last seen a whole package and the loss comes to
    // light during the export.
    writeFile(path, "PK");
    EXPECT_THAT(failure(), HasSubstr("pkg://Test/Red"));
}

TEST_F(ExportFailures, OfManyMissingPhotosTheFirstTenAreNamed) {
    for (int i = 0; i < 300; ++i)
        m_project->getPage(1).addObject(OvPicture(wxString::Format("file:///away/%d.jpg", i), 10, false));
    // Numbers 0 to 9 are named, and the other 300 - 10 = 290 are just counted.
    EXPECT_THAT(failure(), AllOf(HasSubstr("/away/9.jpg\nPage: 1"), Not(HasSubstr("/away/10.jpg")),
                                 HasSubstr("... and 290 more")));
}

TEST_F(ExportFailures, ACutPhotoIsPrinted) {
    // Half of this photo still gives a picture, unlike the halved PNG in the first test, which
    // fails the export.
    fs::resize_file(photoOnPageTwo().utf8_string(), fs::file_size(photoOnPageTwo().utf8_string()) / 2);
    mustExport();
}

TEST_F(ExportFailures, ACropThatOverhangsByARoundingErrorStillPrints) {
    OvPicture picture(m_photos[0], 90, false);
    picture.setRect({20, 20, 0, 0});
    // From -0.001 to -0.001 + 90.002 = 90.001 across, and likewise to 60.001 down: a thousandth
    // beyond a picture of 90 by 60 on each side.
    picture.setSize({-0.001, -0.001, 90.002, 60.002});
    m_project->getPage(1).flush();
    m_project->getPage(1).addObject(picture);
    mustExport();
    EXPECT_THAT(colourAt(part("pages"), 3, {80, 90}),
                testing::Not(IsColourNear(OvColour(255, 255, 255), 20)));
}

TEST_F(ExportFailures, TheDiskMayBeFullAtAnyMoment) {
    const auto largest = rlim_t(std::max(m_before[masterFile()].size(), m_before[proof()].size()));
    rlimit unlimited;
    getrlimit(RLIMIT_FSIZE, &unlimited);
    // Passing the file size limit raises this signal, which ends the process by default. Ignored,
    // it lets the write fail with "File too large" instead, as an error that the export can
    // report.
    std::signal(SIGXFSZ, SIG_IGN);
    // 0 and 10 fail at the start of a file, the other two within the last 200 bytes of the larger
    // file and of the master file, when nearly everything is written.
    std::vector<rlim_t> limits{0, 10, largest - 200, rlim_t(m_before[masterFile()].size()) - 200};
    // From nine tenths down by a third each time: a largest file of 1,000,000 bytes gives 900,000,
    // 600,000, 400,000 and so on. Every limit is below the largest file, so no export can get
    // through.
    for (rlim_t limit = largest * 9 / 10; limit > 3000; limit = limit * 2 / 3) limits.push_back(limit);
    for (const rlim_t limit : limits) {
        // Just the soft limit is lowered. The hard one stays, since without it the old limit
        // couldn't be set again.
        const rlimit limited{limit, unlimited.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limited);
        const ExportResult result = exportProject();
        // Lifted before the checks, so that the test's own output isn't cut off as well.
        setrlimit(RLIMIT_FSIZE, &unlimited);
        EXPECT_THAT(result.errorText.utf8_string(),
                    AllOf(HasSubstr("File too large"), HasSubstr("Failure Code")))
            << limit;
        expectUntouched();
    }
    mustExport();
}

TEST_F(ExportFailures, WhereAFileCantBeWrittenNeitherIsReplaced) {
    const std::string proofDraft = m_folder.utf8_string() + "/.Trip PROOF.pdf.new";
    // A folder of this name keeps the draft from being opened as a file. The message must name the
    // proof itself, which the user knows, and not the draft.
    fs::create_directory(proofDraft);
    EXPECT_THAT(failure(), AllOf(HasSubstr("141-01"), HasSubstr(proof().utf8_string())));
    fs::remove(proofDraft);

    // This shows only when the new proof has moved in already.
    m_before.erase(masterFile());
    wxRemoveFile(masterFile());
    // A file can't be renamed onto a folder, so the export fails at its last step, and the old
    // proof has to be in place again afterwards. The folder isn't in files(), hence the erase
    // above.
    fs::create_directory(masterFile().utf8_string());
    EXPECT_THAT(failure(), AllOf(HasSubstr("131-02"), HasSubstr(masterFile().utf8_string())));
}

TEST_F(ExportFailures, AReadOnlyFolderIsNamed) {
    const auto rights = fs::status(m_folder.utf8_string()).permissions();
    // Without the right to write, the folder can still be listed and its files read, but none can
    // be made or deleted in it.
    fs::permissions(m_folder.utf8_string(), fs::perms::owner_read | fs::perms::owner_exec);
    Refused quick;
    // Capabilities belong to a thread, so the main thread keeps its own and can restore the folder
    // after the join.
    std::thread([&] {
        giveUpPrivileges();
        EXPECT_THAT(failure(), AllOf(HasSubstr(m_folder.utf8_string()), HasSubstr("Permission denied")));
        EXPECT_EQ(exportProject(true, &quick).outcome, ExportResult::stopped);
    }).join();
    fs::permissions(m_folder.utf8_string(), rights);
    EXPECT_THAT(quick.told.utf8_string(), HasSubstr("Couldn't delete QBF"));
    expectUntouched();
    mustExport();
}

TEST_F(ExportFailures, AProductWithMorePagesThanItCanHaveIsRefused) {
    while (m_project->getNrPages() <= m_project->getDocType().getMaxPageCount()) m_project->appendEmptyPage();
    Refused observer;
    // A refusal counts as stopped, not as failed, and its text goes to the observer's refuse()
    // instead of the result.
    EXPECT_EQ(exportProject(false, &observer).outcome, ExportResult::stopped);
    EXPECT_EQ(observer.told, wxString::Format("Export warning: Too many pages (maximum = %d)",
                                              m_project->getDocType().getMaxPageCount()));
    expectUntouched();
}

TEST_F(ExportFailures, PagesThatWaitForTheirLayoutAreNotPrinted) {
    m_project->getPage(1).setNeedsLayout(true);
    for (const bool quick : {false, true}) {
        Refused observer;
        EXPECT_EQ(exportProject(quick, &observer).outcome, ExportResult::stopped);
        EXPECT_THAT(observer.told.utf8_string(), HasSubstr("no layout yet"));
        expectUntouched();
    }
}

TEST_F(ExportFailures, AProjectWhoseNameLeavesNoRoomForThatOfItsMasterFileIsToldSo) {
    // 251 letters and ".qbk" make 255 bytes, the longest name that common Linux file systems take.
    // The project can just be saved, but a longer ending no longer fits.
    m_project->saveAs(m_folder + "/" + wxString('x', 251) + ".qbk");
    // Taken again because saveAs() has added a file.
    m_before = files();
    for (const bool quick : {false, true}) {
        Refused observer;
        EXPECT_EQ(exportProject(quick, &observer).outcome, ExportResult::stopped);
        EXPECT_THAT(observer.told.utf8_string(), HasSubstr("name is too long"));
        expectUntouched();
    }
}

TEST_F(ExportFailures, WithoutRoomItDoesNotBegin) {
    m_project->setFilePath("/proc/Trip.qbk");  // a file system that has no byte free
    Refused observer;
    ExportContext context(*m_project, observer, false);
    // The check is called by itself, without the rest of an export.
    EXPECT_EQ(DiskSpaceCheck(context).begin(), PageProcessor::Answer::Abort);
    EXPECT_THAT(observer.told.utf8_string(), AllOf(HasSubstr("Export warning: Not enough free space:"),
                                                   HasSubstr("5 MB"), HasSubstr("/proc")));
    expectUntouched();
}

TEST_F(ExportDeathTest, AMissingColourProfileIsAFailure) {
    const auto exportWithoutProfiles = [this] {
        writeFile(programFile("res.zip"), "");
        const ExportResult result = exportProject();
        std::cerr << result.errorText.utf8_string();
        const bool leftSomething = wxFileExists(masterFile()) || wxFileExists(proof());
        // The child leaves through _exit, which runs no destructors, so it has to clear its folder
        // itself.
        removeHome();
        // The exit code carries the result: 0 when neither file was left behind, 1 otherwise. The
        // text to match goes through stderr.
        _exit(leftSomething);
    };
    EXPECT_EXIT(exportWithoutProfiles(), testing::ExitedWithCode(0), "profile is missing.*82-01-0");
}

TEST_F(ExportDeathTest, ALibraryThatEndsTheProcessLeavesALineInTheLog) {
    struct Ending : ExportObserver {
        void showProgress(int, int) override {
            removeHome();
            // Called from the export's own thread while main waits in join(). Handlers run in
            // reverse order of registration, so the one registered below, before the export began,
            // has its turn after the export's.
            std::exit(3);
        }
    } observer;
    const auto exportOnWorker = [&] {
        std::atexit([] { _exit(3); });  // comes after the export's, and before the toolkit is torn down
        std::thread([&] { exportProject(false, &observer); }).join();
    };
    EXPECT_EXIT(exportOnWorker(), testing::ExitedWithCode(3), "out of memory \\(code 2\\)");
}

TEST_F(ExportFailures, WithoutTheBrandingsPicturesOnlyAQuickProofIsMade) {
    m_project->getPage(0).removeLogos();
    const std::string branding = readFile(programFile("res.zip"));
    writeFile(programFile("res.zip"), "");
    const std::string text = failure();
    const ExportResult quick = exportProject(true);
    // Put back before the checks, because a failing ASSERT would leave the test with the archive
    // still empty.
    writeFile(programFile("res.zip"), branding);
    EXPECT_THAT(text, AllOf(HasSubstr("107-01"), HasSubstr("swatch-rgb.jpg")));
    ASSERT_EQ(quick.outcome, ExportResult::done);
    EXPECT_THAT(textOf(proof(), 2), HasSubstr("This page is intentionally blank"));
    EXPECT_THAT(colourAt(proof(), 3, {60, 50}), testing::Not(IsColourNear(OvColour(255, 255, 255), 20)));
}

TEST_F(ExportFailures, CancelActsAtAnyMoment) {
    UserVarsWx::getInstance().setInt("/Exporter/NrThreads", 2);
    // This run isn't cancelled. It counts how often an export asks, so that the loop can spread
    // its cancellations over the whole length.
    Impatient never(INT_MAX);
    ASSERT_EQ(exportProject(false, &never).outcome, ExportResult::done);
    m_before = files();
    for (int twelfth = 0; twelfth < 12; ++twelfth) {
        // If 1200 questions were counted, the patience is 0, 100, 200 and so on up to 1100, which
        // is still short of a full run.
        Impatient observer(never.asked * twelfth / 12);
        EXPECT_EQ(exportProject(false, &observer).outcome, ExportResult::stopped);
        // The difference includes the question that was first answered with true. A larger one
        // would mean that work continues long after the cancel.
        EXPECT_LT(observer.asked - observer.patience, 10) << "it went on";
        expectUntouched();
    }
}

TEST_F(ExportFailures, AQuickProofTakesTheMasterFilesPlaceOnlyWithConsent) {
    Answering no(false), yes(true), again(false);
    EXPECT_EQ(exportProject(true, &no).outcome, ExportResult::stopped);
    EXPECT_EQ(no.asked, "QBF exists");
    expectUntouched();

    // Cancels as soon as the question has been answered with yes. The master file must survive
    // this, so consent alone may not delete it.
    struct AgreesAndCancels : Answering {
        using Answering::Answering;
        bool isCancelled() const override { return !asked.empty(); }
    } cancelling(true);
    EXPECT_EQ(exportProject(true, &cancelling).outcome, ExportResult::stopped);
    expectUntouched();

    EXPECT_EQ(exportProject(true, &yes).outcome, ExportResult::done);
    EXPECT_FALSE(wxFileExists(masterFile()));
    // Skips the two header lines and prints the horizontal resolution, column 13. A single "75"
    // also shows that the page holds one image.
    EXPECT_EQ(runTool("pdfimages -list -f 3 -l 3 " + quoted(proof()) + " | awk 'NR > 2 { print $13 }'"),
              "75\n");
    // The master file is gone by now, so there is nothing to ask, and an observer that would say
    // no doesn't stop the export.
    EXPECT_EQ(exportProject(true, &again).outcome, ExportResult::done);
    EXPECT_EQ(again.asked, "");
}

TEST_F(ExportFailures, WhatEarlierExportsHaveLeftGoes) {
    for (const wxString& path : {m_folder + "/.Trip MASTER.qbf.new", m_folder + "/Trip PREVIEW.pdf",
                                 privateTempFolder() + "/exc1234.tmx"})
        photos::save(path, {1});
    mustExport(true);
    // The three leftovers are gone, and so is the master file, whose place the quick proof takes:
    // one file fewer than before.
    EXPECT_EQ(files().size(), m_before.size() - 1);
}

TEST_F(ExportFailures, PagesOfAProofNeverLieAboutAsPlainPictures) {
    struct Snooper : ExportObserver {
        void showProgress(int, int) override {
            for (const auto& file : fs::directory_iterator(privateTempFolder().utf8_string())) {
                // These three bytes begin a JPEG file. Looking at each progress report catches
                // files that exist just during the export, and the set counts a path once however
                // often it is seen.
                if (readFile(file.path().string()).starts_with("\xFF\xD8\xFF")) pictures.insert(file.path());
            }
        }
        std::set<fs::path> pictures;
    } snooper;
    ASSERT_EQ(exportProject(true, &snooper).outcome, ExportResult::done);
    EXPECT_EQ(snooper.pictures.size(), 2u) << "only the halves of the cover";
}

TEST_F(ExportFailures, AProjectWithoutAFileIsNotExported) {
    ExportObserver nobody;
    EXPECT_THAT(Exporter(start("Photobook"), true).run(nobody).errorText.utf8_string(), HasSubstr("save"));
    expectUntouched();
}

TEST_F(ExportFailures, APageImageThatCantBeReadBackFails) {
    ExportObserver nobody;
    ExportContext context(*m_project, nobody, false);
    RenderedPage page(context);
    page.renderPage(1, m_project->getPage(1));
    const ImageFile scrambled = page.saveScrambled();
    // A second call returns the file already made.
    EXPECT_EQ(page.saveScrambled().path, scrambled.path);
    for (const ImageFile& file : {scrambled, page.saveRegion(page.getPageRect(), false)}) {
        EXPECT_GT(context.readImageFile(file).size(), 1000u);
        // First cut short, then removed: both must throw, since returning what is left would put a
        // damaged page into the export unnoticed.
        fs::resize_file(file.path.utf8_string(), 1004);
        EXPECT_THROW(context.readImageFile(file), ExpErr);
        wxRemoveFile(file.path);
        EXPECT_THROW(context.readImageFile(file), ExpErr);
    }
}

TEST_F(ExportFailures, AMasterFileWithoutAWholePartIsFoundOut) {
    const wxString path = m_scratch + "/damaged.qbf";
    // An empty answer means that every part is there. The next line asks about a file that doesn't
    // exist yet, so the first part is named.
    EXPECT_EQ(ExportArchive::findMissingPart(masterFile(), *m_project), "");
    EXPECT_EQ(ExportArchive::findMissingPart(path, *m_project), "cover.qbp");
    std::string bytes = m_before[masterFile()];
    // Flips one bit a little behind the part's name. Size and names stay the same, so comparing
    // those wouldn't find it.
    bytes[bytes.find("pages.qbp") + 1000] ^= 1;
    photos::save(path, {bytes.begin(), bytes.end()});
    EXPECT_EQ(ExportArchive::findMissingPart(path, *m_project), "pages.qbp");
}

TEST_F(ExportFailures, AStepMayEndEarlyOrStopAll) {
    using Answer = PageProcessor::Answer;
    // At page 1 step a answers. After Done it is finished at once, and b goes on alone with pages
    // 1 and 2. After Abort, b doesn't see page 1 any more and neither step is finished.
    for (const auto& [answer, expected] :
         {std::pair{Answer::Done, "a0 b0 a1 a. b1 b2 b. "}, {Answer::Abort, "a0 b0 a1 stopped"}}) {
        ExportObserver nobody;
        ExportContext context(*m_project, nobody, true);
        std::string notes;
        Processors chain;
        chain.push_back(std::make_unique<Step>(context, notes, 'a', answer));
        chain.push_back(std::make_unique<Step>(context, notes, 'b', Answer::Continue));
        try {
            Pipeline(context, *m_project, std::move(chain)).run();
        } catch (const Stopped&) {
            notes += "stopped";
        }
        EXPECT_EQ(notes, expected);
    }
}

TEST_F(ExportFailures, TheRoomThatABookNeedsIsAddedUpByFileSystem) {
    start("Photobook", {}, 40).setFilePath(m_folder + "/Long.qbk");
    // Project and temporary folder share a file system here, so the amounts add up to one entry of
    // 591,675,392 bytes.
    EXPECT_THAT(
        DiskSpaceCheck::estimate(*m_project),
        testing::ElementsAre(testing::Pair(testing::_, 419'430'400 + 204'800 + 30'720'000 + 2'097'152 +
                                                           819'200 + 74'915'840 + 30'720'000 + 32'768'000)));
    m_project->setFilePath("/proc/Long.qbk");
    // With the project elsewhere, two of the amounts, together 107,683,840 bytes, count for its
    // file system, and the others no longer do.
    EXPECT_EQ(DiskSpaceCheck::estimate(*m_project).at("/proc"), 74'915'840u + 32'768'000);
    // A size of exactly one unit is still given in the smaller one, as here and in the last case.
    // Fractions are dropped: 1,999,999,999 bytes are 1.86 GB and shown as 1.
    EXPECT_EQ(DiskSpaceCheck::formatSize(1'073'741'824), "1024 MB");
    EXPECT_EQ(DiskSpaceCheck::formatSize(1'999'999'999), "1 GB");
    EXPECT_EQ(DiskSpaceCheck::formatSize(1'048'576), "1048576 bytes");
}
