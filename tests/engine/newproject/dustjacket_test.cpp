/*
 * Designs the front of the same small book twice, as a product with cover flaps and as a plain
 * photobook, and compares where the objects stand. The two products differ in their flaps and in
 * the width of the front, so equal text means that the design leaves the extra width alone.
 */
#include "engine/model/doctypes/photobook.h"
#include "engine/newproject/cover.h"
#include "engine/newproject/newproject.h"

namespace Ov::StartTab {

namespace {

/// As partners sell them: the front goes on over a flap.
class DustJacket : public DocType::Product<DustJacket, DocType::Photobook> {
public:
    using Product::Product;
    bool hasCoverFlaps() const override { return true; }
    OvRect getPageRectForFormat(int page, const PageFormat& format) const override {
        OvRect rect = Photobook::getPageRectForFormat(page, format);
        // Inner pages keep their size; a front 300 wide becomes 409.
        if (page <= 0) rect.w += 109;
        return rect;
    }
};

/// With this photo: where it stands, and the title.
std::string designFront(const DocType::Base& product, const wxString& photo) {
    OvDoc book(product.clone());
    const WorkingDocument working(book);
    // Page 0 is the cover. The photo goes on an inner page, where designCover() has to find it.
    for (int page = 0; page <= 2; ++page) book.appendEmptyPage();
    book.getPage(2).addObject(OvPicture("file://" + photo, 100, false));
    designCover(book, 0, {}, {});
    wxString places;
    for (const OvPageObject& object : book.getPage(0).objects())
        places += object.getRect().toDisplayText() + "; ";
    return places.utf8_string();
}

}  // namespace

TEST_F(NewProject, TheFrontOfADustJacketIsThatOfABookWithoutFlaps) {
    for (const int pixels : {400, 2600}) {  // a small photo stands in the middle
        const PhotosInFolder folder(3, pixels);
        for (const int shape : {PageFormat::landscape, PageFormat::portrait, PageFormat::square}) {
            // The third photo of the folder is upright, the first is not.
            for (const char* photo : {"/0000.jpg", "/0002.jpg"}) {
                const PageFormat format(shape, 2);
                const auto order = PhotoSortOrder::byName;
                EXPECT_EQ(designFront(DustJacket(format, order), folder.path + photo),
                          designFront(DocType::Photobook(format, order), folder.path + photo))
                    << shape << photo << pixels;
            }
        }
    }
}

}  // namespace Ov::StartTab
