/*
 * Builds the document of a folded card and answers for its back page, barcodes and page names. A
 * new back page and a redecorated one both go through decorateBackPage(), so they are decorated
 * alike.
 */
#include "engine/model/doctypes/giftcardbase.h"

#include "engine/model/document/ovdoc.h"
#include "engine/model/product/record.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov::DocType::GiftCard {

std::unique_ptr<OvDoc> GiftCardBase::createDocument() const {
    auto document = std::make_unique<OvDoc>(clone());
    PageList pages;
    // These are pages 0 to 3: the unused one, the front and the inside. The back becomes page 4
    // only where the settings give the product one.
    for (int page = 0; page < 4; ++page) pages.push_back(OvPage());
    if (hasBackPage()) {
        OvPage back;
        decorateBackPage(back);
        pages.push_back(std::move(back));
    }
    document->setPages(pages, false);
    return document;
}

bool GiftCardBase::hasBackPage() const {
    return AppSettings::getInstance().getHasBackPage(getTypeName());
}

void GiftCardBase::redecorateBackPage(OvPage& page) const {
    // The old logos must go first, or they would stay beside what decorateBackPage() places.
    page.removeLogos();
    decorateBackPage(page);
}

BarcodeSpecList GiftCardBase::getBarcodes() const {
    return getProductRecord()->layout.barcodes;
}

wxString GiftCardBase::getPageName(int page) const {
    switch (page) {
        case 1:
            return translate("Front");
        case 2:
        case 3:
            return translate(getInsideName(page));
        case 4:
            return translate("Back ");  // other than the promotional card's "Back"
        default:
            return wxString::Format("%d", page);
    }
}

}  // namespace Ov::DocType::GiftCard
