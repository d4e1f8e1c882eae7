// The whole road, with the real program in a folder of its own: from photos to the Master File in the lab.
#include <gmock/gmock.h>
#include <wx/geometry.h>
#include <wx/mstream.h>

#include "app/controller/autosavefiles.h"
#include "app/road/user.h"
#include "engine/core/ziparchive.h"
#include "engine/export/exportpaths.h"
#include "engine/export/qbfstreams.h"
#include "engine/image/colourprofilestore.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/testbook.h"
#include "engine/settings/fixedkeys.h"
#include "support/photos.h"
#include "support/printlab.h"

using namespace Ov;
namespace fs = std::filesystem;

namespace {

// The screen has 1440 by 900 pixels.
const wxRect leftPanel(0, 90, 243, 800), middle(246, 90, 950, 800), pages(246, 122, 950, 665),
    toolBar(246, 90, 500, 34), rightPanel(1150, 90, 290, 800);
// White letters on a coloured button can't be read.
const OvColour exportButtonColour(20, 128, 140);
// On the screen, in the right half of the pages area, whose middle is at x = 721.
const wxPoint middleOfRightPage(970, 450);

// Photos 1 to 30 are there from the start; number 0 is written while the program runs.
constexpr int photoCount = 30, latecomer = 0;
// The accents show whether letters beyond ASCII survive typing, saving and printing.
const std::string caption = "Café in Málaga", title = "Summer in Spain";

/// Each photo is of one colour, by which it is known on the screen and in print.
OvColour colourOf(int photo) {
    // Four reds, three greens and three blues give 36 different colours, for the numbers 0 to 35.
    // Photo 17 has red 17 % 4 = 1, green 17 / 4 % 3 = 1 and blue 17 / 12 = 1, thus (170, 105,
    // 135). A number from 36 on would read past the end of the blues.
    constexpr uint8_t reds[] = {225, 170, 115, 60}, greens[] = {45, 105, 165}, blues[] = {205, 135, 25};
    return {reds[photo % 4], greens[photo / 4 % 3], blues[photo / 12]};
}

// The file name is the number: "07" gives 7. A name that isn't a number would give 0 and pass for
// the latecomer.
int numberOf(const OvPicture& picture) {
    return wxAtoi(picture.getImageReference().baseName);
}

// The defaults mean that the photo wasn't found. The pointer leads into the book that was searched
// and is valid no longer than that book.
struct Placed {
    int page = -1;
    const OvPicture* picture = nullptr;
};
/// On the inner pages.
std::multimap<int, Placed> photosOf(const OvDoc& book) {
    // A multimap, since nothing keeps a photo from being on several pages; each place counts.
    std::multimap<int, Placed> photos;
    for (int page = 1; page <= book.getNrPages(); ++page) {
        for (const OvPageObject& object : book.getPage(page).objects()) {
            const auto* picture = asExactly<const OvPicture>(object);
            if (picture && picture->getImageReference().isFile())
                photos.insert({numberOf(*picture), {page, picture}});
        }
    }
    return photos;
}

/// Millimetres of the trimmed page. The sheet has two pixels for each, and its numbers are Adobe RGB.
wxRect2DDouble findInPrint(const Image& sheet, const OvColour& colour) {
    ColourProfileStore& profiles = ColourProfileStore::instance();
    // The sheet holds Adobe RGB numbers, so the sRGB colour of the photo is converted before it is
    // searched for.
    const OvColour ink =
        profiles.getSharedProfile(ColourProfileStore::sRGB)
            ->convertColour(colour, *profiles.getSharedProfile(ColourProfileStore::adobeRGB));
    constexpr int trim = 10;  // pixels
    // Leaves out the 10 pixels, or 5 mm, at each edge that are trimmed off.
    const wxRect box =
        findColour(sheet.toWxImage(false), ink, wxRect(0, 0, sheet.width(), sheet.height()).Deflate(trim));
    // A box that begins at pixel 30 is (30 - 10) / 2 = 10 mm from the trimmed edge.
    return {(box.x - trim) / 2.0, (box.y - trim) / 2.0, box.width / 2.0, box.height / 2.0};
}

// The steps of the road are methods that build on each other. They share the running program in
// m_user and the copy of the project last read in m_book.
class Road : public testing::Test {
protected:
    void SetUp() override {
        m_program = m_lab.installProgram();
        m_lab.configure("autoSaveInterval", "1");
        fs::create_directories((m_home + "/Spain").utf8_string());
        for (int photo = 1; photo <= photoCount; ++photo) writePhoto(photo);
    }
    void writePhoto(int photo) const {
        // Photos vary in shape: every fourth is 4:3, the others are 3:2, and those with a
        // remainder of 2 by 3 are upright. Photo 8 is both, so it has 1800 by 2400 pixels.
        const int longSide = 2400, shortSide = photo % 4 ? 1600 : 1800;
        Image image = photo % 3 == 2 ? Image(shortSide, longSide) : Image(longSide, shortSide);
        image.fill(colourOf(photo));
        std::vector<uint8_t> jpeg = MagickImage(image).writeJpeg(90);
        // The number is the minute, so the photos were taken in the order of their numbers, the
        // latecomer first.
        const auto exif =
            photos::exifBlock({.dateTaken = wxString::Format("2024:07:01 12:%02d:00", photo).ToStdString()});
        // A JPEG file begins with a marker of two bytes, and the Exif block has to follow it
        // directly.
        jpeg.insert(jpeg.begin() + 2, exif.begin(), exif.end());
        photos::save(wxString::Format("%s/Spain/%02d.jpg", m_home, photo), jpeg);
    }
    // Must agree with the name that recoverAndSave() types.
    wxString project() const { return m_home + "/Orvela/Summer.qbk"; }
    void start() { m_user.start(m_program, m_home); }

    /// Until the project in this file is so. The automatic copy shows the work a second after it was done.
    void waitForBook(const std::string& what, const std::function<bool()>& condition,
                     const wxString& file = "") {
        m_user.waitUntil(what, [&] {
            auto book = makeBook(0);
            try {
                book->load(file.empty() ? findAutoSave("") : file);
            } catch (...) {
                return false;  // it isn't there yet
            }
            m_book = std::move(book);
            return condition();
        });
    }
    // Gives the first place if there are several. The picture is null if there is none, so
    // conditions that use it need a photo already placed by an earlier step.
    Placed find(int photo) const {
        const auto photos = photosOf(*m_book);
        return photos.contains(photo) ? photos.find(photo)->second : Placed();
    }
    // Keys go to whichever window has the focus, so the window has to be there first.
    void answer(const std::string& window, const std::string& keys) {
        m_user.waitForWindow(window);
        m_user.press(keys);
    }
    void backInMainWindow() { m_user.waitForWindow("Orvela - "); }

    void makeBookOfFolder();
    void addPhotoByHand();
    void framePhoto();
    void applyTemplate();
    void movePhotoToOtherPage();
    void typeTitleAndPreview();
    void recoverAndSave();
    void exportAndUpload();
    void checkPrint();

    // Members are destroyed in reverse order: first the user with the program, then the book, and
    // the lab and the products after them.
    const TestBook m_products;
    PrintLab m_lab;
    const wxString m_home = wxGetHomeDir();  // a fresh one, as in every test
    wxString m_program;
    std::unique_ptr<OvDoc> m_book;
    User m_user;
};

void Road::makeBookOfFolder() {
    start();
    for (const char* choice : {"Photobook", "Regular landscape", "Mosaic", "Add Folder"})
        m_user.click(choice, middle);
    m_user.click("Spain", m_user.waitForWindow("Locate"));
    m_user.press("alt+o");
    // Reading the count shows that the whole folder has arrived before the book is created from
    // it.
    m_user.read("30 photos", middle);
    m_user.click("Create", middle);
    m_user.click("No", m_user.waitForWindow("Auto Enhance"));
    backInMainWindow();
    waitForBook("a book of all photos", [&] { return photosOf(*m_book).size() == photoCount; });
}

void Road::addPhotoByHand() {
    m_user.slip(middleOf(m_user.waitForColour(colourOf(1), leftPanel)));  // what follows needs the mouse
    // The program is already running, so the new file shows up only after Reload.
    writePhoto(latecomer);
    m_user.click("Reload", leftPanel);
    m_user.press("ctrl+r");  // Replace mode off, or the new photo would take the place of the one beneath it
    m_user.drag(middleOf(m_user.waitForColour(colourOf(latecomer), leftPanel)), middleOfRightPage);
    waitForBook("the new photo", [&] { return find(latecomer).page == 1; });

    // Kept as a number, because the next wait replaces the book that the picture belongs to.
    const double width = find(latecomer).picture->getRect().w;
    const wxRect whole = m_user.waitForColour(colourOf(latecomer), pages);
    // The handle is in the middle of the right edge, 4 pixels inside. Dragging it 40 pixels to the
    // left must make the photo more than 10 mm narrower.
    const wxPoint cropHandle(whole.GetRight() - 4, middleOf(whole).y);
    m_user.drag(cropHandle, cropHandle - wxPoint(40, 0));
    waitForBook("the crop", [&] { return find(latecomer).picture->getRect().w < width - 10; });

    // Looked for again, as the crop has moved the right edge from which the place of the caption
    // is reckoned.
    const wxRect cropped = m_user.waitForColour(colourOf(latecomer), pages);
    // A double click 9 pixels below the photo, where its caption goes.
    m_user.click(cropped.GetBottomRight() + wxPoint(-30, 9), 2);
    const wxRect editor = m_user.waitForWindow("Edit text");
    m_user.type(caption);
    m_user.click("OK", editor);
    backInMainWindow();
    waitForBook("the caption", [&] { return find(latecomer).picture->getText().utf8_string() == caption; });
}

void Road::framePhoto() {
    // Found before the frame is on it, while its whole colour can still be seen.
    const wxRect photo = m_user.waitForColour(colourOf(latecomer), pages);
    m_user.press("ctrl+F3");
    // The name is below the picture of the frame, and it's the picture that can be dragged.
    const wxPoint frame = m_user.read("Grunge Black", leftPanel) - wxPoint(0, 55);
    m_user.drag(frame, middleOf(photo));
    waitForBook("the frame", [&] { return find(latecomer).picture->hasFrame(); });
}

void Road::applyTemplate() {
    // A copy, not a reference: every wait below replaces m_book.
    const OvPage before = m_book->getPage(1);
    m_user.press("ctrl+F5");
    m_user.read("Templates", leftPanel);
    // The cells of the templates show the photos of the page, so the colour of one of them leads
    // to a cell.
    const wxRect cells = m_user.waitForColour(colourOf(latecomer), leftPanel);
    m_user.drag(cells.GetTopLeft() + wxPoint(5, 5), middleOfRightPage);
    waitForBook("the template", [&] { return !m_book->getPage(1).hasSameContent(before); });
    // The page as the template left it, to which Redo must return exactly.
    const OvPage after = m_book->getPage(1);
    m_user.press("ctrl+z");
    waitForBook("Undo", [&] { return m_book->getPage(1).hasSameContent(before); });
    m_user.press("ctrl+y");
    waitForBook("Redo", [&] { return m_book->getPage(1).hasSameContent(after); });
}

void Road::movePhotoToOtherPage() {
    constexpr int moved = 2, neighbour = 6;  // both are seen without scrolling
    // If both were on one page already, the wait for the move would succeed without any move.
    ASSERT_NE(find(moved).page, find(neighbour).page);
    m_user.press("F2");
    m_user.read("Layout Wizard", toolBar);
    const wxRect row = m_user.waitForColour(colourOf(neighbour), middle);
    // Dropped just inside the left end of the neighbour, which puts the photo on the same page.
    m_user.drag(middleOf(m_user.waitForColour(colourOf(moved), middle)), row.GetTopLeft() + wxPoint(25, 0));
    waitForBook("the move", [&] { return find(moved).page == find(neighbour).page; });
    m_user.press("F3");
    const wxRect wizard = m_user.waitForWindow("Layout Wizard");
    for (const char* choice : {"Next", "Templates", "Finish"}) m_user.click(choice, wizard);
    m_user.read("Set Styles", wxRect(900, 90, 330, 34));
    backInMainWindow();
}

void Road::typeTitleAndPreview() {
    m_user.press("alt+f c");
    // A double click on the warning opens the editor for the text it is about.
    m_user.click(m_user.read("Spine text", m_user.waitForWindow("Warnings")), 2);
    const wxRect editor = m_user.waitForWindow("Edit text");
    m_user.type(title);
    m_user.click("OK", editor);
    backInMainWindow();
    waitForBook("the title", [&] { return m_book->getSpineTextString() == title; });

    m_user.press("F4");
    const wxRect preview = m_user.waitForWindow("Preview");
    // Goes to the beginning, where the latecomer on page 1 can be seen.
    m_user.press("Home");
    m_user.waitForColour(colourOf(latecomer), preview);
    m_user.press("Escape");
    backInMainWindow();
}

void Road::recoverAndSave() {
    // Nothing has been saved by hand yet, so what comes back after the restart is the automatic
    // copy.
    m_user.kill();
    start();
    answer("Open", "alt+y");
    m_user.click("No", m_user.waitForWindow("Auto Enhance"));
    answer("Orvela - ", "ctrl+s");
    // Selects the suggested name, so that typing replaces it.
    answer("Save", "ctrl+a");
    m_user.type("Summer");
    m_user.press("Return");
    m_user.waitForWindow("Orvela - Summer");

    // Set aside, since the wait below puts the saved project into m_book.
    const std::unique_ptr<OvDoc> beforeKill = std::move(m_book);
    waitForBook(
        "the saved project", [] { return true; }, project());
    // The loop below is bounded by one book and reads both, so their numbers of pages must agree
    // first.
    ASSERT_EQ(m_book->getNrPages(), beforeKill->getNrPages());
    for (int page = 0; page <= m_book->getNrPages(); ++page)
        EXPECT_TRUE(m_book->getPage(page).hasSameContent(beforeKill->getPage(page))) << page;
}

void Road::exportAndUpload() {
    m_user.press("F5");
    m_user.read("Project Title", middle);
    // Tab leads from field to field, so the order here must be that of the form.
    for (const char* detail : {"ada@example.org", "Ada", "Byron", "12345678"}) {
        m_user.press("Tab");
        m_user.type(detail);
    }
    m_user.click(middleOf(m_user.waitForColour(exportButtonColour, middle)));
    answer("Export Master File", "Return");
    m_user.click("Upload your", m_user.waitForWindow("Export Complete"));
    backInMainWindow();

    // The field is 130 pixels to the right of its label.
    m_user.click(m_user.read("Password:", rightPanel) + wxPoint(130, 0));
    m_user.type(PrintLab::password);
    m_user.click(m_user.read("Not yet", rightPanel) + wxPoint(20, 60));  // Start Upload
    answer("Upload Complete", "Tab Escape");
    backInMainWindow();
    m_user.press("alt+f x");
    // The program must end by itself through its menu, not be killed as before.
    EXPECT_EQ(m_user.waitForExit(), 0);
}

void Road::checkPrint() {
    const fs::directory_iterator received(m_lab.path("received").utf8_string());
    // An iterator equal to the end means that nothing was received, and it must not be
    // dereferenced below.
    ASSERT_NE(received, fs::directory_iterator());
    const wxString masterFile = received->path().string();
    // Compared inside ASSERT_TRUE, so that a failure doesn't print two whole files.
    ASSERT_TRUE(readFile(masterFile) == readFile(Export::getMasterFilePath(project())));

    const std::vector<uint8_t> part = ZipArchive(masterFile).readEntry("pages.qbp").value();
    // The stream reads from the vector without copying it, so the vector must outlive it.
    wxMemoryInputStream stream(part.data(), part.size());
    const std::string pdf = m_home.utf8_string() + "/pages";
    photos::save(pdf + ".pdf",
                 Export::QBFInputStream(stream, getFixedKey(FixedKey::PrintFilePart)).readAll());
    // 50.8 pixels an inch are 2 a millimetre, the scale on which findInPrint() counts. pdftotext
    // puts its text file beside the PDF.
    const std::string poppler =
        "pdftoppm -r 50.8 -png " + pdf + ".pdf " + pdf + " && pdftotext " + pdf + ".pdf";
    ASSERT_EQ(std::system(poppler.c_str()), 0);
    EXPECT_THAT(readFile(pdf + ".txt"), testing::HasSubstr(caption));

    const WorkingDocument working(*m_book);
    const auto photos = photosOf(*m_book);
    ASSERT_EQ(photos.size(), photoCount + 1u);
    for (const auto& [photo, placed] : photos) {
        constexpr int pagesBefore = 2;  // the lab's sheet and a blank one
        MagickImage sheet;
        // Page 1 is on sheet 3. pdftoppm pads numbers to the length of the last one, so two digits
        // suit a file of 10 to 99 sheets.
        sheet.read(wxString::Format("%s-%02d.png", pdf, placed.page + pagesBefore));
        const OvRect page = m_book->getPageRectRelative(placed.page), place = placed.picture->getRect();
        const wxRect2DDouble printed = findInPrint(Image(sheet), colourOf(photo));
        // Measured from the corner of the page. A photo that runs over the edge is expected just
        // as far as the page goes.
        const wxRect2DDouble expected = wxRect2DDouble(place.x - page.x, place.y - page.y, place.w, place.h)
                                            .CreateIntersection({0, 0, page.w, page.h});
        // A frame covers the edges of the photo, so less of its colour is found: for a width of
        // 100 mm, each corner may be off by up to 20 mm.
        const double tolerance = placed.picture->hasFrame() ? place.w / 5 : 1.5;
        SCOPED_TRACE(testing::Message() << "photo " << photo << " on page " << placed.page);
        // Both corners together check place and size.
        EXPECT_LT(printed.GetLeftTop().GetDistance(expected.GetLeftTop()), tolerance);
        EXPECT_LT(printed.GetRightBottom().GetDistance(expected.GetRightBottom()), tolerance);
    }
}

}  // namespace

// The order is fixed, as each step starts from the window and the book that the one before has
// left. An assertion that fails inside a step ends that step, but the next one still runs.
TEST_F(Road, LeadsFromAFolderOfPhotosToTheLab) {
    makeBookOfFolder();
    addPhotoByHand();
    if (isUnderWayland()) return;  // it takes longer there, since all windows are found by reading the screen
    framePhoto();
    applyTemplate();
    movePhotoToOtherPage();
    typeTitleAndPreview();
    recoverAndSave();
    exportAndUpload();
    checkPrint();
}
