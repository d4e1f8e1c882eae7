/*
 * Runs the package installer from end to end: install() queues entries in the index file, lets an
 * installer of the given kind work through them and hands back the text that InstallLog makes of
 * the log. The tests compare that text, and the files that are there afterwards, with what should
 * have happened. Index and log are found through the settings, so a run learns its work from disk
 * and not through arguments. A package older than the installed one needs a second call on the
 * same installer, either installOlder or dropOlder.
 */
#include "engine/online/packageinstaller.h"

#include "engine/media/package.h"
#include "engine/model/progress.h"
#include "support/labtest.h"

using namespace Ov;
using Kind = PackageInstaller::Kind;

namespace {

class InstallerTest : public LabTest {
protected:
    /// Answers what the user is told.
    wxString install(const std::vector<InstallEntry>& entries, Kind kind = Kind::content) {
        // An empty list leaves the index untouched, which lets a test run the installer with no
        // index or with one it has written itself.
        EXPECT_TRUE(entries.empty() || appendToInstallIndex(entries));
        PackageInstaller installer(kind);
        runWithProgress("", [&](Progress& progress) { installer.run(progress); });
        EXPECT_FALSE(wxFileExists(settings.getPkgInstallIndexPath()));
        return InstallLog::describe(settings.getPkgInstallLogPath());
    }
    wxString installed(const wxString& name) const { return lab.programFolder() + "/Packages/" + name; }
    // An entry is the path, a blank and, for regular files, the size. Comparing two sets shows
    // files that came, went or changed their length, but not one overwritten with as many other
    // bytes.
    std::set<std::string> allFiles() const {
        std::set<std::string> files;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(lab.path("").utf8_string()))
            files.insert(entry.path().string() + " " +
                         (entry.is_regular_file() ? std::to_string(entry.file_size()) : ""));
        return files;
    }
    const wxLogNull quiet;
};

}  // namespace

TEST_F(InstallerTest, InstallsAndReplacesAPackageOfItsName) {
    // The first round installs, the second puts version 2 in place of version 1. The target ends
    // in QPK but is looked up as qpk, so the installer has to bring the ending into lower case.
    for (const int version : {1, 2}) {
        const wxString source = writePackage(scratch("download.tmx"), "Sea", version);
        EXPECT_EQ(install({{source, "Sea.QPK"}}), "The packages have been successfully installed.\n");
        EXPECT_EQ(Media::Package::load(installed("Sea.qpk"))->version, version);
        EXPECT_FALSE(wxFileExists(source));
    }
}

TEST_F(InstallerTest, AnOlderPackageWaitsForTheUsersAnswer) {
    install({{writePackage(scratch("new"), "Sea", 3), "Sea.qpk"}});
    // Refusing comes first, because version 3 must still be installed when the second round offers
    // version 2 again. The waiting source is removed whichever answer is given.
    for (const bool wanted : {false, true}) {
        ASSERT_TRUE(appendToInstallIndex({{writePackage(scratch("old"), "Sea", 2), "Sea.qpk"}}));
        PackageInstaller installer(Kind::content);
        runWithProgress("", [&](Progress& progress) { installer.run(progress); });
        EXPECT_EQ(installer.getOlder(), "Sea\n");
        EXPECT_FALSE(installer.hasDoneAnything());
        if (wanted) {
            runWithProgress("", [&](Progress& progress) { installer.installOlder(progress); });
        } else {
            installer.dropOlder();
        }
        EXPECT_EQ(installer.hasDoneAnything(), wanted);
        EXPECT_EQ(Media::Package::load(installed("Sea.qpk"))->version, wanted ? 2 : 3);
        EXPECT_FALSE(wxFileExists(scratch("old")));
    }
}

TEST_F(InstallerTest, WhatIsRefusedChangesNothing) {
    const std::string sound = readFile(writePackage(scratch("sound"), "Sea"));
    std::string damaged = sound;
    // Flipping one bit keeps the length, so neither the size nor a successful load gives the
    // damage away.
    damaged[damaged.size() / 2] ^= 1;  // in the picture, which loading doesn't look at
    const std::pair<std::string, const char*> cases[] = {
        {sound, "../Sea.qpk"},    {sound, "a\\b.qpk"},
        {sound, "res0.zip"},      {sound, ".qpk"},
        {sound, "ProductDb.qpk"}, {damaged, "Sea.qpk"},
        {"<html>", "Sea.qpk"},    {sound.substr(0, 3000), "Sea.qpk"}};
    const auto before = allFiles();
    for (const auto& [bytes, target] : cases) {
        writeFile(scratch("source"), bytes);
        EXPECT_THAT(install({{scratch("source"), target}}), Says("The packages failed to install correctly."))
            << target;
        EXPECT_EQ(allFiles(), before) << target;
    }
    // With its line break and bar, this target would read as a second entry, so it is refused
    // before it gets into the index.
    EXPECT_FALSE(appendToInstallIndex({{"x", "a.qpk\r\n/etc/passwd|b.qpk"}}));
}

TEST_F(InstallerTest, TellsWhichArrivedAndWhyOthersDidNot) {
    // The source path holds a bar itself and must still be read back whole from its index entry.
    EXPECT_EQ(install({{writePackage(scratch("a|b"), "Sun"), "Sun.qpk"}, {scratch("gone"), "Moon.qpk"}}),
              "These packages have been successfully installed:\nSun\n\nThese packages failed to install "
              "correctly:\n"
              "Moon: The package cannot be installed as the downloaded temporary file cannot be found.\n\n");
    EXPECT_THAT(install({}), Says("Cannot find the package install index.\n"));
    writeFile(settings.getPkgInstallIndexPath(), "no bar");
    EXPECT_THAT(install({}), Says("data format of the package install index"));
}

TEST_F(InstallerTest, AFolderThatCannotBeHadIsTold) {
    const wxString folder = lab.programFolder() + "/Packages";
    // A plain file takes the folder's place, so the folder can be neither used nor created. It
    // must be removed before the folder is moved back, as a directory cannot be renamed onto a
    // file.
    std::rename(folder.utf8_str(), (folder + "-aside").utf8_str());
    writeFile(folder, "");
    EXPECT_THAT(install({{writePackage(scratch("a"), "Sun"), "Sun.qpk"}}),
                Says("Cannot create package folder"));
    wxRemoveFile(folder);
    std::rename((folder + "-aside").utf8_str(), folder.utf8_str());
}

TEST_F(InstallerTest, AFullDiskIsNamed) {
    // The installer writes to the name with .part first. Here that name leads to /dev/full, where
    // writing fails for lack of space, and the final name must then not appear.
    std::filesystem::create_symlink("/dev/full", installed("Large.qpk.part").utf8_string());
    EXPECT_THAT(install({{writePackage(scratch("a"), "Large"), "Large.qpk"}}), Says("this disk is full: /"));
    EXPECT_FALSE(wxFileExists(installed("Large.qpk")));
}

TEST_F(InstallerTest, ALogThatIsNotSoundIsDoubted) {
    const std::pair<const char*, const char*> logs[] = {
        {"<Installation", "Error Loading package install log file."},
        {"<log><InstallationSucceedPackages>A</InstallationSucceedPackages></log>",
         "data format of the package install log"},
        {"<InstallationSucceedPackages>A</InstallationSucceedPackages><InstallationFailedPackages/>",
         "data format"},
        {"<InstallationSucceedPackages>A</InstallationSucceedPackages><FileSystemError>Disk</"
         "FileSystemError>",
         "Disk"}};
    for (const auto& [log, text] : logs) {
        writeFile(scratch("log"), log);
        EXPECT_THAT(InstallLog::describe(scratch("log")), Says(text));
    }
}

TEST_F(InstallerTest, OnlyASoundBrandingReplacesTheOneThatIsThere) {
    const wxString target = lab.programFolder() + "/res0.zip", chosen = lab.path("www/mine.qbr");
    const std::string before = readFile(target);
    // A zip with the preview alone is refused and leaves the target byte for byte as it was. With
    // the three cover pictures added it is copied, and unlike a package's source the chosen file
    // stays.
    writeZip(chosen, {{"preview.png", "x"}});
    EXPECT_THAT(install({{chosen, "res0.zip"}}, Kind::branding), Says("failed"));
    EXPECT_EQ(readFile(target), before);
    writeZip(chosen, {{"preview.png", "x"},
                      {"cover-centre-back.png", "x"},
                      {"cover-flap-front.png", "x"},
                      {"cover-flap-back.png", "x"}});
    EXPECT_THAT(install({{chosen, "res0.zip"}}, Kind::branding), Says("successfully"));
    EXPECT_EQ(readFile(target), readFile(chosen));
}
