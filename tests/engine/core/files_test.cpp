#include "engine/core/files.h"

#include <gtest/gtest.h>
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
    EXPECT_TRUE(removeFileIfThere(path));
}

TEST(Files, AFolderIsNoFile) {
    EXPECT_FALSE(readFileBytes(wxFileName::GetTempDir()));
}

}  // namespace
