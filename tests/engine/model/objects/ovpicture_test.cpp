/*
 * Checks photos on a page from their first size to their drawing: frames, alignment, cropping,
 * captions, warnings, and what happens when the file is replaced, edited, turned, lost or
 * unreadable. A picture keeps the rectangle of the whole photo, getStoredRect, and the part of it
 * that shows, which setSize sets in the photo's own coordinates; getRect gives that part on the
 * page. The tests on changed files first make a picture, then write another image under the same
 * name and ask the picture to follow it. PictureTest supplies the photos, frames and comparisons.
 */
#include "engine/model/objects/ovpicture.h"

#include <wx/app.h>
#include <wx/file.h>

#include "engine/model/document/currentdocument.h"
#include "engine/model/document/photocut.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/picturefixture.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/product/productdatabase.h"
#include "engine/model/recordingrenderer.h"
#include "engine/model/testbook.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/values/pageformat.h"
#include "engine/values/rects.h"
#include "support/shippedproducts.h"

namespace {

// Writes down the name of each drawing call, so that one string shows what was drawn and in which
// order. Photos also carry their index and span markers their page.
class NamingRenderer : public RecordingRenderer {
public:
    void drawPictureObject(int index, const OvPicture&, double, bool, const Clip&) override {
        drawn += wxString::Format("photo%d ", index);
    }
    void drawPictureWarning(const OvPicture&, double) override { drawn += "resolution "; }
    void drawSpanMarker(const OvPicture&, double, int page) override {
        drawn += wxString::Format("span%d ", page);
    }
    void drawPictureMarker(const OvPicture&, double) override { drawn += "correction "; }
    OvRect drawTextObject(const OvPageObject&, double, const Clip&) override {
        // The comma operator adds the name first and then returns an empty rectangle.
        return drawn += "caption ", OvRect();
    }
    void drawObjectOverlay(const OvPageObject&, const Ov::DrawOptions&) override { drawn += "edge "; }
    wxString drawn;
};

}  // namespace

TEST_F(PictureTest, ANewPhotoGetsTheSizeThatItsPixelsAllow) {
    const wxString wide = savePhoto("wide", 1000, 500);
    expectNear(OvPicture(wide, 100.0, false).getRect(), {0, 0, 100, 50});
    const OvPicture inBook(wide, PageFormat(PageFormat::landscape, 1));
    // At 180 mm, 1000 pixels would give about 141 dots per inch. The width is cut to 169.3 mm,
    // where they give 150.
    EXPECT_NEAR(inBook.getRect().w, 1000 / 150.0 * 25.4, 1e-6) << "180 mm would be too few dots";
    EXPECT_NEAR(inBook.getDpi(), 150, 1e-6);
    // With 6 as the last argument, the file of 1000 by 500 is shown as 500 by 1000, so the height
    // is twice the width.
    const OvPicture turned(savePhoto("turned", 1000, 500, 6), PageFormat());
    EXPECT_NEAR(turned.getRect().h / turned.getRect().w, 2, 1e-6) << "it lies on its side in its file only";
}

TEST_F(PictureTest, ANewPhotoWearsTheDefaultFrameUntilThatHasGoneWithItsPackage) {
    Ov::AppSettings& settings = Ov::AppSettings::getInstance();
    const wxString photo = savePhoto("framed", 300, 200);
    for (const auto& [chosen, worn] :
         {std::pair(wideFrame, wideFrame), {Ov::FrameType("pkg://Gone/frame"), Ov::FrameType()}}) {
        for (const bool hasSize : {false, true}) {
            // Making a picture with a missing frame also resets the setting, so it has to be set
            // again for the other constructor to meet the missing frame too.
            settings.setDefaultFrame(chosen);
            OvPicture picture =
                hasSize ? OvPicture(photo, OvRect(0, 0, 90, 60), true) : OvPicture(photo, PageFormat());
            EXPECT_EQ(picture.getFrameType(), worn) << hasSize;
            EXPECT_EQ(settings.getDefaultFrame(), worn) << hasSize;
            EXPECT_NO_THROW(picture.resizeTo({0, 0, 90, 60})) << "no book could be made any more";
        }
    }
    // The settings are shared by the whole program, so later tests would get this frame as well.
    settings.setDefaultFrame({});
}

TEST_F(PictureTest, IsAlignedInATarget) {
    // The three columns and rows are counted from 0 at the top left, and at the outer ones the
    // logo reaches 3 mm beyond the target. Position 0 gives 10 - 3 = 7, position 1 gives 10 + (100
    // - 25.4) / 2 = 47.3, and position 2 gives 110 - 25.4 + 3 = 87.6. A 9 is outside the grid and
    // leaves the logo at 0, 0.
    const wxString photo = savePhoto("logo", 300, 150);  // 25.4 by 12.7 mm at 300 dots
    const OvRect target(10, 20, 100, 50);
    const struct {
        int position;
        double x, y;
    } cases[] = {{0, 7, 17},       {1, 47.3, 17},   {2, 87.6, 17}, {3, 7, 38.65},
                 {4, 47.3, 38.65}, {8, 87.6, 60.3}, {9, 0, 0}};
    for (const auto& c : cases) {
        const Ov::PageObjects::Logo logo(photo, target, 1, c.position, Ov::ObjectType::fixed, false);
        expectNear(logo.getRect(), {c.x, c.y, 25.4, 12.7}, wxString::Format("position %d", c.position));
        EXPECT_FALSE(logo.isMovable());
        EXPECT_TRUE(logo.lockSelect);
    }
}

TEST_F(PictureTest, AnUnreadablePhotoIsReportedOnceAndSpoilsNothing) {
    wxString told;
    Ov::setNoticePresenter([&](const wxString& text, const wxString&, Ov::NoticeKind) { told += text; });
    const wxString location = "file://" + folder + "/bad.jpg";
    // This file exists but holds no image, unlike gone.jpg, which is never written. Two pictures
    // are made from it, yet only one notice may come.
    wxFile(folder + "/bad.jpg", wxFile::write).Write("no picture");
    const OvPicture gone("file://" + folder + "/gone.jpg", 100.0, false);
    OvPicture broken(location, 100.0, false);
    OvPicture another(location, PageFormat());
    EXPECT_EQ(told, "") << "a window that is being painted can't wait for an answer";
    // The notice is queued as an event and shows up only when the pending ones are run.
    wxTheApp->ProcessPendingEvents();
    // The presenter refers to a local string, so it is removed before that goes.
    Ov::setNoticePresenter(nullptr);
    EXPECT_EQ(told.Replace("bad.jpg", ""), 1u) << told;
    EXPECT_FALSE(told.Contains("gone.jpg")) << "the checks for missing photos ask about that";
    EXPECT_FALSE(broken.isSizeKnown());
    EXPECT_LT(broken.getDpi(), 0);

    // With a size of 0 by 0, any scale or proportion would be infinite or not a number. Each of
    // the calls below has to leave the rectangle as it is, and the handles have to report that
    // nothing changed.
    broken.setRect({5, 6, 0, 0});
    const OvRect target(0, 0, 50, 50);
    broken.fitToRect(target);
    broken.fitInside(target);
    broken.fillRectTrimmed(target, true);
    broken.resizeTo(target);
    broken.scale(2);
    broken.applyFrameType(keyline, false);
    broken.applyFrameType(wideFrame, false);
    broken.setFrameType({});
    EXPECT_FALSE(broken.resizeByHandle(1, {}, {}, {}, {5, 5}, Ov::Edges::right | Ov::Edges::bottom));
    EXPECT_FALSE(broken.scalePhotoByHandle(1, {}, {}, {}, {5, 5}, Ov::Edges::right | Ov::Edges::bottom));
    EXPECT_EQ(broken.getStoredRect(), OvRect(5, 6, 0, 0));

    // Now the size is known. The place stays at 5, 6 and the photo gets a width of 127 mm, with
    // the height following from 60 by 40 pixels.
    EXPECT_TRUE(broken.replacePhoto(savePhoto("good", 60, 40)));
    expectNear(broken.getRect(), {5, 6, 127, 127 / 1.5});
}

TEST_F(PictureTest, FillsAnyRectangleExactly) {
    OvPicture picture(savePhoto("any", 300, 200), 90.0, false);
    for (int i = 1; i < 50; ++i) {
        // Each of these is wider than the photo's 3 to 2, so its height is trimmed. The first is
        // 50.4 wide, where the whole photo would be 33.6 high, and 23.3 of that show. The odd
        // fractions would reveal a rounding error in the result.
        const OvRect rect(i * 55.4, i * 1.7, 49.4 + i, 23.3);
        picture.fillRectTrimmed(rect, true);
        expectNear(picture.getRect(), rect);
    }
}

TEST_F(PictureTest, AnotherPhotoKeepsThePlaceWhenItsProportionsAreMuchTheSame) {
    OvPicture picture(savePhoto("first", 300, 200), 90.0, false);
    // A size of 0 by 0 only moves a photo whose size is known. The crop that follows starts 15 mm
    // into it, so it shows at 25, 20.
    picture.setRect({10, 20, 0, 0});
    picture.setSize({15, 0, 60, 60});
    const double dpi = picture.getCachedDpi();
    // The proportions are 1.55 against 1.5, close enough to leave the rectangles alone, which is
    // what false means here.
    EXPECT_FALSE(picture.replacePhoto(savePhoto("larger", 620, 400)));
    expectNear(picture.getRect(), {25, 20, 60, 60});
    // The pixels grow from 300 to 620 over the same width, which is a factor of 2.07.
    EXPECT_GT(picture.getCachedDpi(), 2 * dpi) << "the old photo's size is forgotten";
    EXPECT_TRUE(picture.updateTimestamp()) << "it would stay stretched";
    // From 1.5 to 1.33 is too far, so the photo is fitted anew behind the same visible rectangle
    // and no later correction is due.
    EXPECT_TRUE(picture.replacePhoto(savePhoto("other", 400, 300)));
    expectNear(picture.getRect(), {25, 20, 60, 60});
    EXPECT_FALSE(picture.updateTimestamp());
}

TEST_F(PictureTest, FollowsAPhotoThatWasChangedOnDisk) {
    const wxString location = savePhoto("edited", 300, 200);
    OvPicture picture(location, 90.0, false);
    EXPECT_FALSE(picture.updateTimestamp()) << "a project saved with it would count as changed when opened";
    EXPECT_FALSE(picture.matchPhotoAspect(true));

    const wxString path = picture.getImageReference().path;
    savePhoto("edited", 200, 200);
    // Both files are written within moments of each other and could get the same date, so the new
    // one is dated an hour ahead.
    wxDateTime later = wxDateTime::Now() + wxTimeSpan::Hour();
    wxFileName(path).SetTimes(nullptr, &later, nullptr);
    EXPECT_TRUE(picture.updateTimestamp());
    EXPECT_TRUE(picture.matchPhotoAspect(true));
    // A square photo fits into the old 90 by 60 with a side of 60 and is centred, at (90 - 60) / 2
    // = 15.
    expectNear(picture.getRect(), {15, 0, 60, 60});

    // As when its disk is unplugged for a while
    wxRenameFile(path, path + ".away");
    // A file that can't be found doesn't count as changed, and neither does one that returns with
    // the date it had. Otherwise the picture would be fitted again for nothing.
    EXPECT_FALSE(picture.updateTimestamp());
    wxRenameFile(path + ".away", path);
    EXPECT_FALSE(picture.updateTimestamp());
}

TEST_F(PictureTest, ACroppedPhotoKeepsItsPlaceWhenAnotherProgramTrimsItsFile) {
    // A crop normally keeps its rectangle on the page. When a photo that was hardly cropped, or
    // cut in its height only, turns upright, its width shrinks instead: 200 by 300 pixels in a
    // height of 60 are 40 wide, centred at 25. An uncropped photo is fitted whole, so 290 by 200
    // gives 87 by 60 at 1.5.
    const struct {
        const char* what;
        OvRect crop;
        int width, height;  // of the trimmed file
        OvRect shown;
        Ov::FrameType frame{};
    } cases[] = {
        {"one person of a group", {10, 15, 20, 30}, 290, 200, {10, 15, 20, 30}},
        {"at the end that was trimmed", {70, 0, 20, 60}, 280, 190, {70, 0, 20, 60}},
        {"another picture of that name", {5, 0, 80, 50}, 200, 300, {5, 0, 80, 50}},
        {"cut by its place", {15, 0, 60, 60}, 300, 190, {15, 0, 60, 60}},
        {"cut by its place, and upright now", {0, 5, 90, 50}, 200, 300, {25, 5, 40, 50}},
        {"cropped by a hair, and upright now", {2, 0, 88, 60}, 200, 300, {25, 0, 40, 60}},
        {"cut by its frame, and upright now", {30, 0, 30, 60}, 100, 300, {30, 0, 30, 60}, kritterFrame},
        {"whole, as it goes on", {0, 0, 90, 60}, 290, 200, {1.5, 0, 87, 60}},
    };
    for (const auto& [what, crop, width, height, shown, frame] : cases) {
        OvPicture picture(savePhoto("group", 300, 200), 90.0, false);
        picture.setSize(crop);
        picture.setFrameType(frame);
        savePhoto("group", width, height);
        EXPECT_TRUE(picture.matchPhotoAspect(true)) << what;
        expectNear(picture.getRect(), shown, what);
        const OvRect photo = picture.getStoredRect();
        // The whole photo must have the proportions of the new file, or it would look stretched.
        EXPECT_NEAR(photo.w / photo.h, double(width) / height, 1e-6) << what;
        const OvRect now = picture.getLocalRect();
        // The middle of the visible part must stay at the same fraction of the photo. For the
        // first case that is 20 / 90 across and 30 / 60 down, with some room because trimming
        // shifts the content.
        EXPECT_NEAR((now.x + now.w / 2) / photo.w, (crop.x + crop.w / 2) / 90, 0.07) << what;
        EXPECT_NEAR((now.y + now.h / 2) / photo.h, (crop.y + crop.h / 2) / 60, 0.07) << what;
    }
}

TEST_F(PictureTest, ACroppedPhotoShowsTheSamePartWhenAnotherProgramTurnsIt) {
    OvPicture picture(savePhoto("turned later", 300, 200), 90.0, false);
    picture.setSize({10, 15, 20, 30});
    savePhoto("turned later", 300, 200, 6);
    picture.followPhotoRotation();
    expectNear(picture.getRect(), {10, 15, 20, 30});
    const Ov::Point middle = Ov::centreOf(picture.getLocalRect());
    // The crop's middle was at 20 of 90 across and 30 of 60 down. A quarter turn clockwise makes
    // the old distance from the left the new one from the top, so 20 / 90 is now expected for y.
    EXPECT_NEAR(middle.x / picture.getStoredRect().w, 30. / 60, 0.02);
    EXPECT_NEAR(middle.y / picture.getStoredRect().h, 20. / 90, 0.02);
}

TEST_F(PictureTest, NoticesAPhotoThatWasCroppedWithItsDateKept) {
    OvPicture picture(savePhoto("dated", 300, 200), 90.0, false);
    const wxFileName file(picture.getImageReference().path);
    const wxDateTime date = file.GetModificationTime();
    savePhoto("dated", 200, 200);
    // With the old date put back, only the changed size of the image can give the edit away.
    file.SetTimes(nullptr, &date, nullptr);
    EXPECT_TRUE(picture.updateTimestamp());
    EXPECT_TRUE(picture.matchPhotoAspect(true));
    EXPECT_FALSE(picture.updateTimestamp()) << "once is enough";
}

TEST_F(PictureTest, WhatCoversItsPageGoesOnCoveringItWhenThePhotoGetsOtherProportions) {
    const auto book = makeBook(4);
    const Ov::WorkingDocument working(*book);
    // This is the page of 297 by 210 with 3 mm more on each side, counted from an origin 10 mm
    // inside it.
    const OvRect page(-13, -13, 303, 216);
    for (const bool isBackground : {true, false}) {
        const wxString location = savePhoto("cropped", 300, 200);
        OvPicture picture(location, 90.0, false);
        picture.fillRectTrimmed(page, true);
        // A photo that covers the page has to go on doing so whether it is marked as the
        // background or not.
        picture.setBackground(isBackground);
        savePhoto("cropped", 200, 200);
        wxDateTime later = wxDateTime::Now() + wxTimeSpan::Hour();
        wxFileName(picture.getImageReference().path).SetTimes(nullptr, &later, nullptr);
        EXPECT_TRUE(picture.matchPhotoAspect(true));
        expectNear(picture.getRect(), page);
        // Upright, the photo is 454.5 high at the page's width of 303, so more than half of it is
        // cut off. It still mustn't shrink to fit inside the page.
        EXPECT_TRUE(picture.replacePhoto(savePhoto("upright", 200, 300)));
        expectNear(picture.getRect(), page);
        Ov::coverPage(picture, [&] { picture.fillRectTrimmed(page, true); });
        savePhoto("upright", 190, 300);
        EXPECT_TRUE(picture.matchPhotoAspect(true));
        expectNear(picture.getRect(), page);
        EXPECT_TRUE(Ov::isCutByPage(picture)) << "its head is off";
    }
}

TEST_F(PictureTest, DrawsItsSignsAndCaptionOnlyWhereTheyBelong) {
    OvPicture picture = croppedPicture();
    picture.setAutoColourCorrection(true);
    picture.setSpan({SpanRecord::right, 1});
    const auto drawn = [&](const Ov::DrawOptions& options) {
        NamingRenderer renderer;
        picture.drawBackgroundLayer(renderer, options);
        // Both passes go to the same renderer, so the string also shows that the background layer
        // adds nothing above the photo.
        picture.draw(renderer, options);
        return renderer.drawn;
    };
    EXPECT_EQ(drawn({.pageIndex = 4, .objectIndex = 2, .showWarnings = true, .showHints = true}),
              "photo2 resolution span4 correction caption edge ");
    EXPECT_EQ(drawn({}), "photo0 caption ");
    // Decoration has no caption, no edge warning and no sign for colour correction, even though
    // the correction was switched on.
    picture.setEmbellishment(true);
    EXPECT_EQ(drawn({.showWarnings = true, .showHints = true}), "photo0 resolution span0 ");
}

TEST_F(PictureTest, ABackgroundOfAPackageIsNoPhoto) {
    OvPicture picture = croppedPicture();
    EXPECT_TRUE(picture.isUserPhoto());
    EXPECT_EQ(picture.getItemKind(), 1);
    picture.setAutoColourCorrection(true);
    // This also switches off the colour correction that was set just before.
    picture.setBackgroundFromPackage(true);
    EXPECT_FALSE(picture.isUserPhoto());
    EXPECT_TRUE(picture.isEmbellishment());
    EXPECT_FALSE(picture.getAutoColourCorrection());
    EXPECT_EQ(picture.getItemKind(), 0);
    EXPECT_FALSE(picture.canMove());
    // A background can't be moved, but it can still get or lose a frame.
    EXPECT_TRUE(picture.canAddOrDeleteFrame());
    picture.setSpan({});
    EXPECT_EQ(picture.getAceFlag(), 1);
}

TEST_F(PictureTest, SwapsOnlyWithPlaceholdersOfItsOwnPage) {
    OvPicture picture = croppedPicture();
    const Ov::PageObjects::PicturePlaceHolder placeholder;
    EXPECT_TRUE(picture.canSwapWith(placeholder));
    EXPECT_FALSE(picture.canSwapWith(picture));
    // The partner on the facing page would still point to a photo that has gone elsewhere.
    picture.setSpan({SpanRecord::left, 0});
    EXPECT_FALSE(picture.canSwapWith(placeholder));
}

TEST_F(PictureTest, ItsCaptionHasTheDocumentsStyleAndWarnsAtThePagesEdge) {
    ProductDatabase::install(shippedProducts());
    const auto book = makeBook(4);
    const Ov::WorkingDocument working(*book);
    // This changes the book's own style sheet, and the picture has to look its caption's style up
    // there through the working document.
    TextStyleDef& style = book->getStyleSheet().getStyle("caption");
    style.size = 36;
    style.defaultAlign = TextAlignment::centre;
    OvPicture picture("file:///photos/a.jpg", OvRect(0, 0, 100, 50), false);
    picture.setRect({50, 145, 0, 0});
    // The bounding rectangle is that of the caption here: it starts at the photo's lower edge, 145
    // + 50, and a size of 36 points makes it 12.7 mm high.
    expectNear(picture.getBoundingRect(), {50, 195, 100, 12.7});
    EXPECT_EQ(picture.getTextAlignment(), TextAlignment::centre);
    // The photo ends 5 mm above the lower margin, its caption below it.
    EXPECT_FALSE(picture.isCloseToPageEdge(*book, {}, 2, 1));
    // An empty caption can't be cut off, so the place becomes a problem only once there is text.
    picture.setText("Sunset");
    EXPECT_TRUE(picture.isCloseToPageEdge(*book, {}, 2, 1));
    // The photo now ends at 213, below the page's 210, so no part of the caption is left on the
    // page.
    picture.setRect({50, 163, 0, 0});
    EXPECT_TRUE(picture.isCloseToPageEdge(*book, {}, 2, 1)) << "wholly off the page it would vanish unseen";
}

TEST_F(PictureTest, ACaptionOnAnotherPhotoIsAnEdgeWarningButNotOneOnABackdrop) {
    const auto book = makeBook(4);
    const Ov::WorkingDocument working(*book);
    OvPicture photo = makePhoto("a", {50, 50, 60, 40});
    photo.setText("Sunset");
    const struct {
        OvRect other;
        // The photo ends at 90 and its caption lies below. The first neighbour starts at 92, under
        // the caption; the second at 110, clear of it; the third surrounds the photo and caption
        // and so counts as a backdrop.
        bool warns;
    } cases[] = {{{50, 92, 60, 40}, true}, {{50, 110, 60, 40}, false}, {{20, 20, 200, 150}, false}};
    for (const auto& [other, warns] : cases) {
        OvPage& page = book->getPage(2);
        // The page is emptied for each case, so that the photo is always at index 1, above the
        // other one.
        page = {};
        page.addObject(makePhoto("b", other));
        page.addObject(photo);
        const OvPageObject& placed = *page.getObject(1);
        EXPECT_EQ(placed.isCloseToPageEdge(*book, book->getMarginOrigin(2), 2, 1), warns);
    }
}
