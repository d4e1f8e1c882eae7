// What somebody has arranged in a month, in another size of the calendar.
#include <gtest/gtest.h>

#include "engine/media/store.h"
#include "engine/model/doctypes/desktopcalendar.h"
#include "engine/model/doctypes/startscript.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/testbook.h"
#include "engine/settings/appsettings.h"

using namespace Ov;

TEST(MonthLayout, ACompanysLogoAndThePhotoBelowItAreNotCutInALargerDeskCalendarAndComeBackAsTheyWere) {
    const TestBook installsProducts;
    Media::Store::instance().reloadPackageLists(AppSettings::getInstance().getSoftwareCode());
    for (const FrameType& frame : {FrameType(), FrameType(OvColour(255, 255, 255), 2)}) {
        const auto product = DocType::Calendar::DesktopCalendar::createFromVariables(
            StartScript(5, 2027, 1), CalendarElement("Classic Desk", "0,100,190,90", ""));
        product->setPageFormat(PageFormat(PageFormat::square, 2));
        const auto calendar = product->createDocument();
        const WorkingDocument working(*calendar);
        OvPage& month = calendar->getPage(1);
        const int photo = month.addObject(makePhoto("photo", {29, 5, 132, 99}));
        const int logo = month.addObject(makePhoto("logo", {110, 45, 48, 24}));
        month.getObject(logo)->applyFrameType(frame, false);
        month.getObject(logo)->resetCrop();
        ASSERT_TRUE(calendar->resize(ExportSize::a3));
        for (const int index : {photo, logo}) {
            const OvRect shown = month.getObject(index)->getRect();
            const OvRect whole = month.getObject(index)->getStoredRect();
            EXPECT_GT(shown.w * shown.h, 0.95 * whole.w * whole.h) << nameOf(*month.getObject(index));
        }
        EXPECT_GT(month.getObject(photo)->getRect().w, 180);
        month.getObject(logo)->moveHorizontally(-1);  // the former pages aren't those that come back
        ASSERT_TRUE(calendar->resize(ExportSize::a4));
        EXPECT_NEAR(month.getObject(photo)->getRect().w, 132, 1);
    }
}
