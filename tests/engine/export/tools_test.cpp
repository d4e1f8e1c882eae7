// The programs in tools/ that show a project without a window must show it as the window does.
#include <wx/filename.h>
#include <wx/stdpaths.h>

#include "engine/export/exporting.h"

using namespace Ov;
using namespace Ov::Export;

namespace {

class Tools : public Exporting {
protected:
    // The command line begins with the program's name and is passed on as it is, so callers quote
    // the paths in it. The tools must lie in the folder of the test program.
    static void run(const std::string& commandLine) {
        const wxString folder = wxFileName(wxStandardPaths::Get().GetExecutablePath()).GetPath();
        // They don't know what the system's libraries may do.
        runTool("TSAN_OPTIONS=report_bugs=0 LSAN_OPTIONS=detect_leaks=0 " + quoted(folder) + "/" +
                commandLine);
    }
};

}  // namespace

TEST_F(Tools, TurnPhotosAsTheirCamerasWereHeld) {
    // Red at the left of the file is red at the top of the photo.
    const OvColour red(255, 0, 0), blue(0, 0, 255);
    Image photo(400, 400), half(200, 400);
    photo.fill(blue);
    half.fill(red);
    photo.drawImage(half, 0, 0);
    std::vector<uint8_t> jpeg = MagickImage(photo).writeJpeg(90);
    const std::vector<uint8_t> exif = photos::exifBlock({.orientation = 6});
    // A JPEG begins with a marker of two bytes, and the Exif block goes right behind it.
    jpeg.insert(jpeg.begin() + 2, exif.begin(), exif.end());
    photos::save(m_scratch + "/upright.jpg", jpeg);

    m_photos.clear();
    OvDoc& card = start("GiftCard::SquareLeftBound");
    card.getPage(1).addObject(OvPicture("file://" + m_scratch + "/upright.jpg", 1, false));
    card.getPage(1).setObjectBackground(card.getPageRectRelative(1, true),
                                        card.getPage(1).getObjectCount() - 1);
    card.saveAs(m_folder + "/Trip.qbk");

    run("export-project --quick " + quoted(card.getFilePath()));
    const OvRect sheet = sheetOf(proof(), 1);
    // The upper right quarter tells the two cases apart: it is red in the turned photo, but blue
    // in one left as the file has it.
    EXPECT_THAT(colourAt(proof(), 1, {sheet.w * 0.75, sheet.h * 0.25}), IsColourNear(red, 60));

    run("draw-pages " + quoted(card.getFilePath()) + " " + quoted(m_scratch) + " 100");
    MagickImage drawn;
    // The names count pages from one, so the document's page 1 is in file 002.
    drawn.read(m_scratch + "/Trip-002.png");
    EXPECT_GT(redOf(Image(drawn).row(25)[75]), 200);
}

TEST_F(Tools, PrintAPhotoAsItIsAfterAnotherProgramHasCroppedIt) {
    const OvColour blue(0, 0, 255);
    const wxString path = m_scratch + "/cropped.jpg";
    const auto store = [&](int width) {
        Image photo(width, 400);
        photo.fill(blue);
        photos::save(path, MagickImage(photo).writeJpeg(90));
    };
    store(1200);
    m_photos.clear();
    OvDoc& card = start("GiftCard::SquareLeftBound");
    OvPicture picture("file://" + path, 90, false);
    // Three to one, like the photo of 1200 by 400 that is in the file at this moment.
    picture.setRect({0, 20, 90, 30});
    card.getPage(1).addObject(picture);
    card.saveAs(m_folder + "/Trip.qbk");
    // The saved project still has the wide frame, but the file behind it is now square.
    store(400);

    run("export-project --quick " + quoted(card.getFilePath()));
    const Point origin = card.getMarginOrigin(1);
    EXPECT_THAT(colourAt(proof(), 1, {origin.x + 45, origin.y + 35}), IsColourNear(blue, 60));
    // A square 30 high in the middle of the frame reaches from 30 to 60, so 45 is blue and 10
    // stays white. A stretched photo would be blue here too.
    EXPECT_THAT(colourAt(proof(), 1, {origin.x + 10, origin.y + 35}),
                IsColourNear(OvColour(255, 255, 255), 60));
}
