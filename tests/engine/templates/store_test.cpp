/*
 * Checks how a template is picked for the photos of a page and fitted to them, and how templates
 * and whole book styles are stored, listed and filled in. The choosing tests put hand-made
 * templates into a small store of their own, call chooseBestTemplate and measure where the photos
 * end up. Where several templates are good the choice may vary from call to call, so many checks
 * run in rounds. Later tests go through the media store, files in the home directory and an edited
 * book; as that store is shared by the whole process, a test that adds templates to it must take
 * them out again.
 */
#include <wx/ffile.h>
#include <wx/log.h>

#include "engine/media/packagelist.h"
#include "engine/media/store.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/page/decoration.h"
#include "engine/templates/choosebesttemplate.h"
#include "engine/templates/itemgroups.h"
#include "engine/templates/layouts.h"
#include "engine/templates/quickbook.h"
#include "engine/templates/savedtemplates.h"
#include "engine/values/rects.h"
#include "support/photos.h"

using namespace Ov;
using Template::Doc;

namespace {

// Offers exactly the templates added to it. The arguments of collect are ignored, so neither the
// number of photos nor the product filters anything here, and a refusal must come from
// chooseBestTemplate itself.
class FixedStore : public Template::StoreBase {
public:
    // Stores a copy, so changing the caller's Doc afterwards has no effect on a store that already
    // holds it.
    void add(const Doc& doc) { m_docs.push_back(std::make_shared<Doc>(doc)); }

private:
    Template::Docs collect(int, const DocType::Base&) const override { return m_docs; }
    Template::Docs m_docs;
};

class TemplateStore : public testing::Test {
protected:
    // The media store outlives the fixture, so it is rescanned before each test.
    void SetUp() override { content.rescanPackages(); }
    int countSaved() const {
        return int(std::ranges::count(Template::Store().templatesFor(PageFormat::landscape, product), "Saved",
                                      &Doc::category));
    }
    /// Folders of so many photos.
    static std::vector<wxString> writePhotos(int count) {
        // The count is part of the folder name, so sets of different sizes don't mix. Two-digit
        // names keep alphabetical and numerical order the same for up to 100 photos, which the
        // tests of filling order need.
        const wxString folder = wxString::Format("%s/photos%d", wxGetHomeDir(), count);
        wxMkdir(folder);
        const auto jpeg = photos::makeJpeg({.width = 60, .height = 40});
        for (int i = 0; i < count; ++i) photos::save(wxString::Format("%s/%02d.jpg", folder, i), jpeg);
        return {folder};
    }

    const TestBook product;
    Media::Store& content = Media::Store::instance();
};

TEST_F(TemplateStore, TheBestTemplateCropsLittleAndNoPhotoMuch) {
    const auto book = makeBook(1);
    const OvRect wide(0, 0, 90, 60);
    // Builds a fresh store for each call, so that changes made to the template between the checks
    // take effect.
    const auto choose = [&](const Doc& doc, const std::vector<double>& photos, bool skipQuickPages = false) {
        FixedStore store;
        store.add(doc);
        return chooseBestTemplate(store, makePhotoPage(photos), *book, 1, {0.15, false, skipQuickPages})
            .has_value();
    };
    Doc one = makeTemplate({wide});
    // The place has the proportion 1.5. A photo of 4/3 loses 1 - 1.333 / 1.5 = 0.11, below the
    // limit of 0.15, while one of 1.2 loses 0.2 and is refused.
    EXPECT_TRUE(choose(one, {4 / 3.0}));
    EXPECT_FALSE(choose(one, {1.2}));
    EXPECT_FALSE(choose(one, {1.5, 1.5}));
    // Three photos fit exactly and the upright one would lose 1 - 0.75 / 1.5 = 0.5. The mean of
    // 0.125 is under the limit, so this fails if the loss is averaged instead of being checked for
    // each photo.
    EXPECT_FALSE(choose(makeTemplate({wide, wide, wide, wide}), {1.5, 1.5, 1.5, 0.75}));
    one.quickPage = true;
    EXPECT_TRUE(choose(one, {1.5}));
    EXPECT_FALSE(choose(one, {1.5}, true));
    one.useForAuto = false;
    EXPECT_FALSE(choose(one, {1.5}));
}

TEST_F(TemplateStore, ATemplateGoesWithThePagesBeforeIt) {
    const auto book = makeBook(4);
    // All three places have the proportion 1.5 of the photo, so cropping can't decide between them
    // and the difference must come from the pages before.
    const OvRect large(13, 15, 270, 180), middle(73, 55, 150, 100), small(118, 85, 60, 40);
    FixedStore store;
    for (const OvRect& place : {large, middle, small}) store.add(makeTemplate({place}));
    const OvPage photo = makePhotoPage({1.5});
    const auto widthAfter = [&](const std::vector<OvRect>& before, int index) {
        std::vector<OvPage> pages;
        for (const OvRect& rect : before) {
            pages.emplace_back();
            // A page of small photos gets four of them, all in the same place, the others get one.
            for (int i = rect == small ? 4 : 1; i > 0; --i) pages.back().addObject(makePhoto("x", rect));
        }
        // The choice holds pointers into the vector, so they are taken only after the last page is
        // in it; a later emplace_back could move the pages and leave the pointers dangling.
        Template::Choice choice{0.15};
        for (const OvPage& page : pages) choice.before.push_back(&page);
        return chooseBestTemplate(store, photo, *book, index, choice)->page.getObject(0)->getRect().w;
    };
    for (int round = 0; round < 20; ++round) {
        EXPECT_NEAR(widthAfter({large, middle}, 2), 60, 1);         // neither again
        EXPECT_NE(std::lround(widthAfter({small}, 3)), 270);        // no giant beside stamps
        EXPECT_NEAR(widthAfter(std::vector(6, small), 2), 270, 1);  // now and then
    }
}

TEST_F(TemplateStore, PhotosAreAsHighAsThoseOnTheFacingPageIfTheyNearlyAre) {
    const auto book = makeBook(4);
    OvPage left;
    left.addObject(makePhoto("x", {63, 45, 150, 100}));
    // The photo on the left page runs from 45 to 145, with its middle at 95. The first two places
    // share that middle and are 116 and 88 high, near enough to be brought to 100. The third has
    // the same middle but is too large, and the fourth has its middle at 78.
    const struct {
        OvRect place;
        double height;
    } cases[] = {{{51, 37, 174, 116}, 100},    // would look like a mistake
                 {{72, 51, 132, 88}, 100},     // the same
                 {{18, 15, 240, 160}, 160},    // large beside small is meant
                 {{51, 20, 174, 116}, 116},    // they don't stand in one line
                 {{-15, 37, 174, 116}, 116}};  // reaches the edge, and must go on doing so
    // A picture under the whole page must not disturb the lining up. It also takes the bottom
    // position, which is why the photo is looked up by name below.
    OvPicture paper("pkg://Backgrounds/paper.jpg", OvRect(-13, -13, 303, 216), false);
    paper.setBackgroundFromPackage(true);
    for (const auto& [place, height] : cases) {
        Doc layout = makeTemplate({place});
        layout.page.insertObjectAtBottom(paper);
        FixedStore store;
        store.add(layout);
        Template::Choice choice{0.15};
        choice.before = {&left};
        // The same left page is passed for both indexes, so the index alone decides whether it
        // counts as facing: it lies opposite page 3, but not opposite page 2.
        const auto heightOn = [&](int index) {
            return named(chooseBestTemplate(store, makePhotoPage({1.5}), *book, index, choice)->page, "a")
                .getRect()
                .h;
        };
        EXPECT_NEAR(heightOn(3), height, 0.5) << place.toText();
        EXPECT_NEAR(heightOn(2), place.h, 0.5) << "the page before is overleaf";
    }
}

TEST_F(TemplateStore, PhotosKeepOffTheEdgesWhereTheirHeadsWouldBeCutOrTheStyleDoes) {
    const auto book = makeBook(3);
    // The places have the proportions 1.33 and 1.40. A photo of 1.5 is wider than both and loses
    // something at its sides, whereas one of 4/3 in the larger place loses height, and so perhaps
    // a head.
    const OvRect inside(32, 15, 213, 160), overEdges(-13, -13, 303, 216);
    FixedStore store;
    for (const OvRect& place : {inside, overEdges}) store.add(makeTemplate({place}));
    const auto isInside = [&](double proportions, bool keepOffEdges) {
        Template::Choice choice{.threshold = 0.15, .keepOffEdges = keepOffEdges};
        // 250 lies between the widths 213 and 303. It still tells them apart if the inner place is
        // widened to suit the photo: 160 high at 1.5 makes 240.
        return chooseBestTemplate(store, makePhotoPage({proportions}), *book, 1, choice)
                   ->page.getObject(0)
                   ->getRect()
                   .w < 250;
    };
    int usually = 0;
    for (int round = 0; round < 30; ++round) {
        usually += isInside(1.5, false);
        EXPECT_TRUE(isInside(1.5, true));
        EXPECT_TRUE(isInside(4 / 3.0, false)) << "the edge would cut its top";
    }
    // Without keepOffEdges both places must turn up within the 30 rounds.
    EXPECT_TRUE(usually > 0 && usually < 30) << usually;

    Template::Choice choice{.threshold = 0.15, .keepOffEdges = true};
    const OvPage photo = makePhotoPage({1.5});
    const OvPage first = chooseBestTemplate(store, photo, *book, 2, choice)->page;
    // Six equal pages would normally call for something different, and the only other template
    // here reaches over the edges. The wish to keep off them has to win.
    choice.before.assign(6, &first);
    const OvPage next = chooseBestTemplate(store, photo, *book, 2, choice)->page;
    EXPECT_FALSE(Template::reachesBleed(next, PageArea::of(*book, 2))) << "not for a change either";

    // The shapes fit almost perfectly, with a loss of about 1 - 2.467 / 2.5 = 0.013, and
    // keepOffEdges isn't set. What rules the template out is the strip lost over the edge, 3 of a
    // height of 60.
    FixedStore wall;
    wall.add(makeTemplate({{-13, -13, 148, 60}, {140, -13, 150, 60}}));
    EXPECT_FALSE(chooseBestTemplate(wall, makePhotoPage({2.5, 2.5}), *book, 1, {0.15}))
        << "3 mm are much of a small photo";
}

/// What is cut off a photo on a page, as a part of its larger side.
double lossOf(const OvPageObject& photo, double proportion) {
    const OvRect rect = photo.getRect();
    // One of the two quotients is at most 1, so the smaller one gives the part that stays visible
    // whichever side is cut. A place of 90 x 60 with a photo of 1.2 gives 1.25 and 0.8, a loss of
    // 0.2.
    return 1 - std::min(rect.w / rect.h / proportion, proportion * rect.h / rect.w);
}

TEST_F(TemplateStore, PlacesTakeTheShapeOfTheirPhotosAndKeepInLine) {
    const auto book = makeBook(1);
    // The gaps are 5 both ways: 62 + 96 + 5 = 163 and 63 + 64 + 5 = 132. The checks expect them to
    // survive the reshaping.
    const OvRect wide(62, 63, 96, 64), upright(163, 63, 48, 64), below(62, 132, 96, 64);
    const struct {
        std::vector<OvRect> places;
        std::vector<double> photos;
    } cases[] = {{{wide}, {4 / 3.0}},
                 {{wide}, {1.6}},
                 {{wide, upright}, {1.6, 0.75}},
                 {{wide, upright}, {4 / 3.0, 0.7}},
                 {{wide, below}, {4 / 3.0, 1.5}}};
    for (const auto& [places, photos] : cases) {
        FixedStore store;
        store.add(makeTemplate(places));
        const auto fitted = chooseBestTemplate(store, makePhotoPage(photos), *book, 1, {0.15});
        ASSERT_TRUE(fitted);
        const OvRect first = named(fitted->page, "a").getRect();
        EXPECT_LT(lossOf(named(fitted->page, "a"), photos[0]), 0.01);
        EXPECT_NEAR(first.y, wide.y, 0.1);
        if (places.size() < 2) continue;
        const OvRect second = named(fitted->page, "b").getRect();
        EXPECT_LT(lossOf(named(fitted->page, "b"), photos[1]), 0.01);
        // Places with the same top form a row and must keep a common top and height; otherwise
        // they form a column and must keep a common left side and width.
        const bool isBeside = places[1].y == places[0].y;
        EXPECT_NEAR(second.x, isBeside ? first.x + first.w + 5 : first.x, 0.1);
        EXPECT_NEAR(second.y, isBeside ? first.y : first.y + first.h + 5, 0.1);
        EXPECT_NEAR(isBeside ? second.h : second.w, isBeside ? first.h : first.w, 0.1);
    }
}

TEST_F(TemplateStore, PhotosBesideOneAsHighAsThePageStayInItsMiddle) {
    const auto book = makeBook(1);
    const OvRect page = book->getPageRectRelative(1);
    FixedStore store;
    // The first place suits a photo of 2/3 exactly. The other two form a column from 15 to 175. At
    // a width of 112, photos of 1.5 and 4/3 need heights of 74.7 and 84, which with the gap is
    // more than the 160 there are, so the column can't just keep its top. Both orders are tried.
    store.add(makeTemplate({{-13, -13, 144, 216}, {146, 15, 112, 77.5}, {146, 97.5, 112, 77.5}}));
    for (const auto& photos : {std::vector{2 / 3.0, 1.5, 4 / 3.0}, {2 / 3.0, 4 / 3.0, 1.5}}) {
        const auto fitted = chooseBestTemplate(store, makePhotoPage(photos), *book, 1, {0.15});
        ASSERT_TRUE(fitted);
        const OvRect column = unite(named(fitted->page, "b").getRect(), named(fitted->page, "c").getRect());
        EXPECT_NEAR(centreOf(column).y, centreOf(page).y, 0.1);
        EXPECT_LT(lossOf(named(fitted->page, "b"), photos[1]), 0.01);
    }
}

TEST_F(TemplateStore, PhotosStayFlushWithWhatStandsAroundThem) {
    const auto book = makeBook(4);
    // The row spans both places with their gap, from 62 to 211, and gives the outer sides that the
    // photos must keep.
    const OvRect wide(62, 63, 96, 64), upright(163, 63, 48, 64), row(62, 63, 149, 64);
    const auto fit = [&](const Doc& layout, const std::vector<double>& photos) {
        FixedStore store;
        store.add(layout);
        return chooseBestTemplate(store, makePhotoPage(photos), *book, 3, {0.15})->page;
    };
    const auto addPicture = [](Doc& layout, const OvRect& rect) {
        OvPicture picture("pkg://Embellishments/card-cream.png", rect, false);
        picture.resizeTo(rect);
        picture.setEmbellishment(true);
        picture.setTag(decorationTag, "1");
        // Goes beneath the photos and becomes object 0, which the check of the mat relies on.
        layout.page.insertObjectAtBottom(picture);
    };
    const auto addText = [](Doc& layout, const OvRect& rect) {
        OvText text;
        text.setRect(rect);
        text.setPlaceholder(true);
        layout.page.addObject(text);
    };
    const auto expectFlush = [&](const OvPage& page) {
        const OvRect last = named(page, "b").getRect();
        EXPECT_NEAR(named(page, "a").getRect().x, row.x, 0.1);
        EXPECT_NEAR(last.x + last.w, row.x + row.w, 0.1);
    };

    // A place that reaches over the edges keeps its full width, though the photo of 4/3 is then
    // cropped by 0.11; shrinking it would bare the edge.
    Doc overEdges = makeTemplate({{-13, -13, 303, 202}});
    EXPECT_NEAR(named(fit(overEdges, {4 / 3.0}), "a").getRect().w, 303, 0.1);

    // To fill the width uncropped, the row would have to be 144 / (4/3 + 0.75) = 69 high instead
    // of 64, towards a text only 8 below it. If the first photo bore the crop alone it would lose
    // 0.11, so the limit of 0.1 shows that both give way.
    Doc aboveText = makeTemplate({wide, upright});
    addText(aboveText, {row.x, 135, row.w, 40});
    const OvPage withText = fit(aboveText, {4 / 3.0, 0.75});
    expectFlush(withText);
    EXPECT_LT(lossOf(named(withText, "a"), 4 / 3.0), 0.1) << "the other one shares the loss";

    // Here the panel begins 13 below the row, so it can grow to the 69 it needs and nothing has to
    // be cropped.
    Doc abovePanel = makeTemplate({wide, upright});
    addText(abovePanel, {row.x, 150, row.w, 30});
    addPicture(abovePanel, {-13, 140, 303, 63});
    const OvPage withPanel = fit(abovePanel, {4 / 3.0, 0.75});
    expectFlush(withPanel);
    EXPECT_LT(lossOf(named(withPanel, "a"), 4 / 3.0), 0.01) << "it has room above and below";

    // The mat stands out by 9 on all sides of the place. When the photo is reshaped, the mat must
    // follow and keep that margin left and right.
    Doc onMat = makeTemplate({wide});
    addPicture(onMat, {53, 54, 114, 82});
    const OvPage withMat = fit(onMat, {4 / 3.0});
    const OvRect photo = named(withMat, "a").getRect();
    const OvRect mat = withMat.getObject(0)->getRect();
    EXPECT_LT(lossOf(named(withMat, "a"), 4 / 3.0), 0.01);
    EXPECT_NEAR(photo.x - mat.x, 9, 0.1);
    EXPECT_NEAR(mat.x + mat.w - photo.x - photo.w, 9, 0.1);
}

TEST_F(TemplateStore, ATemplateUsesItsPageWell) {
    const auto book = makeBook(1);
    // The photos have the proportion 1.5, as all these places do or nearly do, so only the use of
    // the page separates the two. The worse template is added first, so taking the first that fits
    // would fail.
    const struct {
        const char* fault;
        std::vector<OvRect> better, worse;
    } cases[] = {
        {"half the page is blank", {{73, 55, 150, 100}}, {{0, 30, 150, 100}}},
        {"a stamp beside a giant",
         {{20, 30, 120, 80}, {150, 30, 120, 80}},
         {{20, 30, 210, 140}, {240, 30, 45, 30}}},
        {"tiny with much room", {{73, 55, 150, 100}}, {{118, 85, 60, 40}}},
        {"a strip at the spine of a page that faces none", {{73, 55, 150, 100}}, {{0, -1, 290, 193}}},
    };
    for (const auto& [fault, better, worse] : cases) {
        FixedStore store;
        store.add(makeTemplate(worse));
        store.add(makeTemplate(better));
        const OvPage photos = makePhotoPage(std::vector(better.size(), 1.5));
        for (int round = 0; round < 10; ++round) {
            const auto fitted = chooseBestTemplate(store, photos, *book, 1, {0.15});
            EXPECT_NEAR(named(fitted->page, "a").getRect().w, better[0].w, 1) << fault;
        }
    }
}

TEST_F(TemplateStore, AnOldPhotoStaysSmallEnoughToPrintWell) {
    const auto book = makeBook(1);
    FixedStore store;
    // Over the full width of 240 mm, 640 pixels give only about 68 dpi. At 150 dpi the photo may
    // be 640 / 150 * 25.4 = 108 mm wide, so the place has to shrink.
    store.add(makeTemplate({{20, 20, 240, 180}}));
    const wxString file = wxGetHomeDir() + "/old.jpg";
    photos::save(file, photos::makeJpeg({.width = 640, .height = 480}));
    OvPage page;
    page.addObject(OvPicture("file://" + file, book->getDocType().getPageFormat()));
    const auto fitted = chooseBestTemplate(store, page, *book, 1, {0.15});
    ASSERT_TRUE(fitted);
    EXPECT_NEAR(fitted->page.getObject(0)->getDpi(), 150, 0.5);
}

TEST_F(TemplateStore, OnLeftPagesAnOldPhotoStaysInTheSmallPlaceToo) {
    const auto book = makeBook(2);
    // The photo of 640 pixels has about 232 dpi at a width of 70, but only 96 at 170, so it must
    // get the small place. The second template is the mirror image of the first, which keeps the
    // large place from always being on the same side when mirroring is asked for.
    const OvRect small(20, 20, 70, 52.5), large(95, 20, 170, 127.5);
    FixedStore store;
    store.add(makeTemplate({small, large}));
    store.add(makeTemplate({{20, 20, 170, 127.5}, {195, 20, 70, 52.5}}));
    OvPage page;
    for (const int width : {640, 4000}) {
        const wxString file = wxString::Format("%s/%d.jpg", wxGetHomeDir(), width);
        photos::save(file, photos::makeJpeg({.width = width, .height = width * 3 / 4}));
        page.insertObjectAtBottom(OvPicture("file://" + file, book->getDocType().getPageFormat()));
    }
    for (int round = 0; round < 5; ++round) {
        const auto fitted = chooseBestTemplate(store, page, *book, 2, {.threshold = 0.15, .mirror = true});
        ASSERT_TRUE(fitted);
        EXPECT_GT(named(fitted->page, "640").getDpi(), 149);
        EXPECT_GT(named(fitted->page, "4000").getRect().w, 150);
    }
}

TEST_F(TemplateStore, ACroppedPhotoGetsAPlaceOfItsOwnAndSpoilsNoOther) {
    const auto book = makeBook(1);
    FixedStore store;
    store.add(makeTemplate({{62, 20, 120, 80}, {62, 105, 120, 80}}));
    store.add(makeTemplate({{32, 63, 96, 64}, {133, 63, 48, 64}}));
    OvPage page = makePhotoPage({1.5, 1.5});
    // Gives the shown width as a part of the whole picture's width; 1 means that nothing is cut
    // off at the sides.
    const auto shownOf = [](const OvPage& each, const wxString& name) {
        return named(each, name).getLocalRect().w / named(each, name).getStoredRect().w;
    };
    // This crop starts below the top of the photo, so it counts as chosen on purpose and must be
    // kept, without the other photo being cropped for it.
    page.getObject(1)->setSize({55, 4, 33, 50});  // one person of several
    const auto fitted = chooseBestTemplate(store, page, *book, 1, {0.15});
    ASSERT_TRUE(fitted);
    EXPECT_LT(shownOf(fitted->page, "a"), 0.5);
    EXPECT_GT(shownOf(fitted->page, "b"), 0.95);

    // This one starts right at the top, as a crop left over from an upright place does, so the
    // photo may be shown whole again.
    page.getObject(1)->setSize({25, 0, 40, 60});  // by an upright place
    const auto whole = chooseBestTemplate(store, page, *book, 1, {0.15});
    ASSERT_TRUE(whole);
    EXPECT_GT(shownOf(whole->page, "a"), 0.95);
}

TEST_F(TemplateStore, WordsAndAPhotoAsTheBackgroundStayVisible) {
    const auto book = makeBook(1);
    // The words stand between 130 and 150, clear of the upper place, which ends at 100, but inside
    // the lower one, which runs from 80 to 180. The place over the edges would hide a background
    // photo entirely.
    const OvRect above(60, 0, 150, 100), below(60, 80, 150, 100), overEdges(-13, -13, 303, 216);
    const auto topOf = [&](const OvPage& page, const OvRect& other) {
        FixedStore store;
        for (const OvRect& place : {above, other}) store.add(makeTemplate({place}));
        return chooseBestTemplate(store, page, *book, 1, {0.15})->page;
    };
    OvPage withWords = makePhotoPage({1.5});
    withWords.addObject(makeText("A day at the sea", {80, 130, 100, 20}));
    OvPage onPhoto = makePhotoPage({1.5});
    OvPicture background = makePhoto("x", overEdges);
    background.setBackground(true);
    onPhoto.insertObjectAtBottom(background);
    for (int round = 0; round < 10; ++round) {
        EXPECT_NEAR(named(topOf(withWords, below), "a").getRect().y, above.y, 1);
        EXPECT_NEAR(named(topOf(onPhoto, overEdges), "a").getRect().w, above.w, 1);
    }
}

TEST_F(TemplateStore, SavedTemplatesComeAndGoAndADamagedOneIsLeftOut) {
    // Keeps the log silent until the end of the test, as a damaged file is read on purpose.
    const wxLogNull quiet;
    const auto book = makeBook(2);
    book->getPage(2) = makePhotoPage({1.5, 1.5});
    Template::saveAllPages(*book);
    const wxString first = Template::savedTemplatePath(PageFormat::landscape, 0, "0010");
    const wxString second = Template::savedTemplatePath(PageFormat::landscape, 2, "0020");
    ASSERT_TRUE(second.EndsWith("/LS_02_0020.qft") && wxFileExists(second));
    // Saving writes the files but doesn't yet offer them; a template has to be added to the media
    // store first, and adding it twice must not list it twice.
    EXPECT_EQ(countSaved(), 0);
    content.addUserTemplate(second);
    content.addUserTemplate(second);
    EXPECT_EQ(countSaved(), 1);

    // The temporary file object closes at the end of the statement, so the damaged content is on
    // disk before the rescan. The file is still listed by its path but yields no template.
    wxFFile(first, "w").Write("damaged");
    content.rescanPackages();
    EXPECT_EQ(countSaved(), 1);
    EXPECT_EQ(Template::listSavedTemplates(PageFormat::landscape), (std::vector{first, second}));
    Template::saveReshapedTwins();
    std::vector<wxString> paths;
    for (const int orientation : {1, 2, 3}) {
        for (const wxString& path : Template::listSavedTemplates(orientation)) paths.push_back(path);
    }
    EXPECT_EQ(paths.size(), 4u);
    // Both the file and its entry must go. With the last entry the package itself disappears, so
    // nothing is left for the tests that follow.
    for (const wxString& path : paths) {
        wxRemoveFile(path);
        content.removeUserTemplate(path);
    }
    EXPECT_FALSE(content.getPackageList()->getPackage("UserTemplates"));
}

TEST_F(TemplateStore, AllTemplatesAreWrittenAsAProjectForEachShape) {
    const Template::Store store;
    store.saveAsQMT(wxGetHomeDir() + "/All.qmt");
    OvDoc read(product.clone());
    // The shape is put into the name given to saveAsQMT, and the project for it has one page for
    // each template of that shape.
    read.load(wxGetHomeDir() + "/All PT.qmt.qbk");
    EXPECT_EQ(read.getDocType().getPageFormat().orientation, PageFormat::portrait);
    EXPECT_EQ(size_t(read.getNrPages()), store.templatesFor(PageFormat::portrait, read.getDocType()).size());
}

TEST_F(TemplateStore, AQuickBookCountsItsPagesInTurn) {
    const std::shared_ptr<OvDoc> project = makeBook(2);
    // The braces hold a count and a value, so this is a page of two equal places, and the next one
    // has three.
    project->getPage(1) = makeTemplate({2, OvRect(0, 0, 9, 9)}).page;
    project->getPage(2) = makeTemplate({3, OvRect(0, 0, 9, 9)}).page;
    const QuickBook book(Media::StreamQuickBookItem({}, nullptr, "Photobook"), project);
    EXPECT_EQ(book.getMaxPhotosPerPage(), 3);
    // The pages take 2 and 3 photos and are then used again from the start: 7 photos need 2 + 3 +
    // 2, thus three pages, and 3 already need the second.
    for (const auto& [photos, pages] : {std::pair{0, 0}, {2, 1}, {3, 2}, {5, 2}, {7, 3}})
        EXPECT_EQ(book.countPagesForPhotos(photos), pages) << photos;
}

/// One that doesn't leave them to a layout run.
QuickBook styleWithPagesInOrder() {
    // Takes the info and the pages of a shipped style but builds the item anew, so the style
    // doesn't work as the shipped one would.
    const auto shipped = Media::Store::instance().getQuickBookItem("pkg://Mosaic/Mosaic_LS.qbk");
    return {Media::StreamQuickBookItem(shipped->info(), nullptr, "Photobook"),
            Template::readProject(*shipped)};
}

TEST_F(TemplateStore, AQuickBookLeavesNoPageOfEmptyPlacesWhilePhotosCouldStandThere) {
    for (const int photos : {20, 33}) {
        TestBook product;
        // autoFill gets no document; its result shows up in this one, so the edited book has to
        // exist before the call.
        EditedBook book(makeBook(1, product), 1);
        EXPECT_TRUE(styleWithPagesInOrder().autoFill(writePhotos(photos), {}));
        EXPECT_EQ(book.document.getNrPages(), 20);
        for (int page = 1; page <= book.document.getNrPages(); ++page)
            EXPECT_GT(book.document.getPage(page).countPictures(false, false, false), 0) << page;
    }
}

TEST_F(TemplateStore, AQuickBookFillsItsPagesInOrderAndAsksWhenThereAreTooManyPhotos) {
    const QuickBook style = styleWithPagesInOrder();
    TestBook small;
    small.maximum = 2;
    // The photos are copies of one JPEG, so sorting by name gives them a known order.
    small.setPhotoSortOrder(PhotoSortOrder::byName);
    EditedBook book(makeBook(1, small), 1);
    const auto folders = writePhotos(9);

    // If the answer is no, the book must stay as it was, down to its modified flag.
    EXPECT_FALSE(style.autoFill(folders, [](const wxString&) { return false; }));
    EXPECT_EQ(book.document.countObjects(), 0);
    EXPECT_FALSE(book.document.isModified());

    EXPECT_TRUE(style.autoFill(folders, [](const wxString&) { return true; }));
    EXPECT_EQ(book.document.getNrPages(), 2);
    EXPECT_TRUE(book.names(0).StartsWith("03"));  // not on the first page, nor left out
    EXPECT_TRUE(book.names(1).EndsWith("00"));
    // The names come with the last photo first: 01, 02 and 03 stand on the page from the left, as
    // the next check confirms for two of them.
    EXPECT_TRUE(book.names(2).EndsWith("030201"));
    EXPECT_LT(book.find(2, "01").getRect().x, book.find(2, "02").getRect().x);
    EXPECT_EQ(book.document.getPages().countPagesNeedingLayout(), 0);
    EXPECT_EQ(book.document.quickbookFullPath, style.reference);
}

TEST_F(TemplateStore, AStyleThatFitsBestLeavesTheInnerPagesToTheCaller) {
    const auto night = QuickBook::of(*content.getQuickBookItem("pkg://Night/Night_LS.qbk"));
    EditedBook book(makeBook(1), 1);
    EXPECT_TRUE(night->autoFill(writePhotos(2), {}));
    // Two photos don't add any inner pages; the style only sets up page 0, with one photo and a
    // colour.
    EXPECT_EQ(book.document.getNrPages(), 1);
    EXPECT_EQ(book.document.getPage(0).countPictures(false, false, false), 1);
    EXPECT_NE(book.document.coverColour, OvColour(255, 255, 255));

    // Without photos the same style does lay out the inner pages, up to the 20 of the product and
    // with backgrounds.
    EXPECT_TRUE(night->autoFill({}, {}));
    EXPECT_EQ(book.document.getNrPages(), 20);
    EXPECT_TRUE(book.document.getPage(20).hasBackground());
}

TEST(ItemGroups, ALaterRunOfBackgroundsReplacesAnEarlierOneAndNamelessOnesGoByTheirPackage) {
    Media::Store::Items items;
    for (const char* name : {"B", "A", "A", "B", ""}) {
        // The running number makes every reference unique, so items of the same name stay
        // distinct.
        Media::ItemInfo info(ImageReference(wxString::Format("pkg://seasons/%zu", items.size())));
        info.name = name;
        items.push_back(std::make_shared<Media::Item>(Media::Kind::background, info));
    }
    const auto groups = Media::ItemGroups::ofBackgrounds(items);
    // Item 0 is dropped because item 3 starts a later run of B. The two neighbours named A form
    // one run and both stay.
    EXPECT_EQ(groups.getAll(), (Media::Store::Items{items[1], items[2], items[3], items[4]}));
    // The nameless item is found under the name of its package, with a capital letter.
    EXPECT_EQ(groups.getGroup("Seasons").size(), 1u);
    // Compared with groups that know only B, A is the first new one; compared with themselves
    // there is none, which gives an empty name.
    EXPECT_EQ(groups.findFirstNewGroup(Media::ItemGroups::ofBackgrounds({items[0]})), "A");
    EXPECT_EQ(groups.findFirstNewGroup(groups), "");
}

}  // namespace
