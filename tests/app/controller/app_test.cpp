/*
 * Checks three things around the start of the program: how the words of a command line become
 * flags and one absolute path, how a path is sorted by whether it exists and by its ending, and
 * whether an exception in a posted event is kept from the caller. The last test creates a second
 * application object inside the test run and puts the first one back.
 */
#include "app/controller/app.h"

#include <gtest/gtest.h>
#include <wx/file.h>
#include <wx/filefn.h>
#include <wx/utils.h>

#include <stdexcept>

#include "app/controller/commandlineoptions.h"

using namespace Ov;

TEST(CommandLine, TakesTheFirstFileAndOptionsOnlyAsTheyAreWritten) {
    const auto parse = [](const std::vector<const char*>& words) {
        wxArrayString arguments;
        for (const char* word : words) arguments.push_back(word);
        const auto options = CommandLineOptions::parse(arguments);
        // Flags come in a fixed order before the file, so one string comparison covers all three
        // options.
        return (options.isUpdater ? "wait " : "") + std::string(options.clearCache ? "clear " : "") +
               options.file.utf8_string();
    };
    const std::string here = wxGetCwd().utf8_string() + "/";
    EXPECT_EQ(parse({}), "");
    EXPECT_EQ(parse({"", "-updater"}), "wait ");  // a launcher's way to say that there is no file
    // The relative name is completed with the working directory, and the second file is dropped.
    EXPECT_EQ(parse({"--clear-cache", "a.qbk", "b.qbk"}), "clear " + here + "a.qbk");
    // Capitals count: "-Updater" is no flag but the first file name, so "/a.qbk" is ignored.
    EXPECT_EQ(parse({"-Updater", "/a.qbk"}), here + "-Updater");
}

TEST(CommandLine, KnowsProjectsAndMasterFilesHoweverTheirEndingIsWritten) {
    const std::pair<const char*, NamedFile> files[] = {{"Trip.qbk", NamedFile::project},
                                                       {"Trip.QBK", NamedFile::project},
                                                       {"Trip.Qbf", NamedFile::masterFile},
                                                       {"Trip.txt", NamedFile::unknown}};
    for (const auto& [name, kind] : files) {
        const wxString path = wxGetHomeDir() + "/" + name;
        EXPECT_EQ(findKindOf(path), NamedFile::missing) << name;
        wxFile().Create(path);
        EXPECT_EQ(findKindOf(path), kind) << name;
        wxRemoveFile(path);
    }
}

TEST(App, SurvivesAnErrorInAPostedEvent) {
    wxAppConsole* const tests = wxApp::GetInstance();
    bool heardNext = false;
    {
        App program;
        program.CallAfter([] { throw std::runtime_error("not caught"); });
        program.CallAfter([&] { heardNext = true; });
        // The second round gives the second call its turn even if the error ends the first round
        // early.
        for (int round = 0; round < 2; ++round) EXPECT_NO_THROW(program.ProcessPendingEvents());
    }
    // Creating an App makes it the global instance, so the tests' own one has to be put back for
    // whatever runs later.
    wxApp::SetInstance(tests);
    EXPECT_TRUE(heardNext);
}
