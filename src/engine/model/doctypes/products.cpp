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

struct ProductClass {
    const char* typeName;
    /// The class's name in projects, without "class Ov::DocType::".
    const char* classPath;
    std::unique_ptr<Base> (*make)(const PageFormat& format, PhotoSortOrder order);
    void (*registerClass)(const wxString& name);
};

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
    return {T::typeName, classPath,
            [](const PageFormat&, PhotoSortOrder) -> std::unique_ptr<Base> { return std::make_unique<T>(); },
            persist::registerFactory<T, Base>};
}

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

std::unique_ptr<Base> Base::docType(const wxString& typeName, const PageFormat& format,
                                    PhotoSortOrder order) {
    for (const auto& product : productClasses)
        if (typeName == product.typeName || typeName == product.classPath) return product.make(format, order);
    throw TextException(wxString::Format("DocType::Base::docType: %s improper product name", typeName));
}

void registerProducts() {
    for (const auto& product : productClasses)
        product.registerClass(wxString("class Ov::DocType::") + product.classPath);
}

}  // namespace Ov::DocType
