/*
 * Makes products from their names by way of one table. Each row holds the names of a class and
 * plain function pointers that make it or register it, so the rest of the code needs no switch
 * over the types. `findClass` picks the row; `docType` and `docTypeFromScript` then call its
 * makers, while `registerProducts` goes through all rows to make the classes known to projects.
 */
#include "engine/model/doctypes/products.h"

#include "engine/core/textexception.h"
#include "engine/model/doctypes/booklet.h"
#include "engine/model/doctypes/desktopcalendar.h"
#include "engine/model/doctypes/flushmount.h"
#include "engine/model/doctypes/landscapetopbound.h"
#include "engine/model/doctypes/layflatphotobook.h"
#include "engine/model/doctypes/monthperpage.h"
#include "engine/model/doctypes/mousemat.h"
#include "engine/model/doctypes/photobook.h"
#include "engine/model/doctypes/portraitleftbound.h"
#include "engine/model/doctypes/promocard.h"
#include "engine/model/doctypes/recipebook.h"
#include "engine/model/doctypes/scrapbook.h"
#include "engine/model/doctypes/squareleftbound.h"
#include "engine/model/doctypes/squaretopbound.h"
#include "engine/model/doctypes/stationerycoveronly.h"
#include "engine/model/doctypes/weekperpage.h"
#include "engine/model/doctypes/windowedphotobook.h"
#include "engine/persist/factory.h"

namespace Ov::DocType {

namespace {

// One row of the table. The makers are lambdas without captures, as only those turn into plain
// function pointers.
struct ProductClass {
    const char* typeName;
    /// The class's name in projects, without "class Ov::DocType::".
    const char* classPath;
    std::unique_ptr<Base> (*make)(const PageFormat& format, PhotoSortOrder order);
    /// Null for products that the start script tells nothing of their own.
    std::unique_ptr<Base> (*makeFromScript)(const ScriptNumbers& numbers, const XmlNode& element);
    // Takes the full name, "class Ov::DocType::" included, which `registerProducts` puts together.
    void (*registerClass)(const wxString& name);
};

// For products that take the format and order asked for; `T` needs a constructor with both. The
// same text serves as type name and class path.
template <class T>
ProductClass classOf() {
    return {T::typeName, T::typeName,
            [](const PageFormat& format, PhotoSortOrder order) -> std::unique_ptr<Base> {
                return std::make_unique<T>(format, order);
            },
            nullptr, persist::registerFactory<T, Base>};
}

/// Comes in a format and order of its own, whatever is asked for, and with the dates that the script says.
template <class T>
ProductClass classWithDates(const char* classPath = T::typeName) {
    return {T::typeName, classPath,
            [](const PageFormat&, PhotoSortOrder) -> std::unique_ptr<Base> { return std::make_unique<T>(); },
            [](const ScriptNumbers& numbers, const XmlNode& element) -> std::unique_ptr<Base> {
                // The format isn't handed on here; `docTypeFromScript` sets it afterwards.
                return T::createFromVariables(numbers, element);
            },
            persist::registerFactory<T, Base>};
}

// A product without a row can't be made by name and isn't registered for projects. The first row
// that matches wins, so no name may appear in two rows. `WeekPerPage` gives its class path apart
// from its type name, and is found by either.
const ProductClass productClasses[] = {
    classOf<Photobook>(),
    classOf<LayflatPhotobook>(),
    classOf<FlushMount>(),
    classOf<Booklet>(),
    classOf<Recipebook>(),
    classOf<KVW::WindowedPhotobook>(),
    classOf<Scrapbook>(),
    classOf<GiftCard::LandscapeTopBound>(),
    classOf<GiftCard::PortraitLeftBound>(),
    classOf<GiftCard::SquareLeftBound>(),
    classOf<GiftCard::SquareTopBound>(),
    classOf<Generic::MouseMat>(),
    classOf<Generic::PromoCard>(),
    classOf<CoverOnly::StationeryCoverOnly>(),
    classWithDates<Calendar::MonthPerPage>(),
    classWithDates<Calendar::DesktopCalendar>(),
    classWithDates<Diary::WeekPerPage>("Diary::WeekPerPage"),
};

const Base::Edition photobookEditions[] = {
    {Photobook::typeName, "Standard Photobook"},
    {LayflatPhotobook::typeName, "Lay-flat Photobook"},
};

// Accepts the type name as well as the class path. The reference points into the static table and
// so stays good; an unknown name throws instead of giving back a null.
const ProductClass& findClass(const wxString& typeName) {
    for (const auto& product : productClasses)
        if (typeName == product.typeName || typeName == product.classPath) return product;
    throw TextException(wxString::Format("DocType::Base::docType: %s improper product name", typeName));
}

}  // namespace

std::unique_ptr<Base> Base::docType(const wxString& typeName, const PageFormat& format,
                                    PhotoSortOrder order) {
    // Products with dates ignore both `format` and `order` and come with their own defaults.
    return findClass(typeName).make(format, order);
}

std::unique_ptr<Base> Base::docTypeFromScript(const wxString& typeName, const PageFormat& format,
                                              PhotoSortOrder order, const ScriptNumbers& numbers,
                                              const XmlNode& element) {
    const ProductClass& product = findClass(typeName);
    // Without a maker for scripts, `numbers` and `element` are left unread and the product is made
    // as `docType` would make it.
    if (!product.makeFromScript) return product.make(format, order);
    auto made = product.makeFromScript(numbers, element);
    // Has to follow the making, since the maker for scripts doesn't know the format. `order` isn't
    // used on this path: the product keeps the one it was made with.
    made->setPageFormat(format);
    return made;
}

// A photobook gets the whole list, its own edition included; other products get an empty span. The
// span points to a static array, so it may outlive the product.
std::span<const Base::Edition> Base::getEditions() const {
    const wxString typeName = getTypeName();
    const auto isThis = [&](const Edition& edition) { return typeName == edition.typeName; };
    if (std::ranges::none_of(photobookEditions, isThis)) return {};
    return photobookEditions;
}

void registerProducts() {
    // The prefix completes the name as projects write it, such as "class Ov::DocType::Scrapbook".
    for (const auto& product : productClasses)
        product.registerClass(wxString("class Ov::DocType::") + product.classPath);
}

}  // namespace Ov::DocType
