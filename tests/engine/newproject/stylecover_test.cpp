#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/textheight.h"
#include "engine/newproject/newproject.h"

namespace Ov::StartTab {

TEST_F(NewProject, TheCoverOfEveryStyleShowsItsWholePhotoAboveTheTitleAndTheWordsBelowIt) {
    const PhotosInFolder folder(1);
    for (const auto& [width, height] : {std::pair(3000, 2000), {3000, 2250}, {2250, 3000}}) {
        photos::save(folder.path + "/0000.jpg", photos::makeJpeg({.width = width, .height = height}));
        for (const wxString style : {"Gallery", "Linen", "Mosaic", "Night"}) {
            for (const auto& [shape, code] :
                 {std::pair("Landscape", "LS"), {"Portrait", "PT"}, {"Square", "SQ"}}) {
                OvDoc& book = create("Photobook", shape);
                variables.setString("stylePath", wxString::Format("pkg://%s/%s_%s.qbk", style, style, code));
                ASSERT_TRUE(fill(folder));
                OvPicture* photo = nullptr;
                double title = 1000;
                for (OvPageObject& object : book.getPage(0).objects()) {
                    auto* picture = dynamic_cast<OvPicture*>(&object);
                    if (picture && !picture->isPackageImage()) photo = picture;
                    if (!object.getDefaultText().empty()) title = object.getRect().y;
                }
                ASSERT_TRUE(photo);
                const OvRect shown = photo->getRect();
                EXPECT_NEAR(shown.w / shown.h * height / width, 1, 0.06) << style << code << width;
                EXPECT_LT(shown.y + shown.h, title) << style << code << width;
                photo->setText("Anna on the beach");
                fitTextHeight(*photo);
                EXPECT_FALSE(photo->isCloseToPageEdge(book, book.getMarginOrigin(0), 0, 1))
                    << style << code << width;
            }
        }
    }
}

}  // namespace Ov::StartTab
