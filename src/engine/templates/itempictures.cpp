/*
 * Turns items of the content store into pictures for a product's pages, and into small pages for
 * thumbnails. previewBox() goes through makePicture(), so that its outline has the size of the
 * picture that will be placed. Images that can't be read end as null, an empty rectangle or an
 * empty page, depending on the function.
 */
#include "engine/templates/itempictures.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/appsettings.h"
#include "engine/templates/store.h"

namespace Ov::Media {

namespace {

OvPage pageWith(const wxString& image, const FrameType& frame, const OvRect& rect) {
    OvPage page;
    OvPicture picture(image, rect.w, false);
    if (!picture.isSizeKnown()) return page;
    picture.setAutoColourCorrection(false);
    picture.clearText();
    picture.setFrameType(frame);
    picture.fitInside(rect);
    page.addObject(picture);
    return page;
}

OvPage scaledInto(const Template::Doc& doc, const OvRect& rect) {
    const OvRect::Fit fit = OvRect::fitScale(doc.area.page, rect);
    // Scales about the centres of both rectangles. With a scale of 0.5, a page of 200 x 100 at (0,
    // 0) lands in a box of 100 x 100 at (0, 25), 100 x 50 large.
    const auto scaled = [&](const OvRect& part) {
        const OvRect& page = doc.area.page;
        return OvRect(rect.x + rect.w / 2 + (part.x - page.x - page.w / 2) * fit.scale,
                      rect.y + rect.h / 2 + (part.y - page.y - page.h / 2) * fit.scale, part.w * fit.scale,
                      part.h * fit.scale);
    };
    // The page's rectangle serves as the bleed too, so the layout gets no margin beyond the page.
    return doc.applyToPage({}, {scaled(doc.area.safe), scaled(doc.area.page), scaled(doc.area.page)});
}

}  // namespace

std::unique_ptr<OvPicture> makePicture(const Item& item, const DocType::Base& product) {
    if (!item.isImage()) return nullptr;
    auto picture = std::make_unique<OvPicture>(item.reference().location, product.getPageFormat());
    if (!picture->isSizeKnown()) return nullptr;
    picture->setAutoColourCorrection(false);
    picture->setSwappable(false);
    picture->setCanBePlaceholder(false);
    picture->setAceFlag(1);
    // The default frame and the file's name as a caption are meant for photos.
    const OvRect rect = picture->getRect();
    // The rectangle was read with the default frame still on; removing the frame comes after that,
    // and fitting to the rectangle last.
    picture->setFrameType({});
    picture->fitToRect(rect);  // a line has left it other proportions, and cut off its ends
    picture->clearText();
    // Being a background goes first: an item that also counts as an embellishment gets only the
    // background's settings.
    if (item.kind() == Kind::background) {
        picture->setBackgroundFromPackage(true);
    } else if (item.isEmbellishment() || item.kind() == Kind::embellishment) {
        picture->setEmbellishment(true);
        picture->setEmbellishmentKind(product.getNewEmbellishmentKind());
    }
    return picture;
}

OvRect previewBox(const Item& item, const DocType::Base& product) {
    const auto picture = makePicture(item, product);
    return picture ? OvRect(0, 0, picture->getRect().w, picture->getRect().h) : OvRect();
}

OvPage makeCanvasObject(const Item& item, const OvRect& rect) {
    if (item.isImage()) return pageWith(item.reference().location, {}, rect);
    if (item.isFrame())
        return pageWith(AppSettings::getInstance().getStartTabDummyImagePath(),
                        FrameType(item.reference().location), rect);
    // Null for every other kind of item, which then ends as an empty page, like a template that
    // can't be had.
    const auto* templates = dynamic_cast<const StreamTemplateItem*>(&item);
    const auto doc = templates ? Template::getTemplate(*templates) : nullptr;
    return doc ? scaledInto(*doc, rect) : OvPage();
}

}  // namespace Ov::Media
