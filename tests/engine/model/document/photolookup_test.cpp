/*
 * Checks that a folder whose photos were looked up once is answered the second time without a call
 * to the progress presenter.
 */
#include "engine/model/document/photolookup.h"

#include <gtest/gtest.h>

#include "engine/media/photofolder.h"
#include "engine/model/progress.h"
#include "support/photosinfolder.h"

using namespace Ov;

namespace {

TEST(PhotoLookup, NobodyWaitsTwiceForTheSameFolder) {
    const PhotosInFolder folder(3);
    const auto known = lookUpPhotosIn({folder.path});
    int waits = 0;
    setProgressPresenter([&](const wxString&, const LongWork&) { ++waits; });
    const auto again = lookUpPhotosIn({folder.path});
    // The presenter refers to waits, so it is taken away before that variable ends.
    setProgressPresenter({});
    EXPECT_EQ(waits, 0);
    EXPECT_EQ(Media::listPhotos(folder.path)->size(), 3u);
}

}  // namespace
