#include <sys/stat.h>
#include <unistd.h>
#include <wx/ffile.h>
#include <wx/filename.h>
#include <wx/log.h>

#include "engine/core/textexception.h"
#include "engine/media/store.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textroom.h"
#include "engine/model/page/decoration.h"
#include "engine/templates/layouts.h"
#include "engine/templates/textplaces.h"
#include "engine/values/rects.h"
#include "support/flushedfiles.h"

using namespace Ov;
using PageObjects::PicturePlaceHolder;
using Template::Doc;

namespace {

constexpr double wide = 1.5, upright = 2 / 3.0;
const OvRect left(0, 0, 90, 60), middle(100, 0, 40, 60), right(150, 0, 90, 60);

OvPicture makeBackground(const wxString& reference) {
    OvPicture picture(reference, OvRect(0, 0, 100, 100), false);
    picture.setBackground(true);
    return picture;
}

class TemplateDoc : public testing::Test {
protected:
    static void SetUpTestSuite() { Media::Store::instance().rescanPackages(); }
    static wxString pathOf(const wxString& name) { return wxGetHomeDir() + "/saved/" + name; }

    const TestBook product;
    const std::unique_ptr<OvDoc> book = makeBook(2);
    const PageArea area = PageArea::of(*book, 1);
};

TEST_F(TemplateDoc, PhotosGoToPlacesOfTheirShapeAndLikeOnesStayInReadingOrder) {
    for (const bool mirrored : {false, true}) {
        Doc doc = makeTemplate({right, middle, left});
        if (mirrored) doc.mirror();
        const OvPage page = doc.applyToPage(makePhotoPage({wide, wide, upright}), area);
        EXPECT_EQ(namesOn(page), "cba");
        EXPECT_TRUE(isNear(named(page, "a").getRect(), mirrored ? OvRect(37, 0, 90, 60) : left));
        EXPECT_TRUE(isNear(named(page, "b").getRect(), mirrored ? OvRect(187, 0, 90, 60) : right));
        EXPECT_NEAR(named(page, "c").getRect().w, 40, 0.01);
    }
}

TEST_F(TemplateDoc, WhatLiesOnAPlaceInTheDesignDoesSoOnThePage) {
    const OvRect above(60, 20, 60, 40);
    OvPicture tape("pkg://Embellishments/card-cream.png", above, false);
    tape.setRect(above);
    tape.setEmbellishment(true);
    const PicturePlaceHolder place(above);
    for (const OvPageObject* object : std::initializer_list<const OvPageObject*>{&tape, &place}) {
        Doc doc = makeTemplate({left, right});
        doc.page.insertObject(1, *object);
        for (const int photos : {0, 1, doc.countPhotoPlaces()}) {
            const OvPage page = doc.applyToPage(makePhotoPage(std::vector<double>(photos, wide)), area);
            std::vector<double> fromBelow;
            for (const OvPageObject& each : page.objects()) fromBelow.push_back(std::round(each.getRect().x));
            EXPECT_EQ(fromBelow, (std::vector<double>{left.x, above.x, right.x})) << photos;
        }
    }
}

TEST_F(TemplateDoc, LockedPlacesAreMirroredWithTheOthers) {
    Doc free = makeTemplate({left, middle}), locked = free;
    locked.page.getObject(0)->lockMove = true;
    free.mirror();
    locked.mirror();
    EXPECT_EQ(locked.page.getObject(0)->getRect(), free.page.getObject(0)->getRect());
    EXPECT_TRUE(locked.page.getObject(0)->lockMove);
}

TEST_F(TemplateDoc, MirroredColumnsOfTextKeepTheirOrderAndCaptionsTheirPhotos) {
    Doc doc = makeTemplate({left, right});
    const std::pair<const char*, OvRect> texts[] = {{"under left", {0, 62, 90, 10}},
                                                    {"under right", {150, 62, 90, 10}},
                                                    {"read first", {0, 90, 40, 80}},
                                                    {"read then", {50, 90, 60, 80}}};
    for (const auto& [words, box] : texts) doc.page.addObject(makeText(words, box));
    doc.mirror();
    const auto at = [&](const char* words) { return named(doc.page, words).getRect().x; };
    EXPECT_EQ(at("under left"), doc.page.getObject(0)->getRect().x);
    EXPECT_EQ(at("under right"), doc.page.getObject(1)->getRect().x);
    EXPECT_GT(at("under left"), at("under right"));
    EXPECT_NEAR(at("read then"), at("read first") + 50, 0.01);
    EXPECT_NEAR(at("read first"), at("under left") + 90 - 110, 0.01);
}

TEST_F(TemplateDoc, ThinLinesStayAboveColumnsOfTextOfAnyWidthsOnAMirroredPage) {
    for (const double width : {90, 60}) {
        Doc doc = makeTemplate({right});
        for (const OvRect& column : {OvRect(0, 90, 60, 80), OvRect(70, 90, width, 80)}) {
            const OvRect above(column.x - 0.2, 87, column.w * 1.008, 0.7);  // as in a large book
            OvPicture line("pkg://Embellishments/line-copper.png", above, false);
            line.setRect(above);
            line.setEmbellishment(true);
            doc.page.addObject(line);
            doc.page.addObject(makeText("", column));
        }
        doc.mirror();
        std::set<double> lines, columns;
        for (int i = 1; i < 5; ++i)
            (i % 2 ? lines : columns).insert(std::round(doc.page.getObject(i)->getRect().x));
        EXPECT_EQ(lines, columns) << width;
    }
}

TEST_F(TemplateDoc, WhatIsTiltedIsTiltedTheOtherWayOnAMirroredPageAndNeverUpsideDown) {
    for (const auto& [quarter, fine, mirrored] :
         {std::tuple{0, 350, 10}, {270, 80, 10}, {90, 5, 85}, {90, 0, 90}}) {
        Doc doc = makeTemplate({left});
        doc.page.getObject(0)->setQuarterRotation(quarter);
        doc.page.getObject(0)->setFineRotation(fine);
        doc.mirror();
        EXPECT_EQ(doc.page.getObject(0)->getRotation(), mirrored) << quarter << " and " << fine;
    }
}

TEST_F(TemplateDoc, TryingOtherShapesLosesNothingOfAPhoto) {
    OvPage page = makePhotoPage({wide});
    for (const OvRect& place : {middle, left, middle, left})
        page = makeTemplate({place}).applyToPage(page, area);
    EXPECT_TRUE(page.getObject(0)->isUncropped());
}

TEST_F(TemplateDoc, APhotoThatLayOnItsSideStaysTurnedUpright) {
    Doc tilted = makeTemplate({middle});
    tilted.page.getObject(0)->setFineRotation(355);
    OvPage page = makePhotoPage({wide});
    page.getObject(0)->setFineRotation(90);
    for (const auto& [layout, rotation] :
         {std::pair{tilted, 85}, {tilted, 85}, {makeTemplate({middle}), 90}}) {
        page = layout.applyToPage(page, area);
        EXPECT_EQ(page.getObject(0)->getRotation(), rotation);
    }
    EXPECT_TRUE(isNear(page.getObject(0)->getRotatedBounds(), middle));
}

TEST_F(TemplateDoc, WhatIsLeftOverStandsBesideTheLayout) {
    const OvPage tooMany = makeTemplate({right}).applyToPage(makePhotoPage({wide, upright}), area);
    EXPECT_EQ(namesOn(tooMany), "ba") << "the first photo stays on top";
    const OvRect rest = named(tooMany, "b").getRect();
    EXPECT_NEAR(rest.w / rest.h, upright, 0.01) << "whole";
    EXPECT_FALSE(overlaps(rest, named(tooMany, "a").getRect()));
    EXPECT_GT(rest.w, 40);

    const OvPage tooFew = makeTemplate({left, right}).applyToPage(makePhotoPage({wide}), area);
    EXPECT_EQ(tooFew.countPhotoSlots(true), 1);
    EXPECT_EQ(makeTemplate({middle}).applyToPage(tooFew, area).getObjectCount(), 1);  // empty places go
}

TEST_F(TemplateDoc, ComingBackToATemplateLooksAsBeforeWithMissingAndFramedPhotos) {
    const std::pair<Doc, Doc> cases[] = {
        {makeTemplate({middle, right}), makeTemplate({middle, {150, 0, 40, 60}})},
        {makeTemplate({right}), makeTemplate({left, right})}};
    for (const auto& [layout, other] : cases) {
        OvPage page = makePhotoPage({wide, upright});
        page.getObject(0)->setFrameType(FrameType(OvColour(40, 60, 120), 3));  // of "b"
        const auto& missing = dynamic_cast<const OvPicture&>(*page.getObject(1));
        PicturePlaceHolder place(missing, ObjectType::free);
        place.fileName = "a.jpg";
        place.keepPhoto(missing);
        page.replaceObject(1, place, true);
        page = layout.applyToPage(page, area);
        const OvRect before = named(page, "b").getRect();
        page = layout.applyToPage(other.applyToPage(page, area), area);
        EXPECT_TRUE(isNear(named(page, "b").getRect(), before));
    }
}

TEST_F(TemplateDoc, OnASmallerPagePlacesStaySafeAndTheBleedStaysCovered) {
    const PageArea a5{{0, 0, 190, 128}, {-10, -10, 210, 148}, {-13, -13, 216, 154}};
    const OvPage page = makeTemplate({{0, 0, 138.5, 95}, {150, -10, 137, 210}}).applyToPage({}, a5);
    EXPECT_TRUE(isNear(page.getObject(0)->getRect(), {0, 0, 95, 64}));
    EXPECT_TRUE(isNear(page.getObject(1)->getRect(), {102.89, -13, 100.11, 154}));
}

TEST_F(TemplateDoc, TextsFollowTheFlagAndOnlyATemplatesOwnDecorationGoes) {
    Doc doc = makeTemplate({left});
    OvText title = makeText("T", right);
    title.setPlaceholder(true);
    doc.page.addObject(title);
    OvPage page;
    for (const char* name : {"e", "d"}) {
        OvPicture decoration = makePhoto(name, middle);
        decoration.setEmbellishment(true);
        if (name[0] == 'd') decoration.setTag(decorationTag, "1");
        page.addObject(decoration);
    }
    page.addObject(makeText("mine", left));

    EXPECT_EQ(namesOn(doc.applyToPage(page, area, false)), "emine");
    const OvPage replaced = doc.applyToPage(page, area, true);
    EXPECT_EQ(namesOn(replaced), "Te");
    EXPECT_TRUE(named(replaced, "T").isPlaceholder());
    EXPECT_EQ(namesOn(makeTemplate({left}).applyToPage(replaced, area, false)), "e");  // nobody wrote it
}

TEST_F(TemplateDoc, WordsKeepOffTheMakersLogoAndWithoutWordsNothingMakesRoomForIt) {
    const PageObjects::Logo logo("pkg://res/cover-centre-back.png", area.page, 1, 7, ObjectType::fixed,
                                 false);
    const OvRect aboveLogo(0, 0, area.safe.w, logo.getRect().y - 4.9), place(20, 10, 200, 130);
    Doc doc = makeTemplate({place});
    doc.page.addObject(makeText("Happy Birthday", {70, 155, 100, 20}));
    Template::markDecoration(doc.page);
    OvPage page = makePhotoPage({wide});
    page.addObject(logo);
    page.addObject(makeText("mine"));
    EXPECT_TRUE(isNear(named(doc.applyToPage(page, area, false), "a").getRect(), place));

    page.getObject(2)->setTag(decorationTag, "");  // now they go where the template has words
    OvPicture locked = makePhoto("z", {0, 0, 277, 60});
    locked.lockMove = true;
    OvPage withLocked = page;
    withLocked.addObject(locked);
    for (const auto& [replaceText, words] : {std::pair{true, "Happy Birthday"}, {false, "mine"}}) {
        for (const OvPage& each : {page, withLocked}) {
            const OvPage result = doc.applyToPage(each, area, replaceText);
            const OvRect photo = named(result, "a").getRect(), text = named(result, words).getRect();
            EXPECT_TRUE(encloses(aboveLogo, text)) << words;
            EXPECT_FALSE(overlaps(photo, text)) << words;
            EXPECT_TRUE(each.getObjectCount() < 4 || !overlaps(photo, locked.getRect())) << words;
        }
    }
}

TEST_F(TemplateDoc, PhotosInASmallPlaceDontBecomeStripsToKeepWordsOffTheLogo) {
    Doc doc = makeTemplate({{20, 10, 200, 130}});
    doc.page.addObject(makeText("Happy Birthday", {70, 155, 100, 20}));
    Template::markDecoration(doc.page);
    OvPicture locked = makePhoto("z", {0, 0, 277, 125});
    locked.lockMove = true;
    OvPage plain = makePhotoPage({wide});
    plain.addObject(locked);
    OvPage page = plain;
    page.addObject(
        PageObjects::Logo("pkg://res/cover-centre-back.png", area.page, 1, 7, ObjectType::fixed, false));
    const OvRect expected = named(doc.applyToPage(plain, area, true), "a").getRect();
    EXPECT_TRUE(isNear(named(doc.applyToPage(page, area, true), "a").getRect(), expected));
}

TEST_F(TemplateDoc, WhatIsLockedOnThePageOutlivesAllTemplatesAndWhatATemplateLocksGoesWithIt) {
    Doc doc = makeTemplate({middle, left});
    OvPicture sticker("pkg://Embellishments/card-cream.png", right, false);
    sticker.setEmbellishment(true);
    doc.page.addObject(sticker);
    doc.page.addObject(makeText("Studio", right));
    const auto lock = [](OvPage& page) {
        for (const int index : {0, 2, 3}) page.getObject(index)->lockDelete = true;
    };
    Doc locking = doc;
    lock(locking.page);
    for (Doc* each : {&doc, &locking}) Template::markDecoration(each->page);

    OvPage page = doc.applyToPage(makePhotoPage({wide}), area);
    lock(page);
    EXPECT_EQ(doc.applyToPage(page, area).getObjectCount(), 4) << "the same template again";
    for (const Doc& next : {makeTemplate({left}), locking, makeTemplate({right})}) {
        page = next.applyToPage(page, area);
        EXPECT_EQ(named(page, "card-cream").getRect(), sticker.getRect());
        EXPECT_EQ(named(page, "Studio").getRect(), right);
    }
    EXPECT_EQ(page.getObjectCount(), 4) << namesOn(page);
    page = makeTemplate({left}).applyToPage(locking.applyToPage(makePhotoPage({wide}), area), area);
    EXPECT_EQ(page.getObjectCount(), 1) << namesOn(page);
}

TEST_F(TemplateDoc, EmptyPlacesThatATemplateHasLockedLeaveThePageToTheNextOneAndThoseOfMissingPhotosStay) {
    PicturePlaceHolder place(OvRect(0, 0, 180, 190));
    place.lockMove = true;
    OvPage page = makePhotoPage({wide});
    page.insertObjectAtBottom(place);
    const auto photoOn = [&] { return named(makeTemplate({left}).applyToPage(page, area), "a").getRect(); };
    EXPECT_TRUE(isNear(photoOn(), left)) << photoOn().toDisplayText();
    page.getObject(0)->lockDelete = true;  // by the user
    EXPECT_GT(photoOn().x, 180);

    place.fileName = "missing.jpg";
    page.replaceObject(0, place, true);
    const OvPage next = makeTemplate({left}).applyToPage(page, area);
    ASSERT_EQ(next.getObjectCount(), 2);
    EXPECT_EQ(next.getObject(0)->getRect(), place.getRect());
    EXPECT_GT(named(next, "a").getRect().x, 180);
}

TEST_F(TemplateDoc, WhatIsWrittenInATemplatesTextsGoesOnInTheNextOnesAndOwnTextsStay) {
    const auto makeRecipe = [](const OvRect& photo, const std::vector<OvRect>& texts) {
        Doc doc = makeTemplate({photo});
        for (const OvRect& rect : texts) {
            OvText text = makeText("", rect);
            if (rect.x < 100) text.setDefaultText("Write here");  // those that users save have none
            text.setPlaceholder(true);
            doc.page.addObject(text);
        }
        Template::markDecoration(doc.page);
        return doc;
    };
    const Doc beside = makeRecipe(left, {{150, 0, 90, 20}, {150, 30, 90, 60}, {150, 100, 90, 60}});
    const Doc below = makeRecipe(right, {{0, 100, 60, 20}, {70, 100, 60, 60}, {140, 100, 60, 60}});
    OvPage page = beside.applyToPage(makePhotoPage({wide}), area);
    page.getObject(1)->setText("1");
    EXPECT_TRUE(Template::hasWrittenText(page));
    page.getObject(1)->setText("dish");
    page.getObject(3)->setText("method");
    page.addObject(makeText("mine", {20, 180, 50, 10}));

    const auto placeOf = [](const OvPage& page, const char* words) {
        const OvRect rect = named(page, words).getRect();
        return Point{rect.x, rect.y};
    };
    page = below.applyToPage(page, area, false);
    EXPECT_EQ(namesOn(page), "adishmethodmine");
    EXPECT_EQ(placeOf(page, "dish"), (Point{0, 100}));
    EXPECT_EQ(placeOf(page, "method"), (Point{140, 100}));
    EXPECT_EQ(placeOf(page, "mine"), (Point{20, 180}));
    page = beside.applyToPage(page, area, false);
    EXPECT_EQ(placeOf(page, "method"), (Point{150, 100}));
    const Doc fewer = makeRecipe(left, {{150, 0, 90, 20}, {150, 30, 90, 60}});
    EXPECT_EQ(placeOf(fewer.applyToPage(page, area, false), "method"), (Point{150, 30}));
}

TEST_F(TemplateDoc, WordsThatHaveNoPlaceOfTheirOwnShareOneAndNeverLieOnOthers) {
    const auto makePage = [](const OvRect& photo, const std::vector<OvRect>& texts) {
        Doc doc = makeTemplate({photo});
        for (const OvRect& rect : texts) doc.page.addObject(makeText("", rect));
        Template::markDecoration(doc.page);
        return doc;
    };
    OvPage recipe = makePage(left, {{150, 0, 90, 20}, {150, 30, 90, 60}, {150, 100, 90, 60}})
                        .applyToPage(makePhotoPage({wide}), area);
    const wxString words[] = {"Pancakes", "eggs\nmilk\nflour\nsalt", "Stir everything, and bake thin cakes."};
    for (int i = 0; i < 3; ++i) {
        OvPageObject& text = *recipe.getObject(i + 1);
        text.setText(words[i]);
        writeIn(11, text);
        fitTextHeight(text);
    }
    const struct {
        Doc next;
        bool share;
    } cases[] = {{makePage(left, {{140, 20, 120, 10}, {140, 40, 120, 150}}), true},  // below one another
                 {makePage(left, {{0, 90, 277, 10}, {0, 110, 277, 80}}), true},      // side by side
                 {makePage({100, 40, 177, 150}, {{100, 30, 177, 5}}), false},        // too little room
                 {makePage({100, 0, 177, 190}, {}), false}};
    for (const auto& [next, share] : cases) {
        const OvPage page = next.applyToPage(recipe, area, false);
        std::vector<OvRect> lines;
        for (const wxString& text : words) {
            const OvPageObject& object = named(page, text);
            for (const OvRect& other : lines) EXPECT_FALSE(overlaps(object.getRect(), other)) << text;
            lines.push_back(object.getRect());
            EXPECT_EQ(object.getRect() == named(recipe, text).getRect(), !share) << text;
            EXPECT_FALSE(share && overlaps(object.getRect(), named(page, "a").getRect())) << text;
        }
    }
}

TEST_F(TemplateDoc, WordsGoWhereTheSameIsAskedForAlsoBesideATextThatTheUserRemoved) {
    const auto makeRecipe = [](const OvRect& photo, double x) {
        Doc doc = makeTemplate({photo});
        for (const auto& [asked, y] : {std::pair("Dish", 0.0), {"Ingredients", 30.0}, {"Steps", 100.0}}) {
            OvText text = makeText(asked, {x, y, 90, 20});
            text.setDefaultText(asked);
            doc.page.addObject(text);
        }
        return doc;
    };
    OvPage page = makeRecipe(left, 150).applyToPage(makePhotoPage({wide}), area);
    page.getObject(3)->setText("Stir");
    writeIn(20, *page.getObject(3));
    keepInRoom(*page.getObject(3), {20, false});
    page.deleteObject(2);
    page = makeRecipe(right, 0).applyToPage(page, area, false);
    EXPECT_EQ(named(page, "Stir").getRect().y, 100);
    EXPECT_TRUE(isKeptInRoom(named(page, "Stir")));  // also when more is written later
}

TEST_F(TemplateDoc, AGreetingThatMovesStaysOffThePhotoBelowItAndIsAsLargeAgainWhereItHasRoom) {
    for (const double share : {1.0, 0.71}) {  // of the page for which the templates were made
        const auto scaled = [share](const OvRect& rect) {
            return OvRect(rect.x * share, rect.y * share, rect.w * share, rect.h * share);
        };
        const PageArea target{scaled(area.safe), scaled(area.page), scaled(area.bleed)};
        OvPage page = makePhotoPage({wide});
        const wxString greeting = "A happy birthday to the best grandmother in all the world";
        OvText& text = static_cast<OvText&>(*page.getObject(page.addObject(makeText(greeting))));
        text.setTag(decorationTag, "Greetings");
        writeIn(8, text);
        Doc above = makeTemplate({{0, 6, 90, 60}}), beside = makeTemplate({left});
        above.page.addObject(makeText("Greetings", {0, 0, 40, 5}));
        beside.page.addObject(makeText("Greetings", {150, 0, 40, 5}));
        page = above.applyToPage(page, target, false);
        const OvRect words = named(page, greeting).getRect();
        EXPECT_LE(words.y + words.h, named(page, "a").getFramedRect().y + 0.1);
        page = beside.applyToPage(page, target, false);
        EXPECT_EQ(named(page, greeting).getTextStyle().getStyle().size, 8);
    }
}

TEST_F(TemplateDoc, AgainOnItsOwnPageItLeavesWordsThatGotSmallerAsTheyAre) {
    Doc doc = makeTemplate({left});
    for (const double y : {0, 20}) {
        OvText text = makeText("Dish", {150, y, 90, 20});
        text.setDefaultText("Dish");
        doc.page.addObject(text);
    }
    OvPage page = doc.applyToPage(makePhotoPage({wide}), area);
    const wxString words = "Pancakes\nwith apples\nas our grandmother made them";
    OvPageObject& text = *page.getObject(1);
    text.setText(words);
    writeIn(30, text);
    ASSERT_TRUE(Template::limitToPlace(text, page, area.safe));
    const double height = fitLettersToRoom(text)->height;
    page = doc.applyToPage(page, area, false);
    for (OvPageObject& object : page.objects())
        EXPECT_TRUE(object.getText() != words || fitLettersToRoom(object)->height == height);
}

TEST_F(TemplateDoc, TheStickersOfASavedPageGoWithItsLayout) {
    OvPage page = makePhotoPage({wide});
    OvPicture sticker("pkg://Embellishments/card-cream.png", middle, false);
    sticker.setEmbellishment(true);
    page.addObject(sticker);
    Doc saved, loaded;
    saved.setFromPage(page, pathOf("LS_01_sticker.qft"), {}, product, PageFormat::landscape);
    saved.save();
    ASSERT_TRUE(loaded.load(saved.name));
    const auto hasSticker = [](const OvPage& page) {
        return std::ranges::any_of(page.objects(), &OvPageObject::isEmbellishment);
    };
    const OvPage decorated = loaded.applyToPage(makePhotoPage({wide}), area);
    EXPECT_TRUE(hasSticker(decorated));
    EXPECT_FALSE(hasSticker(makeTemplate({left}).applyToPage(decorated, area)));
}

TEST_F(TemplateDoc, ATemplatesHeadingIsNobodysTextUntilItHasOtherWords) {
    OvText heading = makeText("Ingredients", right);
    heading.setTag(decorationTag, "Ingredients");
    OvPage page;
    page.addObject(heading);
    EXPECT_FALSE(Template::hasWrittenText(page));
    page.getObject(0)->setText("What we need");
    EXPECT_TRUE(Template::hasWrittenText(page));

    Doc ofSchool = makeTemplate({left});
    OvText own = makeText("Our school year", right);  // saved with its text, which nobody can change
    own.lockText = own.lockDelete = true;
    ofSchool.page.addObject(own);
    Template::markDecoration(ofSchool.page);
    page = ofSchool.applyToPage(makePhotoPage({wide}), area);
    EXPECT_EQ(namesOn(makeTemplate({right}).applyToPage(page, area, false)), "a");
}

TEST_F(TemplateDoc, TheUsersPhotoIsTheOnlyBackgroundThatATemplateLeaves) {
    const wxString paper = "pkg://Backgrounds/01_bkg-paper-white.jpg";
    const wxString wood = "pkg://Backgrounds/08_bkg-wood-oak.jpg";
    const struct {
        wxString own, offered, expected;
    } cases[] = {
        {"file:///a.jpg", wood, "file:///a.jpg"}, {paper, wood, wood}, {paper, "pkg://Gone/a.jpg", paper}};
    for (const auto& [own, offered, expected] : cases) {
        Doc doc = makeTemplate({left});
        doc.page.insertObjectAtBottom(makeBackground(offered));
        OvPage page;
        page.addObject(makeBackground(own));
        const OvPage result = doc.applyToPage(page, area);
        ASSERT_EQ(result.getObjectCount(), 2);
        EXPECT_EQ(static_cast<const OvPicture*>(result.getObject(0))->getImageReference().location, expected);
        EXPECT_NEAR(result.getObject(0)->getRect().w, area.bleed.w, 0.01);
    }
}

TEST_F(TemplateDoc, APhotoForTheWholePageLeavesAMarginOfAnotherThatIsItsBackground) {
    OvPage page = makePhotoPage({upright});
    const Doc whole = makeTemplate({area.bleed});
    EXPECT_NEAR(named(whole.applyToPage(page, area), "a").getRect().w, area.bleed.w, 0.1);
    page.insertObjectAtBottom(makeBackground("file:///b.jpg"));
    EXPECT_TRUE(encloses(grown(area.safe, 0.1), named(whole.applyToPage(page, area), "a").getRect()));
}

TEST_F(TemplateDoc, AKeptPhotoOrFrameThatIsGoneLeavesItsPlace) {
    OvPage page = makePhotoPage({wide});
    page.getObject(0)->setFrameType(FrameType("pkg://Gone/frame"));
    Doc doc;
    doc.setFromPage(page, "", {.keepPhotos = true}, product, PageFormat::landscape);
    const OvPage result = doc.applyToPage({}, area);
    ASSERT_EQ(result.countPhotoSlots(true), 1);
    EXPECT_FALSE(result.getObject(0)->hasFrame());
}

TEST_F(TemplateDoc, ItIsSavedWithWhatTheOptionsKeep) {
    book->getPage(2) = makePhotoPage({wide});
    book->getPage(2).addObject(makeText("mine", right));
    book->appendEmptyPage();
    addSpannedPhoto(*book, 2, "spanned");
    const std::pair<Template::SaveOptions, wxString> cases[] = {
        {{}, ""}, {{.keepPhotos = true, .keepText = true}, "amine"}, {{false, true, true}, "Type text here"}};
    for (const auto& [options, names] : cases) {
        Doc saved, loaded;
        saved.setFromPage(book->getPage(2), pathOf("LS_01_a.qft"), options, product, PageFormat::landscape);
        saved.save();
        ASSERT_TRUE(loaded.load(saved.name));
        EXPECT_EQ(namesOn(loaded.page), names);
        EXPECT_EQ(loaded.countPhotoPlaces(), 1);
        EXPECT_TRUE(loaded.page.getObject(0)->isPlaceholder());
        EXPECT_EQ(loaded.docTypeName, "Photobook");
    }
}

TEST_F(TemplateDoc, PortraitTurnsThePlacesAndSquareSqueezesThem) {
    Doc landscape = makeTemplate({left, {150, -13, 140, 216}});
    landscape.name = "/LS/LS_02_a.qft";
    Doc portrait, square;
    portrait.assign(landscape, PageFormat::portrait);
    EXPECT_EQ(portrait.name, "/LS/PT_02_a.qft");
    EXPECT_TRUE(isNear(portrait.page.getObject(0)->getRect(), {130, 0, 60, 90}));
    EXPECT_TRUE(isNear(portrait.page.getObject(1)->getRect(), {-13, 150, 216, 140}));
    square.assign(landscape, PageFormat::square);
    EXPECT_EQ(square.name, "/LS/SQ_02_a.qft");
    EXPECT_TRUE(isNear(square.page.getObject(0)->getRect(), {0, 0, 90 * 190 / 277.0, 60}));
}

TEST_F(TemplateDoc, AReadOnlyFileIsNotSavedOver) {
    Doc doc = makeTemplate({left});
    doc.name = pathOf("protected.qft");
    doc.save();
    chmod(doc.name.utf8_str(), 0444);
    // Root may write anywhere, so the question is asked for somebody else.
    const uid_t user = getuid(), nobody = 65534;
    chmod(wxGetHomeDir().utf8_str(), 0711);
    ASSERT_TRUE(user != 0 || setreuid(nobody, 0) == 0);
    wxString told;
    try {
        doc.save();
    } catch (const TextException& error) {
        told = error.message();
    }
    ASSERT_EQ(setreuid(user, user), 0);
    EXPECT_EQ(told, "Can't save over '" + doc.name + "', the file is read-only");
}

TEST_F(TemplateDoc, AFailedSaveIsToldAndLeavesTheOlderFileWhole) {
    const wxLogNull quiet;
    Doc doc = makeTemplate({left});
    doc.name = pathOf("kept.qft");
    doc.save();
    EXPECT_TRUE(FlushedFiles::namesIn(wxPathOnly(doc.name).utf8_string()).contains("kept.qft"));
    doc.area.safe.w = 0;  // could never be read again
    try {
        doc.save();
        ADD_FAILURE();
    } catch (const TextException& error) {
        EXPECT_EQ(error.message(), "Error saving template");
    }
    EXPECT_TRUE(Doc().load(doc.name));
    EXPECT_FALSE(wxFileExists(doc.name + ".saving"));

    wxFFile(doc.name, "w").Write("no template");
    EXPECT_FALSE(doc.load(doc.name));
    EXPECT_EQ(doc.countPhotoPlaces(), 1);
}

}  // namespace
