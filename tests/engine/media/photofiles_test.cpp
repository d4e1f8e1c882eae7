#include "engine/media/photofiles.h"

#include <gtest/gtest.h>
#include <wx/filefn.h>

#include "engine/media/photofolder.h"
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
