/*
 * Keeps one table of all products and uses it in two ways: Base::docType makes a product from its
 * name, and registerProducts tells the persist factory which classes projects may contain.
 * Templates turn each class into a table row of names and plain function pointers. A new product
 * therefore needs only a row here to be both made and loaded.
 */
#include "model/doctypes/products.h"

#include "model/doctypes/booklet.h"
#include "model/doctypes/desktopcalendar.h"
#include "model/doctypes/flushmount.h"
#include "model/doctypes/landscapetopbound.h"
#include "model/doctypes/layflatphotobook.h"
#include "model/doctypes/monthperpage.h"
#include "model/doctypes/mousemat.h"
#include "model/doctypes/photobook.h"
#include "model/doctypes/portraitleftbound.h"
#include "model/doctypes/promocard.h"
#include "model/doctypes/recipebook.h"
#include "model/doctypes/scrapbook.h"
#include "model/doctypes/squareleftbound.h"
#include "model/doctypes/squaretopbound.h"
#include "model/doctypes/stationerycoveronly.h"
#include "model/doctypes/weekperpage.h"
#include "model/doctypes/windowedphotobook.h"
#include "persist/factory.h"

namespace Ov::DocType {

namespace {

// One row of the table. Captureless lambdas and function templates fill the pointers, so a row
// holds no state of its own.
struct ProductClass {
    const char* typeName;
    /// The class's name in projects, without "class Ov::DocType::".
    const char* classPath;
    std::unique_ptr<Base> (*make)(const PageFormat& format, PhotoSortOrder order);
    void (*registerClass)(const wxString& name);
};

// For classes that can be built from a format and an order. The type name serves as the class path
// too, so it must match the C++ name below Ov::DocType as projects have it.
template <class T>
ProductClass classOf() {
    return {T::typeName, T::typeName,
            [](const PageFormat& format, PhotoSortOrder order) -> std::unique_ptr<Base> {
                return std::make_unique<T>(format, order);
            },
            persist::registerFactory<T, Base>};
}

/// Comes in a format and order of its own, whatever is asked for.
template <class T>
ProductClass classWithOwnFormat(const char* classPath = T::typeName) {
    // The default constructor decides the format and order; the class path can be given separately
    // where it isn't the type name.
    return {T::typeName, classPath,
            [](const PageFormat&, PhotoSortOrder) -> std::unique_ptr<Base> { return std::make_unique<T>(); },
            persist::registerFactory<T, Base>};
}

// The order matters only if two rows share a name, as the search in docType takes the first match.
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
    classWithOwnFormat<Calendar::MonthPerPage>(),
    classWithOwnFormat<Calendar::DesktopCalendar>(),
    classWithOwnFormat<Diary::WeekPerPage>("Diary::WeekPerPage"),
};

}  // namespace

// Either name will do, compared exactly and with case. An unknown name throws a wxString, not an
// exception class, so a handler for std::exception won't catch it.
std::unique_ptr<Base> Base::docType(const wxString& typeName, const PageFormat& format,
                                    PhotoSortOrder order) {
    for (const auto& product : productClasses)
        if (typeName == product.typeName || typeName == product.classPath) return product.make(format, order);
    throw wxString::Format("DocType::Base::docType: %s improper product name", typeName);
}

// Must run before a project is loaded. Calendar::MonthPerPage, for example, is registered as
// "class Ov::DocType::Calendar::MonthPerPage".
void registerProducts() {
    for (const auto& product : productClasses)
        product.registerClass(wxString("class Ov::DocType::") + product.classPath);
}

}  // namespace Ov::DocType
