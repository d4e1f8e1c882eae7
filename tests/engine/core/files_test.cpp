/*
 * Exercises reading, removing and unlocking files on real files in the temporary folder. The
 * readers give an optional result, so an empty file and an unreadable one stay distinct.
 */
#include "engine/core/files.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <wx/file.h>
#include <wx/filename.h>

namespace {

using namespace Ov;

TEST(Files, AnEmptyFileIsNotAMissingOne) {
    const wxString path = wxFileName::CreateTempFileName("files");
    EXPECT_EQ(readFileText(path), wxString());
    ASSERT_TRUE(wxFile(path, wxFile::write).Write(L"Grüße\r\n", wxConvUTF8));
    EXPECT_EQ(readFileText(path), wxString(L"Grüße\r\n"));
    EXPECT_TRUE(removeFileIfThere(path));
    EXPECT_FALSE(readFileText(path));
    // Removal succeeds when the file has already gone: the state asked for is what counts.
    EXPECT_TRUE(removeFileIfThere(path));
}

TEST(Files, AFolderIsNoFile) {
    EXPECT_FALSE(readFileBytes(wxFileName::GetTempDir()));
}

TEST(Files, WhatNobodyMayOpenIsGivenBackToItsUser) {
    const wxString top = wxFileName::CreateTempFileName("files") + ".d", inner = top + "/inner";
    ASSERT_TRUE(wxFileName::Mkdir(inner, 0700, wxPATH_MKDIR_FULL));
    for (const wxString& path : {top + "/locked", inner + "/locked", inner + "/shared"})
        ASSERT_TRUE(wxFile(path, wxFile::write).Write("text"));
    const auto setRights = [](const wxString& path, mode_t rights) {
        ASSERT_EQ(chmod(path.utf8_str(), rights), 0);
    };
    setRights(inner + "/shared", 0440);
    // Innermost first: once a folder has no rights, an ordinary user can't reach anything through
    // it, and chmod on its contents would fail.
    for (const wxString& path : {inner + "/locked", top + "/locked", inner, top}) setRights(path, 0);

    giveRightsBack(top);
    for (const wxString& path : {top + "/locked", inner + "/locked", inner + "/shared"})
        EXPECT_EQ(readFileText(path), "text") << path;
    struct stat found {};
    ASSERT_EQ(stat((inner + "/shared").utf8_str(), &found), 0);
    // The owner could read this one already, so its rights must stay at 0440 and not be widened.
    EXPECT_EQ(found.st_mode & 0777, 0440u);
    giveRightsBack(top + "/missing");
}

}  // namespace
