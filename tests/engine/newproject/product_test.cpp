/*
 * Creates projects from a start script element, fills them from folders of photos and looks at the
 * pages, the cover and the questions that result. The photos are made for their shape and pixel
 * size, as these decide whether one fills a page, spans two, lies on a card or goes on the cover.
 * Many tests repeat this with each style, where index 0 means none and index n the style n - 1.
 * Variables stay set from one create() to the next within a test, so values that must not carry
 * over are set again or removed.
 */
#include "engine/newproject/product.h"

#include <gmock/gmock.h>

#include "engine/autolayout/layoutrun.h"
#include "engine/core/exceptiontext.h"
#include "engine/core/xmldocument.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/calendarelement.h"
#include "engine/model/doctypes/sharedplace.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textink.h"
#include "engine/model/page/decoration.h"
#include "engine/newproject/describeplan.h"
#include "engine/newproject/styles.h"
#include "engine/settings/appsettings.h"
#include "engine/templates/doc.h"
#include "engine/templates/pageink.h"
#include "engine/text/readableground.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"
#include "newproject.h"
#include "support/near.h"

using namespace Ov;
using namespace Ov::StartTab;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The first text that is not a product stamp, or null if the page has none. As a template it
// returns a pointer to const for a const document and one that can be written through otherwise.
template <class Document>
auto* titleOf(Document& project, int cover = 0) {
    auto&& objects = project.getPage(cover).objects();
    const auto title = std::ranges::find_if(
        objects, [](const OvPageObject& object) { return object.isText() && !object.isProductStamp(); });
    return title == std::ranges::end(objects) ? nullptr : &*title;
}

}  // namespace

TEST_F(NewProject, TellsWhatIsWrongWithItsElement) {
    // The first rows repair one attribute after another, which fixes the order of the checks:
    // size, shape, product name, export size. The last row has valid words in a combination that
    // does not exist.
    const std::array<const char*, 5> cases[] = {
        {"Mug", "Round", "A4", "Huge", "pageSize: A4 improper product size"},
        {"Mug", "Round", "a4", "Huge", "pageFormat: Round improper product shape"},
        {"Mug", "Square", "a4", "Huge", "docType: Mug improper product name"},
        {"Photobook", "Square", "a4", "Huge", "exportSize: Huge unidentified book size"},
        {"Diary", "Square", "a3", "Large", "(id, SQ) can't find"},
    };
    for (const auto& [product, shape, size, exportSize, error] : cases) {
        try {
            create(product, shape, size, exportSize);
            ADD_FAILURE() << error;
        } catch (...) {
            // The text is taken from the exception that is being handled, so this works for
            // whatever type was thrown.
            EXPECT_THAT(describeCurrentException().utf8_string(), HasSubstr(error));
        }
    }
    EXPECT_EQ(create("GiftCard::SquareTopBound", "Square").getDocType().getPageFormat(), PageFormat(3, 2, 2));
    // The shape is also left in the variables as a number, the 3 of the format above.
    EXPECT_EQ(variables.getInt("pageFormat"), 3);
}

TEST_F(NewProject, TakesTheStoredLimitsWhereTheScriptNamesNone) {
    const OvDoc& book = create("Photobook");
    settings.setStartTabNrPages(999);  // not used, so no limit is reached
    EXPECT_TRUE(fill(PhotosInFolder(90)));
    EXPECT_THAT(asked, ElementsAre());
    EXPECT_EQ(photosOn(book, 1, book.getNrPages()).size(), 90u);
    // The last page is left out, since it may hold fewer photos than the others.
    for (int page = 1; page < book.getNrPages(); ++page) {
        EXPECT_THAT(photosOn(book, page, page).size(), testing::AnyOf(2u, 3u, 4u));
        // Filling only shares the photos out; their places come from the later layout run.
        EXPECT_TRUE(book.getPage(page).hasObjectNeedingLayout());
    }
}

TEST_F(NewProject, StaysAsItWasCreatedAfterCancelOrThePageLimit) {
    const PhotosInFolder folder(49);
    const OvDoc& booklet = create("Booklet");
    // The copy is the standard for what untouched means, since the booklet itself is the document
    // being filled.
    const OvDoc created(booklet);
    const auto expectUntouched = [&] {
        EXPECT_FALSE(booklet.isModified());
        EXPECT_TRUE(booklet.quickbookFullPath.empty());
        ASSERT_EQ(booklet.getNrPages(), created.getNrPages());
        for (int page = 0; page <= booklet.getNrPages(); ++page)
            EXPECT_TRUE(booklet.getPage(page).hasSameContent(created.getPage(page)));
    };

    settings.setStartTabPicsPerPage(false);
    // One page per photo would be 49, one more than a booklet can have.
    settings.setStartTabNrPages(49);
    EXPECT_FALSE(fill(folder));
    // autoFill() reports success although the user has not agreed, but the Layout tab is not
    // switched on.
    EXPECT_TRUE(goesOn);
    EXPECT_THAT(asked, ElementsAre(HasSubstr("The page limit is 48.")));
    expectUntouched();

    variables.setString("stylePath", "pkg://Gallery/Gallery_LS.qbk");
    // At one photo per page 49 photos are too many for this style, and without the user's consent
    // the filling ends here.
    variables.setInt("maxNrPicsPerPage", 1);
    EXPECT_FALSE(fill(folder));
    EXPECT_FALSE(goesOn);
    EXPECT_THAT(asked, ElementsAre(HasSubstr("too many photos")));
    // It was switched off above, so one of the two fills has switched it on again.
    EXPECT_TRUE(settings.getStartTabPicsPerPage());
    expectUntouched();

    agrees = true;
    EXPECT_TRUE(fill(folder));
    // Of the 48 pages 2 belong to the cover, which leaves 46 for one photo each; 3 of the 49 are
    // left out.
    EXPECT_EQ(photosOn(booklet, 3, booklet.getNrPages()).size(), 46u);
    EXPECT_EQ(variables.getString("layoutType"), "Template");
}

TEST_F(NewProject, RefusesAStyleOrAFolderThatIsGone) {
    const PhotosInFolder folder(2);
    const OvDoc& book = create("Photobook");
    variables.setString("stylePath", "pkg://Gone/Gone_LS.qbk");
    EXPECT_FALSE(fill(folder));
    EXPECT_THAT(asked, ElementsAre(HasSubstr("no longer installed")));
    // With the missing style still declared, the next fill would stop at it again and never come
    // to the folder.
    variables.remove("stylePath");
    // The list of folders still names the path, but nothing is there any more.
    folder.remove();
    EXPECT_FALSE(fill(folder));
    EXPECT_THAT(asked, ElementsAre(HasSubstr("no photos")));
    EXPECT_FALSE(book.isModified());
}

TEST_F(NewProject, OnePhotoFillsEachPageAndOnlyBooksSpanAPanorama) {
    const PhotosInFolder folder(3);
    const auto putPanorama = [&](int width) {
        photos::save(folder.path + "/0001.jpg", photos::makeJpeg({.width = width, .height = 100}));
    };
    // The second photo is 2.9 times as wide as it is high and replaces the file of that name.
    putPanorama(290);
    const OvDoc& book = create("Photobook");
    ASSERT_TRUE(fill(folder, true));
    // The three photos take pages 1 to 4, as the panorama needs two of them: one on page 1, the
    // panorama on 2 and 3, the upright one on 4.
    ASSERT_EQ(photosOn(book, 5, book.getNrPages()).size(), 0u);
    EXPECT_TRUE(book.getPage(1).hasBackground());
    EXPECT_FALSE(book.getPage(4).hasBackground()) << "an upright photo would lose half of itself";
    EXPECT_TRUE(book.pageHasSpan(2) && book.pageHasSpan(3));
    EXPECT_EQ(photosOn(book, 0, 0).size(), 1u);
    EXPECT_EQ(book.startFillMethod, 1);

    putPanorama(150);
    const OvDoc& diary = create("Diary", "Portrait");
    ASSERT_TRUE(fill(folder, true));
    EXPECT_EQ(photosOn(diary, 1, diary.getNrPages()).size(), 3u);
    // All three photos are in the diary, but none goes across the fold.
    EXPECT_FALSE(diary.anyPageHasSpanFrom(1));
}

TEST_F(NewProject, AGroupOfPeopleLiesWholeOnOnePageAndNotInTheFold) {
    const PhotosInFolder folder(3);
    // Twice as wide as high, yet it may neither be laid over two pages nor be cropped to fill one.
    photos::save(folder.path + "/0001.jpg", photos::makeJpeg({.width = 2400, .height = 1200}));
    for (const char* shape : {"Square", "Portrait"}) {
        const OvDoc& book = create("Photobook", shape);
        ASSERT_TRUE(fill(folder, true));
        EXPECT_FALSE(book.anyPageHasSpanFrom(1)) << shape;
        EXPECT_TRUE(book.getPage(2).getObject(0)->isUncropped()) << shape;
    }
}

TEST_F(NewProject, NoPhotoThatFillsAPageLosesItsHeadOrMoreThanAQuarter) {
    const PhotosInFolder folder(0);
    // Three upright photos and three wide ones, each group from the squarest to one that is
    // clearly longer; the numbered names put them on pages 1 to 6 in this order.
    const std::pair<int, int> sizes[] = {{1500, 2000}, {1440, 2560}, {1600, 2400},
                                         {2000, 1500}, {2400, 1600}, {2560, 1440}};
    int number = 0;
    for (const auto& [width, height] : sizes)
        photos::save(wxString::Format("%s/%d.jpg", folder.path, ++number),
                     photos::makeJpeg({.width = width, .height = height}));
    variables.setString("layoutType", "Template");
    // One digit per page, 1 where the photo fills it. A square page shows 75 percent of a photo of
    // 3 to 4, but only 67 percent of one of 2 to 3, so there just the first and the fourth fill
    // their page.
    for (const auto& [shape, filled] :
         {std::pair{"Landscape", "000111"}, {"Portrait", "111000"}, {"Square", "100100"}}) {
        const OvDoc& book = create("Photobook", shape);
        ASSERT_TRUE(fill(folder, true));
        layOut();
        std::string fillsPage;
        for (int page = 1; page <= 6; ++page) {
            SCOPED_TRACE(wxString::Format("%s, page %d", shape, page).utf8_string());
            const auto* photo = asExactly<OvPicture>(*book.getPage(page).getObject(0));
            ASSERT_TRUE(photo);
            // The stored rectangle is the whole photo, the local one the part of it that is seen.
            const OvRect whole = photo->getStoredRect(), shown = photo->getLocalRect();
            fillsPage += photo->isBackground() ? '1' : '0';
            if (photo->isBackground()) {
                // Slightly below three quarters, so that a photo losing exactly a quarter does not
                // fail through rounding.
                EXPECT_GT(shown.w * shown.h, 0.749 * whole.w * whole.h);
                // The bleed is trimmed from the print as well, so it counts as lost at the top.
                EXPECT_LT(shown.y + bleed, mostOffTop * whole.h + 0.01);
            } else {
                const OvRect safe = book.getSafeRect(page);
                // A photo that does not fill the page may lose hardly anything, but it still has
                // to reach over 85 percent of the safe area in one direction.
                EXPECT_GT(shown.w * shown.h, 0.9 * whole.w * whole.h);
                EXPECT_GT(std::max(shown.w / safe.w, shown.h / safe.h), 0.85);
            }
        }
        EXPECT_EQ(fillsPage, filled) << shape;
    }
}

TEST_F(NewProject, PanoramasGetSpreadsWhereFewPhotosMustFillTheBook) {
    const PhotosInFolder folder(20);
    // Given a spread each, 20 panoramas would need 40 pages, so in a book of 20 pages only some of
    // them can have one.
    for (int i = 0; i < 20; ++i)
        photos::save(wxString::Format("%s/%04d.jpg", folder.path, i),
                     photos::makeJpeg({.width = 290, .height = 100}));
    const OvDoc& book = create("Photobook");
    variables.setInt("minNrPicsPerPage", 1);
    variables.setInt("maxNrPicsPerPage", 3);
    ASSERT_TRUE(fill(folder));
    EXPECT_EQ(book.getNrPages(), 20);
    int spreads = 0;
    std::vector<wxString> shown;
    for (int page = 1; page <= book.getNrPages(); ++page) {
        const auto photos = photosOn(book, page, page);
        EXPECT_TRUE(photos.size() == 1 || photos.size() == 2) << page;
        // A spread has the span on both of its pages and is counted at the left one.
        spreads += book.pageHasSpan(page) && book.isLeftPage(page);
        // A panorama on a spread shows up on two pages in a row. Leaving out a name that equals
        // the last one makes it count once, so 20 sorted names mean that no photo is missing or
        // out of order.
        for (auto photo = photos.rbegin(); photo != photos.rend(); ++photo) {
            if (shown.empty() || shown.back() != *photo) shown.push_back(*photo);
        }
    }
    EXPECT_GE(spreads, 4);
    EXPECT_LE(spreads, 7);
    EXPECT_EQ(shown.size(), 20u);
    EXPECT_TRUE(std::ranges::is_sorted(shown));

    // Where one photo per page is asked for, a panorama keeps to its page too.
    variables.setInt("maxNrPicsPerPage", 1);
    const OvDoc& onePerPage = create("Photobook");
    ASSERT_TRUE(fill(folder));
    EXPECT_FALSE(onePerPage.anyPageHasSpanFrom(1));
}

TEST_F(NewProject, PhotosTooSmallForAPageLieOnACard) {
    const auto countCards = [](const PageList& pages) {
        int cards = 0;
        // A page list is counted from 0, unlike the pages of a book.
        for (unsigned i = 0; i < pages.getPageCount(); ++i) {
            for (const OvPageObject& object : pages.at(i).objects())
                cards += object.getTagTable().find(decorationTag) != nullptr;
        }
        return cards;
    };
    // The last is the screen of a telephone, which fills the height of the page.
    for (const auto& [width, height, cards] :
         {std::tuple{640, 480, 2}, std::tuple{3000, 2250, 0}, std::tuple{780, 1690, 0}}) {
        const PhotosInFolder folder(2);
        for (int i = 0; i < 2; ++i)
            photos::save(wxString::Format("%s/%04d.jpg", folder.path, i),
                         photos::makeJpeg({.width = width, .height = height}));
        OvDoc& book = create("Photobook");
        // With one photo per page each of the two would need a card of its own, so the expected
        // number is 2 or 0.
        variables.setInt("minNrPicsPerPage", 1);
        variables.setInt("maxNrPicsPerPage", 1);
        variables.setString("layoutType", "Template");
        ASSERT_TRUE(fill(folder));
        LayoutProgress progress;
        PageList pages = innerPagesOf(book);
        for (int run = 0; run < 2; ++run) {  // the second takes the cards of the first away
            // The second run gets the pages of the first. The number has to stay the same: 2 and
            // not 4 for the small photos.
            pages = layOutPages(pages, book, *LayoutOptions::fromScript(engine), progress);
            EXPECT_EQ(countCards(pages), cards) << width;
        }
    }
}

TEST_F(NewProject, TheCardShowsOnThePaperOfEachStyle) {
    const PhotosInFolder folder(2);
    for (int i = 0; i < 2; ++i)
        photos::save(wxString::Format("%s/%04d.jpg", folder.path, i),
                     photos::makeJpeg({.width = 640, .height = 480}));
    // A card is recognised by the name of its picture, which depends on the style of the book.
    for (const auto& [style, card] :
         {std::pair{"Gallery", "card-cream"}, {"Mosaic", "card-shade"}, {"Night", "card-night"}}) {
        OvDoc& book = create("Photobook");
        variables.setInt("minNrPicsPerPage", 1);
        variables.setInt("maxNrPicsPerPage", 1);
        variables.setString("layoutType", "Template");
        variables.setString("stylePath", wxString::Format("pkg://%s/%s_LS.qbk", style, style));
        ASSERT_TRUE(fill(folder));
        LayoutProgress progress;
        const PageList pages =
            layOutPages(innerPagesOf(book), book, *LayoutOptions::fromScript(engine), progress);
        const auto objects = pages.at(0).objects();
        // Exactly one: without a card the photo would lie bare on the paper, and a second one
        // would be hidden beneath the first.
        EXPECT_EQ(std::ranges::count_if(objects,
                                        [&](const OvPageObject& object) {
                                            const auto* picture = dynamic_cast<const OvPicture*>(&object);
                                            return picture &&
                                                   picture->getImageReference().location.Contains(card);
                                        }),
                  1)
            << style;
    }
}

TEST_F(NewProject, ACalendarIsFilledAndNotHandedToTheLayoutRun) {
    const OvDoc& calendar = create("Calendar::MonthPerPage", "Portrait");
    // The stored 40 pages must have no effect, as the number of months decides how long a calendar
    // is.
    settings.setStartTabPicsPerPage(false);
    settings.setStartTabNrPages(40);  // of an earlier book
    const PhotosInFolder folder(14, 1200);
    EXPECT_FALSE(fill(folder));
    // Fourteen photos for twelve months leave two over, and since the user has not agreed, this
    // fill does not go on.
    EXPECT_THAT(asked, ElementsAre(HasSubstr("2 photos will not be on them")));  // one may be on the cover
    agrees = true;
    EXPECT_TRUE(fill(folder));
    EXPECT_EQ(photosOn(calendar, 1, 12).size(), 12u);
    // The places of the months are fixed, so the photos are put in them at once and nothing is
    // left for the layout run.
    EXPECT_EQ(calendar.getPages().countPagesNeedingLayout(), 0);
    // Twelve photos fit exactly, so the fill succeeds although a question would now be answered
    // with no.
    agrees = false;
    EXPECT_TRUE(fill(PhotosInFolder(12, 1200)));
}

TEST_F(NewProject, OfManyPhotosACalendarTakesThoseThatKeepTheirHeads) {
    const OvDoc& calendar = create("Calendar::MonthPerPage", "Portrait");
    agrees = true;
    // Six of the 20 photos are upright, which leaves 14 for the 12 months.
    ASSERT_TRUE(fill(PhotosInFolder(20, 1200)));
    const std::vector<wxString> taken = photosOn(calendar, 1, 12);
    ASSERT_EQ(taken.size(), 12u);
    for (const wxString& photo : taken) {  // without 0002, 0005 and so on, which are upright
        long number = 0;
        // The base is given because the names have leading zeros: 0010 is ten here and would be
        // eight in octal.
        ASSERT_TRUE(photo.AfterLast('/').BeforeFirst('.').ToLong(&number, 10));
        EXPECT_NE(number % 3, 2) << photo;
    }
}

TEST_F(NewProject, TheMonthsOfEveryDesignShowUsualPhotosAsWideAsTheyAre) {
    int designs = 0;
    // A std::function, because the lambda calls itself for the children. A failed ASSERT leaves
    // just that call, so the walk goes on elsewhere and the count at the end falls short.
    const std::function<void(const XmlNode&)> check = [&](const XmlNode& node) {
        if (node.getName() == "create-doc" && node.getAttribute("productName").StartsWith("Calendar::")) {
            const std::vector<OvRect> places = DocType::Calendar::readPlaceholderRects(node);
            ASSERT_EQ(places.size(), 1u);
            const std::vector<DocType::PhotoSize> photos(12, {1.5, 6000});
            for (const auto& [first, parts] : DocType::shareOverMonths(12, places[0], photos)) {
                ASSERT_EQ(parts.size(), 1u);
                // The proportion of the photo divided by that of its place: 1 when they agree. A
                // place of 1.55 gives 0.97 and passes, one of 1.6 gives 0.94 and cuts off too much
                // height.
                EXPECT_GE(1.5 * parts[0].h / parts[0].w, 0.96) << node.getAttribute("style");
            }
            // Starting at each of the seven proportions in turn gives the months other neighbours.
            // With 25 photos for 12 months some have to share a place.
            for (int start = 0; start < 7; ++start) {
                std::vector<DocType::PhotoSize> mixed;
                for (int i = start; i < start + 25; ++i) {
                    constexpr double proportions[] = {1.5, 4 / 3.0, 2 / 3.0, 1.5, 0.75, 4 / 3.0, 1.5};
                    mixed.push_back({proportions[i % 7], 6000});
                }
                for (const auto& [first, parts] : DocType::shareOverMonths(12, places[0], mixed)) {
                    ASSERT_FALSE(parts.empty());
                    // From the left edge of the first photo to the right edge of the last, as a
                    // share of the place: 1 fills it and 0.85 is clearly narrower, but 0.95 is
                    // refused.
                    const double width = (parts.back().x + parts.back().w - parts.front().x) / places[0].w;
                    EXPECT_TRUE(width > 0.999 || width < 0.9)  // or it would look like a mistake
                        << node.getAttribute("style") << node.getAttribute("pageSize") << " " << width;
                }
            }
            ++designs;
        }
        for (auto child = node.firstChild(); child; child = child->nextSibling())
            if (child->type() == XmlNode::element) check(*child);
    };
    check(*Media::Store::instance().getXmlItem("pkg://StartTab/start-script.xml")->getDocument()->root());
    // Each size of a design counts here.
    EXPECT_EQ(designs, 40);
}

TEST_F(NewProject, APageOfADiaryIsFilledOnlyByPhotosThatKeepTheirHeads) {
    const PhotosInFolder folder(0);
    const auto put = [&](const char* name, int width, int height) {
        photos::save(folder.path + "/" + name, photos::makeJpeg({.width = width, .height = height}));
    };
    // On a page of 210 by 297, a proportion of 0.71, this photo of 0.75 is cut at its sides. The
    // next one is 0.67 and would lose height, so it is not allowed to fill its page.
    put("1.jpg", 1500, 2000);
    put("2.jpg", 1400, 2100);
    variables.setInt("photoPageInterval", 4);
    const OvDoc& diary = create("Diary", "Portrait");
    ASSERT_TRUE(fill(folder, true));
    EXPECT_TRUE(diary.getPage(1).hasBackground());
    const auto* whole = asExactly<OvPicture>(*diary.getPage(2).getObject(0));
    ASSERT_TRUE(whole);
    EXPECT_TRUE(whole->isUncropped());
    const OvRect safe = diary.getSafeRect(2);
    // Uniting the two rectangles adds no height, so the photo does not stick out of the safe area
    // above or below.
    EXPECT_NEAR(unite(safe, whole->getRect()).h, safe.h, 0.01);
    EXPECT_GT(whole->getRect().h, 0.85 * safe.h);
}

TEST_F(NewProject, PhotosThatMeetAtTheFoldOfADiaryAreEquallyHigh) {
    const PhotosInFolder folder(15);  // the year has no room for the others
    const std::pair<int, int> sizes[] = {{2100, 1400}, {2000, 1500}, {3000, 1000}};
    int number = 1000;
    // The numbers are indexes into sizes. The names from 1000 on sort after those of the first 15
    // photos, and the mixture brings both equal and different shapes together at a fold.
    for (const int size : {0, 1, 0, 1, 2, 1, 2})
        photos::save(wxString::Format("%s/%d.jpg", folder.path, number++),
                     photos::makeJpeg({.width = sizes[size].first, .height = sizes[size].second}));
    variables.setInt("photoPageInterval", 4);
    OvDoc& diary = create("Diary", "Portrait");
    agrees = true;
    ASSERT_TRUE(fill(folder, true));
    int alike = 0, apart = 0;
    for (int page = 2; page < diary.getNrPages(); ++page) {
        const auto photo = [&](int index) {
            return asExactly<OvPicture>(*diary.getPage(index).getObject(0));
        };
        // Only a left page with something on the page opposite can have two photos that meet.
        if (!diary.isLeftPage(page) || diary.getPage(page + 1).getObjectCount() == 0) continue;
        if (!photo(page) || !photo(page + 1)) continue;
        const OvRect left = photo(page)->getRect(), right = photo(page + 1)->getRect();
        // Equal heights may touch at the fold. Otherwise the step would show, so both photos have
        // to stay more than 10 away from it.
        if (std::abs(left.h - right.h) < 0.1) {
            ++alike;
        } else {
            const OvRect leftPage = diary.getPageRectRelative(page);
            EXPECT_LT(left.x + left.w, leftPage.x + leftPage.w - 10) << page;
            EXPECT_GT(right.x, diary.getPageRectRelative(page + 1).x + 10) << page;
            ++apart;
        }
    }
    // Both kinds have to occur, or one of the branches above would have checked nothing.
    EXPECT_GE(alike, 1);
    EXPECT_GE(apart, 1);
}

TEST_F(NewProject, ADiaryGoesOnAfterItsLastWeekOnlyWhenTheUserAgrees) {
    variables.setInt("photoPageInterval", 4);  // 15 photo pages
    const OvDoc& diary = create("Diary", "Portrait");
    const int pages = diary.getNrPages();
    // As many photos as photo pages: no question is asked and the diary keeps its length.
    const PhotosInFolder enough(15);
    EXPECT_TRUE(fill(enough, true));
    EXPECT_THAT(asked, ElementsAre());
    EXPECT_EQ(diary.getNrPages(), pages);

    // The 17 photos go into a fresh diary. It replaces the one that the reference above was taken
    // from, so the end of the test asks for the window's document.
    create("Diary", "Portrait");
    const PhotosInFolder more(17);
    EXPECT_FALSE(fill(more, true));
    EXPECT_THAT(asked, ElementsAre(HasSubstr("after the last week")));
    agrees = true;
    EXPECT_TRUE(fill(more, true));
    // After a yes the two photos without a page in the year are shown as well.
    EXPECT_EQ(photosOn(*windowDocument(), 1, windowDocument()->getNrPages()).size(), 17u);
}

TEST_F(NewProject, TheCoverOfACalendarOrDiaryTakesThePhotoThatFitsItBest) {
    const PhotosInFolder folder(3);
    const auto put = [&](const char* name, const photos::Photo& photo) {
        photos::save(folder.path + name, photos::makeJpeg(photo));
    };
    put("/0000.jpg", {.width = 2400, .height = 1600});
    put("/0001.jpg", {.width = 2400, .height = 1600, .orientation = 6});  // upright once it is turned
    // Its proportion of 0.713 is nearer to the 0.707 of the cover than the 0.667 of the turned
    // photo, so choosing by shape alone would give the wrong one.
    put("/0002.jpg", {.width = 600, .height = 842});                      // the cover's shape, but too small
    for (const wxString product : {"Calendar::MonthPerPage", "Diary"}) {
        const OvDoc& project = create(product, "Portrait");
        ASSERT_TRUE(fill(folder, product == "Diary"));
        const OvPage& cover = project.getPage(0);
        // The photo has to be the lowest object. Casting to a reference throws if it is anything
        // else, which fails the test.
        const auto& photo = dynamic_cast<const OvPicture&>(*cover.getObject(0));
        EXPECT_TRUE(photo.getImageReference().location.EndsWith("/0001.jpg")) << product;
        EXPECT_FALSE(cover.hasObjectNeedingLayout());
    }
}

TEST_F(NewProject, ACoverShowsItsWholePhotoAndNoTitleOnIt) {
    const OvPicture::PixelSize upright{2000, 3000}, wide{3000, 2250}, panorama{5000, 2000},
        square{2500, 2500};
    // The shapes of photo and cover often disagree, such as upright photos on a landscape book,
    // where filling the cover would cut off much of them.
    const std::tuple<const char*, const char*, std::vector<OvPicture::PixelSize>> cases[] = {
        {"Photobook", "Landscape", {upright, upright}},
        {"Photobook", "Landscape", {wide, wide}},
        {"Photobook", "Landscape", {square, square}},
        {"Photobook", "Portrait", {upright, upright}},
        {"Photobook", "Square", {wide, upright}},
        {"FlushMount", "Landscape", {wide, wide}},
        {"Calendar::DesktopCalendar", "Square", {upright, wide}},
        {"Diary", "Portrait", {panorama, panorama}}};
    for (const auto& [product, shape, sizes] : cases) {
        const PhotosInFolder folder(int(sizes.size()));
        for (size_t i = 0; i < sizes.size(); ++i)
            photos::save(wxString::Format("%s/%04d.jpg", folder.path, int(i)),
                         photos::makeJpeg({.width = int(sizes[i].width), .height = int(sizes[i].height)}));
        const OvDoc& project = create(product, shape);
        ASSERT_TRUE(fill(folder, product == std::string("Diary")));
        const auto& photo = dynamic_cast<const OvPicture&>(*project.getPage(0).getObject(0));
        const OvRect shown = photo.getCropOutline().getBounds();
        const auto [width, height] = photo.getPixelSize();
        // The proportion of the photo against that of its visible part. A photo of 1.33 shown at
        // 1.4 gives 0.95 and passes, shown at 1.5 it gives 0.89 and fails.
        EXPECT_NEAR(width / height * shown.h / shown.w, 1, 0.06) << product << shape;
        const OvRect cover = project.getPageRectRelative(0, true);
        // Showing the photo whole must not be reached by making it tiny, so it covers more than a
        // quarter of the cover.
        EXPECT_GT(shown.w * shown.h, cover.w * cover.h / 4) << product << shape;
        for (const OvPageObject& object : project.getPage(0).objects()) {
            const bool isTitle = object.isText() && !object.isProductStamp();
            if (!isTitle) continue;
            EXPECT_FALSE(overlaps(object.getRect(), shown)) << product << shape;
            EXPECT_FALSE(object.isCloseToPageEdge(project, project.getMarginOrigin(0), 0, 1)) << product;
        }
    }
}

TEST_F(NewProject, APhotoThatRunsOffTheCoverWearsNoHalfFrame) {
    const PhotosInFolder folder(2);
    // On the square cover a photo of 3 to 2 runs over the edge, where a frame would be cut off,
    // while a square one is seen whole and keeps its frame.
    for (const auto& [height, isSeenWhole] : {std::pair(2000, false), {3000, true}}) {
        for (int i = 0; i < 2; ++i)
            photos::save(wxString::Format("%s/%04d.jpg", folder.path, i),
                         photos::makeJpeg({.width = 3000, .height = height}));
        OvRect plain;
        // The round without a frame comes first, as its rectangle is what the second round is
        // compared with.
        for (const FrameType& frame : {FrameType(), FrameType(OvColour(), 2)}) {
            settings.setDefaultFrame(frame);
            const OvDoc& book = create("Photobook", "Square");
            const bool isFilled = fill(folder);
            // Reset before the result is asserted, because a failure leaves the test and the
            // settings are shared by the whole process.
            settings.setDefaultFrame({});
            ASSERT_TRUE(isFilled);
            const auto& photo = dynamic_cast<const OvPicture&>(*book.getPage(0).getObject(0));
            if (frame.style == FrameType::none) plain = photo.getStoredRect();
            EXPECT_EQ(photo.getFrameType(), isSeenWhole ? frame : FrameType()) << height;
            EXPECT_TRUE(isSeenWhole || isNear(photo.getStoredRect(), plain)) << "nothing more is cut off";
        }
    }
}

TEST_F(NewProject, APhotoThatWouldLeaveAStripOfTheCoverBesideItLiesInTheMiddleAboveItsTitle) {
    for (const auto& [shape, width] : {std::pair("Square", 2250), {"Square", 3000}, {"Portrait", 2250}}) {
        const PhotosInFolder folder(2);
        for (int i = 0; i < 2; ++i)
            photos::save(wxString::Format("%s/%04d.jpg", folder.path, i),
                         photos::makeJpeg({.width = width, .height = 3000}));
        const OvDoc& book = create("Photobook", shape);
        ASSERT_TRUE(fill(folder));
        const double middle = centreOf(book.getPageRectRelative(0)).x;
        const OvRect photo = book.getPage(0).getObject(0)->getRect();
        const OvRect title = titleOf(book)->getRect();
        EXPECT_NEAR(centreOf(photo).x, middle, 0.1) << shape << width;
        EXPECT_NEAR(centreOf(title).x, middle, 0.1) << shape << width;
        // The vertical coordinate grows downwards, so the lower edge of the photo may at most
        // touch the upper edge of the title.
        EXPECT_LE(photo.y + photo.h, title.y) << shape << width;
    }
}

TEST_F(NewProject, WhateverIsWrittenAsItsTitleStaysWholeOnACover) {
    // Short, with a line break, one long word without a space to break at, a long sentence, and
    // five lines: each strains the width or the height in another way.
    const char* const titles[] = {
        "Our summer", "Our summer\nin the mountains", "Donaudampfschifffahrtsgesellschaft",
        "Grandmother's eightieth birthday with all her children, grandchildren, neighbours and friends",
        "Anna and Tom\nSaint Mary's Church\n14 August 2027\nand the days\nafter"};
    const PhotosInFolder folder(3, 2400);
    for (const wxString product : {"Photobook", "Booklet"}) {
        for (const wxString shape : {"Landscape", "Portrait", "Square"}) {
            const auto styles = listStyles(create(product, shape).getDocType());
            for (size_t style = 0; style <= styles.size(); ++style) {
                OvDoc& book = create(product, shape);
                if (style > 0) declareStyle(variables, styles[style - 1], false);
                ASSERT_TRUE(fill(folder));
                // Where the cover is among the numbered pages it is page 2, otherwise page 0.
                const int cover = book.getDocType().hasCoverAmongPages() ? 2 : 0;
                OvPageObject* title = titleOf(book, cover);
                ASSERT_TRUE(title);
                for (const char* words : titles) {
                    SCOPED_TRACE(product + " " + shape + wxString::Format(" %zu ", style) + words);
                    title->setText(words);
                    // The height follows the new words only after this call, so the rectangle must
                    // not be read before it.
                    fitTextHeight(*title);
                    const OvRect text = title->getRect();
                    const OvRect safe = book.getSafeRect(cover);
                    // Two opposite corners are enough for a rectangle. The 0.01 allows for
                    // rounding.
                    EXPECT_TRUE(isInside(grown(safe, 0.01), {text.x, text.y}));
                    EXPECT_TRUE(isInside(grown(safe, 0.01), {text.x + text.w, text.y + text.h}));
                    // A long title may be written smaller to fit, but not below a size of 9.
                    EXPECT_GE(title->getTextStyle().getStyle().size, 9);
                    for (const OvPageObject& object : book.getPage(cover).objects()) {
                        // The stamp of the product and a photo that fills the cover may lie under
                        // the words, other objects may not.
                        if (&object != title && !object.isProductStamp() && !object.isBackground()) {
                            EXPECT_FALSE(overlaps(object.getRect(), text)) << object.getRect().toText();
                        }
                    }
                }
            }
        }
    }
}

TEST_F(NewProject, TheCoverOfABookletIsCentredOnItsPage) {
    const PhotosInFolder folder(3, 500);  // too small to reach the edges
    const OvDoc& booklet = create("Booklet", "Square");
    ASSERT_TRUE(fill(folder));
    // Page 2 is the front of a booklet. The middle is that of the whole page and not of the area
    // between its margins.
    const double middle = centreOf(booklet.getPageRectRelative(2)).x;
    EXPECT_NEAR(centreOf(booklet.getPage(2).getObject(0)->getRect()).x, middle, 0.01);
    EXPECT_NEAR(centreOf(titleOf(booklet, 2)->getRect()).x, middle, 0.01);
}

TEST_F(NewProject, TheWindowOfAReadyMadeCoverShowsAWholePhotoAndNothingElse) {
    const PhotosInFolder folder(2, 1600);
    for (const bool styled : {false, true}) {
        const OvDoc& book = create("KVW::WindowedPhotobook");
        if (styled) declareStyle(variables, listStyles(book.getDocType()).back(), false);
        ASSERT_TRUE(fill(folder));
        const OvRect window = *findPageWindow(book, 0);
        const Point origin = book.getMarginOrigin(0);
        int shown = 0;
        for (const OvPageObject& object : book.getPage(0).objects()) {
            if (object.isProductStamp()) continue;
            ++shown;
            EXPECT_TRUE(dynamic_cast<const OvPicture&>(object).isUncropped());
            // The window is measured from the page and the objects from the margin origin, so the
            // origin is subtracted: with a margin of 10 a window at 60 is at 50 for them.
            const OvRect seen(window.x - origin.x, window.y - origin.y, window.w, window.h);
            // Uniting an object with the window leaves the window as it is only if the object lies
            // inside it.
            EXPECT_EQ(unite(object.getRect(), seen), seen);
        }
        // Apart from the stamp there is just the photo, so a style adds neither a title nor a
        // decoration where the cover would hide them.
        EXPECT_EQ(shown, 1) << styled;
    }
}

TEST_F(NewProject, AnOldPhotoInADiaryLiesInTheMiddleOfItsCard) {
    const PhotosInFolder folder(2);
    for (int i = 0; i < 2; ++i)
        photos::save(wxString::Format("%s/%04d.jpg", folder.path, i),
                     photos::makeJpeg({.width = 640, .height = 480}));
    const OvDoc& diary = create("Diary", "Portrait");
    ASSERT_TRUE(fill(folder, true));
    for (const int page : {1, 2}) {
        ASSERT_EQ(diary.getPage(page).getObjectCount(), 2);
        // Objects are listed from the bottom to the top, so the card comes before the photo that
        // lies on it.
        const OvRect card = diary.getPage(page).getObject(0)->getRect();
        const OvRect photo = diary.getPage(page).getObject(1)->getRect();
        EXPECT_NEAR(photo.x + photo.w / 2, card.x + card.w / 2, 0.1) << page;
        const OvRect printed = diary.getPageRectRelative(page, true);  // its margins are wider at the fold
        EXPECT_NEAR(card.w, printed.w, 0.1) << page;
        EXPECT_NEAR(card.h, printed.h, 0.1) << page;
    }
}

TEST_F(NewProject, NoCoverBlowsUpAnOldPhoto) {
    const PhotosInFolder folder(3);
    for (int i = 0; i < 3; ++i)
        photos::save(wxString::Format("%s/%04d.jpg", folder.path, i),
                     photos::makeJpeg({.width = 640, .height = 480}));
    const auto styles = listStyles(create("Photobook").getDocType());
    for (size_t style = 0; style <= styles.size(); ++style) {
        const OvDoc& book = create("Photobook");
        if (style > 0) declareStyle(variables, styles[style - 1], false);
        ASSERT_TRUE(fill(folder));
        int photos = 0;
        for (const OvPageObject& object : book.getPage(0).objects()) {
            const auto* photo = asExactly<OvPicture>(object);
            // The pictures of the style are left out, as their resolution says nothing about the
            // user's photo.
            if (!photo || photo->isPackageImage()) continue;
            ++photos;
            // At 150 dots per inch 640 pixels are about 108 mm, so the photo stays at about that
            // width or smaller on every cover.
            EXPECT_GT(photo->getDpi(), 149) << style;
        }
        EXPECT_EQ(photos, 1) << style;
    }
}

TEST_F(NewProject, ACalendarsCoverIsWrittenLikeItsMonthsButNeverInLightLetters) {
    const PhotosInFolder folder(1);
    // The second name is the text style of the month in the design, whose typeface the cover has
    // to take over.
    const std::pair<const char*, const char*> cases[] = {{"Maroon", "maroonCalendarMonthTitle"},
                                                         {"Fresh", "freshCalendarMonthYearTitle"},
                                                         {"Scarlett", "scarlettCalendarMonthYearTitle"}};
    for (const auto& [design, monthStyle] : cases) {
        const OvDoc& calendar = create("Calendar::MonthPerPage", "Portrait", "a4", "Standard", design);
        ASSERT_TRUE(fill(folder));
        const TextStyleDef& style = titleOf(calendar)->getTextStyle().getStyle();
        EXPECT_EQ(style.face, calendar.getStyleSheet().find(monthStyle)->face);
        // Luminance runs from 0 for black to 1 for white, so the cover's title may be coloured but
        // has to be on the dark side.
        EXPECT_LT(wxColour(style.colour).GetLuminance(), 0.5) << design;
    }
}

TEST_F(NewProject, TheYearOnACoverFollowsItsColourUntilTheUserPicksAnother) {
    constexpr OvColour white(255, 255, 255), night(20, 30, 60), picked(90, 20, 20);
    const PhotosInFolder folder(1);
    for (const char* product : {"Calendar::MonthPerPage", "Diary"}) {
        OvDoc& project = create(product, "Portrait");
        ASSERT_TRUE(fill(folder, product == std::string("Diary")));
        OvPageObject& year = *titleOf(project);
        // Changes the cover and lets the words adapt. The colour is read from the text as drawn,
        // since that may differ from the one in its stored style.
        const auto colourOn = [&](const OvColour& cover) {
            project.coverColour = cover;
            inkWords(project);
            return getDrawnText(year).style.colour;
        };
        const OvColour designed = year.getTextStyle().getStyle().colour;
        EXPECT_EQ(colourOn(white), designed) << product;
        EXPECT_GE(contrastBetween(colourOn(night), night), leastContrast) << product;
        // Back on white the designed colour returns, so the adaptation on the dark cover has not
        // overwritten it.
        EXPECT_EQ(colourOn(white), designed) << product;

        TextStyleDef font = getDrawnText(year).style;
        font.colour = picked;
        // This mark fixes the colour: without it the words would be adapted to the dark cover
        // again.
        font.isColourPicked = true;
        setFont(year, font, project);
        EXPECT_EQ(colourOn(night), picked) << product;
    }
}

TEST_F(NewProject, TheCoverShowsTheYearsOrHasAPlaceForATitleThatPrintsNothing) {
    const PhotosInFolder folder(3);
    // Twelve months from January stay in 2027, but from February they end in January 2028, so the
    // cover names both years.
    const std::tuple<const char*, int, const char*> cases[] = {{"Calendar::MonthPerPage", 1, "2027"},
                                                               {"Calendar::MonthPerPage", 2, "2027–2028"},
                                                               {"Diary", 1, "2027"},
                                                               {"Photobook", 1, ""}};
    for (const auto& [product, month, words] : cases) {
        variables.setInt("startMonth", month);
        const OvDoc& project = create(product, "Portrait");
        ASSERT_TRUE(fill(folder, product == std::string("Diary")));
        const OvPageObject* title = titleOf(project);
        ASSERT_TRUE(title) << product;
        // The two years are joined by a dash outside ASCII, so the expected words have to be read
        // as UTF-8.
        EXPECT_EQ(title->getText(), wxString::FromUTF8(words));
        // The default text is what an empty title offers to the user; the title itself counts as a
        // placeholder until something is written.
        EXPECT_FALSE(title->getDefaultText().empty());
        EXPECT_EQ(title->isPlaceholder(), title->getText().empty()) << "a warning asks for it";
    }
}

TEST_F(NewProject, AFilledBookHasThePagesThatItsProductNeeds) {
    const auto countFilledPages = [](const OvDoc& book) {
        int count = 0;
        for (int page = 1; page <= book.getNrPages(); ++page) count += !photosOn(book, page, page).empty();
        return count;
    };
    // Twelve photos are spread over twelve pages with one each, although the minimum is two, and 8
    // of the 20 pages stay empty. From 25 photos on there is something on every page.
    for (const auto& [photos, filled, result] :
         {std::tuple{12, 12, "Result: 12 photos on about 20 pages, 8 of them empty"},
          {25, 20, "Result: 25 photos on about 20 pages"},
          {48, 20, "Result: 48 photos on about 20 pages"}}) {
        // 0 stands for the usual range of 2 to 4 photos, 3 for exactly three on a page. The number
        // of filled pages is the same for both.
        for (const int fixed : {0, 3}) {
            const OvDoc& book = create("Photobook");
            variables.setInt("minNrPicsPerPage", fixed ? fixed : 2);
            variables.setInt("maxNrPicsPerPage", fixed ? fixed : 4);
            const DocType::Sharing sharing{.pages = 20, .minimum = 2, .maximum = 4};
            EXPECT_EQ(describeResult(planFilling(book, photos, sharing), book.getDocType()), result);
            ASSERT_TRUE(fill(PhotosInFolder(photos)));
            EXPECT_EQ(book.getNrPages(), 20) << photos;
            EXPECT_EQ(countFilledPages(book), filled) << photos;
        }
    }

    settings.setStartTabPicsPerPage(false);
    settings.setStartTabNrPages(30);
    const OvDoc& empty = create("Photobook");
    // The folder of the last fill is still in the list. Without it there is nothing to share out,
    // and the stored number of 30 pages is used as it is.
    variables.remove("photoFolderList");
    EXPECT_TRUE(fillWithChosenFolders());
    EXPECT_EQ(empty.getNrPages(), 30);
}

TEST_F(NewProject, ThePhotosOfABookletBeginAfterItsCoverWhichGetsOne) {
    for (const bool styled : {false, true}) {
        const OvDoc& booklet = create("Booklet");
        if (styled) declareStyle(variables, listStyles(booklet.getDocType()).back(), false);
        ASSERT_TRUE(fill(PhotosInFolder(18)));
        EXPECT_EQ(photosOn(booklet, 1, 1).size(), 0u);
        EXPECT_EQ(photosOn(booklet, 2, 2).size(), 1u);
        const OvRect cover = booklet.getPage(2).getObject(0)->getRect();
        // All 18 photos are on the pages after the cover, so the one on the cover is shown a
        // second time and not taken away from them.
        EXPECT_EQ(photosOn(booklet, 3, booklet.getNrPages()).size(), 18u);
        EXPECT_EQ(booklet.getNrPages() % 4, 0);
        // The pages come in fours, and the photos have to reach the last one instead of leaving it
        // blank.
        EXPECT_FALSE(photosOn(booklet, booklet.getNrPages(), booklet.getNrPages()).empty());

        variables.setString("layoutType", "Template");
        OvDoc copy(booklet);
        LayoutProgress progress;
        const PageList pages =
            layOutPages(innerPagesOf(booklet), copy, *LayoutOptions::fromScript(engine), progress);
        const auto isCoverPhoto = [&](const OvPageObject& object) { return object.getRect() == cover; };
        // Index 1 is page 2, the cover. Its photo keeps its rectangle, so the layout run has not
        // treated it like an ordinary page.
        EXPECT_TRUE(std::ranges::any_of(pages.at(1).objects(), isCoverPhoto)) << styled;
    }
}

TEST_F(NewProject, ABookletHasNoBlankPagesWhateverItsStyle) {
    const auto styles = listStyles(create("Booklet").getDocType());
    ASSERT_FALSE(styles.empty());
    for (size_t style = 0; style <= styles.size(); ++style) {
        // The numbers lie around the steps of four pages: 8 pages leave 6 for photos, enough for 6
        // to 12 of them at one or two per page, while 13 need 12 pages, of which 10 have to be
        // filled.
        for (const int photos : {6, 7, 8, 9, 10, 11, 12, 13, 14, 25}) {
            const OvDoc& booklet = create("Booklet");
            variables.setInt("minNrPicsPerPage", 1);
            variables.setInt("maxNrPicsPerPage", 2);
            if (style > 0) declareStyle(variables, styles[style - 1], false);
            const PhotosInFolder folder(photos);
            ASSERT_TRUE(fill(folder));
            EXPECT_EQ(booklet.getNrPages() % 4, 0);
            for (int page = 3; page <= booklet.getNrPages(); ++page)
                EXPECT_FALSE(photosOn(booklet, page, page).empty()) << style << " " << photos << " " << page;
        }
    }
}

TEST_F(NewProject, TheCoverOfAStyleShowsNoPhotoThatIsLeftOut) {
    const OvDoc& album = create("FlushMount");
    declareStyle(variables, listStyles(album.getDocType()).back(), false);
    // Comes after declareStyle(), so that this limit has the last word.
    variables.setInt("maxNrPicsPerPage", 1);
    agrees = true;
    ASSERT_TRUE(fill(PhotosInFolder(102)));
    // One photo per page leaves room for 100 of the 102.
    EXPECT_THAT(asked, ElementsAre(HasSubstr("2 photos will not be used")));
    const std::vector<wxString> used = photosOn(album, 1, album.getNrPages());
    EXPECT_EQ(used.size(), 100u);
    const std::vector<wxString> onCover = photosOn(album, 0, 0);
    ASSERT_EQ(onCover.size(), 1u);
    // The photo on the cover has to be one of those inside. A count of 0 would mean that it was
    // chosen from the two that were left out.
    EXPECT_EQ(std::ranges::count(used, onCover[0]), 1) << onCover[0];
}

TEST_F(NewProject, NoCoverShowsTheNameOfAFile) {
    settings.setUseFilenameAsCaption(true);
    const auto styles = listStyles(create("Photobook").getDocType());
    const PhotosInFolder folder(3);
    for (size_t style = 0; style <= styles.size(); ++style) {
        const OvDoc& book = create("Photobook");
        if (style > 0) declareStyle(variables, styles[style - 1], false);
        ASSERT_TRUE(fill(folder));
        // The files are called 0000.jpg and so on, so a caption made from a name would begin with
        // these zeros.
        for (const OvPageObject& object : book.getPage(0).objects())
            EXPECT_FALSE(object.getText().StartsWith("000")) << style;
    }
    settings.setUseFilenameAsCaption(false);
}

TEST_F(NewProject, OffersTheStylesOfAShapeByTheirNames) {
    // Writes each label with the number of entries in its style, so one string fixes the order,
    // the names and the sizes of the groups.
    const auto labels = [](const std::vector<Style>& styles) {
        wxString text;
        for (const Style& style : styles) text << style[0]->label << style.size() << " ";
        return text;
    };
    const DocType::Base& book = create("Scrapbook", "Square").getDocType();
    // For one product a style has one entry, the one of its shape. A group has an entry for each
    // of the three shapes.
    EXPECT_EQ(labels(listStyles(book)), "Gallery1 Linen1 Mosaic1 Night1 ");
    EXPECT_EQ(labels(listStyleGroups(book)), "Gallery3 Linen3 Mosaic3 Night3 ");

    declareStyle(variables, listStyles(book)[0], false);
    EXPECT_EQ(variables.getString("stylePath"), "pkg://Gallery/Gallery_SQ.qbk");
    EXPECT_EQ(variables.getInt("maxNrPicsPerPage"), 4);
    // Without any photo the plan still has pages, the 20 that are stored in the settings or that
    // the book needs at least.
    EXPECT_EQ(planFilling(*windowDocument(), engine, listPhotos({}, false), false).pages, 20);
    // With true the whole group is declared, and each shape gets a variable of its own that ends
    // in its two letters.
    declareStyle(variables, listStyleGroups(book)[1], true);
    EXPECT_EQ(variables.getString("stylePathPT"), "pkg://Linen/Linen_PT.qbk");
    EXPECT_TRUE(variables.getBool("quickbookPageFormatLS"));
    EXPECT_FALSE(variables.getBool("onlyOneQuickbookPageFormat"));

    // A diary has no styles to offer, and the answer is an empty list rather than an error.
    EXPECT_EQ(labels(listStyles(create("Diary", "Portrait").getDocType())), "");
}
