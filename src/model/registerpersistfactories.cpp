#include "model/registerpersistfactories.h"

#include "core/frametype.h"
#include "model/barcode.h"
#include "model/doctypes/products.h"
#include "model/guide.h"
#include "model/logo.h"
#include "model/pagenumber.h"
#include "model/pictureplaceholder.h"
#include "model/tagtable.h"
#include "persist/factory.h"
#include "text/textstylecustom.h"
#include "text/textstyleid.h"

namespace Ov {

void registerPersistFactories() {
    // One line for each class, with the type by which its objects are held
    persist::registerFactory<OvPicture, OvPageObject>("class OvPicture");
    persist::registerFactory<PageObjects::Barcode, OvPageObject>("class Ov::PageObjects::Barcode");
    persist::registerFactory<PageObjects::Logo, OvPageObject>("class Ov::PageObjects::Logo");
    persist::registerFactory<PageObjects::PicturePlaceHolder, OvPageObject>(
        "class Ov::PageObjects::PicturePlaceHolder");
    persist::registerFactory<TextStyleId, TextStyleBase>("class Ov::TextStyleId");
    persist::registerFactory<TextStyleCustom, TextStyleBase>("class Ov::TextStyleCustom");
    persist::registerFactory<FrameType>("class Ov::FrameType");
    persist::registerFactory<Guide>("class Ov::Guide");
    persist::registerFactory<TagTable>("class Ov::TagTable");
    persist::registerFactory<PageObjects::PageNumber>("class Ov::PageObjects::PageNumber");
    DocType::registerProducts();
}

}  // namespace Ov
