#include "engine/autolayout/albumcard.h"

#include <wx/filename.h>

#include "engine/autolayout/layoutrun.h"
#include "engine/model/objects/ovpicture.h"
#include "installedcontent.h"
#include "lists.h"
#include "support/photos.h"

using namespace Ov;

namespace {

class AlbumCard : public testing::Test {
protected:
    AlbumCard() {
        installContent();
        photos::save(path, photos::makeJpeg({.width = 640, .height = 480}));
    }
    ~AlbumCard() override {
        wxRemoveFile(path);
        wxRemoveFile(path.BeforeLast('.'));
    }

    OvPicture photoWith(double dpi) const { return {"file://" + path, 640 / dpi * 25.4, false}; }

    const wxString path = wxFileName::CreateTempFileName("card") + ".jpg";
    std::unique_ptr<OvDoc> book = makeBook(1);
};

TEST_F(AlbumCard, LiesBelowPhotosThatHaveNoPixelsForMore) {
    for (const auto& [dpi, hasCard] :
         std::map<double, bool>{{300, false}, {200, true}, {140, true}, {110, true}}) {
        OvPage page;
        page.addObject(photoWith(dpi));
        putSmallPhotosOnCard(page, *book, 1);
        EXPECT_EQ(page.getObjectCount(), hasCard ? 2 : 1) << dpi;
    }
    OvPage gone;
    gone.addObject(makePhoto('a', {30, 40, 90, 60}));
    putSmallPhotosOnCard(gone, *book, 1);
    EXPECT_EQ(gone.getObjectCount(), 1);
}

TEST_F(AlbumCard, IsNotForPhotosWhosePixelsDontMatterToTheUser) {
    OvPage page;
    for (int i = 0; i < 2; ++i) page.addObject(photoWith(200));
    PageList pages;
    pages.push_back(page);
    LayoutOptions options;
    options.allPages = true;
    options.kind = LayoutOptions::Kind::ace;
    LayoutProgress progress;
    for (const bool resizeLowRes : {true, false}) {
        options.resizeLowRes = resizeLowRes;
        EXPECT_EQ(layOutPages(pages, *book, options, progress).at(0).getObjectCount(), resizeLowRes ? 3 : 2);
    }
}

}  // namespace
