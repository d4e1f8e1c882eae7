// Whoever changes the size of a calendar gets what the start tab makes in that size.
#include <gtest/gtest.h>

#include "engine/core/xmldocument.h"
#include "engine/export/docwarninglist.h"
#include "engine/media/store.h"
#include "engine/model/calendar/calendarcelltext.h"
#include "engine/model/calendar/daycells.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/page/photoplace.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/newproject/product.h"
#include "engine/settings/appsettings.h"
#include "support/photosinfolder.h"

using namespace Ov;

namespace {

/// Both sizes of each design, by product and style.
using Designs = std::map<wxString, std::vector<XmlNode>>;

// Walks the tree depth first. The key is product and style without the size, so the two sizes of a
// design land in one vector, in the order of the document.
void collectDesigns(const XmlNode& node, Designs& designs) {
    for (auto child = node.firstChild(); child; child = child->nextSibling()) {
        if (child->type() != XmlNode::element) continue;
        if (child->getName() == "create-doc" && child->getAttribute("productName").StartsWith("Calendar::"))
            designs[child->getAttribute("productName") + child->getAttribute("style")].push_back(*child);
        collectDesigns(*child, designs);
    }
}

// The fixture is itself the one that autoFill() puts its questions to.
class CalendarSizes : public testing::Test, StartTab::Product::Questions {
protected:
    CalendarSizes() {
        registerPersistFactories();
        Media::Store::instance().reloadPackageLists(AppSettings::getInstance().getSoftwareCode());
    }
    // The window's document is shared by the whole process and would otherwise still be there for
    // the next test.
    ~CalendarSizes() override { setWindowDocument(nullptr); }

    /// Three months with photos of the folder, names in their days and a photo in one.
    std::unique_ptr<OvDoc> make(const XmlNode& design) {
        Script::Engine engine;
        VariableList& variables = engine.getVariables();
        // The calendar runs from May to July 2027.
        for (const auto& [name, value] : {std::pair{"startMonth", 5}, {"startYear", 2027}, {"months", 3}})
            variables.setInt(name, value);
        // This comes before autoFill(), which is given no document and fills the one of the
        // window.
        setWindowDocument(StartTab::Product::create(engine, design));
        variables.add(
            std::make_shared<Script::VariableVectorString>("photoFolderList", std::vector{m_photos.path}));
        StartTab::Product::autoFill(engine, false, *this);
        // A copy, because the next make() replaces the window's document while the tests still
        // compare this calendar.
        auto calendar = std::make_unique<OvDoc>(*windowDocument());
        OvPage& month = calendar->getPage(1);
        bool hasSmallPhoto = false;
        for (int i = 0; i < month.getObjectCount(); ++i) {
            OvPageObject& object = *month.getObject(i);
            if (isExactly<PageObjects::CalendarCellText>(object)) object.setText("Grandmother's birthday");
            // std::exchange() returns false for the first small photo and true from then on, so
            // one place is filled. It is reached for small photos alone, as the type is tested
            // first.
            if (object.getObjectType() == ObjectType::smallPhoto && !std::exchange(hasSmallPhoto, true))
                putPhotoInPlace(month, i, OvPicture("file://" + m_photos.path + "/0000.jpg", 50, false));
        }
        // Runs last, when both the names and the photo they have to avoid are in the month.
        PageObjects::keepNamesOffPhotos(month, calendar->getStyleSheet());
        return calendar;
    }

    // Objects are paired by their index, so the counts have to agree before any rectangle is
    // compared. An ASSERT that fails here leaves this helper, not the test that called it.
    static void expectAlikeMonths(const OvDoc& calendar, const OvDoc& expected, const wxString& name) {
        // The largest of the four deviations decides: a rectangle that is 0.4 wider passes, one
        // that is 0.6 wider does not.
        const auto differ = [](const OvRect& a, const OvRect& b) {
            return std::max({std::abs(a.x - b.x), std::abs(a.y - b.y), std::abs(a.w - b.w),
                             std::abs(a.h - b.h)}) > 0.5;
        };
        for (int page = 1; page <= expected.getNrPages(); ++page) {
            ASSERT_EQ(calendar.getPage(page).getObjectCount(), expected.getPage(page).getObjectCount())
                << name;
            for (int i = 0; i < expected.getPage(page).getObjectCount(); ++i) {
                const OvPageObject& object = *calendar.getPage(page).getObject(i);
                const OvPageObject& other = *expected.getPage(page).getObject(i);
                EXPECT_FALSE(differ(object.getFramedRect(), other.getFramedRect()) ||
                             differ(object.getStoredRect(), other.getStoredRect()))
                    << name << ", page " << page << ": " << object.getFramedRect().toDisplayText()
                    << " instead of " << other.getFramedRect().toDisplayText();
            }
        }
        // Warnings are compared as text with their page numbers, which also catches a name or
        // photo that fits in one calendar and not in the other.
        EXPECT_EQ(warningsOf(calendar), warningsOf(expected)) << name;
    }

private:
    static std::string warningsOf(const OvDoc& calendar) {
        wxString texts;
        for (const DocWarning& warning : DocWarningList(calendar).get(DocWarningCategory::All))
            texts += wxString::Format("%d: %s\n", warning.page, warning.text);
        return texts.utf8_string();
    }
    // Questions are answered with yes, but a refusal fails the test, since these calendars have to
    // be fillable.
    bool proceed(const wxString&) override { return true; }
    void refuse(const wxString& text, const wxString&) override { ADD_FAILURE() << text; }

    const PhotosInFolder m_photos{3, 1400};  // the last one stands upright
};

}  // namespace

TEST_F(CalendarSizes, EveryDesignLooksInAnotherSizeAsIfItWereMadeThere) {
    Designs designs;
    // The designs are read from the start script itself, so a new one is tested without a change
    // here, apart from the count below.
    collectDesigns(
        *Media::Store::instance().getXmlItem("pkg://StartTab/start-script.xml")->getDocument()->root(),
        designs);
    EXPECT_EQ(designs.size(), 20u);
    for (const auto& [name, sizes] : designs) {
        ASSERT_EQ(sizes.size(), 2u) << name;
        const auto small = make(sizes[0]);
        const auto large = make(sizes[1]);
        // Each size is the starting point once: small is enlarged to match large, and large is
        // reduced to match small.
        for (const auto& [made, other] : {std::pair{small.get(), large.get()}, {large.get(), small.get()}}) {
            // Resizing works on a copy, because the calendar as made is still needed for
            // comparison in both directions.
            OvDoc changed(*made);
            const WorkingDocument working(changed);
            ASSERT_TRUE(changed.resize(other->getExportSize()));
            expectAlikeMonths(changed, *other, name);
            // The way back has to end at the calendar as it was made, so the first change may not
            // lose anything that the second needs.
            ASSERT_TRUE(changed.resize(made->getExportSize()));
            expectAlikeMonths(changed, *made, name + ", there and back");
        }
    }
}

TEST_F(CalendarSizes, APhotoThatTheUserHasChosenKeepsItsHeadInAFlatterPlace) {
    XmlDocument element;
    element.parse(
        "<create-doc productName='Calendar::DesktopCalendar' pageFormat='Square' pageSize='a3' "
        "exportSize='Large' style='Classic Desk' gridRect='0,187,277,90' placeHolderList='0,5,277,186'/>");
    const auto calendar = make(*element.root());
    OvPage& month = calendar->getPage(1);
    const wxString path = wxFileName::CreateTempFileName("");
    // This photo of 4 to 3 replaces the one that autoFill() put in the month.
    photos::save(path, photos::makeJpeg({.width = 1600, .height = 1200}));
    putPhotoInPlace(month, 0, OvPicture("file://" + path, 50, false));
    // The part of the photo's height that its place shows: 1 when nothing is cut off above or
    // below, 0.8 when a fifth is.
    const auto shownHeight = [&] {
        return month.getObject(0)->getRect().h / month.getObject(0)->getStoredRect().h;
    };
    const double before = shownHeight();
    const WorkingDocument working(*calendar);
    calendar->resize(ExportSize::a4);
    // The flatter place may cost at most a twentieth of what was visible: from 0.9, more than
    // 0.855 has to remain.
    EXPECT_GT(shownHeight(), 0.95 * before);
    // Keeping the height by shrinking the photo to a narrow strip would pass the line above, but
    // not this one.
    EXPECT_GT(month.getObject(0)->getRect().w, 100);
    wxRemoveFile(path);
}
