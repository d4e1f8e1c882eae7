/*
 * Checks what a project file holds and how files of other versions are read. A test builds a book,
 * has it saved and read back as text by textOf, edits that text with changed or withProduct into
 * what another version would have written, and gives it to load, which opens it in an empty book.
 * Conversions that belong to opening an old project come after load, in upgradeFromVersion, so
 * tests of those call both. Files go into a temporary folder that each test has to itself and that
 * is deleted with the fixture.
 */
#include <gtest/gtest.h>
#include <wx/filename.h>

#include <filesystem>

#include "engine/core/textexception.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textroom.h"
#include "engine/model/page/decoration.h"
#include "engine/model/testbook.h"
#include "engine/persist/exception.h"
#include "support/photos.h"
#include "support/storedtext.h"

namespace fs = std::filesystem;

namespace {

/// Projects as text: old files can be read unenciphered, so a test writes what a file would hold.
class ProjectFile : public testing::Test {
protected:
    // mkdtemp writes the unique letters over the six X, so the name has to be an array that can be
    // changed, not a constant.
    ProjectFile() {
        char name[] = "/tmp/orvela-projectfile-XXXXXX";
        folder = mkdtemp(name);
    }
    ~ProjectFile() override { fs::remove_all(folder); }

    wxString textOf(const OvDoc& book) const {
        const wxString path = (folder / "Stored.qbk").string();
        EXPECT_TRUE(book.saveCopy(path));
        return readStoredText(path);
    }
    std::unique_ptr<OvDoc> load(const wxString& text) const {
        const wxString path = (folder / "Text.qbk").string();
        // Latin-1 turns each character up to 255 into one byte.
        writeFile(path, text.ToStdString(wxConvISO8859_1));
        auto book = makeBook(0);
        EXPECT_TRUE(book->load(path));
        return book;
    }
    // Answers the message of the refusal, or an empty string if the project opens. Exceptions of
    // other types are let through, so they fail the test.
    wxString failureOf(const wxString& text) const {
        try {
            load(text);
            return {};
        } catch (const Ov::TextException& failure) {
            return failure.message();
        } catch (const persist::exception& failure) {
            return failure.message();
        }
    }
    /// Replaces the value of an element, or takes the whole element out.
    static wxString changed(wxString text, const wxString& key, const wxString& value) {
        // The tag must stand without attributes, as the key is followed directly by the closing
        // bracket. In <nrPages>4</nrPages> begin is 0 and end is 10: taking the element out erases
        // 10 + 7 + 3 = 20 characters, and a new value replaces 10 - 7 - 2 = 1 character from
        // position 9 on. An empty value means removal, so an element without content can't be made
        // this way.
        const size_t begin = text.find("<" + key + ">");
        const size_t end = text.rfind("</" + key + ">");
        EXPECT_NE(begin, wxString::npos) << key;
        if (value.empty()) return text.erase(begin, end + key.length() + 3 - begin);
        return text.replace(begin + key.length() + 2, end - begin - key.length() - 2, value);
    }

    /// What the project consists of, by name.
    static std::map<std::string, std::string> elementsOf(const std::string& text) {
        // A line that opens an element starts a new name, also inside another element. Closing
        // lines and further lines of text go to the name that was opened last, and elements of the
        // same name are joined.
        std::map<std::string, std::string> elements;
        std::istringstream lines(text);
        std::string name;
        for (std::string line; std::getline(lines, line);) {
            if (line.starts_with('<') && !line.starts_with("</"))
                name = line.substr(1, line.find_first_of(" >") - 1);
            // The name ends at a space or bracket, so the XML declaration is kept under ?xml.
            elements[name] += line + "\n";
        }
        return elements;
    }

    static wxString withProduct(wxString text, const wxString& className) {
        // The search for the class starts at docType, as other elements may have a class too. The
        // 7 skips class=" so that just the name between the quotes is replaced.
        const size_t begin = text.find("class=\"", text.find("<docType")) + 7;
        return text.replace(begin, text.find('"', begin) - begin, className);
    }

    fs::path folder;
};

TEST_F(ProjectFile, BringsEverythingBack) {
    auto book = makeBook(3);
    book->setDocType(Ov::DocType::Photobook());
    // Quotes, a line break and the signs that XML reserves have to survive being written and read.
    book->bookTitle = "Tom & Jerry <3 \"cats\"\nand dogs";
    book->coverColour = OvColour(10, 20, 30);
    book->setThemeId("summer");
    book->quickbookFullPath = "/books/Quick.qbk";
    book->startFillMethod = 1;
    // One lock is set and lockDeletePage is left alone, so that a reader which sets both or
    // neither is noticed.
    book->lockMovePage = true;
    book->setExportSize(Ov::ExportSize::a5);
    book->addHorizontalGuide({12.5, true});
    book->addVerticalGuide({-3, false});
    // The photo reaches from page 2 to page 3, which is why its span is compared on page 3 below.
    addSpannedPhoto(*book, 2, "a");
    OvText text;
    text.setText("Hello < world > & all");
    book->getPage(0).addObject(text);
    book->getStyleSheet().getStyle("title").size = 33;

    const auto loaded = load(textOf(*book));
    EXPECT_EQ(loaded->bookTitle, book->bookTitle);
    EXPECT_EQ(loaded->coverColour, book->coverColour);
    EXPECT_EQ(loaded->getThemeId(), "summer");
    EXPECT_EQ(loaded->quickbookFullPath, book->quickbookFullPath);
    EXPECT_EQ(loaded->startFillMethod, 1);
    EXPECT_TRUE(loaded->lockMovePage);
    EXPECT_FALSE(loaded->lockDeletePage);
    EXPECT_EQ(loaded->getExportSize(), Ov::ExportSize::a5);
    EXPECT_EQ(loaded->getHorizontalGuides(), book->getHorizontalGuides());
    EXPECT_EQ(loaded->getVerticalGuides(), book->getVerticalGuides());
    EXPECT_EQ(loaded->getStyleSheet().find("title")->size, 33);
    EXPECT_EQ(loaded->getDocType().getTypeName(), "Photobook");
    EXPECT_EQ(loaded->fileVersion, 21u);
    EXPECT_FALSE(loaded->platformChanged);
    ASSERT_EQ(loaded->getNrPages(), 3);
    EXPECT_EQ(loaded->getPage(0).getObject(0)->getText(), text.getText());
    EXPECT_EQ(loaded->getPage(3).getObject(0)->getSpan(), book->getPage(3).getObject(0)->getSpan());
    // A span that came back incomplete would be repaired here and answer true.
    EXPECT_FALSE(loaded->repairSpans());
    // What is written again is the same, word for word.
    EXPECT_EQ(textOf(*loaded).utf8_string(), textOf(*book).utf8_string());
}

/// The file has one of each kind of object, as version 8.0.0 saved them, and stays as it is: users have such
/// projects. So what a class stores from now on must be read as something that may be missing.
const char* const earlierProject = ORVELA_TEST_SUPPORT "/../engine/model/document/earlierproject.qbk";

TEST_F(ProjectFile, OfAnEarlierBuildIsOpenedAndLosesNothing) {
    auto book = makeBook(0);
    book->getStyleSheet() = StyleSheet();  // the file brings its own
    ASSERT_TRUE(book->load(earlierProject));

    // The old file is compared line by line with what is saved now. The search goes on behind the
    // last match, so the lines must come in the same order and a repeated line needs a match of
    // its own, while new lines may stand between them.
    const std::string now = textOf(*book).utf8_string();
    std::istringstream before(readFile(earlierProject));
    size_t position = 0;
    bool isInPages = false;  // above them stand the versions
    for (std::string line; std::getline(before, line);) {
        isInPages |= line == "<page0>";
        if (!isInPages) continue;
        position = now.find(line + "\n", position);
        ASSERT_NE(position, std::string::npos) << line;
        position += line.size();
    }
}

/// Every save writes a copy, and what is opened is assigned to the window's document.
TEST_F(ProjectFile, IsTheSameWhenACopyIsStored) {
    const auto book = makeBook(0);
    ASSERT_TRUE(book->load(earlierProject));
    // The format is set to one that differs from a new book's, or a copy that forgets it would go
    // unnoticed further on.
    book->getDocType().setPageFormat(PageFormat(PageFormat::square, 2));
    const std::string stored = textOf(*book).utf8_string();
    // Copying and assigning are separate ways for a member to get lost, so both results are stored
    // and compared.
    EXPECT_EQ(textOf(OvDoc(*book)).utf8_string(), stored);
    const auto assigned = makeBook(0);
    assigned->assign(*book, "");
    EXPECT_EQ(textOf(*assigned).utf8_string(), stored);

    // Nobody would miss what a new project has as well.
    auto elements = elementsOf(stored);
    // Collects the elements that read the same in an empty new book. A copy that forgot one of
    // these would still look right, so their number is held to the fixed list below. A member that
    // is added later turns up here until the project under test gives it a value of its own.
    std::set<std::string> usual;
    for (const auto& [name, element] : elementsOf(textOf(*makeBook(0)).utf8_string())) {
        if (elements[name] == element) usual.insert(name);
    }
    const std::set<std::string> ofEveryBook{"?xml",          "archive",           "fileVersion",
                                            "platform",      "softwareCode",      "softwareVersion",
                                            "sysPicsOnPage", "marksTemplateLocks"};
    EXPECT_EQ(usual, ofEveryBook) << "a new member needs a value of its own above";
}

// A lock that isn't set leaves no element, so its absence has to be read as unlocked.
TEST_F(ProjectFile, HoldsOnlyLocksThatAreSet) {
    auto book = makeBook(1);
    EXPECT_FALSE(textOf(*book).Contains("<lock"));
    book->lockSpineText = true;
    EXPECT_TRUE(textOf(*book).Contains("<lockSpineText>1</lockSpineText>"));
}

// Pages that wait are named in pagesNeedLayout. If a file lacks that element, the marks of the
// objects are all there is, and they count just where photos still lie as a pile.
TEST_F(ProjectFile, TellsWhichPagesWaitForTheirLayoutAndOldMarksCountOnlyOnPiles) {
    auto book = makeBook(3);
    book->setDocType(Ov::DocType::Photobook());
    EXPECT_FALSE(textOf(*book).Contains("pagesNeedLayout"));
    // One photo away from the corner looks arranged, so its mark is ignored once the element is
    // gone.
    book->getPage(2).addObject(makePhoto("arranged", {40, 30, 100, 100}));
    book->getPage(2).setNeedsLayout(true);
    const wxString arranged = textOf(*book);
    EXPECT_TRUE(load(arranged)->hasPagesNeedingLayout());
    EXPECT_FALSE(load(changed(arranged, "pagesNeedLayout", ""))->hasPagesNeedingLayout());

    // A photo in the corner of the page, at 0, 0, is taken as not yet arranged, so its mark counts
    // also without the element. Page 2 stays as it was.
    book->getPage(3).addObject(makePhoto("new", {0, 0, 82, 55}));
    book->getPage(3).setNeedsLayout(true);
    const auto piled = load(changed(textOf(*book), "pagesNeedLayout", ""));
    EXPECT_TRUE(piled->hasPagesNeedingLayout());
    EXPECT_FALSE(piled->getPage(2).hasObjectNeedingLayout());

    // This photo spans 50 to 130 across and 30 to 110 down, wholly within the first one, which
    // spans 40 to 140 and 30 to 130. Photos that cover each other make a pile, so now the marks of
    // page 2 count.
    book->getPage(2).addObject(makePhoto("moved", {50, 30, 80, 80}));
    book->getPage(2).setNeedsLayout(true);
    const auto covered = load(changed(textOf(*book), "pagesNeedLayout", ""));
    EXPECT_TRUE(covered->getPage(2).hasObjectNeedingLayout());
}

// An old file tells that an object is locked but not by whom, so the reader has to infer it.
// Decorations, placeholders, empty texts and texts that still read as their template wrote them
// are the template's; other photos and texts were locked by the user.
TEST_F(ProjectFile, OfAnOlderVersionTellsWhatATemplateHasLockedAndKeepsTheUsersLocks) {
    auto book = makeBook(1);
    OvPage& page = book->getPage(1);
    const auto add = [&](const OvPageObject& object, const char* ofTemplate = nullptr) {
        // Tag and lock are set on the object in the page, as the one passed in is constant.
        OvPageObject& added = *page.getObject(page.addObject(object));
        if (ofTemplate) added.setTag(Ov::decorationTag, ofTemplate);
        added.lockDelete = true;
    };
    add(makePhoto("sticker", {0, 0, 20, 20}), "1");
    add(Ov::PageObjects::PicturePlaceHolder(OvRect(0, 30, 90, 60)));
    add(makeText("Greetings"), "Greetings");
    add(makeText(""));
    add(makePhoto("own", {50, 0, 20, 20}));
    // Its tag says Greetings but its text no longer does, so the user has written in it and the
    // lock is theirs.
    add(makeText("Dear Anna"), "Greetings");
    add(makeText("written"));
    const auto locksOfUser = [](const OvDoc& read) {
        wxString names;
        for (const OvPageObject& object : read.getPage(1).objects()) {
            if (Ov::outlivesLayouts(object)) names += nameOf(object) + " ";
        }
        return names;
    };
    const wxString today = textOf(*book);
    // Placeholder and empty text have no name and add just a space, hence the double spaces.
    EXPECT_EQ(locksOfUser(*load(today)), "sticker  Greetings  own Dear Anna written ");
    const auto opened = load(changed(today, "marksTemplateLocks", ""));
    EXPECT_EQ(locksOfUser(*opened), "own Dear Anna written ");
    // After the first opening the file is a current one: taking the mark off makes the sticker's
    // lock the user's, and storing must keep that instead of inferring it again.
    opened->getPage(1).getObject(0)->setTag(Ov::templateLockTag, {});  // locked again by hand
    EXPECT_EQ(locksOfUser(*load(textOf(*opened))), "sticker own Dear Anna written ");
}

TEST_F(ProjectFile, OfANewerVersionIsRefused) {
    // The current version is 21, so this number has to rise along with it.
    const wxString text = changed(textOf(*makeBook(1)), "fileVersion", "22");
    EXPECT_TRUE(failureOf(text).StartsWith("You are attempting to open a file from a newer version of"));
    EXPECT_FALSE(failureOf(text).Contains("$"));
}

TEST_F(ProjectFile, OfTheFirstVersionCountsAndMeasuresDifferently) {
    auto book = makeBook(3);
    book->getPage(0).addObject(makePhoto("cover", {40, 30, 100, 100}));
    book->getPage(1).addObject(makePhoto("inside", {40, 30, 100, 100}));
    // Guides of the first version are dropped, so the one written here must not come back.
    book->addHorizontalGuide({12.5, true});
    // Then pages were counted without the cover.
    const auto loaded = load(changed(changed(textOf(*book), "fileVersion", ""), "nrPages", "3"));
    // A file without a version number counts as version 1.
    EXPECT_EQ(loaded->fileVersion, 1u);
    EXPECT_EQ(loaded->getNrPages(), 3);
    // On the cover the origin lay elsewhere: 40, 30 becomes 30, 20. Inner pages keep their
    // measures.
    EXPECT_EQ(loaded->getPage(0).getObject(0)->getRect(), OvRect(30, 20, 100, 100));
    EXPECT_EQ(loaded->getPage(1).getObject(0)->getRect(), OvRect(40, 30, 100, 100));
    EXPECT_TRUE(loaded->hasNoGuides());
}

// An old file stores one turn, in which the camera's part and the user's are mixed. They can be
// separated only when the photo is there to tell its own turn, so until then the project has to
// remember, over repeated saves, that this is still to be done.
TEST_F(ProjectFile, OfAnOldVersionTurnsAPhotoOnceHoweverLongItWasMissing) {
    const wxString path = (folder / "upright.jpg").string();
    auto book = makeBook(1);
    OvPicture photo("file://" + path, OvRect(0, 0, 90, 60), false);
    photo.setQuarterRotation(90);  // then the camera's turn was stored with the user's
    book->getPage(1).addObject(photo);
    // Replaces the shared book, so a textOf(*book) passed to the next call is what this opening
    // made of it.
    const auto open = [&](const wxString& text) {
        book = load(text);
        book->upgradeFromVersion();
        return book->getPage(1).getObject(0)->getRotation();
    };

    const auto expectUpright = [&] {
        const OvRect shown = book->getPage(1).getObject(0)->getQuarterTurnBounds(true);
        EXPECT_NEAR(shown.w, 60, 1e-6);
        EXPECT_NEAR(shown.h, 90, 1e-6);
    };
    const wxString old = changed(changed(textOf(*book), "fileVersion", "17"), "photoRotation", "");
    // The photo doesn't exist yet, so the stored 90 stays, also after a second round.
    EXPECT_EQ(open(old), 90);
    EXPECT_EQ(open(textOf(*book)), 90);
    expectUpright();
    // Orientation 6 means that viewers turn the photo by 90 degrees. That part is now taken off
    // the stored turn, which leaves 0.
    Ov::photos::save(path, Ov::photos::makeJpeg({.orientation = 6}));
    // The second round would give -90 if the turn were taken off again.
    for (int times = 0; times < 2; ++times) {
        EXPECT_EQ(open(textOf(*book)), 0) << "it stands upright by itself";
        expectUpright();
        EXPECT_FALSE(textOf(*book).Contains("holdsPhotoRotation"));
    }
    // By now the project knows the photo's turn itself, so losing the file changes nothing.
    wxRemoveFile(path);
    open(textOf(*book));
    expectUpright();
}

TEST_F(ProjectFile, WithLettersThatHaveGotWiderKeepsThemInTheirRoom) {
    const auto book = makeBook(1);
    OvText title = makeText("Hannah", {10, 10, 60, 8});
    writeIn(20, title);
    Ov::keepInRoom(title, {8, false});
    // Longer text has the same effect as wider letters: the line no longer fits into 60 and
    // breaks, which makes the text higher than its room of 8.
    title.setText("Hannah in Summer");  // which takes two lines now
    OvPageObject& saved = *book->getPage(1).getObject(book->getPage(1).addObject(title));
    ASSERT_GT(Ov::textHeight(saved), 8);
    book->upgradeFromVersion();
    EXPECT_LE(Ov::textHeight(saved), 8);
}

TEST_F(ProjectFile, OfAnOlderVersionKeepsAMissingPhotoThatMayReachThePage) {
    auto book = makeBook(4);
    // Lying, the photo spans -80 to -40 and is wholly above the page. Turned about its centre at
    // -60 it would be 200 high and reach from -160 to 40. As its shape can't be known while the
    // file is missing, it must not be removed as invisible.
    book->getPage(2).addObject(makePhoto("a", {50, -80, 200, 40}));
    // Its file would tell that it stands upright and reaches down onto the page.
    book = load(changed(textOf(*book), "photoRotation", ""));
    EXPECT_FALSE(book->repairBeforeSave());
    EXPECT_EQ(namesOn(book->getPage(2)), "a");
}

TEST_F(ProjectFile, APhotoThatIsTurnedElsewhereKeepsItsPlaceButOneThatComesBackItsShape) {
    const wxString path = (folder / "turned.jpg").string();
    const OvRect place(20, 30, 90, 60);
    int day = 0;
    const auto store = [&](const Ov::photos::Photo& photo) {
        Ov::photos::save(path, Ov::photos::makeJpeg(photo));
        // Each version gets a time a day apart from the one before, so that a change shows even if
        // two are written within the same moment.
        fs::last_write_time(path.ToStdString(), fs::file_time_type::clock::now() - std::chrono::days(++day));
    };
    auto book = makeBook(1);
    book->getPage(1).addObject(OvPicture("file://" + path, place, false));
    book->getPage(1).getObject(0)->setRect(place);
    book = load(changed(textOf(*book), "photoRotation", ""));  // older projects don't tell how it lies
    // Taken after the reload, which replaces the book and with it the objects.
    OvPageObject& picture = *book->getPage(1).getObject(0);
    const auto expectUpright = [&] {
        std::set<wxString> reshaped;
        EXPECT_TRUE(book->getPage(1).collectChangedPhotos(nullptr, reshaped));
        EXPECT_TRUE(reshaped.empty());
        EXPECT_EQ(picture.getRotation(), 0);
        const OvRect shown = picture.getRect();
        // The shape is swapped about the centre of the place, 65, 60: a photo of 60 x 90 then
        // starts at 65 - 30 = 35 and 60 - 45 = 15.
        EXPECT_NEAR(shown.x, 35, 0.01);
        EXPECT_NEAR(shown.y, 15, 0.01);
        EXPECT_NEAR(shown.w, 60, 0.01);
        EXPECT_NEAR(shown.h, 90, 0.01);
    };

    book->upgradeFromVersion();  // while it is missing
    store({.orientation = 6});
    expectUpright();
    store(
        {.width = 400, .height = 600, .orientation = 1});  // its pixels are turned now, and its tag is reset
    expectUpright();
    // Orientation 8 makes these upright pixels lie, but the shape is known by now, so the picture
    // keeps its place.
    store({.width = 400, .height = 600, .orientation = 8});
    expectUpright();
}

TEST_F(ProjectFile, WithoutPagesIsRefused) {
    const wxString text = textOf(*makeBook(1));
    // The file holds two pages with the cover, so 3 asks for one too many. The empty string takes
    // the element out.
    for (const char* count : {"0", "-1", "-2147483648", "3", "2000000000", ""}) {
        EXPECT_NE(failureOf(changed(text, "nrPages", count)), "") << count;
    }
}

TEST_F(ProjectFile, WithAnUnknownProductBecomesAPhotobook) {
    const wxString text = textOf(*makeBook(2, {}));
    // A name that doesn't exist, a class that is no product and no name at all have to end alike,
    // with the pages kept.
    for (const char* name : {"class Ov::DocType::Unheard", "class OvPicture", ""}) {
        const auto loaded = load(withProduct(text, name));
        EXPECT_EQ(loaded->getDocType().getTypeName(), "Photobook") << name;
        EXPECT_EQ(loaded->getDocType().getPageFormat().orientation, PageFormat::landscape);
        EXPECT_EQ(loaded->getNrPages(), 2);
    }
}

TEST_F(ProjectFile, WithAFormatThatTheProductLacksTakesAnother) {
    const wxString text = textOf(*makeBook(2, {}));
    // Just the class is exchanged, so the file still holds the format of the former product.
    const auto diary = load(withProduct(text, "class Ov::DocType::Diary::WeekPerPage"));
    EXPECT_EQ(diary->getDocType().getTypeName(), "Diary");
    EXPECT_EQ(diary->getDocType().getPageFormat(), PageFormat(PageFormat::portrait, 2));

    const auto card = load(withProduct(text, "class Ov::DocType::GiftCard::SquareLeftBound"));
    EXPECT_EQ(card->getDocType().getPageFormat(), PageFormat(PageFormat::square, 2));

    wxString small = changed(text, "pageSize", "3");
    small = changed(withProduct(small, "class Ov::DocType::Photobook"), "bindingEdge", "2");
    const auto book = load(small);
    // The size 3 gives way to 2, while the binding edge from the file is kept.
    EXPECT_EQ(book->getDocType().getPageFormat(), PageFormat(PageFormat::landscape, 2, 2));
}

TEST_F(ProjectFile, WithoutWhatCameLaterTakesDefaults) {
    wxString text = textOf(*makeBook(1));
    for (const char* key : {"exportSize", "startFillMethod", "softwareCode", "softwareVersion", "platform",
                            "pageFormat", "themeId", "sysPicsOnPage", "quickbookFullPath", "pageNumber"}) {
        // changed expects to find the key, so one that is no longer stored fails here.
        text = changed(text, key, "");
    }
    const auto loaded = load(text);
    EXPECT_EQ(loaded->getExportSize(), Ov::ExportSize::a4);
    EXPECT_EQ(loaded->getDocType().getPageFormat(), PageFormat());
    EXPECT_EQ(loaded->getThemeId(), "");
    const auto numbering = loaded->getDocType().getPageNumbering();
    EXPECT_TRUE(numbering.enabled);
    EXPECT_EQ(numbering.textStyle.face, "Tahoma");
    EXPECT_EQ(numbering.textStyle.size, 13);
}

}  // namespace
