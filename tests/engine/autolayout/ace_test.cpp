/*
 * Runs the layout engine on small pages and checks the finished pages: where photos stand, how
 * large they are, what is cropped, and what becomes of texts, stickers and backgrounds. Each test
 * builds a page, often with pageOf from a string of one-letter names, and sends it through
 * layoutsOf, which returns one page per rank. Objects are found again by index or by name, so the
 * tests also depend on the order in which the engine puts them back. Photo positions are measured
 * from the corner of the margins, with room as the space available.
 */
#include "engine/autolayout/ace.h"

#include <wx/filename.h>

#include <random>

#include "engine/model/objects/textheight.h"
#include "engine/text/textstylecustom.h"
#include "engine/values/rects.h"
#include "lists.h"
#include "support/photos.h"

using namespace Ov;

namespace {

/// By the model's own outlines, not by the engine's arithmetic.
OvRect shownBounds(const OvPageObject& object) {
    // A picture turned by an odd angle reaches beyond its own rect, so the box around its outline
    // is what counts.
    return object.isPicture() ? object.getFrameAreaOutline().getBounds() : object.getFramedRect();
}

class Ace : public testing::Test {
protected:
    // The engine is made anew for each call, so changes to the book between two calls take effect.
    // A failed run is recorded but does not stop the test; the list is then what the engine has,
    // and at(0) throws if that is nothing.
    std::vector<OvPage> layoutsOf(const OvPage& page, const AceOptions& options) const {
        ACE engine(*book, 1, page);
        LayoutProgress progress;
        EXPECT_TRUE(engine.generateLayouts(options, progress));
        std::vector<OvPage> pages;
        for (int rank = 0; rank < engine.getLayoutCount(); ++rank) pages.push_back(engine.makePage(rank));
        return pages;
    }

    // Objects get the order of the signs, so the index of an object is the place of its sign in
    // the string.
    static OvPage pageOf(const std::string& signs) {
        OvPage page;
        for (char sign : signs) page.addObject(*objectFor(sign));
        return page;
    }

    std::unique_ptr<OvDoc> book = makeBook(2);
    // Must stay below book, from which it is initialised: members are built in the order of their
    // declaration.
    const OvRect room = book->getPageMarginRect(1);
};

TEST_F(Ace, EveryLayoutHoldsEachPhotoOnceInsideTheMarginsAndNoneOverAnother) {
    // All choices come from a generator started with the seed, so the traced number is enough to
    // repeat a failing case.
    for (unsigned seed = 0; seed < 200; ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        std::mt19937 random(seed);
        const auto between = [&](double low, double high) {
            return std::uniform_real_distribution<>(low, high)(random);
        };
        OvPage page;
        // Each tenth seed makes 1 to 30 photos, the others 1 to 7. The names count down, for three
        // photos D, C, B, so no two are alike and a changed order shows.
        for (int count = seed % 10 == 0 ? 1 + random() % 30 : 1 + random() % 7; count > 0; --count) {
            OvPicture photo = makePhoto(char('A' + count), {0, 0, between(50, 150), between(50, 100)});
            photo.setPriority(Priority::Value(random() % 4));
            photo.setQuarterRotation(random() % 4 * 90);
            if (random() % 3 == 0) photo.setFineRotation(random() % 360);
            // The crop ends at 45 in both directions and thus fits the smallest photo, which is 50
            // by 50.
            if (random() % 3 == 0) photo.setSize({5, 5, 40, 40});
            if (random() % 2 == 0) photo.applyFrameType(FrameType(OvColour(0, 0, 0), between(0.1, 2)), false);
            page.addObject(photo);
        }
        const AceOptions options{.wanted = 20,
                                 .useGrid = seed % 7 == 0,
                                 .checkResolution = true,
                                 .randomize = random() % 2 == 0,
                                 .applyPriorities = random() % 2 == 0,
                                 .gridFirst = true};
        for (const OvPage& layout : layoutsOf(page, options)) {
            ASSERT_EQ(namesOn(layout), namesOn(page));  // or the Sort tab would list them in another order
            for (int i = 0; i < layout.getObjectCount(); ++i) {
                const OvRect a = shownBounds(*layout.getObject(i));
                ASSERT_TRUE(a.x > -1e-6 && a.y > -1e-6 && a.x + a.w < room.w + 1e-6 &&
                            a.y + a.h < room.h + 1e-6);
                for (int j = 0; j < i; ++j) {
                    const OvRect b = shownBounds(*layout.getObject(j));
                    // The four values are the distances to the right, left, bottom and top of b,
                    // and one that is not negative is enough to keep the two apart. With a from 0
                    // to 10 and b from 15 on, the second is 15 - 0 - 10 = 5; if they overlap, all
                    // four are negative.
                    ASSERT_GT(std::max({a.x - b.x - b.w, b.x - a.x - a.w, a.y - b.y - b.h, b.y - a.y - a.h}),
                              -1e-6);
                }
            }
        }
    }
}

TEST_F(Ace, OnePhotoIsCentredAtTheSizeOfItsClass) {
    // A photo without a class is treated as a medium one. The share is that of the width of the
    // room.
    for (const auto& [priority, share] : std::map<Priority::Value, double>{
             {Priority::Unset, 0.6}, {Priority::Low, 0.3}, {Priority::Medium, 0.6}, {Priority::High, 0.9}}) {
        OvPage page = pageOf("a");
        page.getObject(0)->setPriority(priority);
        const OvRect rect = layoutsOf(page, {}).at(0).getObject(0)->getRect();
        EXPECT_NEAR(rect.w, room.w * share, 1e-6);
        EXPECT_NEAR(rect.y + rect.h / 2, room.h / 2, 1e-6);
    }
}

TEST_F(Ace, AnUprightPhotoIsAsLargeAsALyingOneWhateverSizeCaptionsHave) {
    OvPage page = pageOf("abc");
    page.getObject(0)->setQuarterRotation(90);
    // The style belongs to the book, so the engine of the next call finds the new size.
    for (const int captionSize : {8, 0}) {
        book->getStyleSheet().getStyle("caption").size = captionSize;
        const OvPage layout = layoutsOf(page, {.wanted = 20, .applyPriorities = true}).back();
        for (const OvPageObject& photo : layout.objects())
            EXPECT_NEAR(photo.getRect().h, layout.getObject(0)->getRect().h, 1e-6) << captionSize;
    }
}

TEST_F(Ace, TwoPhotosAreNotEnlargedWhereNobodyAsksForOtherSizes) {
    const OvPage page = pageOf("ab");
    // Without applyPriorities and freeSizes the photos keep the height they had on the page.
    for (const OvPage& layout : layoutsOf(page, {.wanted = 10})) {
        for (const OvPageObject& photo : layout.objects())
            EXPECT_NEAR(photo.getRect().h, page.getObject(0)->getRect().h, 1e-6);
    }
}

TEST_F(Ace, PhotosOfLikeSizesLineUpAtTheirEdges) {
    for (const char* names : {"ab", "abc", "abcd", "abcde", "abcdefgh"}) {
        OvPage page = pageOf(names);
        // Turns photos 0, 2, 4 and so on, so that upright and lying ones are mixed.
        for (int i = 0; i < page.getObjectCount(); i += 2) page.getObject(i)->setQuarterRotation(90);
        const auto layouts = layoutsOf(page, {.wanted = 50, .applyPriorities = true, .searchLast = true});
        // Far fewer than the 50 wanted: this kind of search gives five at most.
        ASSERT_LE(layouts.size(), 5u);
        for (const OvPage& layout : layouts) {
            // Each corner of the whole is that of a photo.
            double left = room.w, top = room.h, right = 0, bottom = 0;
            for (const OvPageObject& photo : layout.objects()) {
                const OvRect rect = shownBounds(photo);
                left = std::min(left, rect.x), right = std::max(right, rect.x + rect.w);
                top = std::min(top, rect.y), bottom = std::max(bottom, rect.y + rect.h);
            }
            int corners = 0;
            for (const OvPageObject& photo : layout.objects()) {
                const OvRect rect = shownBounds(photo);
                // Counts the outer sides the photo touches, 0 to 2, and the next line multiplies
                // by the same count for top and bottom. A photo at the top left gives 1 * 1 = 1
                // corner, one at the left over the full height 1 * 2 = 2. As photos do not
                // overlap, a sum of 4 means that no corner of the whole is bare.
                const int sides = (rect.x < left + 0.1) + (rect.x + rect.w > right - 0.1);
                corners += sides * ((rect.y < top + 0.1) + (rect.y + rect.h > bottom - 0.1));
            }
            EXPECT_EQ(corners, 4) << names;
        }
    }
    OvPage page = pageOf("ab");
    page.getObject(0)->setPriority(Priority::High);
    page.getObject(1)->setPriority(Priority::Low);
    EXPECT_GT(
        layoutsOf(page, {.applyPriorities = true, .searchLast = true}).at(0).getObject(0)->getRect().h,
        2 * layoutsOf(page, {.applyPriorities = true, .searchLast = true}).at(0).getObject(1)->getRect().h);
}

TEST_F(Ace, WhereNobodyHasChosenSizesThePhotosFillThePage) {
    constexpr double wide = 1.5, upright = 0.75, panorama = 3;
    // Proportions are width by height. A lone upright photo or panorama cannot be cropped enough
    // to fill the room, hence 0.4 against 0.85 for one whose shape suits it.
    const struct {
        std::vector<double> proportions;
        double filled;  // of the room, at least
    } cases[] = {{{wide}, 0.85},
                 {{4 / 3.0}, 0.75},
                 {{upright}, 0.4},
                 {{panorama}, 0.4},
                 {{upright, upright}, 0.8},
                 {{wide, upright, wide}, 0.8},  // the upright one beside the others
                 {{wide, wide, wide}, 0.5},
                 {{wide, wide, wide, wide}, 0.8},
                 {{panorama, wide, wide}, 0.6}};
    for (const auto& [proportions, filled] : cases) {
        OvPage page;
        // Inserting at the bottom reverses the order, so the name, not the index, leads back to
        // the proportion below.
        for (size_t i = 0; i < proportions.size(); ++i)
            page.insertObjectAtBottom(makePhoto(char('a' + i), {0, 0, 60 * proportions[i], 60}));
        const auto layouts =
            layoutsOf(page, {.applyPriorities = true, .searchLast = true, .freeSizes = true});
        double sum = 0, least = room.w * room.h, largest = 0;
        for (const OvPageObject& photo : layouts.at(0).objects()) {
            const OvRect rect = photo.getRect();
            const double proportion = proportions[nameOf(photo)[0] - 'a'];
            // The quotient is 1 for a whole photo, less if its sides are cut and more if top or
            // bottom are. A photo of 1.5 may thus end between 1.305 and 1.575.
            EXPECT_GT(rect.w / rect.h / proportion, 0.87);  // little is cut from the sides
            EXPECT_LT(rect.w / rect.h / proportion, 1.05);  // ... and less where heads are
            EXPECT_EQ(photo.getPriority(), Priority::Medium);
            sum += rect.w * rect.h;
            least = std::min(least, rect.w * rect.h);
            largest = std::max(largest, rect.w * rect.h);
        }
        const auto names = testing::PrintToString(proportions);
        EXPECT_GT(sum, filled * room.w * room.h) << names;
        // Keeps the page from being filled by one huge photo and some tiny ones: the largest has
        // less than five times the area of the smallest.
        EXPECT_GT(least, 0.2 * largest) << names;
    }
}

TEST_F(Ace, APhotoTurnedInItsPlaceIsShownWholeAgain) {
    const auto laidOut = [&](const OvPage& page) {
        // Returns a copy, as the return type is deduced without the reference. That is needed,
        // because the pages from layoutsOf are gone when the statement ends. The cast throws if
        // object 0 is not a picture.
        return dynamic_cast<const OvPicture&>(*layoutsOf(page, {}).at(0).getObject(0));
    };
    // In the library: it keeps its place, where only a strip of it is left.
    OvPage& page = book->getPage(1);
    page.addObject(makePhoto("a", {30, 40, 90, 60}));
    // Acts on the photo in the book, and page is the book's own page, so the next layout sees the
    // turned photo. Uncropped, 90 by 60 becomes 60 by 90, hence the quotient below.
    book->applyPhotoRotation("file:///photos/a.jpg", 90);
    EXPECT_TRUE(laidOut(page).isUncropped());
    EXPECT_NEAR(shownBounds(laidOut(page)).w / shownBounds(laidOut(page)).h, 60 / 90.0, 1e-6);

    // On the Sort tab: it lay on its side in an upright place, or one that cut what is now its head.
    for (const OvRect& place : {OvRect(0, 0, 60, 90), OvRect(0, 0, 80, 60)}) {
        OvPicture sideways = makePhoto("b", {0, 0, 90, 60});
        sideways.fillRectTrimmed(place, true);
        ASSERT_FALSE(sideways.isUncropped());
        OvPage turned;
        turned.addObject(sideways);
        // In the upright place the crop goes at once. In the lying one of 80 by 60 it could be
        // meant and stays, until the photo is turned; then both are shown whole.
        EXPECT_EQ(laidOut(turned).isUncropped(), place.w < place.h);
        turned.getObject(0)->setFineRotation(90);
        EXPECT_TRUE(laidOut(turned).isUncropped());
    }

    OvPicture cropped = makePhoto("c", {0, 0, 90, 60});
    // A part picked by size rather than trimmed to a place: it has to survive the layout with its
    // 35 by 60.
    cropped.setSize({50, 0, 35, 60});
    OvPage own;
    own.addObject(cropped);
    EXPECT_NEAR(laidOut(own).getRect().w / laidOut(own).getRect().h, 35 / 60.0, 1e-6) << "the user's crop";
}

TEST_F(Ace, ABackgroundThatCoversItsPageStaysAsItIs) {
    const OvRect bleed = book->getPageRectRelative(1, true);
    OvPicture upright = makePhoto("b", {0, 0, 60, 90});
    upright.setBackground(true);
    upright.fillRectTrimmed(bleed, true);
    const OvRect middle = upright.getLocalRect();
    // How far the shown part can slide down the picture: its top may be anything from 0 to this.
    // The loop tries both ends, a step of 1 from each, and the middle.
    const double most = upright.getStoredRect().h - middle.h;
    for (const double top : {middle.y, 0.0, 1.0, most - 1, most}) {  // former versions showed the middle
        upright.setSize({0, top, middle.w, middle.h});
        upright.setRect(bleed);
        // At the bottom the background gets index 0, which is read below, and the photo moves to
        // 1. The comparison is exact, so the engine may not even recompute the position.
        OvPage page = pageOf("a");
        page.insertObjectAtBottom(upright);
        for (const bool useGrid : {false, true})
            EXPECT_EQ(layoutsOf(page, {.useGrid = useGrid}).at(0).getObject(0)->getLocalRect().y, top);
    }
}

TEST_F(Ace, LongCaptionsStaySafeAndOffOtherPhotos) {
    const auto style = std::make_shared<TextStyleCustom>(*book->getStyleSheet().find("caption"));
    for (const char* names : {"a", "ab", "abcd", "abcdefg", "abcdefghijkl"}) {
        for (const bool freeSizes : {false, true}) {
            OvPage page = pageOf(names);
            for (OvPageObject& photo : page.objects()) {
                photo.setTextStyle(style);
                photo.setText("All the cousins on their walk to the lighthouse");
            }
            for (const OvPage& layout :
                 layoutsOf(page, {.applyPriorities = true, .searchLast = true, .freeSizes = freeSizes})) {
                // The check is made on the book's own page, with the text height fitted first;
                // otherwise the long caption would not count with the room it really takes.
                book->getPage(1) = layout;
                for (OvPageObject& photo : book->getPage(1).objects()) {
                    fitTextHeight(photo);
                    EXPECT_FALSE(photo.isCloseToPageEdge(*book, book->getMarginOrigin(1), 1, 1))
                        << names << " " << nameOf(photo);
                }
            }
        }
    }
}

TEST_F(Ace, ResolutionIsThatOfTheWholePhotoAsItLiesOnThePage) {
    // wxWidgets creates the temporary file itself, without the ending. So two files exist in the
    // end, and both are removed below.
    const wxString path = wxFileName::CreateTempFileName("ace") + ".jpg";
    photos::save(path, photos::makeJpeg({.width = 1200, .height = 800}));  // sharp up to 203 mm
    const auto classOf = [&](const std::function<void(OvPicture&)>& change) {
        OvPicture photo("file://" + path, 120, false);
        // Starts in the highest class, so a lower one in the result comes from the check of the
        // resolution. 1200 pixels on 203 mm are about 150 to the inch.
        photo.setPriority(Priority::High);
        change(photo);
        OvPage page;
        page.addObject(photo);
        return layoutsOf(page, {.checkResolution = true}).at(0).getObject(0)->getPriority();
    };
    EXPECT_EQ(classOf([](OvPicture&) {}), Priority::Medium);
    // Turned upright, the photo is limited by the height of the page, stays narrow enough and
    // keeps its class.
    EXPECT_EQ(classOf([](OvPicture& photo) { photo.setQuarterRotation(90); }), Priority::High);
    // A smaller part has fewer pixels for the same place, so it drops two classes instead of one.
    EXPECT_EQ(classOf([](OvPicture& photo) { photo.setSize({0, 0, 60, 40}); }), Priority::Low);
    // With no file to read there is no resolution to judge, and the class stays.
    EXPECT_EQ(classOf([](OvPicture& photo) { photo.replacePhoto("file:///gone.jpg"); }), Priority::High);
    wxRemoveFile(path);
    wxRemoveFile(path.BeforeLast('.'));
}

TEST_F(Ace, ManyPhotosStandInAGrid) {
    const auto gridOf = [&](int count, bool useGrid) {
        const std::vector<OvPage> pages =
            layoutsOf(pageOf(std::string(count, 'a')), {.wanted = 9, .useGrid = useGrid});
        EXPECT_EQ(pages.size(), 1u);
        // Distinct left edges are columns, distinct tops are rows. Rounding makes one edge of
        // those that differ by a hair. Three columns and two rows give "32".
        std::set<long> columns, rows;
        for (const OvPageObject& photo : pages.at(0).objects()) {
            columns.insert(std::lround(photo.getRect().x));
            rows.insert(std::lround(photo.getRect().y));
        }
        return std::to_string(columns.size()) + std::to_string(rows.size());
    };
    wxString grids;
    // Up to eight photos the grid has to be asked for; from nine on it is the sole layout even
    // without that.
    for (int count = 1; count <= 24; ++count) grids += gridOf(count, count < 9) + " ";
    // The entries stand for 1 to 24 photos. Five get 32 and leave one place empty; 15 fill 53
    // exactly, while 14 and 16 get 44.
    EXPECT_EQ(grids, "11 21 22 22 32 32 33 42 33 43 43 43 44 44 53 44 54 54 54 54 64 64 64 64 ");
    EXPECT_EQ(gridOf(26, false), "65");
}

TEST_F(Ace, ALargePhotoIsLargerThanTheOthers) {
    for (const char* names : {"ab", "abc", "abcd", "abcde", "abcdef"}) {
        for (const double proportion : {1.5, 0.75, 16 / 9.0}) {
            OvPage page;
            for (const char* name = names; *name; ++name)
                page.addObject(makePhoto(*name, {0, 0, 60 * proportion, 60}));
            page.getObject(1)->setPriority(Priority::High);
            for (const OvPage& layout : layoutsOf(page, {.applyPriorities = true, .searchLast = true})) {
                std::vector<double> areas;
                for (const OvPageObject& photo : layout.objects())
                    areas.push_back(photo.getRect().w * photo.getRect().h);
                const double large = areas.at(1);
                // The large photo is taken out so that the maximum is that of the others. Index 1
                // is still the right one, since photos keep their order.
                areas.erase(areas.begin() + 1);
                EXPECT_GT(large, 1.2 * std::ranges::max(areas)) << names << ", " << proportion;
            }
        }
    }
}

TEST_F(Ace, PhotosLeaveTheUsersWordsFreeWhereTheyCan) {
    for (const bool freeSizes : {true, false}) {
        OvPage page = pageOf("abc1");
        OvPageObject& text = *page.getObject(3);
        text.setText("The day we arrived");
        // A strip of 60 by 12 near the top left corner, where photos that fill the page would
        // otherwise lie.
        text.setRect({room.x + room.w * 0.05, room.y + room.h * 0.05, 60, 12});
        const AceOptions options{.applyPriorities = true, .searchLast = true, .freeSizes = freeSizes};
        const OvPage layout = layoutsOf(page, options).at(0);
        for (int photo : {0, 1, 2})
            EXPECT_FALSE(overlaps(text.getRect(), layout.getObject(photo)->getRect())) << freeSizes;
    }
}

TEST_F(Ace, StickersLieOnTopButWhatLayUnderAllPhotosStaysThere) {
    OvPage page = pageOf("eafb");
    page.getObject(0)->setEmbellishment(true);
    page.getObject(2)->setEmbellishment(true);
    // Names run from the bottom up. The sticker e was under both photos and stays there; f was
    // between them and comes to the top. Either order of a and b matches.
    for (const OvPage& layout : layoutsOf(page, {.wanted = 5, .gridFirst = true}))
        EXPECT_TRUE(namesOn(layout).Matches("e??f")) << namesOn(layout);
}

TEST_F(Ace, AllElseIsCarriedOntoEveryLayout) {
    OvPage page = pageOf("1aebg?");
    page.getObject(2)->setEmbellishment(true);
    page.getObject(4)->setBackground(true);
    page.getObject(4)->setQuarterRotation(90);
    page.setNeedsLayout(true);
    const std::vector<OvPage> pages = layoutsOf(page, {.wanted = 5, .gridFirst = true});
    // The grid comes on top of the five wanted.
    ASSERT_EQ(pages.size(), 6u);
    for (const OvPage& layout : pages) {
        // The background goes to the bottom, sticker and text go above the photos, and each
        // question mark matches any one sign.
        EXPECT_TRUE(namesOn(layout).Matches("g??e1")) << namesOn(layout);
        // Although turned by 90 degrees, the background must still cover the whole page. Comparing
        // the display texts leaves out tiny rounding differences.
        EXPECT_EQ(shownBounds(*layout.getObject(0)).toDisplayText(),
                  book->getPageRectRelative(1, true).toDisplayText());
        EXPECT_EQ(layout.getObject(4)->getRect(), page.getObject(2)->getRect());
        EXPECT_EQ(layout.getObject(5)->getRect(), page.getObject(0)->getRect());
        // The mark set on the page above has to be gone, or the finished page would still ask for
        // a layout.
        EXPECT_FALSE(layout.hasObjectNeedingLayout());
    }
    // A page without photos still gives one layout, with its text on it.
    EXPECT_EQ(namesOn(layoutsOf(pageOf("1"), {}).at(0)), "1");
}

}  // namespace
