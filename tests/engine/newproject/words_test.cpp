#include "engine/editing/captionwarning.h"
#include "engine/export/docwarninglist.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/textheight.h"
#include "engine/newproject/newproject.h"
#include "engine/newproject/styles.h"
#include "engine/values/rects.h"

using namespace Ov::StartTab;

namespace Ov::StartTab {

int countCaptions(const OvDoc& book) {
    int count = 0;
    for (int page = 1; page <= book.getNrPages(); ++page) {
        for (const OvPageObject& photo : book.getPage(page).objects())
            count += photo.isPicture() && photo.getText().StartsWith("00");
    }
    return count;
}

/// Words below photos that would be cut off, or lie on another photo.
int countLostCaptions(const OvDoc& book) {
    int lost = 0;
    for (int page = 1; page <= book.getNrPages(); ++page) {
        for (const OvPageObject& photo : book.getPage(page).objects()) {
            const bool isWarned =
                photo.isPicture() && photo.isCloseToPageEdge(book, book.getMarginOrigin(page), page, 3);
            if (isWarned && isOnlyCaptionClose(book, photo, page)) ++lost;
        }
    }
    return lost;
}

TEST_F(NewProject, EveryAutomaticPageHasRoomForTheNamesOfItsPhotos) {
    settings.setUseFilenameAsCaption(true);
    const PhotosInFolder folder(24, 1200);
    for (const int panorama : {3, 4, 11, 12, 19})  // some get both pages
        photos::save(wxString::Format("%s/%04d.jpg", folder.path, panorama),
                     photos::makeJpeg({.width = 2900, .height = 1000 + 20 * panorama}));
    for (const wxString shape : {"Landscape", "Portrait", "Square"}) {
        const auto styles = listStyles(create("Photobook", shape).getDocType());
        for (size_t style = 0; style <= styles.size() + 1; ++style) {
            OvDoc& book = create("Photobook", shape);
            variables.setString("layoutType", "Template");
            const bool fillsPages = style > styles.size();
            if (style > 0 && !fillsPages) declareStyle(variables, styles[style - 1], false);
            ASSERT_TRUE(fill(folder, fillsPages));
            layOut();
            EXPECT_TRUE(book.anyPageHasSpanFrom(1)) << shape << ", style " << style;
            EXPECT_EQ(countLostCaptions(book), 0) << shape << ", style " << style;
            const std::vector<wxString> shown = photosOn(book, 1, book.getNrPages());
            EXPECT_GE(countCaptions(book), int(shown.size())) << shape << ", style " << style;
        }
    }
    settings.setUseFilenameAsCaption(false);
}

TEST_F(NewProject, WhatIsWrittenBelowThePhotosOfADiaryStandsOnThePaper) {
    OvDoc& diary = create("Diary", "Portrait");
    ASSERT_TRUE(fill(PhotosInFolder(12, 1800), true));
    int captions = 0;
    for (int page = 1; page <= diary.getNrPages(); ++page) {
        for (OvPageObject& photo : diary.getPage(page).objects()) {
            if (!photo.isUserPhoto() || photo.isBackground()) continue;
            ++captions;
            photo.setText("14 July");
            fitTextHeight(photo);
            EXPECT_TRUE(encloses(diary.getPageRectRelative(page), findDrawnWords(photo))) << page;
        }
    }
    EXPECT_EQ(captions, 12);
}

void expectNoStickersOnCaptions(const OvDoc& book) {
    int stickers = 0;
    for (int page = 1; page <= book.getNrPages(); ++page) {
        std::vector<OvRect> captions;  // of the photos below
        for (const OvPageObject& object : book.getPage(page).objects()) {
            const OvRect seen = grown(object.getRotatedBounds(), -0.1);
            const auto isHidden = [&](const OvRect& caption) { return overlaps(caption, seen); };
            if (object.isEmbellishment() && !captions.empty()) {
                ++stickers;
                EXPECT_TRUE(std::ranges::none_of(captions, isHidden)) << page;
            } else if (object.isPicture() && !object.getText().empty()) {
                captions.push_back(object.getTextAnchor(object.getBoundingRect()));
            }
        }
    }
    EXPECT_GT(stickers, 10);
}

TEST_F(NewProject, NoStickerOfAScrapbookLiesOnTheNameOfAPhoto) {
    settings.setUseFilenameAsCaption(true);
    OvDoc& book = create("Scrapbook");
    variables.setString("layoutType", "Template");
    const PhotosInFolder folder(24, 1200);
    ASSERT_TRUE(fill(folder));
    layOut();
    expectNoStickersOnCaptions(book);
    settings.setUseFilenameAsCaption(false);
}

TEST_F(NewProject, NoStickerOfAScrapbookLiesOnWhatIsWrittenLater) {
    OvDoc& book = create("Scrapbook");
    variables.setString("layoutType", "Template");
    const PhotosInFolder folder(24, 1200);
    ASSERT_TRUE(fill(folder));
    layOut();
    for (int page = 1; page <= book.getNrPages(); ++page) {
        for (OvPageObject& photo : book.getPage(page).objects()) {
            if (!photo.isUserPhoto()) continue;
            photo.setText("14 July");
            fitTextHeight(photo);
        }
    }
    expectNoStickersOnCaptions(book);
}

TEST_F(NewProject, ATitleThatWasNeverWrittenIsAWarning) {
    const PhotosInFolder folder(3);
    const auto styles = listStyles(create("Photobook").getDocType());
    for (size_t style = 0; style <= styles.size(); ++style) {
        OvDoc& book = create("Photobook");
        if (style > 0) declareStyle(variables, styles[style - 1], false);
        ASSERT_TRUE(fill(folder));
        const auto isWarned = [&] {
            return std::ranges::any_of(DocWarningList(book).get(DocWarningCategory::EmptyPlaceholder),
                                       [](const DocWarning& warning) { return warning.page == 0; });
        };
        EXPECT_TRUE(isWarned()) << style;
        for (OvPageObject& object : book.getPage(0).objects()) {
            if (!object.getDefaultText().empty()) object.setText("Our summer");
        }
        EXPECT_FALSE(isWarned()) << style;
    }
}

TEST_F(NewProject, WhatIsWrittenBelowThePhotoOfACoverIsNotCutOff) {
    const PhotosInFolder folder(2);
    for (const int height : {1500, 2000}) {  // from side to side, and with an empty strip beside it
        for (int i = 0; i < 2; ++i)
            photos::save(wxString::Format("%s/%04d.jpg", folder.path, i),
                         photos::makeJpeg({.width = 3000, .height = height}));
        for (const wxString shape : {"Landscape", "Square"}) {
            OvDoc& book = create("Photobook", shape);
            ASSERT_TRUE(fill(folder));
            OvPageObject& photo = *book.getPage(0).getObject(0);
            photo.setText("Anna on the beach");
            fitTextHeight(photo);
            EXPECT_FALSE(photo.isCloseToPageEdge(book, book.getMarginOrigin(0), 0, 1)) << shape << height;
        }
    }
}

TEST_F(NewProject, TheTitleOfACoverFollowsTheSizeOfTheBook) {
    OvDoc& book = create("Photobook");
    ASSERT_TRUE(fill(PhotosInFolder(3)));
    const auto letters = [&] {
        for (OvPageObject& object : book.getPage(0).objects()) {
            if (!object.getDefaultText().empty()) return object.getTextStyle().getStyle().size;
        }
        return 0.0;
    };
    const double before = letters();
    ASSERT_GT(before, 0);
    ASSERT_TRUE(book.resize(ExportSize::a3));
    EXPECT_NEAR(letters(), before * std::sqrt(2), 0.05 * before);
    ASSERT_TRUE(book.resize(ExportSize::a4));
    EXPECT_NEAR(letters(), before, 0.05);
}

TEST_F(NewProject, RecipesAreWrittenInTheStylesOfTheirBook) {
    const PhotosInFolder folder(4, 800);
    const auto styles = listStyles(create("Recipebook").getDocType());
    for (size_t style = 0; style <= styles.size(); ++style) {
        OvDoc& book = create("Recipebook");
        variables.setString("layoutType", "Template");
        if (style > 0) declareStyle(variables, styles[style - 1], false);
        ASSERT_TRUE(fill(folder));
        layOut();
        std::set<wxString> used;
        for (const OvPageObject& object : book.getPage(1).objects()) {
            if (object.isText() && !object.getTextStyle().isCustom())
                used.insert(object.getTextStyle().getStyle().styleID);
        }
        EXPECT_EQ(used, (std::set<wxString>{"para", "title"})) << style;
        EXPECT_EQ(book.getStyleSheet().find("title")->size, 19) << style;
    }
}

}  // namespace Ov::StartTab
