// The user comes back from another program, which has changed photos.
#include <wx/filename.h>

#include "app/controller/testwindow.h"
#include "app/dialogs/previewwindow.h"
#include "app/library/librarypanel.h"
#include "engine/commands/edits.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/image/image.h"
#include "engine/image/pixeleffects.h"
#include "engine/library/thumblist.h"
#include "support/look.h"
#include "support/modaldialogs.h"
#include "support/photos.h"

using namespace Ov;

namespace {

// The photo lies on page 6 and starts out blue. Each test paints the same file again and then
// brings about one event after which the program has to notice it.
class ChangedPhotos : public WindowTest {
protected:
    void SetUp() override {
        paint(OvColour(0, 0, 255), 1000000);
        open(8);
        addLibraryPicture(windowDocument()->getPage(6), ImageReference("file://" + m_path), false);
    }
    // Writes the file and then sets its date by hand. Two writes within the same second could
    // otherwise carry the same time, and a test can also keep the old date on purpose.
    void paint(const OvColour& colour, time_t time, int height = 200) const {
        Image image(300, height);
        image.fill(colour);
        photos::save(m_path, MagickImage(image).writeJpeg(95));
        const wxDateTime date(time);
        wxFileName(m_path).SetTimes(&date, &date, nullptr);
    }

    const wxString m_path = wxGetHomeDir() + "/changed.jpg";
};

}  // namespace

TEST_F(ChangedPhotos, ShowInTheStripOnPagesThatAreNotOpen) {
    const auto& picture = dynamic_cast<const OvPicture&>(*windowDocument()->getPage(6).getObject(0));
    const auto source = PictureCache::instance().makeSource();
    // Any pixel would do, as the whole picture has one colour. The limits of 50 and 200 leave room
    // for what JPEG does to pure colours.
    const auto red = [&] { return redOf(source->getImage(picture, true)->row(30)[50]); };
    EXPECT_LT(red(), 50);
    paint(OvColour(255, 0, 0), 2000000);
    m_frame->onAppActivated();
    EXPECT_TRUE(waitUntil([&] { return red() > 200; }));
}

TEST_F(ChangedPhotos, ShowOnThePageOnceTheFolderIsReloaded) {
    // Fetches the object anew on each call, so the check doesn't depend on the same object staying
    // on the page.
    const auto isTakenOver = [](time_t time) {
        const auto& picture = dynamic_cast<const OvPicture&>(*windowDocument()->getPage(6).getObject(0));
        return picture.getTimestamp() == wxDateTime(time);
    };
    paint(OvColour(0, 255, 0), 4000000);
    m_frame->goToPage(6, true, true, true, false);
    ASSERT_TRUE(waitUntil([&] { return isTakenOver(4000000); })) << "a page that is turned to is checked";
    settle();
    // The page is already open and the window isn't activated again, so the third colour can only
    // come in through the reload button.
    paint(OvColour(255, 0, 0), 5000000);
    ::press(*m_frame->getLibraryPanel(), LibraryPanel::reloadButton);
    EXPECT_TRUE(waitUntil([&] { return isTakenOver(5000000); }));
}

TEST_F(ChangedPhotos, ShowInTheirNewShapeThoughTheirDateWasKept) {
    m_frame->goToPage(6, true, true, true, false);
    const auto& picture = dynamic_cast<const OvPicture&>(*windowDocument()->getPage(6).getObject(0));
    const auto decoded = [&] { return CanvasImageCache::instance().findDecoded(picture); };
    ASSERT_TRUE(waitUntil([&] { return decoded() != nullptr; }));
    // The date is the one from SetUp(), but the picture is now 300 by 300 instead of 300 by 200. A
    // comparison of dates alone would miss the change.
    paint(OvColour(255, 0, 0), 1000000, 300);
    m_frame->onAppActivated();
    // The decoded image may be absent for a while, hence the test for null on every attempt.
    EXPECT_TRUE(waitUntil([&] { return decoded() && redOf(decoded()->row(30)[50]) > 200; }));
    const OvRect photo = windowDocument()->getPage(6).getObject(0)->getStoredRect();
    EXPECT_NEAR(photo.w, photo.h, 0.01);
}

TEST_F(ChangedPhotos, KeepTheirNewShapeWhenEarlierStepsAreUndoneAndRedone) {
    m_frame->goToPage(6, true, true, true, false);
    // This step is recorded while the photo is still 300 by 200, so the history knows only the old
    // shape.
    changePages(m_frame->getSpread(),
                [](EditedSpread& spread) { spread.getPage(6).getObject(0)->moveHorizontally(5); });
    paint(OvColour(0, 255, 0), 4000000, 300);
    m_frame->onAppActivated();
    const auto isSquare = [] {
        const OvRect photo = windowDocument()->getPage(6).getObject(0)->getStoredRect();
        return std::abs(photo.w - photo.h) < 0.01;
    };
    ASSERT_TRUE(waitUntil(isSquare));
    // Undoing and redoing go through the states on both sides of the move. The photo must be
    // square again after each, though possibly not at once, so every step waits.
    for (const int command : {wxID_UNDO, wxID_REDO, wxID_UNDO}) {
        choose(*m_frame, command);
        EXPECT_TRUE(waitUntil(isSquare));
    }
}

TEST_F(ChangedPhotos, ShowInThePreviewWhichReadsWithoutTheWindow) {
    PreviewWindow window("file://" + m_path, 0);
    window.Show();
    const auto middle = [&] {
        const wxImage seen = look(window);
        return colourAt(seen, seen.GetWidth() / 2, seen.GetHeight() / 2);
    };
    EXPECT_TRUE(waitUntil([&] { return middle().Blue() > 200; }));
    paint(OvColour(255, 0, 0), 2000000);
    // The event goes to the preview alone; the main window is not told, so the preview has to look
    // at the file itself.
    wxActivateEvent back(wxEVT_ACTIVATE, true);
    window.ProcessWindowEvent(back);
    EXPECT_TRUE(waitUntil([&] { return middle().Red() > 200; }));
}
