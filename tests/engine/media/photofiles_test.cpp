/*
 * Checks that looking up a photo or listing a folder answers from a KnownPhotoFiles object while
 * one is alive, and from the disk once it is gone. The tests prove this by deleting a file after
 * the known answers were taken. They also pin down which threads share those answers, and which
 * file names a listing leaves out and reports to the user.
 */
#include "engine/media/photofiles.h"

#include <gtest/gtest.h>
#include <wx/filefn.h>

#include <fstream>

#include "engine/core/files.h"
#include "engine/media/photofolder.h"
#include "engine/platform/guithread.h"
#include "engine/settings/programenvironment.h"
#include "support/photosinfolder.h"

using namespace Ov::Media;

namespace {

TEST(PhotoFiles, AreFoundOnceForWhoKnowsThem) {
    const PhotosInFolder folder(3);
    const wxString path = folder.path + "/0001.jpg";
    const PhotoFile before = findPhotoFile(path);
    EXPECT_TRUE(before.isThere && before.size > 0);
    {
        const KnownPhotoFiles known(findPhotoFiles(*listPhotos(folder.path)));
        wxRemoveFile(path);
        EXPECT_EQ(findPhotoFile(path).time, before.time);
        {
            const KnownPhotoFiles others({});
            EXPECT_TRUE(findPhotoFile(path).isThere);
        }
        // Known answers made on the test's own thread serve a second thread too; those a worker
        // makes below stay hidden from a thread it starts.
        std::thread([&] { EXPECT_TRUE(findPhotoFile(path).isThere) << "it works for this one"; }).join();
    }
    std::thread([&] {
        const KnownPhotoFiles known({{path, before}});
        EXPECT_TRUE(findPhotoFile(path).isThere);
        std::thread([&] { EXPECT_FALSE(findPhotoFile(path).isThere); }).join();
    }).join();
    EXPECT_FALSE(findPhotoFile(path).isThere);
    EXPECT_FALSE(findPhotoFile(folder.path).isThere) << "a folder is no photo";
}

TEST(PhotoFiles, WhoseNamesCannotBeUsedAreTold) {
    const PhotosInFolder folder(1);
    const std::string path = folder.path.utf8_string();
    // The lone byte E9 is no valid UTF-8, and the second name holds a backslash. The third is just
    // as broken but has no photo's ending, so it must not be told.
    for (const char* name : {"/caf\xE9.jpg", "/a\\b.jpg", "/\xE9.txt"}) std::ofstream(path + name) << "photo";
    wxString told;
    Ov::setNoticePresenter([&](const wxString& text, const wxString&, Ov::NoticeKind) { told += text; });
    for (int time = 0; time < 2; ++time) EXPECT_EQ(listPhotos(folder.path)->size(), 1u);
    EXPECT_EQ(told.AfterLast(':'), L"\n\na\\b.jpg\ncaf\u00E9.jpg");
    // The presenter writes to the local text by reference, so it has to go before the test
    // returns.
    Ov::setNoticePresenter({});
    const wxString preferences = Ov::ProgramEnvironment::getInstance().getUserDataDir() + "/preferences.conf";
    EXPECT_TRUE(Ov::readFileText(preferences).value_or("").Contains("[UnusablePhotos]"))
        << "the next start tells it again";
}

TEST(PhotoFiles, AFolderIsListedOnceForWhoKnowsIt) {
    const PhotosInFolder folder(3);
    {
        const KnownPhotoFiles known({}, {{folder.path, *listPhotos(folder.path)}});
        wxRemoveFile(folder.path + "/0001.jpg");
        EXPECT_EQ(listPhotos(folder.path)->size(), 3u);
        EXPECT_EQ(readPhotoFolder(folder.path)->paths.size(), 2u) << "the library sees what changes";
    }
    EXPECT_EQ(listPhotos(folder.path)->size(), 2u);
}

}  // namespace
