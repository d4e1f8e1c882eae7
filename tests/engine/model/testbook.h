#pragma once

#include "engine/model/doctypes/photobook.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/product/productdatabase.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/text/textstylecustom.h"
#include "engine/values/point.h"
#include "support/shippedproducts.h"

/// An A4 landscape photobook: pages of 297 by 210 mm with margins of 10 mm, and photos over two pages share
/// 5 mm at the gutter.
class TestBook : public Ov::DocType::Photobook {
public:
    TestBook() {
        static std::once_flag installed;
        std::call_once(installed, [] {
            Ov::registerPersistFactories();
            ProductDatabase::install(shippedProducts());
        });
    }
    TestBook(const TestBook&) = default;
    std::unique_ptr<Base> clone() const override { return std::make_unique<TestBook>(*this); }
    int getPageOneLocation() const override { return pageOneOnLeft ? 1 : 0; }
    int getMaxPageCount() const override { return maximum; }

    bool pageOneOnLeft = false;
    int maximum = -1;
};

inline std::unique_ptr<OvDoc> makeBook(int pages, const TestBook& product = {}) {
    auto book = std::make_unique<OvDoc>(product.clone());
    for (int i = 0; i <= pages; ++i) book->appendEmptyPage();
    return book;
}

/// A photo that exists in name only.
inline OvPicture makePhoto(const wxString& name, const OvRect& rect) {
    OvPicture photo("file:///photos/" + name + ".jpg", rect, false);
    photo.setRect(rect);
    photo.setCanBePlaceholder(true);
    return photo;
}

inline OvText makeText(const wxString& content, const OvRect& rect = {20, 150, 100, 10}) {
    OvText text;
    text.setRect(rect);
    text.setText(content);
    return text;
}

inline void writeIn(double size, OvPageObject& text) {
    TextStyleDef letters;
    letters.size = size;
    text.setTextStyle(std::make_shared<Ov::TextStyleCustom>(letters));
}

inline wxString nameOf(const OvPageObject& object) {
    const auto* picture = dynamic_cast<const OvPicture*>(&object);
    return picture ? picture->getImageReference().baseName : object.getText();
}

/// The photos of a page from the bottom to the top, such as "abc".
inline wxString namesOn(const OvPage& page) {
    wxString names;
    for (const OvPageObject& object : page.objects()) names += nameOf(object);
    return names;
}

/// Puts a photo on a left page and its other half on the next one.
inline void addSpannedPhoto(OvDoc& book, int page, const wxString& name) {
    const int index = book.getPage(page).addObject(makePhoto(name, {0, 50, 200, 100}));
    book.spanObject(page, index, true, false);
}
