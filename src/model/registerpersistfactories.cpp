/*
 * Tells the persist factory which class to make for each class name in an archive. Page objects
 * and text styles are registered under the base type that holds them, the rest under their own.
 * The products add themselves through their own table at the end.
 */
#include "model/registerpersistfactories.h"

#include "core/frametype.h"
#include "model/barcode.h"
#include "model/calendarcelltext.h"
#include "model/calendargrid.h"
#include "model/doctypes/products.h"
#include "model/guide.h"
#include "model/logo.h"
#include "model/pagenumber.h"
#include "model/pictureplaceholder.h"
#include "model/spinetext.h"
#include "model/tagtable.h"
#include "model/weekperpage.h"
#include "persist/factory.h"
#include "text/textstylecustom.h"
#include "text/textstyleid.h"

namespace Ov {

// Has to run before the first archive is loaded. The names belong to the file format: when a C++
// class is renamed or moved, its string must stay, or existing projects no longer find it.
void registerPersistFactories() {
    // One line for each class, with the type by which its objects are held
    persist::registerFactory<OvPicture, OvPageObject>("class OvPicture");
    persist::registerFactory<PageObjects::Barcode, OvPageObject>("class Ov::PageObjects::Barcode");
    persist::registerFactory<PageObjects::Logo, OvPageObject>("class Ov::PageObjects::Logo");
    persist::registerFactory<PageObjects::PicturePlaceHolder, OvPageObject>(
        "class Ov::PageObjects::PicturePlaceHolder");
    persist::registerFactory<OvText, OvPageObject>("class OvText");
    persist::registerFactory<PageObjects::SpineText, OvPageObject>("class Ov::PageObjects::SpineText");
    persist::registerFactory<PageObjects::CalendarCellText, OvPageObject>(
        "class Ov::PageObjects::CalendarCellText");
    persist::registerFactory<PageObjects::CalendarGrid, OvPageObject>("class Ov::PageObjects::CalendarGrid");
    // The diary product has a class of the same short name; the full names, with PageObjects here
    // and DocType there, keep the two apart.
    persist::registerFactory<PageObjects::Diary::WeekPerPage, OvPageObject>(
        "class Ov::PageObjects::Diary::WeekPerPage");
    // Both styles share a base, so a holder of TextStyleBase can load either one and the name in
    // the archive decides which.
    persist::registerFactory<TextStyleId, TextStyleBase>("class Ov::TextStyleId");
    persist::registerFactory<TextStyleCustom, TextStyleBase>("class Ov::TextStyleCustom");
    // With no second type given, the object is held as the class itself, not through a base.
    persist::registerFactory<FrameType>("class Ov::FrameType");
    persist::registerFactory<Guide>("class Ov::Guide");
    persist::registerFactory<TagTable>("class Ov::TagTable");
    persist::registerFactory<PageObjects::PageNumber>("class Ov::PageObjects::PageNumber");
    DocType::registerProducts();
}

}  // namespace Ov
