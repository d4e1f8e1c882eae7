/*
 * Links the class names that stand in archives with the C++ classes behind them, so that an object
 * can be made from its stored name. Page objects and text styles are registered together with the
 * base class that holds them, the others by their own class alone. The products register
 * themselves in the last step.
 */
#include "engine/model/registerpersistfactories.h"

#include "engine/model/calendar/calendarcelltext.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/calendar/weekperpage.h"
#include "engine/model/doctypes/products.h"
#include "engine/model/document/guide.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/objects/barcode.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/objects/tagtable.h"
#include "engine/persist/factory.h"
#include "engine/text/textstylecustom.h"
#include "engine/text/textstyleid.h"
#include "engine/values/frametype.h"

namespace Ov {

void registerPersistFactories() {
    // One line for each class, with the type by which its objects are held
    persist::registerFactory<OvPicture, OvPageObject>("class OvPicture");
    // The text must match the stored name letter for letter, including the word "class" and the
    // namespaces. If a C++ class is renamed or moved, its text has to stay, or existing archives
    // no longer find it.
    persist::registerFactory<PageObjects::Barcode, OvPageObject>("class Ov::PageObjects::Barcode");
    persist::registerFactory<PageObjects::Logo, OvPageObject>("class Ov::PageObjects::Logo");
    persist::registerFactory<PageObjects::PicturePlaceHolder, OvPageObject>(
        "class Ov::PageObjects::PicturePlaceHolder");
    persist::registerFactory<OvText, OvPageObject>("class OvText");
    persist::registerFactory<PageObjects::SpineText, OvPageObject>("class Ov::PageObjects::SpineText");
    persist::registerFactory<PageObjects::CalendarCellText, OvPageObject>(
        "class Ov::PageObjects::CalendarCellText");
    persist::registerFactory<PageObjects::CalendarGrid, OvPageObject>("class Ov::PageObjects::CalendarGrid");
    persist::registerFactory<PageObjects::Diary::WeekPerPage, OvPageObject>(
        "class Ov::PageObjects::Diary::WeekPerPage");
    persist::registerFactory<TextStyleId, TextStyleBase>("class Ov::TextStyleId");
    persist::registerFactory<TextStyleCustom, TextStyleBase>("class Ov::TextStyleCustom");
    // From here on no holding type is given, as these classes are not registered under a base.
    persist::registerFactory<FrameType>("class Ov::FrameType");
    persist::registerFactory<Guide>("class Ov::Guide");
    persist::registerFactory<TagTable>("class Ov::TagTable");
    // In spite of its namespace it is not registered as an OvPageObject, unlike the classes above.
    persist::registerFactory<PageObjects::PageNumber>("class Ov::PageObjects::PageNumber");
    DocType::registerProducts();
}

}  // namespace Ov
