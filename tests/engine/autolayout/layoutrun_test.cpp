/*
 * Runs the automatic layout over small books and checks which rectangles changed, what lies at the
 * bottom of a page, which photos stand on which page, and what was logged or told to the user.
 * Many tests write their pages as letters, turn them into a page list with pagesOf, pass it
 * through layOut and examine the list that comes back. Tests that need another product or a seed
 * call layOutPages directly. The fixture's book, progress counter and notices are shared by all
 * runs within one test. A run also reads the document itself, so tests about earlier positions or
 * photos over two pages fill the book first.
 */
#include "engine/autolayout/layoutrun.h"

#include <gmock/gmock.h>
#include <wx/log.h>

#include <numeric>
#include <set>

#include "engine/model/document/covering.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/photoorder.h"
#include "engine/platform/guithread.h"
#include "engine/script/scriptvariables.h"
#include "engine/templates/quickbook.h"
#include "engine/templates/savedtemplates.h"
#include "engine/templates/textplaces.h"
#include "engine/templates/theme.h"
#include "engine/text/textstylecustom.h"
#include "engine/values/rects.h"
#include "installedcontent.h"
#include "lists.h"

using namespace Ov;
using Kind = LayoutOptions::Kind;

namespace {

struct Script : ScriptVariables {
    Script(std::map<wxString, wxString> values) : values(std::move(values)) {}
    bool isDeclared(const wxString& name) const override { return values.contains(name); }
    // at throws std::out_of_range for a name that isn't in the map, so a caller that reads an
    // undeclared variable gets an exception and not an empty text.
    wxString getString(const wxString& name) const override { return values.at(name); }
    std::map<wxString, wxString> values;
};

// The Script is a temporary that ends with this statement, so the options have to carry their own
// values. The result is empty when the script names a kind that isn't known.
std::optional<LayoutOptions> optionsOf(std::map<wxString, wxString> variables) {
    return LayoutOptions::fromScript(Script(std::move(variables)));
}

class LayoutRun : public testing::Test {
protected:
    LayoutRun() {
        installContent();
        // Only the text of a notice is kept, in the order of arrival, so tests can check both the
        // number of notices and their wording.
        setNoticePresenter(
            [this](const wxString& text, const wxString&, NoticeKind) { notices.push_back(text); });
    }
    // The presenter captured this, so it has to go before the fixture does. Otherwise a later
    // notice would be written into a destroyed vector.
    ~LayoutRun() override { setNoticePresenter({}); }

    /// Pages as the sort list writes them, all in need of a layout.
    PageList pagesOf(const std::string& text) const {
        // The first letter comes to lie on top: "cd" gives a page whose object 0 is d and whose
        // object 1 is c. Indexes in the tests count from the bottom.
        SortDoc list = listOf(text);
        // All items get the same priority, so no photo starts with a wish for another size. Tests
        // that need one set it on the pages afterwards.
        list.applyPriority(Priority::Medium, list.getAllItemIndexes());
        return list.convertTo(*book);
    }

    /// Pages with so many photos of this shape, of which the user wants one in another size.
    static PageList pagesWithOne(Priority size, double proportion, const std::vector<int>& counts) {
        // For example, a proportion of 1.5 with counts {2, 3} gives two pages of photos 90 wide
        // and 60 high, the first with a and b, the second with a, b and c.
        PageList pages;
        for (const int count : counts) {
            OvPage page;
            for (int i = 0; i < count; ++i)
                page.addObject(makePhoto(char('a' + i), {0, 0, 60 * proportion, 60}));
            // The wish goes to the second photo, so each count has to be at least 2.
            page.getObject(1)->setPriority(size);
            pages.push_back(page);
        }
        return pages;
    }

    // The same progress object is used each time, so pagesDone adds up over several calls in one
    // test.
    PageList layOut(const PageList& pages, const LayoutOptions& options) {
        return layOutPages(pages, *book, options, progress);
    }

    // The log buffer is a local object, so the former target has to be active again before the
    // function returns. The pages laid out are dropped, as only the messages matter here.
    std::string logOf(const PageList& pages) {
        wxLogBuffer log;
        wxLog* const usual = wxLog::SetActiveTarget(&log);
        layOut(pages, {.allPages = true});
        const std::string text = log.GetBuffer().utf8_string();
        wxLog::SetActiveTarget(usual);  // this empties the buffer
        return text;
    }

    /// The photos of the lists all lie in one place.
    static bool isLaidOut(const OvPage& page) {
        // One object still in the starting rectangle is enough to make this false, so objects that
        // a layout leaves in place must be moved away from there by the test first. An empty page
        // counts as laid out.
        return std::ranges::none_of(page.objects(), [](const OvPageObject& object) {
            return object.getRect() == objectFor('a')->getRect();
        });
    }

    // Tests set cancelled before the run starts; it never changes by itself during one.
    struct Progress : LayoutProgress {
        bool isCancelled() const override { return cancelled; }
        void pageDone() override { ++pagesDone; }
        bool cancelled = false;
        int pagesDone = 0;
    } progress;
    // Tests that need inner pages or photos over two pages put a longer book in its place.
    std::unique_ptr<OvDoc> book = makeBook(1);
    std::vector<wxString> notices;
};

TEST_F(LayoutRun, AScriptNamesTheKindAndItsOptions) {
    const auto ace = optionsOf({{"layoutType", "ACE"}, {"randomize", "false"}, {"stylePath", "No Style"}});
    ASSERT_TRUE(ace);
    // The expected value of randomize is true although the script says "false", so that word
    // doesn't switch it off here. The script doesn't declare allPages, resizeLowRes or
    // skipQuickPages, so those three show the defaults.
    EXPECT_EQ(std::tuple(ace->kind, ace->allPages, ace->randomize, ace->resizeLowRes, ace->skipQuickPages),
              std::tuple(Kind::ace, true, true, false, true));
    EXPECT_FALSE(optionsOf({{"layoutType", "Grid"}, {"resizeLowRes", ""}})->resizeLowRes);
    EXPECT_EQ(optionsOf({{"layoutType", "Template"}})->kind, Kind::templates);
    // An unknown kind gives an empty result, which a caller can test for, while a script without
    // any layoutType throws.
    EXPECT_FALSE(optionsOf({{"layoutType", "Mosaic"}}));
    EXPECT_ANY_THROW(optionsOf({}));
}

TEST_F(LayoutRun, AStyleAlsoDressesThePagesThatNoneOfItsTemplatesSuits) {
    const auto options = optionsOf({{"layoutType", "Template"}, {"stylePath", "pkg://Linen/Linen_LS.qbk"}});
    // The cast is unchecked and relies on a style path that names a quick book giving a store of
    // this type.
    const auto item = static_cast<const Template::QuickBookStore&>(*options->store).getQuickBookItem();
    ASSERT_TRUE(item);
    const auto style = QuickBook::of(*item);
    ASSERT_TRUE(style->getBackground());

    // The second page has 17 photos, more than any template of the style takes, so its paper and
    // frames must come from the style by another way than a template.
    const PageList pages = layOut(pagesOf("ab|abcdefghijklmnopq"), *options);
    for (const OvPage& page : pages) {
        EXPECT_TRUE(isLaidOut(page));
        EXPECT_TRUE(page.hasBackground());
    }
    // The paper is added as object 0 and covers the whole page rectangle. The 17 photos move up by
    // one, so the topmost has index 17.
    EXPECT_EQ(pages.at(1).getObject(0)->getRect(), book->getPageRectRelative(2, true));
    EXPECT_EQ(pages.at(1).getObject(17)->getFrameType(), style->getFrameType());
}

TEST_F(LayoutRun, AWeekGetsThePaperOfTheStyleAndKeepsWhatLiesOnIt) {
    const PageList pages = pagesOf("#1ab");
    const OvPage& before = pages.at(0);
    for (const wxString type : {"Template", "ACE", "Grid"}) {
        for (const wxString style : {"No Style", "pkg://Linen/Linen_LS.qbk"}) {
            const PageList laidOut = layOut(pages, *optionsOf({{"layoutType", type}, {"stylePath", style}}));
            // A style adds exactly one object at the bottom and "No Style" adds none. What was
            // object i before is therefore object i + papers afterwards, and its rectangle must be
            // the same for every kind of layout.
            const int papers = style == "No Style" ? 0 : 1;
            ASSERT_EQ(laidOut.at(0).getObjectCount(), before.getObjectCount() + papers) << type << style;
            EXPECT_EQ(laidOut.at(0).hasBackground(), papers == 1);
            for (int i = 0; i < before.getObjectCount(); ++i)
                EXPECT_TRUE(laidOut.at(0).getObject(i + papers)->getRect() == before.getObject(i)->getRect());
        }
    }
}

TEST_F(LayoutRun, EveryPageOfAScrapbookHasItsPaper) {
    // No stylePath is given below, so the paper on these pages doesn't depend on a style that
    // somebody chose.
    const auto product =
        DocType::Base::docType("Scrapbook", PageFormat(PageFormat::landscape, 2), PhotoSortOrder::none);
    OvDoc scrapbook(product->clone());
    const PageList pages = layOutPages(pagesOf("ab|abcdefghijklmnopq|_"), scrapbook,
                                       *optionsOf({{"layoutType", "Template"}}), progress);
    for (const OvPage& page : pages) EXPECT_TRUE(page.hasBackground());
}

TEST_F(LayoutRun, AStyleLendsARecipeBookItsPaperAndItsInkButTheRecipesStay) {
    OvDoc recipes(
        DocType::Base::docType("Recipebook", PageFormat(PageFormat::landscape, 2), PhotoSortOrder::none));
    const WorkingDocument working(recipes);
    // The light colour is a marker: text that follows the style sheet shows it, while text with a
    // colour of its own doesn't.
    for (const char* style : {"title", "para"})
        recipes.getStyleSheet().getStyle(style).colour = OvColour(250, 240, 230);
    for (const wxString style : {"Night", "Mosaic"}) {
        const auto options = optionsOf(
            {{"layoutType", "Template"}, {"stylePath", "pkg://" + style + "/" + style + "_LS.qbk"}});
        const PageList pages = layOutPages(pagesOf("ab"), recipes, *options, progress);
        const auto objects = pages.at(0).objects();
        // The dish is found by its default text. If it were gone, the recipe itself would have
        // been replaced by the layout of the style.
        const auto dish = std::ranges::find_if(objects, [](const OvPageObject& object) {
            return object.getDefaultText() == "Name of the dish";
        });
        ASSERT_NE(dish, objects.end()) << style;
        EXPECT_EQ((*dish).getTextStyle().getStyle().colour, OvColour(250, 240, 230));
        EXPECT_TRUE(pages.at(0).hasBackground());
        for (const OvPageObject& text : objects) {
            // Only texts with a custom style and a default text are looked at, as the others take
            // their colour from the style sheet and would show the marker.
            if (text.getTextStyle().isCustom() && !text.getDefaultText().empty()) {
                EXPECT_NE(text.getTextStyle().getStyle().colour, OvColour(250, 240, 230))
                    << "the template's own colour, for a page that gets a light paper later";
            }
        }
    }
}

TEST_F(LayoutRun, TemplatesAreMirroredOnTheLeftWhichIsPageOneOfABooklet) {
    /// How far its photos lie to the right, all together.
    const auto firstPageOf = [&](const char* product) {
        const auto type =
            DocType::Base::docType(product, PageFormat(PageFormat::landscape, 2), PhotoSortOrder::none);
        OvDoc document(type->clone());
        const PageList pages =
            layOutPages(pagesOf("abc"), document, *optionsOf({{"layoutType", "Template"}}), progress);
        const double middle = document.getPageRect(1).w / 2;
        // Adds up how far each centre lies from the middle of the page. On a page 200 wide, a
        // photo at x = 20 with width 60 has its centre at 50 and counts -50; mirrored to x = 120
        // it counts +50.
        double offset = 0;
        for (const OvPageObject& object : pages.at(0).objects())
            offset += object.getRect().x + object.getRect().w / 2 - middle;
        return offset;
    };
    // Opposite signs give a negative product, which shows that one page is mirrored against the
    // other. A layout that is symmetrical in itself would give 0 and fail.
    EXPECT_LT(firstPageOf("Photobook") * firstPageOf("Booklet"), 0);
}

TEST_F(LayoutRun, AThemeLeavesTheBackgroundAtTheBottomAndEmbellishmentsInTheirRank) {
    PageList pages = pagesOf("aeb|abcdefghijklmnopq|abg");
    pages.at(0).getObject(1)->setEmbellishment(true);
    // An embellishment isn't placed like a photo, so e is taken out of the starting rectangle.
    // Otherwise isLaidOut would be false because of e alone.
    pages.at(0).getObject(1)->setRect({0, 0, 0, 0});
    pages.at(2).getObject(0)->setBackground(true);
    pages = layOut(pages, LayoutOptions::forTheme(Theme::DirList::instance().getTheme("Linen")));
    for (const OvPage& page : pages) {
        EXPECT_TRUE(isLaidOut(page));
        EXPECT_TRUE(page.hasBackground());
    }
    // Object 0 is now the paper, so e at index 1 lies directly on it, below both photos. On the
    // third page g was already the background and has to remain at index 0.
    EXPECT_EQ(nameOf(*pages.at(0).getObject(1)), "e");
    EXPECT_EQ(nameOf(*pages.at(2).getObject(0)), "g");
}

TEST_F(LayoutRun, ChosenSizesCountAlsoWhereOnlyAnotherPageHasChanged) {
    PageList pages = pagesOf("ab|cd");
    pages.at(0).getObject(0)->setPriority(Priority::High);
    pages.at(0).getObject(1)->setPriority(Priority::Low);
    // Page 1 needs no layout, but allPages includes it all the same, so its sizes must still be
    // respected.
    pages.at(0).setNeedsLayout(false);
    pages = layOut(pages, {.allPages = true, .kind = Kind::ace});
    const auto widthOn = [&](int page, int photo) { return pages.at(page).getObject(photo)->getRect().w; };
    EXPECT_GT(widthOn(0, 0), 2 * widthOn(0, 1));
    EXPECT_NEAR(widthOn(1, 0), widthOn(1, 1), 1);
}

TEST_F(LayoutRun, APhotoIsLargerThanTheOthersWhereTheUserWantsThatOfTemplatesToo) {
    for (const double proportion : {1.5, 0.75, 1.0}) {
        const PageList pages = pagesWithOne(Priority::High, proportion, {2, 3, 4, 5});
        for (const OvPage& page : layOut(pages, {.allPages = true})) {
            double large = 0, largestOther = 0;
            for (const OvPageObject& photo : page.objects()) {
                const double area = photo.getRect().w * photo.getRect().h;
                // The reference selects which of the two maxima this photo can raise, so one loop
                // finds both.
                double& most = photo.getPriority() == Priority::High ? large : largestOther;
                most = std::max(most, area);
            }
            // Slightly larger isn't enough: if the largest other photo covers 6000, the chosen one
            // has to cover more than 7200.
            EXPECT_GT(large, 1.2 * largestOther) << namesOn(page) << ", " << proportion;
        }
    }
}

TEST_F(LayoutRun, APairFillsItsPageInWhateverSizesTheUserWants) {
    const auto areaOf = [](const OvPageObject& photo) { return photo.getRect().w * photo.getRect().h; };
    const OvRect paper = book->getPageRect(1);
    for (const Kind kind : {Kind::templates, Kind::ace}) {
        for (const double proportion : {1.5, 0.75, 1.0}) {
            for (const Priority::Value size : {Priority::High, Priority::Low}) {
                // The six pages are alike, so whichever arrangement the run picks for each of them
                // has to meet the same demand.
                const PageList pages = pagesWithOne(size, proportion, {2, 2, 2, 2, 2, 2});
                for (const OvPage& page : layOut(pages, {.allPages = true, .kind = kind})) {
                    const double covered = areaOf(*page.getObject(0)) + areaOf(*page.getObject(1));
                    // The two areas must come to more than 35 percent of the paper, which is 21000
                    // on a page of 300 by 200. A small size for one photo must not leave the page
                    // mostly empty.
                    EXPECT_GT(covered, 0.35 * paper.w * paper.h)
                        << int(kind) << ", " << proportion << ", " << size;
                }
            }
        }
    }
}

TEST_F(LayoutRun, WhatUsersSaveIsNoDesignOfTheirProduct) {
    const auto product = DocType::Base::docType("LayflatPhotobook", PageFormat(PageFormat::landscape, 2),
                                                PhotoSortOrder::none);
    OvDoc album(product->clone());
    OvPage saved;
    saved.addObject(PageObjects::PicturePlaceHolder({20, 20, 90, 60}));
    // The red frame and the written text are the two marks by which a page made from this saved
    // layout would be recognised.
    saved.getObject(0)->setFrameType({OvColour(255, 0, 0), 5});
    saved.addObject(makeText("Grandma is eighty", {20, 100, 90, 20}));
    Template::Doc layout;
    layout.setFromPage(saved, Template::savedTemplatePath(PageFormat::landscape, 1, "Grandma"),
                       {.keepText = true}, *product, PageFormat::landscape);
    layout.save();
    Media::Store::instance().addUserTemplate(layout.name);
    // Each page has one photo, just as many as the saved layout has places, so the number of
    // photos can't be what rules it out.
    const PageList pages = layOutPages(pagesOf("a|b|c|d|e|f|g|h"), album, {.allPages = true}, progress);
    // The store is a single instance that outlives this test, so the template is taken out before
    // the results are checked.
    Media::Store::instance().removeUserTemplate(layout.name);
    for (const OvPage& page : pages) {
        EXPECT_EQ(page.getFirstFrameType().style, FrameType::none);
        EXPECT_FALSE(Template::hasWrittenText(page));
    }
}

/// Where all photos of the pages lie.
wxString describe(const PageList& pages) {
    // Names and rectangles follow the order of the pages and of the stacking, so a changed order
    // shows as well as a changed place.
    wxString text;
    for (const OvPage& page : pages) {
        for (const OvPageObject& object : page.objects()) text << nameOf(object) << object.getRect().toText();
    }
    return text;
}

TEST_F(LayoutRun, ASeedGivesTheSameBookAgain) {
    const PageList pages = pagesOf("abc|de|fgh|ij|klmnopqrs");
    for (const LayoutOptions& options :
         {LayoutOptions{.allPages = true},
          LayoutOptions{.allPages = true, .kind = Kind::ace, .randomize = true}}) {
        // The set keeps different results only. Ten runs with five seeds can give at most five
        // books if a seed repeats its result, and more than one if the seed has an effect at all.
        std::set<wxString> books;
        for (const unsigned seed : {1, 2, 3, 4, 5, 1, 2, 3, 4, 5})
            books.insert(describe(layOutPages(pages, *book, options, progress, seed)));
        EXPECT_GT(books.size(), 1u);
        EXPECT_LE(books.size(), 5u);
    }
}

TEST_F(LayoutRun, TheLogTellsWhyAPageLooksAsItDoes) {
    // Two photos find a template, while 17 find none and fall back to ACE, so one run produces
    // both kinds of message.
    const std::string text = logOf(pagesOf("ab|abcdefghijklmnopq"));
    EXPECT_THAT(text, testing::ContainsRegex("Page 1: template [0-9]+ of pkg://Templates/"));
    EXPECT_THAT(text, testing::HasSubstr("Page 2: no template suits; ACE"));
}

TEST_F(LayoutRun, CaptionsStaySafeWhereverTheirPhotoWouldReach) {
    const auto style = std::make_shared<TextStyleCustom>(*book->getStyleSheet().find("caption"));
    for (const Kind kind : {Kind::templates, Kind::ace, Kind::grid}) {
        PageList pages = pagesOf("a|ab|abc|abcd|abcde|abcdef");
        for (OvPage& page : pages) {
            for (OvPageObject& photo : page.objects()) {
                photo.setTextStyle(style);
                // Two lines make the caption higher than a single one, so a photo that reaches the
                // bottom of the safe area would push it out.
                photo.setText("The cousins\non the last day of summer");
            }
        }
        pages = layOut(pages, {.allPages = true, .kind = kind});
        for (int index = 1; index <= int(pages.getPageCount()); ++index) {
            // The book counts its pages from 1 and the list from 0.
            const OvRect safe = book->getSafeRect(index);
            for (OvPageObject& photo : pages.at(index - 1).objects()) {
                if (!photo.isUserPhoto()) continue;
                // The height of the text has to be fitted before its anchor is read, or the
                // rectangle checked below wouldn't match the words.
                fitTextHeight(photo);
                const OvRect words = photo.getTextAnchor(photo.getBoundingRect());
                EXPECT_LE(words.y + words.h, safe.y + safe.h + 0.01) << int(kind) << " " << index;
                EXPECT_LE(words.x + words.w, safe.x + safe.w + 1) << int(kind) << " " << index;
            }
        }
    }
}

// Where they lie in the list doesn't count, since photos of other pages may have come to lie on them.
TEST_F(LayoutRun, PhotosMakeMoreRoomForWordsThatLayBesideThemInTheDocument) {
    const OvRect safe = book->getSafeRect(1);
    // The words start at 0.6 of the safe height. If that height is 180, they start 108 below its
    // top: a photo 100 high ends above them, and one 150 high runs beneath them.
    const auto storyBelow = [&safe](double heightOfPhoto) {
        OvPage page;
        page.addObject(makePhoto("a", {safe.x, safe.y, 150, heightOfPhoto}));
        page.addObject(makeText("The day we arrived", {safe.x + 20, safe.y + 0.6 * safe.h, 150, 10}));
        return page;
    };
    PageList pages;
    // In the list the photo always covers the words. Only the page in the book changes between the
    // rounds, so a different outcome can only come from the document.
    pages.push_back(storyBelow(150));
    for (const double heightBefore : {100, 150}) {
        book->getPage(1) = storyBelow(heightBefore);
        for (const Kind kind : {Kind::templates, Kind::ace}) {
            const PageList after = layOut(pages, {.allPages = true, .kind = kind});
            const OvRect photo = roomOf(*after.at(0).getObject(0));
            // The comparison works both ways: words that were free in the document must be free
            // again, and words that lay on the photo there must still lie on it.
            EXPECT_EQ(shareOfWordsOnPhotos(after.at(0), {photo}) == 0, heightBefore == 100) << int(kind);
        }
    }
}

TEST_F(LayoutRun, ATitleOnSeveralPagesLayWhereMostOfThePhotosCameFrom) {
    const auto titled = [safe = book->getSafeRect(1)](const std::string& photos, double height) {
        OvPage page;
        for (const char name : photos) page.addObject(makePhoto(name, {safe.x, safe.y, 150, height}));
        page.addObject(makeText("Italy 2026", {safe.x + 20, safe.y + 0.6 * safe.h, 150, 10}));
        return page;
    };
    // The height decides what each page of the document says: at 100 the title lies free of the
    // photos, as on pages 1 and 4, and at 150 it lies on them, as on pages 2 and 3.
    book->getPage(1) = titled("a", 100);
    book->appendPage(titled("bc", 150));
    book->appendPage(titled("a", 150));
    book->appendPage(titled("cc", 100));
    struct Case {
        std::string photos;
        int page;
        bool wasFree;
    };
    // The photos b and c of "abc" come from page 2 and outvote a. For c alone, pages 2 and 4 both
    // have it, and page 2 counts although c is twice on page 4. The photo a is on pages 1 and 3,
    // and the one with the same number as the page laid out decides. The unknown x leaves the page
    // of the same number too.
    for (const auto& [photos, page, wasFree] : {Case{"a", 1, true},
                                                {"b", 1, false},
                                                {"c", 1, false},
                                                {"abc", 1, false},
                                                {"x", 1, true},
                                                {"abx", 2, false},
                                                {"a", 3, false}}) {
        PageList pages;
        for (int i = 0; i < page; ++i) pages.push_back(titled(photos, 150));
        // The list holds equal pages up to the wanted number, so its last page is the one in
        // question.
        const OvPage after = layOut(pages, {.allPages = true, .kind = Kind::ace}).at(page - 1);
        EXPECT_EQ(shareOfWordsOnPhotos(after, {*roomOfPhotos(after)}) == 0, wasFree) << photos << page;
    }
}

TEST_F(LayoutRun, CancellingStopsTheSearchesButNotTheRun) {
    progress.cancelled = true;
    LayoutOptions options;
    options.kind = Kind::ace;
    const PageList pages = layOut(pagesOf("abc|d|_"), options);
    // Three photos need a search, which a cancelled run gives up, so they stay where they were.
    // The single photo on the next page is placed nevertheless.
    EXPECT_FALSE(isLaidOut(pages.at(0)));
    EXPECT_TRUE(isLaidOut(pages.at(1)));
    EXPECT_EQ(progress.pagesDone, 2);
}

TEST_F(LayoutRun, AFailureLeavesItsPageAloneAndIsToldOnce) {
    struct FailingStore : Template::StoreBase {
        Template::Docs collect(int, const DocType::Base&) const override {
            // The first two calls throw and the third finds no templates. So pages 1 and 2 fail,
            // while page 3 is laid out without a template.
            if (++calls < 3) throw std::runtime_error("damaged");
            return {};
        }
        mutable int calls = 0;
    };
    LayoutOptions options;
    options.store = std::make_shared<FailingStore>();
    const PageList pages = layOut(pagesOf("ab|cd|ef"), options);
    EXPECT_FALSE(isLaidOut(pages.at(1)));
    // The failed page keeps its order as well as its rectangles: "cd" still reads d, c from the
    // bottom.
    EXPECT_EQ(namesOn(pages.at(1)), "dc");
    EXPECT_TRUE(isLaidOut(pages.at(2)));
    // Two pages failed, but only the first is told, so a damaged store doesn't bring up a notice
    // for each page.
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_TRUE(notices[0].Matches("Page 1 *damaged*")) << notices[0];
}

/// Photos whose names are letters, and one all over both pages.
void fillSpread(OvDoc& book, int left, const std::string& onLeft, const std::string& onRight) {
    const WorkingDocument working(book);
    for (const char name : onLeft) book.getPage(left).insertObjectAtBottom(*objectFor(name));
    for (const char name : onRight) book.getPage(left + 1).insertObjectAtBottom(*objectFor(name));
    // P is inserted last and at the bottom, which makes it object 0. The two calls below address
    // it by that index.
    book.getPage(left).insertObjectAtBottom(makePhoto("P", {0, 0, 300, 100}));
    book.spanObject(left, 0, true, false);
    book.getPage(left).placeSpannedPair(0, left, true);
}

/// The photos in the same order, but each lies on those before it, as where somebody has added them.
void stackAsAdded(OvDoc& book, int index) {
    OvPage& page = book.getPage(index);
    std::vector<int> order(page.getObjectCount());
    // Filled from the back, the order for P, c, b, a is 3, 2, 1, 0. The partition then brings the
    // spanned photo to the front and keeps the rest in order, giving 0, 3, 2, 1, which is P, a, b,
    // c.
    std::iota(order.rbegin(), order.rend(), 0);
    std::ranges::stable_partition(order, [&](int i) { return isSpanned(*page.getObject(i)); });
    page.reorder(order);
    // Reordering has changed the indexes, so the two halves of a spanned photo are linked anew
    // before anything relies on them.
    book.relinkSpans(index, -1);
    for (int i = 0; i < page.getObjectCount(); ++i) setPhotoNumber(*page.getObject(i), i);
}

TEST_F(LayoutRun, WhatNoLayoutMovesStaysAsItIsHoweverOftenItsPagesAreLaidOut) {
    book = makeBook(7);
    const auto lock = [&](int page, OvPicture photo) {
        // Both locks are set on the copy before it goes into the book.
        photo.lockMove = photo.lockDelete = true;
        book->getPage(page).addObject(photo);
    };
    const auto panel = [](const OvRect& rect) {
        OvPicture picture = makePhoto("panel", rect);
        picture.setEmbellishment(true);
        return picture;
    };
    OvPicture ofTemplate = panel({20, 30, 110, 80});
    ofTemplate.setTag(decorationTag, "1");
    lock(2, makePhoto("a", {30, 40, 90, 60}));
    lock(3, makePhoto("nearly as high", {30, 42, 90, 60}));
    lock(4, ofTemplate);
    lock(4, makePhoto("on it", {30, 40, 90, 60}));
    const OvRect bleed = book->getPageRectRelative(5, true);
    // The photo has the full height and stands in the middle, so on a width of 300 a strip of 90
    // stays free on either side. Those strips must not tempt a layout to move it.
    lock(5, makePhoto("with strips beside it", {centreOf(bleed).x - 60, bleed.y, 120, bleed.h}));
    book->getPage(6).addObject(panel({-10, -10, 297, 210}));
    addSpannedPhoto(*book, 6, "over two pages");

    PageList pages = innerPagesOf(*book);
    const std::string before = describe(pages).utf8_string();
    for (const Kind kind : {Kind::templates, Kind::ace, Kind::grid, Kind::templates}) {
        // Each result is the input of the next run, so even a small shift would add up, and the
        // second run with templates also follows one with a grid.
        pages = layOut(pages, {.allPages = true, .kind = kind, .resizeLowRes = true});
        EXPECT_EQ(describe(pages).utf8_string(), before) << int(kind);
    }
    LayoutOptions theme = LayoutOptions::forTheme(Theme::DirList::instance().getTheme("Linen"));
    theme.allPages = true;
    // Only the end of the names is compared, as the theme may put its paper below. The panel has
    // to stay beneath the photo.
    EXPECT_TRUE(namesOn(layOut(pages, theme).at(5)).EndsWith("panelover two pages"));
}

TEST_F(LayoutRun, TheLogTellsWhichPagesShareAPhoto) {
    book = makeBook(3);
    fillSpread(*book, 2, "", "");
    EXPECT_THAT(logOf(innerPagesOf(*book)), testing::ContainsRegex("Page 2: a photo over both pages\n"));
}

TEST_F(LayoutRun, WhatHasNoRoomBesideAPhotoOverTwoPagesGetsPagesAfterIt) {
    struct Case {
        const char* onLeft;
        const char* onRight;
        int limit;
        const char* pages;
        bool byHand = false;
    };
    // The names are joined page by page, and the leading bar stands for the empty page 1. In the
    // first case abc and de each get a page of their own after the spread, before z. A single a
    // joins z on its page. With a limit of 4 no page can be added, so abc stays on the spread with
    // P.
    for (const auto& [onLeft, onRight, limit, expected, byHand] :
         {Case{"abc", "de", -1, "|P|P|cba|ed|z|"}, Case{"abc", "de", -1, "|P|P|cba|ed|z|", true},
          Case{"a", "", -1, "|P|P|za|"}, Case{"abc", "", 4, "|Pcba|P|z|"}}) {
        TestBook product;
        product.maximum = limit;
        const auto filled = makeBook(4, product);
        fillSpread(*filled, 2, onLeft, onRight);
        // Stacking the photos the other way round must give the same pages as the first case.
        if (byHand) {
            for (const int side : {2, 3}) stackAsAdded(*filled, side);
        }
        // z marks the page after the spread, so the result shows whether new pages come before it.
        filled->getPage(4).addObject(*objectFor('z'));
        LayoutOptions options;
        options.allPages = true;
        options.kind = Kind::ace;
        wxString names;
        for (const OvPage& page : layOutPages(innerPagesOf(*filled), *filled, options, progress))
            names += namesOn(page) + "|";
        EXPECT_EQ(names, expected);
    }
}

TEST_F(LayoutRun, TooManyPagesOrPhotosAreRefused) {
    const std::string full(24, 'a');
    PageList pages = pagesOf("a|" + full + "1g|b");
    EXPECT_FALSE(checkPageLimits(pages, *book));
    // As the background, object 0 no longer counts as a photo, which brings the page down to the
    // 24 that are allowed.
    pages.at(1).getObject(0)->setBackground(true);
    EXPECT_TRUE(checkPageLimits(pages, *book));

    TestBook thin;
    thin.maximum = 2;
    // The list has three pages and this product takes two. Together with the first refusal that
    // makes two notices, so the accepted check in between has told nothing.
    EXPECT_FALSE(checkPageLimits(pages, *makeBook(1, thin)));
    ASSERT_EQ(notices.size(), 2u);
    EXPECT_EQ(notices[0], "There are too many photos on page 2. The maximum number allowed is 24");
    EXPECT_TRUE(notices[1].EndsWith("exceeded.  The page limit is 2."));
}

}  // namespace
