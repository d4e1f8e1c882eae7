// What our own templates and styles promise.
#include "engine/core/textexception.h"
#include "engine/media/store.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/photoplace.h"
#include "engine/settings/appsettings.h"
#include "engine/templates/choosebesttemplate.h"
#include "engine/templates/headroom.h"
#include "engine/templates/layouts.h"
#include "engine/templates/quickbook.h"
#include "engine/templates/textplaces.h"
#include "engine/templates/theme.h"
#include "engine/text/pagetext.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"
#include "support/gapjumps.h"
#include "support/photos.h"

using namespace Ov;

namespace {

/// Whether each edge lies within the safe rectangle or in the bleed. There is a warning of others.
bool isClearOfTheCut(const OvRect& rect, const OvRect& safe) {
    // With a start of 0 and a length of 100, edges at 0, 50 and 100 pass, and so do -13 and 113,
    // while -5 and 105 fail. The 0.01 allows for rounding.
    const auto isClear = [](double edge, double start, double length) {
        return (edge > start - 0.01 && edge < start + length + 0.01) || edge < start - 12.9 ||
               edge > start + length + 12.9;
    };
    // Each edge is judged alone, so a photo may bleed on one side and end within the safe
    // rectangle on the other.
    return isClear(rect.x, safe.x, safe.w) && isClear(rect.x + rect.w, safe.x, safe.w) &&
           isClear(rect.y, safe.y, safe.h) && isClear(rect.y + rect.h, safe.y, safe.h);
}

/// Of up to so many photos, each of one of these proportions.
std::vector<std::vector<double>> mixesOf(const std::vector<double>& kinds, size_t most) {
    std::vector<std::vector<double>> mixes;
    for (const double kind : kinds) mixes.push_back({kind});
    // The list is its own queue: longer mixes are appended while it is being read. They come in
    // order of length, so the first one of full length ends the work.
    for (size_t i = 0; i < mixes.size(); ++i) {
        // A copy, because appending to the list may move its elements.
        const std::vector<double> mix = mixes[i];
        if (mix.size() == most) break;
        for (const double kind : kinds) {
            // Extending only by the same or a greater kind yields each mix once, in ascending
            // order. Kinds 1 and 2 with at most two photos give {1}, {2}, {1, 1}, {1, 2} and {2,
            // 2}.
            if (kind < mix.back()) continue;
            mixes.push_back(mix);
            mixes.back().push_back(kind);
        }
    }
    return mixes;
}

/// Up to four photos of one of these proportions, or of two.
std::vector<std::vector<double>> pairsOf(const std::vector<double>& kinds) {
    std::vector<std::vector<double>> pages = mixesOf(kinds, 4);
    // Taken by value, since unique rearranges what it works on. It finds repeats only side by
    // side, which holds because mixesOf returns ascending mixes. {1, 1, 2, 3} has one repeat and
    // so three proportions, and is dropped.
    std::erase_if(pages, [](std::vector<double> page) {
        const auto repeated = std::ranges::unique(page);
        return page.size() - repeated.size() > 2;
    });
    return pages;
}

// The parameter is the orientation. GetParam is static, so the static helpers can use it, but only
// while a test runs and thus not in SetUpTestSuite.
class ShippedTemplates : public testing::TestWithParam<int> {
protected:
    static void SetUpTestSuite() {
        const TestBook installsProducts;
        Media::Store::instance().rescanPackages();
    }
    static std::unique_ptr<DocType::Base> product(const wxString& name = "Photobook", int size = 2) {
        return DocType::Base::docType(name, PageFormat(GetParam(), size), PhotoSortOrder::none);
    }
    // The item must exist and be a layout: the cast to a reference throws std::bad_cast for any
    // other kind.
    static std::shared_ptr<const OvDoc> readStyle(const char* name) {
        const auto item = Media::Store::instance().getItemByText(
            wxString::Format("pkg://%s/%s_%s.qbk", name, name, PageFormat::codeOf(GetParam())));
        return Template::readProject(dynamic_cast<const Media::LayoutItem&>(*item));
    }
    /// Without those that one chooses by hand.
    static Template::Docs automaticRecipes() {
        // The store also returns the standard layouts for a recipe book, so the name of the
        // document type has to be compared as well.
        Template::Docs docs = Template::Store().templatesFor(GetParam(), *product("Recipebook"));
        std::erase_if(docs,
                      [](const auto& doc) { return !doc->useForAuto || doc->docTypeName != "Recipebook"; });
        return docs;
    }
    // Tries each number of photos up to the given one, with each split into wide and upright ones.
    static void expectEveryMixToFit(const Template::StoreBase& store, int most, int size = 2) {
        const OvDoc book(product("Photobook", size));
        const Template::Choice choice{AppSettings::getInstance().getAutoLayoutCroppingThreshold()};
        for (int count = 1; count <= most; ++count) {
            for (int wide = 0; wide <= count; ++wide) {
                // All photos 3:2, all 4:3, or the two in turn, as when pictures of two cameras
                // meet on a page.
                for (const auto& [even, odd] : {std::pair{1.5, 1.5}, {4 / 3.0, 4 / 3.0}, {1.5, 4 / 3.0}}) {
                    std::vector<double> photos;
                    // The exponent -1 turns a wide proportion into the upright one. Three photos
                    // with one wide, of 1.5 and 4:3 in turn, become 1.5, 0.75 and 0.67.
                    for (int i = 0; i < count; ++i)
                        photos.push_back(std::pow(i % 2 ? odd : even, i < wide ? 1 : -1));
                    EXPECT_TRUE(chooseBestTemplate(store, makePhotoPage(photos), book, 1, choice))
                        << wide << " wide of " << count << ", " << even << " and " << odd << ", size "
                        << size;
                }
            }
        }
    }
};

TEST_P(ShippedTemplates, EveryMixOfUpToNinePhotosFindsATemplate) {
    for (const int size : {1, 2}) expectEveryMixToFit(Template::Store(), 9, size);
}

// Which is what the pages of a mosaic hold when they are laid out again.
TEST_P(ShippedTemplates, UpToNineSquaresFindATemplate) {
    const OvDoc book(product());
    const Template::Choice choice{AppSettings::getInstance().getAutoLayoutCroppingThreshold()};
    for (size_t count = 1; count <= 9; ++count) {
        // The parentheses matter: this is a vector of count ones, while braces would make a list
        // of two numbers.
        const OvPage page = makePhotoPage(std::vector<double>(count, 1));
        EXPECT_TRUE(chooseBestTemplate(Template::Store(), page, book, 1, choice)) << count;
    }
}

// Panoramas, films, screens of telephones and squares, alone and beside usual photos.
TEST_P(ShippedTemplates, PhotosOfUnusualShapesFindATemplate) {
    const OvDoc book(product());
    const Template::Choice choice{AppSettings::getInstance().getAutoLayoutCroppingThreshold()};
    for (const double unusual : {3.0, 2.0, 16 / 9.0, 9 / 19.5, 1.0}) {
        // The empty list leaves the unusual photo alone, and the last two lists make it two or
        // three of the same shape.
        for (const std::vector<double>& others : {std::vector<double>{},
                                                  {4 / 3.0},
                                                  {3 / 4.0},
                                                  {1.5, 1.5},
                                                  {1.5, 0.75},
                                                  {0.75, 0.75},
                                                  {4 / 3.0, 1.5, 4 / 3.0},
                                                  {0.75, 0.75, 0.75},
                                                  {unusual},
                                                  {unusual, unusual}}) {
            std::vector<double> photos{unusual};
            photos.insert(photos.end(), others.begin(), others.end());
            EXPECT_TRUE(chooseBestTemplate(Template::Store(), makePhotoPage(photos), book, 1, choice))
                << testing::PrintToString(photos);
        }
    }
}

// A layout shrinks for them, and one that bleeds would end just inside the cut.
TEST_P(ShippedTemplates, PhotosWithFewPixelsStayClearOfTheCut) {
    const OvDoc book(product());
    const PageArea area = PageArea::of(book, 1);
    // The bleed is in millimetres, so dividing by 25.4 gives inches. The photo gets 5 percent
    // fewer pixels than it needs to fill that width at lowestGoodDpi, so a layout that bleeds is
    // just too large for it.
    const int width = int(area.bleed.w / 25.4 * lowestGoodDpi * 0.95);
    const wxString file = wxGetHomeDir() + "/coarse.jpg";
    photos::save(file, photos::makeJpeg({.width = width, .height = width * 2 / 3}));
    OvPage page;
    page.insertObjectAtBottom(OvPicture("file://" + file, book.getDocType().getPageFormat()));
    Template::QuickBookStore night;
    night.setQuickBook("pkg://Night/Night_" + PageFormat::codeOf(GetParam()) + ".qbk");
    // Asks repeatedly with the same input, so that the promise is tested for whichever template a
    // call picks.
    for (int i = 0; i < 20; ++i) {
        const auto chosen = chooseBestTemplate(night, page, book, 1, {0.15});
        ASSERT_TRUE(chosen);
        const OvRect photo = chosen->page.getObject(chosen->page.getObjectCount() - 1)->getFramedRect();
        // The right edge may end within the safe rectangle or reach the end of the bleed. Anything
        // between the two would look like an error in cutting.
        EXPECT_TRUE(photo.x + photo.w <= area.safe.x + area.safe.w + 0.01 ||
                    photo.x + photo.w >= area.bleed.x + area.bleed.w - 0.01)
            << photo.toDisplayText();
    }
}

TEST_P(ShippedTemplates, WhatOneWritesCanBeReadOnThePaperOfEachStyle) {
    for (const auto& [style, isDark] : {std::pair{"Gallery", false}, {"Linen", false}, {"Night", true}}) {
        const auto quickBook = readStyle(style);
        for (const char* name : {"title", "para", "caption"}) {
            const TextStyleDef& text = *quickBook->getStyleSheet().find(name);
            // The three channels add up to at most 765. Only pale letters exceed 600, and they
            // must do so exactly in the style with dark paper: 200 for each channel is not pale
            // enough.
            EXPECT_EQ(text.colour.r + text.colour.g + text.colour.b > 600, isDark) << style << name;
            EXPECT_GE(text.size, 10) << style << name;
        }
    }
}

TEST_P(ShippedTemplates, WhatOneWritesHasTheFaceOfTheTitleInEachStyle) {
    for (const char* name : {"Gallery", "Linen", "Mosaic", "Night"}) {
        const auto quickBook = readStyle(name);
        const auto cover = quickBook->getPage(0).objects();
        // The first text of the cover sets the face, so each style needs a text there.
        const OvPageObject& title = *std::ranges::find_if(cover, &OvPageObject::isText);
        const wxString face = title.getTextStyle().getStyle().face;
        for (const char* style : {"title", "para", "caption", "spine"})
            EXPECT_EQ(quickBook->getStyleSheet().find(style)->face, face) << name << ", " << style;
        EXPECT_NE(quickBook->getStyleSheet().find("pageNumber")->face, face) << "its 11 looks like II";
    }
}

TEST_P(ShippedTemplates, EveryMixOfUpToFourFindsAPageOfEachStyleAndOfTheTheme) {
    for (const char* style : {"Gallery", "Linen", "Mosaic", "Night"}) {
        SCOPED_TRACE(style);
        Template::QuickBookStore store;
        store.setQuickBook(
            wxString::Format("pkg://%s/%s_%s.qbk", style, style, PageFormat::codeOf(GetParam())));
        // Has to stop the test here, since the lines below use the item.
        ASSERT_TRUE(store.getQuickBookItem());
        EXPECT_TRUE(Media::Store::instance().getGraphicItem(store.getQuickBookItem()->previewImage));
        EXPECT_EQ(QuickBook::of(*store.getQuickBookItem())->getPageCount(), 20);
        expectEveryMixToFit(store, 4);
    }
    const Theme::Doc& theme = Theme::DirList::instance().getTheme("Linen");
    EXPECT_TRUE(Media::Store::instance().hasItem(theme.getBackgroundFor(GetParam())));
    // A theme has a template store of its own, which must cover the same mixes as the styles.
    expectEveryMixToFit(theme.templateStore, 4);
    // A style is not a theme by itself, and asking for one that does not exist must throw instead
    // of returning another.
    EXPECT_THROW(Theme::DirList::instance().getTheme("Night"), TextException);
}

TEST_P(ShippedTemplates, NoPlaceIsAStampAndNothingComesCloseToTheCut) {
    for (const auto& item : Media::Store::instance().getTemplateItems()) {
        if (!item->hasOrientation(GetParam())) continue;
        int number = 0;
        for (const auto& doc : Template::getTemplates(*item)) {
            // The number counts the templates within one item, so that a failure can be traced to
            // its template, and it serves the check after the loop.
            SCOPED_TRACE(wxString::Format("%s, %d", doc->name, ++number).utf8_string());
            for (const OvPageObject& object : doc->page.objects()) {
                const OvRect rect = object.getFramedRect();
                EXPECT_TRUE(isClearOfTheCut(rect, doc->area.safe)) << rect.toDisplayText();
                // The distance to the cut is checked for each object, but the least size only for
                // photos and places, and not in templates with more than nine of them, whose
                // places may be smaller.
                if (!isPhotoOrPlace(object) || doc->countPhotoPlaces() > 9) continue;
                // A rectangle of 27 by 50 is slim and passes with the lower limit of 26. One of 27
                // by 40 is not slim and fails, as it needs 28.
                const bool isForScreens = rect.w < 0.6 * rect.h;  // of telephones, which are slim
                EXPECT_GE(std::min(rect.w, rect.h), isForScreens ? 26 : 28) << rect.toDisplayText();
            }
        }
        // A template item of this orientation that yields no template would otherwise pass
        // unnoticed.
        EXPECT_GT(number, 0) << item->reference().location;
    }
}

TEST_P(ShippedTemplates, NoPhotoOfAStyleComesCloseToTheCutAndNoGapNearlyLinesUp) {
    for (const char* style : {"Gallery", "Linen", "Mosaic", "Night"}) {
        SCOPED_TRACE(style);
        Template::QuickBookStore store;
        store.setQuickBook(
            wxString::Format("pkg://%s/%s_%s.qbk", style, style, PageFormat::codeOf(GetParam())));
        int places = 0;
        for (const auto& doc : store.templatesFor(GetParam(), *product())) {
            std::vector<OvRect> photos;
            for (const OvPageObject& object : doc->page.objects()) {
                if (!isPhotoOrPlace(object)) continue;
                // Measured with its frame, since the frame is the outermost thing that could come
                // close to the cut.
                photos.push_back(object.getFramedRect());
                EXPECT_TRUE(isClearOfTheCut(photos.back(), doc->area.safe)) << photos.back().toDisplayText();
                ++places;
            }
            EXPECT_GT(leastGapJump(photos, 5), 3) << photos[0].toDisplayText();
        }
        EXPECT_GT(places, 0);
    }
}

// Places move and grow for the heads of people.
TEST_P(ShippedTemplates, PhotosStayApartWhateverTheirProportions) {
    for (const char* name : {"Photobook", "Recipebook", "Scrapbook"}) {
        for (const auto& doc : Template::Store().templatesFor(GetParam(), *product(name))) {
            if (!doc->useForAuto) continue;
            for (const double wide : {1.5, 4 / 3.0}) {
                std::vector<double> photos;
                for (const OvPageObject& object : doc->page.objects()) {
                    const OvRect room = roomOf(object);
                    // Each place gets a photo of its own direction, as a good choice of template
                    // would. A square place counts as upright here.
                    if (isPhotoOrPlace(object)) photos.push_back(room.w > room.h ? wide : 1 / wide);
                }
                // Works on a copy, because giveHeadroom changes the places and the template is
                // needed unchanged for the next proportion.
                OvPage layout = doc->page;
                Template::giveHeadroom(layout, makePhotoPage(photos), doc->area);
                std::vector<OvRect> rooms;
                for (const OvPageObject& object : layout.objects()) {
                    if (!isPhotoOrPlace(object)) continue;
                    const OvRect room = roomOf(object);
                    // Comparing only with the rooms collected so far tests each pair once.
                    for (const OvRect& other : rooms)
                        EXPECT_FALSE(overlaps(room, other)) << room.toDisplayText();
                    rooms.push_back(room);
                }
            }
        }
    }
}

TEST_P(ShippedTemplates, WhateverItsPhotosAPageGetsTheRecipeOrTheScrapsThatItsBookPromises) {
    std::vector<std::vector<double>> pages = mixesOf({9 / 19.5, 2 / 3.0, 3 / 4.0, 4 / 3.0, 1.5}, 4);
    // Usual photos with one square or panorama among them, which makes up to four photos in all.
    for (std::vector<double> page : mixesOf({2 / 3.0, 3 / 4.0, 4 / 3.0, 1.5}, 3)) {
        // Only makes room for the last proportion, which the loop below sets before each copy is
        // stored.
        page.push_back(0);
        for (const double squareOrPanorama : {1.0, 2.0, 2.6, 3.0}) {
            page.back() = squareOrPanorama;
            pages.push_back(page);
        }
    }
    pages.insert(pages.end(), {{1}, {1, 1}, {1, 1, 1}, {1, 1, 1, 1}, {2}, {2.6}, {3}, {2, 2.6}, {2.6, 3, 2}});
    const auto pairs = pairsOf({9 / 20.0, 9 / 16.0, 0.7, 4 / 5.0, 1, 5 / 4.0, 1.6, 16 / 9.0, 2, 2.2});
    pages.insert(pages.end(), pairs.begin(), pairs.end());
    for (const char* name : {"Recipebook", "Scrapbook"}) {
        const OvDoc sizes[] = {OvDoc(product(name, 1)), OvDoc(product(name, 2))};
        for (size_t i = 0; i < pages.size(); ++i) {
            const std::vector<double>& photos = pages[i];
            SCOPED_TRACE(name + testing::PrintToString(photos));
            // The two sizes take turns instead of both being tried for each page, which halves the
            // searches. Which size a mix gets thus depends on its position in the list.
            const OvDoc& book = sizes[i % 2];
            const auto chosen = chooseBestTemplate(Template::Store(), makePhotoPage(photos), book, 1, {0.15});
            ASSERT_TRUE(chosen);
            // A recipe is known by the prompt for its title, scraps by the tag of a decoration.
            // One such object on the page is enough.
            const auto isTheirs = [](const OvPageObject& object) {
                return object.getDefaultText() == "Name of the dish" ||
                       object.getTagTable().find(decorationTag);
            };
            EXPECT_TRUE(std::ranges::any_of(chosen->page.objects(), isTheirs));
        }
    }
}

TEST_P(ShippedTemplates, ALongRecipeFitsItsPlaces) {
    // The keys are the full default texts of the places, so a changed prompt in a template would
    // leave its place unchecked.
    const std::map<wxString, wxString> recipe{
        {"Name of the dish", "Grandmother's braised lamb with rosemary and beans"},
        {"What you need, one thing on each line",
         "lamb\nbeans\ncarrots\nonions\ngarlic\nrosemary\nwine\nsalt"},
    };
    for (const auto& doc : Template::Store().templatesFor(GetParam(), *product("Recipebook"))) {
        for (const OvPageObject& object : doc->page.objects()) {
            const auto words = recipe.find(object.getDefaultText());
            if (words == recipe.end()) continue;
            const OvRect box = object.getRect();
            double height = 0;
            const TextStyleDef& style = object.getTextStyle().getStyle();
            // Adds up the wrapped lines at the size that the template sets, with no shrinking, so
            // a box has to be high enough as it is.
            for (const WrappedLine& line : wrapPageText(words->second, style, box.w)) height += line.heightMm;
            EXPECT_LE(height, box.h) << words->first << " " << box.toDisplayText();
        }
    }
}

// They stand first in the panel, and a cook can read them from a metre away.
TEST_P(ShippedTemplates, ARealRecipeKeepsNinePointsInTheFirstLayoutsForUpToThreePhotos) {
    // Keyed by the first word of the default text, unlike in the test above, as that is what the
    // lookup below cuts out.
    std::map<wxString, wxString> recipe{{"Name", "Braised lamb with rosemary and beans"}};
    for (int i = 0; i < 18; ++i) recipe["What"] += "750 ml lamb or vegetable stock\n";
    for (int i = 0; i < 5; ++i)
        recipe["How"] +=
            "Brown the lamb on all sides in a pot that can go into the oven, and take it out. Soften "
            "onions, carrots and celery in the same pot, pour in the wine, and let it boil away "
            "until half of it is left.\n";
    OvDoc book(product("Recipebook"));
    const WorkingDocument working(book);
    const PageArea area = PageArea::of(book, 1);
    std::map<int, int> layouts;  // by their photos
    for (const auto& doc : Template::Store().templatesFor(GetParam(), book.getDocType())) {
        // Ends at the first template that one chooses by hand, so only those that stand before it
        // are tested and counted.
        if (doc->useForAuto) break;
        ++layouts[doc->countPhotoPlaces()];
        OvPage page = doc->applyToPage({}, area);
        int written = 0;
        for (OvPageObject& text : page.objects()) {
            const auto words = recipe.find(text.getDefaultText().BeforeFirst(' '));
            // limitToPlace is reached only for the three known texts. One that it refuses is not
            // counted as written, so the check for three below reports it.
            if (words == recipe.end() || !Template::limitToPlace(text, page, area.safe)) continue;
            text.setText(words->second);
            // Needs the words and the limit of the place to be set first. It may reduce the size
            // of the letters to make them fit, which is why the size is checked afterwards.
            fitTextHeight(text);
            EXPECT_GE(text.getTextStyle().getStyle().size, 9) << words->first << " in layout " << doc->number;
            ++written;
        }
        EXPECT_EQ(written, 3) << "in layout " << doc->number;
    }
    // A number of photos without any layout is created here with 0 and fails the check.
    for (const int photos : {1, 2, 3}) EXPECT_GE(layouts[photos], 3) << photos;
}

// Facing pages would look like a mistake otherwise. A recipe stands beside its photos or below them.
TEST_P(ShippedTemplates, RecipesLineUp) {
    std::set<int> beginnings;
    for (const auto& doc : automaticRecipes()) {
        for (const OvPageObject& object : doc->page.objects()) {
            if (object.getDefaultText().StartsWith("What you need"))
                beginnings.insert(wxRound(object.getRect().y));
        }
    }
    EXPECT_LE(beginnings.size(), 2u) << testing::PrintToString(beginnings);
}

TEST_P(ShippedTemplates, HowADishIsMadeBeginsOnALineOfTheFacingPage) {
    std::set<int> below, beside;  // where texts begin below photos, and the last ones beside them
    for (const auto& doc : automaticRecipes()) {
        std::map<wxString, int> beginnings;
        // In tenths of a millimetre: a text at 12.34 is stored as 123. Objects without a default
        // text share the empty key, which is not read.
        for (const OvPageObject& object : doc->page.objects())
            beginnings[object.getDefaultText().BeforeFirst(' ')] = wxRound(10 * object.getRect().y);
        if (!beginnings.contains("How")) continue;
        // If the steps begin lower than the ingredients, both are stacked in a column beside the
        // photos. Otherwise they stand next to each other below them, and there the title gives a
        // line as well.
        if (beginnings["How"] > beginnings["What"]) {
            beside.insert(beginnings["How"]);
        } else {
            below.insert({beginnings["Name"], beginnings["How"]});
        }
    }
    // Both sets are sorted, as includes requires. Each beginning beside photos must also occur
    // among those below them, so that two facing pages of either kind line up.
    EXPECT_TRUE(std::ranges::includes(below, beside))
        << testing::PrintToString(below) << testing::PrintToString(beside);
}

// Words are never printed for the user: without any, the page is to look as if one should write on it.
TEST_P(ShippedTemplates, ARecipeStandsOnItsPanelOnEitherPage) {
    for (const auto& shipped : automaticRecipes()) {
        // Mirrored in a copy, which stands for the opposite page and leaves the shared template as
        // it is.
        Template::Doc mirrored = *shipped;
        mirrored.mirror();
        for (const Template::Doc& doc : {*shipped, mirrored}) {
            // The panel is the bottom object of each recipe.
            const OvRect panel = doc.page.getObject(0)->getRect();
            for (const OvPageObject& object : doc.page.objects()) {
                const OvRect box = object.getRect();
                const bool isOnPanel = box.x > panel.x && box.x + box.w < panel.x + panel.w &&
                                       box.y > panel.y && box.y + box.h < panel.y + panel.h;
                // Compares both ways: texts and rules thinner than 1 must lie on the panel, and
                // all else must not, photos included. The panel itself complies, since the strict
                // comparisons say that it is not within itself.
                EXPECT_EQ(isOnPanel, object.isText() || box.h < 1) << box.toDisplayText();
            }
        }
    }
}

TEST_P(ShippedTemplates, CardsHaveTheirOwnOnlyAndRecipesAreForTheRecipeBook) {
    const auto categoriesOf = [](const wxString& name) {
        // A new store for each product, so that no selection is left from the one before.
        Template::Store store;
        store.selectTemplates(GetParam(), *product(name));
        return store.getCategories();
    };
    EXPECT_EQ(categoriesOf("Photobook"), std::vector<wxString>{"Standard"});
    // The outer parentheses keep the comma between the names from splitting the arguments of the
    // macro.
    EXPECT_EQ(categoriesOf("Recipebook"), (std::vector<wxString>{"Recipes", "Standard"}));
    // A multimap, because the square orientation has two cards, bound at the left or at the top.
    const std::multimap<int, wxString> cards{
        {1, "LandscapeTopBound"}, {2, "PortraitLeftBound"}, {3, "SquareLeftBound"}, {3, "SquareTopBound"}};
    for (const auto& [orientation, name] : cards) {
        if (orientation != GetParam()) continue;
        EXPECT_EQ(Template::Store().templatesFor(orientation, *product("GiftCard::" + name)).size(), 8u)
            << name;
    }
}

// The generator puts the code of the orientation into the name of each test instead of a bare
// index.
INSTANTIATE_TEST_SUITE_P(, ShippedTemplates, testing::Values(1, 2, 3),
                         [](const auto& shape) { return PageFormat::codeOf(shape.param).ToStdString(); });

}  // namespace
