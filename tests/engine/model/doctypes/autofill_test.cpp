// Photos of folders on the pages of every product.
#include <gtest/gtest.h>
#include <wx/filename.h>

#include "engine/media/photofolder.h"
#include "engine/model/calendar/weekperpage.h"
#include "engine/model/doctypes/desktopcalendar.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/model/doctypes/weekperpage.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "startscript.h"
#include "support/photos.h"
#include "support/shippedproducts.h"

using namespace Ov::DocType;

namespace {

// Every test starts with a new empty temporary folder, the shipped product database and the photo
// limits switched off. A test writes photos with addPhoto or addPhotos, hands the folder to a
// document through fill or addTo, and reads the result back as text with photosOf or as numbers
// with countsOf. Notices land in a list instead of being shown, so tests can count and read them.
class AutoFill : public testing::Test {
protected:
    AutoFill() : folder(wxFileName::CreateTempFileName("")) {
        // CreateTempFileName makes a file in order to reserve its name. The file has to go before
        // a directory can take that name.
        wxRemoveFile(folder);
        wxMkdir(folder);
        ProductDatabase::install(shippedProducts());
        // The presenter is global and this lambda holds a pointer to the fixture, so the
        // destructor has to take it out again.
        Ov::setNoticePresenter(
            [this](const wxString& text, const wxString&, Ov::NoticeKind) { notices.push_back(text); });
        // The setting lives in a singleton and would otherwise carry over from a test that
        // switched it on.
        setLimits(false);
    }
    ~AutoFill() override {
        Ov::setNoticePresenter({});
        wxFileName::Rmdir(folder, wxPATH_RMDIR_RECURSIVE);
    }

    // Writes a real JPEG whatever the ending of the name says. The default shape is 3:2 without a
    // date; tests that want a panorama pass 300 x 100.
    wxString addPhoto(const wxString& name, int width = 60, int height = 40, const char* date = "") {
        const wxString path = folder + "/" + name;
        Ov::photos::save(path, Ov::photos::makeJpeg({.width = width, .height = height, .dateTaken = date}));
        return path;
    }
    // Names run a.jpg, b.jpg and so on, so a count above 26 would leave the letters. A second call
    // writes the same names again: 4 and then 26 leaves 26 photos, not 30.
    void addPhotos(int count) {
        for (int i = 0; i < count; ++i) addPhoto(wxString::Format("%c.jpg", 'a' + i));
    }

    static void setLimits(bool on) { Ov::AppSettings::getInstance().setStartTabPicsPerPage(on); }

    static std::unique_ptr<OvDoc> book(const char* typeName = "Photobook") {
        return Base::docType(typeName, PageFormat(), PhotoSortOrder::byName)->createDocument();
    }
    // The document is the working one only until this returns, because the guard ends with the
    // scope.
    void fill(OvDoc& document) const {
        const Ov::WorkingDocument working(document);
        document.getDocType().autoFill({folder});
    }
    // A page count of 0 leaves the number of pages to the minimum and maximum per page, and a
    // negative one adds no pages.
    void addTo(OvDoc& document, int pageCount, int minimum, int maximum) const {
        const Ov::WorkingDocument working(document);
        document.getDocType().addPhotosToDocument({folder}, pageCount, minimum, maximum);
    }

    /// The photos of the inner pages in the order in which they came: "a|bc||".
    static wxString photosOf(const OvDoc& document) {
        wxString text;
        for (int page = 1; page <= document.getNrPages(); ++page) {
            wxString names;
            // Each name is put in front of those before it, so the text runs against the order of
            // the page's objects. Free pages thus read "ab", while a calendar, whose places are
            // filled from the first object on, reads "ba". Placeholders, grids and texts are
            // passed over.
            for (const OvPageObject& object : document.getPage(page).objects())
                if (const auto* photo = Ov::asExactly<OvPicture>(object))
                    names = photo->getImageReference().baseName + names;
            text << names << "|";
        }
        return text;
    }
    // Counts every object, not just photos: a desk calendar page with two places and a grid gives
    // 3 even when a place has no photo.
    static std::vector<int> countsOf(const OvDoc& document) {
        std::vector<int> counts;
        for (int page = 1; page <= document.getNrPages(); ++page)
            counts.push_back(document.getPage(page).getObjectCount());
        return counts;
    }

    const wxString folder;
    std::vector<wxString> notices;
};

}  // namespace

TEST_F(AutoFill, foldersListTheirPhotosOnce) {
    // All of these hold valid JPEG data, so the names alone decide. A leading dot, a foreign
    // ending and a bare "jpg" without a dot keep a file out, while capitals in the ending do not.
    for (const char* name : {"B.jpg", "a.JPG", "d.tiff", "c.png", ".hidden.jpg", "notes.txt", "jpg"})
        addPhoto(name);
    // A file without content and a directory are left out although their endings fit.
    wxFile(folder + "/empty.jpg", wxFile::write);
    wxMkdir(folder + "/folder.jpg");
    // The order ignores case. By character codes "B.jpg" would come before "a.JPG".
    const std::vector<wxString> expected{folder + "/a.JPG", folder + "/B.jpg", folder + "/c.png",
                                         folder + "/d.tiff"};
    EXPECT_EQ(Ov::Media::listPhotos(folder), expected);
    // A folder that does not exist gives no list at all, which callers can tell from an empty one.
    EXPECT_FALSE(Ov::Media::listPhotos(folder + "/missing"));
    // Naming a folder twice must not double its photos, whether or not the list is sorted.
    for (const auto order : {PhotoSortOrder::none, PhotoSortOrder::byName})
        EXPECT_EQ(PhotoFolderList({folder, folder}, order).files, expected);
}

TEST_F(AutoFill, photosComeInTheOrderOfTheirDates) {
    // The dates run against the names, so sorting by name cannot pass for sorting by date.
    const wxString late = addPhoto("a.jpg", 60, 40, "2019:05:01 10:00:00");
    const wxString undated = addPhoto("b.jpg");
    const wxString early = addPhoto("c.jpg", 60, 40, "2001:02:03 04:05:06");
    // A photo without a date of its own is placed by the time its file was last modified. 2010
    // puts it between the photos of 2001 and 2019. The temporary date lives until the end of the
    // statement, long enough for SetTimes to read it.
    wxFileName(undated).SetTimes(nullptr, std::make_unique<wxDateTime>(1, wxDateTime::Jan, 2010).get(),
                                 nullptr);
    EXPECT_EQ(PhotoFolderList({folder}, PhotoSortOrder::byDate).files,
              (std::vector<wxString>{early, undated, late}));
}

TEST_F(AutoFill, whatCannotBeReadCostsOnlyItself) {
    addPhotos(2);
    const wxString broken = folder + "/broken.jpg";
    // The file has a photo's ending and is not empty, so it gets into the list and fails only when
    // it is read.
    wxFile(broken, wxFile::write).Write(wxString("no photo"));
    const auto document = book();
    document->getDocType().setPhotoSortOrder(PhotoSortOrder::byDate);
    const Ov::WorkingDocument working(*document);
    // Two pages with one photo each: the missing folder and the broken file may not use up a page.
    document->getDocType().addPhotosToDocument({"/missing", folder}, 2, 1, 1);
    EXPECT_EQ(photosOf(*document), "a|b|");
    // Both failures are gathered into one notice that names each of them.
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_TRUE(notices[0].Contains("/missing") && notices[0].Contains(broken));

    // With no photo to place, the pages stay as they were, and the user is told again.
    document->getDocType().autoFill({"/missing"});
    EXPECT_EQ(photosOf(*document), "a|b|");
    EXPECT_EQ(notices.size(), 2u);
}

TEST_F(AutoFill, panoramasGetTwoPages) {
    addPhoto("a.jpg");
    addPhoto("b.jpg", 300, 100);
    addPhoto("c.jpg");
    addPhoto("d.jpg", 300, 100);
    addPhoto("e.jpg", 300, 100);
    const auto document = book();
    fill(*document);
    // Page one lies on the right.
    EXPECT_EQ(photosOf(*document), "a|b||c||d||e||" + wxString());
    EXPECT_TRUE(document->isModified());
    // On a free page the photo is left marked for a later layout, unlike a photo in a calendar's
    // place, which is fitted at once.
    EXPECT_TRUE(document->getPage(1).getObject(0)->needsLayout);
    EXPECT_EQ(notices.size(), 1u);
}

TEST_F(AutoFill, aBookTakesNoMorePagesThanItMayHave) {
    addPhoto("a.jpg", 300, 100);
    // Two digits keep the order by name the same as the order by number.
    for (int i = 0; i < 60; ++i) addPhoto(wxString::Format("b%02d.jpg", i));
    const auto document = book("Booklet");
    fill(*document);
    EXPECT_EQ(document->getNrPages(), 48);
    // The first two pages stay blank, and the panorama covers pages 3 and 4. Photo b00 is then on
    // page 5, so page 48 gets b43 and the last 16 photos find no room.
    EXPECT_TRUE(photosOf(*document).StartsWith("||a||b00|b01|")) << photosOf(*document);
    EXPECT_TRUE(photosOf(*document).EndsWith("b43|"));
}

TEST_F(AutoFill, photosAreSharedOutOverThePages) {
    addPhotos(26);
    const auto document = book();
    // Ten pages are asked for without limits per page. How many photos each page gets is left
    // open; the test holds only that none is lost, no page is empty and the order is kept.
    addTo(*document, 10, 0, 0);
    auto counts = countsOf(*document);
    EXPECT_EQ(counts.size(), 10u);
    EXPECT_EQ(std::accumulate(counts.begin(), counts.end(), 0), 26);
    EXPECT_GE(*std::ranges::min_element(counts), 1);
    wxString names = photosOf(*document);
    names.Replace("|", "");
    EXPECT_EQ(names, "abcdefghijklmnopqrstuvwxyz");

    // One page holds 24 at most, the others are left over.
    addTo(*book(), 1, 0, 0);
    const auto full = book();
    addTo(*full, 1, 0, 0);
    EXPECT_EQ(countsOf(*full), std::vector<int>{24});
    // A negative page count is no error; the document simply stays without inner pages.
    const auto none = book();
    addTo(*none, -1, 0, 0);
    EXPECT_EQ(none->getNrPages(), 0);

    // From here on the minimum and maximum per page count, and the number of pages follows from
    // them.
    setLimits(true);
    const auto limited = book();
    addTo(*limited, 0, 2, 4);
    counts = countsOf(*limited);
    EXPECT_EQ(std::accumulate(counts.begin(), counts.end(), 0), 26);
    EXPECT_LE(*std::ranges::max_element(counts), 4);
    // The last page is left out of this check, since it may hold fewer than the minimum when the
    // photos run out.
    EXPECT_GE(*std::min_element(counts.begin(), counts.end() - 1), 2);

    // With 26 photos, 5 per page gives five full pages and one with the last photo. A minimum
    // above the maximum gives way to it, so 9 and 5 also make 6 pages. Zeros mean one photo per
    // page, and 99 is cut to the 24 a page can hold, which makes 24 + 2.
    const struct { int minimum, maximum, pages; } fixed[] = {{5, 5, 6}, {9, 5, 6}, {0, 0, 26}, {99, 99, 2}};
    for (const auto& each : fixed) {
        const auto same = book();
        addTo(*same, 0, each.minimum, each.maximum);
        EXPECT_EQ(same->getNrPages(), each.pages) << each.minimum;
    }
}

TEST_F(AutoFill, aFullBookHoldsTheMostPhotosOnEachPage) {
    for (int i = 0; i < 110; ++i) addPhoto(wxString::Format("%03d.jpg", i));
    setLimits(true);
    // A maximum of 2 places 92 photos, which is 46 pages of two, and a minimum of 1 must not lead
    // to thinner pages while photos are left over. A maximum of 3 has room for 138, so all 110 get
    // in.
    for (const auto& [minimum, maximum, photos] : {std::tuple{1, 2, 92}, {2, 2, 92}, {1, 3, 110}}) {
        const auto document = book("Booklet");
        addTo(*document, 0, minimum, maximum);
        const auto counts = countsOf(*document);
        EXPECT_EQ(std::accumulate(counts.begin(), counts.end(), 0), photos);
        EXPECT_LE(counts.size(), 48u);
    }
}

TEST_F(AutoFill, calendarsKeepTheirPagesAndFillTheirPlaces) {
    addPhotos(5);
    const auto calendar =
        Calendar::DesktopCalendar::createFromVariables(StartScript(1, 2024, 3), CalendarElement("Retro Desk"))
            ->createDocument();
    fill(*calendar);
    // The pages are fixed, so no page is added or dropped, and the sixth place stays empty.
    EXPECT_EQ(photosOf(*calendar), "ba|dc|e|");
    EXPECT_EQ(countsOf(*calendar), (std::vector<int>{3, 3, 3}));
    const OvPageObject& photo = *calendar->getPage(1).getObject(0);
    const OvRect place(10, 10, 120, 180);
    EXPECT_NEAR(photo.getFramedRect().x, place.x, 0.01);
    EXPECT_NEAR(photo.getFramedRect().w, place.w, 0.01);
    EXPECT_NEAR(photo.getFramedRect().h, place.h, 0.01);
    // The photo keeps the lock of the place it fills. It already has its final size, so no layout
    // is pending.
    EXPECT_TRUE(photo.lockDeletePlaceholder);
    EXPECT_FALSE(photo.needsLayout);
}

TEST_F(AutoFill, aDiaryIsLaidOutAnewAroundItsPhotos) {
    // The interval is the number of weeks between two photo pages.
    const auto diaryOf = [](int interval) {
        return Diary::WeekPerPage::createFromVariables(StartScript(1, 2021, 0, interval), CalendarElement())
            ->createDocument();
    };
    addPhotos(4);
    const auto diary = diaryOf(2);
    fill(*diary);
    // Page 1 opens the diary and page 2 is the first photo page. Two weeks follow on pages 3 and
    // 4, then the next photo page, so c lies on 5 and d on 8.
    EXPECT_TRUE(photosOf(*diary).StartsWith("a|b|||c|||d||||||"));
    // One opening page, a photo page for each two of the 53 weeks, rounded up to 27, and the weeks
    // themselves.
    EXPECT_EQ(diary->getNrPages(), 1 + 27 + 53);

    setLimits(true);
    // Filling again replaces the earlier photos: the same four now lie in pairs on the first two
    // pages, and none appears twice.
    addTo(*diary, 0, 2, 2);
    EXPECT_TRUE(photosOf(*diary).StartsWith("ab|cd|||"));

    // Photos that the year has no place for follow it, as far as the product allows.
    addPhotos(26);
    const auto sparse = diaryOf(20);
    fill(*sparse);
    // At an interval of 20 the year has 3 photo pages and the opening page, enough for 4 photos.
    // The other 22 get pages of their own at the end, so each photo has one page beside the 53
    // weeks.
    EXPECT_EQ(sparse->getNrPages(), 53 + 26);
    EXPECT_TRUE(photosOf(*sparse).EndsWith("|y|z|"));
    for (int i = 0; i < 60; ++i) addPhoto(wxString::Format("z%02d.jpg", i));
    const auto full = diaryOf(1);
    fill(*full);
    // There are now 86 photos, while the year with its 107 pages takes 54. The rest would need 32
    // more pages, but the book stops at 110.
    EXPECT_EQ(full->getNrPages(), 110);
}

TEST_F(AutoFill, everyProductInEveryFormatIsFilledSavedAndOpened) {
    // Loading a saved project has to create its objects from the file, which needs the factories
    // to be registered first.
    Ov::registerPersistFactories();
    // Square photos, so that none counts as a panorama and takes two pages.
    for (const char* name : {"a.jpg", "b.jpg", "c.jpg", "d.jpg", "e.jpg"}) addPhoto(name, 50, 50);
    // Each shape and size is one bit, in the order of the numbers that PageFormat takes: shape 3
    // is square and has bit 4, size 2 is a4 and has bit 2.
    enum { landscape = 1, portrait = 2, square = 4, anyShape = 7, a3 = 1, a4 = 2, a5 = 4 };
    // Page names begin with page 0, photos with page 1. A product with fewer pages than photos
    // drops the rest, as the cards do with e. Others add blank pages to reach a permitted count:
    // the flush mount goes from 5 to 6, the booklet to 8. The diary is too long to list and is
    // checked by its beginning.
    const struct {
        const char* name;
        int shapes;
        int sizes;
        const char* pages;
        const char* photos;
    } products[] = {
        {"Photobook", anyShape, a3 | a4, "Front Cover|1|2|3|4|5|", "a|b|c|d|e|"},
        {"LayflatPhotobook", anyShape, a3 | a4, "Front Cover|1|2|3|4|5|", "a|b|c|d|e|"},
        {"FlushMount", anyShape, a3 | a4, "Front Cover|1|2|3|4|5|6|", "a|b|c|d|e||"},
        {"Scrapbook", anyShape, a3 | a4, "Cover|1|2|3|4|5|", "a|b|c|d|e|"},
        {"Recipebook", anyShape, a3 | a4, "Cover|1|2|3|4|5|", "a|b|c|d|e|"},
        {"KVW::WindowedPhotobook", anyShape, a3 | a4, "Cover|1|2|3|4|5|", "a|b|c|d|e|"},
        {"Booklet", anyShape, a3 | a4 | a5, "Cover|1|2|3|4|5|6|7|8|", "||a|b|c|d|e||"},
        {"Diary", portrait, a4, nullptr, nullptr},
        {"Calendar::MonthPerPage", portrait, a3 | a4, "Cover|Mar|Apr|May|", "ba|dc|e|"},
        {"Calendar::DesktopCalendar", square, a3 | a4, "Cover|Mar|Apr|May|", "ba|dc|e|"},
        {"GiftCard::LandscapeTopBound", landscape, a4, "0|Front|Inside Top|Inside Bottom|Back |", "a|b|c|d|"},
        {"GiftCard::PortraitLeftBound", portrait, a4, "0|Front|Inside Left|Inside Right|Back |", "a|b|c|d|"},
        {"GiftCard::SquareLeftBound", square, a4, "0|Front|Inside Left|Inside Right|Back |", "a|b|c|d|"},
        {"GiftCard::SquareTopBound", square, a4, "0|Front|Inside Top|Inside Bottom|Back |", "a|b|c|d|"},
        {"Generic::MouseMat", anyShape, a4, "0|Front|", "a|"},
        {"Generic::PromoCard", anyShape, a4, "0|Front|Back|", "a|b|"},
        {"CoverOnly::StationeryCoverOnly", anyShape, a4, "Cover|", ""},
    };
    const auto pagesOf = [](const OvDoc& document) {
        wxString names;
        for (int page = 0; page <= document.getNrPages(); ++page)
            names << document.getDocType().getPageName(page) << "|";
        return names;
    };
    const StartScript script(3, 2024, 3);
    for (const auto& each : products) {
        for (int shape = 1; shape <= 3; ++shape) {
            for (int size = 1; size <= 3; ++size) {
                // Skips the formats a product is not offered in. For sizes a3 | a4, which is 3,
                // the shift gives 1 for sizes 1 and 2 and 0 for size 3.
                if (!(each.shapes >> (shape - 1) & 1) || !(each.sizes >> (size - 1) & 1)) continue;
                const PageFormat format(shape, size);
                SCOPED_TRACE(wxString(each.name) + " " + format.getCode() + format.getSizeName());
                std::unique_ptr<Base> product = Base::docType(each.name, format, PhotoSortOrder::byName);
                const wxString name = each.name;
                // Calendars need a first month and a design, which docType does not take, so they
                // are made anew here.
                if (name == "Calendar::MonthPerPage")
                    product = Calendar::MonthPerPage::createFromVariables(script, CalendarElement());
                if (name == "Calendar::DesktopCalendar")
                    product = Calendar::DesktopCalendar::createFromVariables(script, CalendarElement());
                // The calendars were made without a format and get theirs here, before the pages
                // are created from it.
                product->setPageFormat(format);

                const auto document = product->createDocument();
                const int coverObjects = document->getPage(0).getObjectCount();
                fill(*document);
                if (each.pages) {
                    EXPECT_EQ(pagesOf(*document), each.pages);
                    EXPECT_EQ(photosOf(*document), each.photos);
                } else {
                    EXPECT_TRUE(pagesOf(*document).StartsWith("Cover|1|2|"));
                    EXPECT_TRUE(photosOf(*document).StartsWith("a|b||c||d||e||"));
                }
                EXPECT_TRUE(document->checkPageCountMultiple());
                // The cover gets no photo unless the product has no inner pages at all. The
                // comparison then adds 1.
                EXPECT_EQ(document->getPage(0).getObjectCount(),
                          coverObjects + (document->getNrPages() == 0));

                document->setFilePath(folder + "/project.qbk");
                document->save();
                // Starts as another product in the default format and with another sort order, so
                // the type and format found afterwards can only come from the file.
                OvDoc opened(Base::docType("Photobook", PageFormat(), PhotoSortOrder::none));
                ASSERT_TRUE(opened.load(document->getFilePath()));
                EXPECT_EQ(opened.getDocType().getTypeName(), each.name);
                EXPECT_EQ(opened.getDocType().getPageFormat(), format);
                // Names and photos of all pages have to survive saving and opening.
                EXPECT_EQ(pagesOf(opened), pagesOf(*document));
                EXPECT_EQ(photosOf(opened), photosOf(*document));
            }
        }
    }
}
