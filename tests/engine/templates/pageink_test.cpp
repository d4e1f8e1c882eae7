// Words can be read on whatever paper the program prints them.
#include "engine/templates/pageink.h"

#include <wx/filename.h>
#include <wx/image.h>

#include <cmath>
#include <set>

#include "engine/commands/edits.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/dibrenderer/pagethumbrenderer.h"
#include "engine/media/store.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textink.h"
#include "engine/templates/itempictures.h"
#include "engine/templates/layouts.h"
#include "engine/templates/quickbook.h"
#include "engine/templates/store.h"
#include "engine/text/readableground.h"
#include "engine/text/textstylecustom.h"
#include "engine/text/textstyleid.h"

using namespace Ov;

namespace {

// The empty name stands for a book that is filled from no quick book at all, so its words have the
// styles the product starts with.
constexpr const char* styles[] = {"", "Gallery", "Linen", "Mosaic", "Night"};

// Fills the new book from the quick book of this style and orientation without giving it any
// photos. Empty pages are then appended until the count reaches 2, since the tests look at pages
// up to index 2.
std::shared_ptr<OvDoc> makeBookIn(const wxString& style, int orientation, const wxString& product) {
    std::shared_ptr<OvDoc> book =
        DocType::Base::docType(product, PageFormat(orientation, 2), PhotoSortOrder::none)->createDocument();
    const WorkingDocument working(*book);
    const wxString name =
        wxString::Format("pkg://%s/%s_%s.qbk", style, style, PageFormat::codeOf(orientation));
    if (!style.empty())
        QuickBook::of(*Media::Store::instance().getQuickBookItem(name))->autoFill({}, [](auto&) {
            return true;
        });
    while (book->getNrPages() < 2) book->appendEmptyPage();
    // Comes last, so that the words see the final pages, including those just appended.
    inkWords(*book);
    return book;
}

/// What one sees on average where the words stand, without them.
OvColour findSeenBelow(const OvPageObject& words, const OvPage& page, const OvDoc& book, int index) {
    constexpr int side = 100;
    // A text that is still empty has no drawn words to measure, so its whole box is sampled
    // instead.
    const OvRect room = words.getText().empty() ? words.getBoundingRect() : findDrawnWords(words);
    OvPage bare = page;
    // Runs from the last index down, so that a deletion does not shift the objects still to be
    // visited. Photos stay, as they are part of what lies below, but lose their captions, whose
    // letters would falsify the average.
    for (int i = bare.getObjectCount(); i-- > 0;) {
        if (bare.getObject(i)->isText())
            bare.deleteObject(i);
        else
            bare.getObject(i)->clearText();
    }
    PageThumbRenderer renderer(side, side, PictureCache::instance().makeSource());
    renderer.setPageIndex(book, index);
    // Moves the corner of the room to the first pixel of the buffer, which is where the averaging
    // below starts.
    renderer.setOriginX(-room.x - renderer.pageOrigin().x);
    renderer.setOriginY(-room.y - renderer.pageOrigin().y);
    renderer.renderPage(book, bare, room, index, false, book.getPageColour(index));
    // The longer side fills the buffer and the shorter one only a part of it. A room of 40 by 10
    // gives a zoom of 2.5 and 100 by 25 pixels, and only these may be averaged, since the rest of
    // the buffer lies outside the room.
    const double zoom = side / std::max(room.w, room.h);
    const int width = std::ceil(room.w * zoom), height = std::ceil(room.h * zoom);
    double red = 0, green = 0, blue = 0;
    for (int i = 0; i < width * height; ++i) {
        // One counter walks through all rows: with a width of 100, i = 130 is column 30 of row 1.
        const OvColour pixel = renderer.getBuffer().getPixel(i % width, i / width);
        red += pixel.r, green += pixel.g, blue += pixel.b;
    }
    const auto mean = [&](double sum) { return uint8_t(sum / (width * height)); };
    return {mean(red), mean(green), mean(blue)};
}

/// What can hardly be read, or not at all: a line for each.
std::string findUnreadable(const OvPage& page, const OvDoc& book, int index) {
    wxString found;
    for (const OvPageObject& object : page.objects()) {
        // A text object counts even while it is empty, and its default text then names it in the
        // message. Other objects count only if they have a text, such as a caption.
        if (!object.isText() && object.getText().empty()) continue;
        // The ink is the colour as finally drawn, not the one in the style, and the ground is
        // measured from a rendered page. So the check does not depend on how inkWords judges a
        // paper.
        const OvColour ink = getDrawnText(object).style.colour,
                       ground = findSeenBelow(object, page, book, index);
        const double contrast = contrastBetween(ink, ground);
        if (contrast < leastContrast)
            found += wxString::Format("page %d, \"%s\": %.2f:1, %s on %s\n", index,
                                      object.getText() + object.getDefaultText(), contrast, ink.toHex(),
                                      ground.toHex());
    }
    // An empty result means that all words pass, and the tests compare with that to get the full
    // list printed on failure.
    return found.utf8_string();
}

// Refers to a style by its id instead of carrying a font, so the words take their look from the
// style sheet of whichever book they are in.
OvText makeStory(const wxString& words, const wxString& style = "para") {
    OvText text = makeText(words, {60, 60, 100, 20});
    text.setTextStyle(std::make_shared<TextStyleId>(style));
    return text;
}

// The parameter is the orientation of the page.
class PageInk : public testing::TestWithParam<int> {
protected:
    // GoogleTest calls this once before the first test of the suite, so the orientations share one
    // scan of the packages.
    static void SetUpTestSuite() {
        const TestBook installsProducts;
        Media::Store::instance().rescanPackages();
    }
};

// Checks each page twice over: as the style has filled it, and then with each template that brings
// words applied to it.
TEST_P(PageInk, EveryTemplateCanBeReadInEveryStyle) {
    for (const wxString product : {"Photobook", "Recipebook", "Scrapbook"}) {
        for (const char* style : styles) {
            const auto book = makeBookIn(style, GetParam(), product);
            const WorkingDocument working(*book);
            for (const int index : {0, 1, 2}) {
                EXPECT_EQ(findUnreadable(book->getPage(index), *book, index), "") << product << " " << style;
                for (const auto& doc : Template::Store().templatesFor(GetParam(), book->getDocType())) {
                    if (!doc->page.hasText()) continue;
                    OvPage page = doc->applyToPage(book->getPage(index), PageArea::of(*book, index));
                    // The words of the template have just arrived on this paper, so they need
                    // their ink before they can be judged.
                    inkWords(page, *book, index);
                    EXPECT_EQ(findUnreadable(page, *book, index), "")
                        << product << " " << style << ", template " << doc->number << " of " << doc->name;
                }
            }
        }
    }
}

TEST_P(PageInk, WhatOneWritesCanBeReadOnEveryPaper) {
    for (const char* style : styles) {
        const auto book = makeBookIn(style, GetParam(), "Photobook");
        const WorkingDocument working(*book);
        // Counts only the backgrounds that yield a picture, for the check at the end of the loop.
        int papers = 0;
        for (const auto& item : Media::Store::instance().getBackgroundItems()) {
            const auto paper = Media::makePicture(*item, book->getDocType());
            if (!paper) continue;
            ++papers;
            OvPage page;
            page.replaceBackground(*paper, 2);
            for (const char* name : {"title", "para", "caption"})
                page.addObject(makeStory("Our summer", name));
            inkWords(page, *book, 2);
            EXPECT_EQ(findUnreadable(page, *book, 2), "") << style << " on " << item->reference().location;

            std::set<OvColour> inks;  // of words all over it
            for (int place = 0; place < 20; ++place) {
                OvText text = makeStory("Our summer");
                // A grid of four columns and five rows: place 7 is in column 3 of row 1, at x =
                // 160 and y = 45.
                text.setRect({10.0 + place % 4 * 50, 10.0 + place / 4 * 35, 40, 10});
                page.addObject(text);
            }
            inkWords(page, *book, 2);
            // The paper is object 0 and the title, paragraph and caption are 1 to 3, so the words
            // of the grid begin at 4. Adding another object above would shift this.
            for (int index = 4; index < page.getObjectCount(); ++index)
                inks.insert(getDrawnText(*page.getObject(index)).style.colour);
            // One paper gets one ink for a style: words must not change colour from place to place
            // where the paper has lighter and darker spots.
            EXPECT_EQ(inks.size(), 1u) << style << " on " << item->reference().location;
        }
        // Without this the test would pass with nothing checked if the backgrounds were not found.
        EXPECT_GE(papers, 15);
    }
}

INSTANTIATE_TEST_SUITE_P(Shapes, PageInk,
                         testing::Values(PageFormat::landscape, PageFormat::portrait, PageFormat::square));

/// A book in the style with dark paper and light letters, whose page 2 has no paper.
class InkOfEdits : public testing::Test {
protected:
    static void SetUpTestSuite() {
        const TestBook installsProducts;
        Media::Store::instance().rescanPackages();
    }

    // Adds the text as an edit, the way a user would, so that the inking and the history that
    // belong to edits take part. Tests that need words without an inking add them to the page
    // directly.
    const OvPageObject& write(const OvPageObject& text) {
        changePages(m_book.spread, [&](EditedSpread& spread) { spread.getPage(2).addObject(text); });
        return last();
    }
    // The page must hold an object, or the index would be -1. The tests ask again after each edit
    // instead of keeping the reference.
    const OvPageObject& last() {
        const OvPage& page = m_book.document.getPage(2);
        return *page.getObject(page.getObjectCount() - 1);
    }
    // Lays the paper as an edit of its own, which a single Undo takes back. The name must be that
    // of an existing background, since the item and the picture are used unchecked.
    void layPaper(const wxString& name) {
        const auto item = Media::Store::instance().getItemByText("pkg://Backgrounds/" + name + ".jpg");
        const auto paper = Media::makePicture(*item, m_book.document.getDocType());
        changePages(m_book.spread,
                    [&](EditedSpread& spread) { spread.getPage(2).replaceBackground(*paper, 2); });
    }
    bool canBeRead() { return findUnreadable(m_book.document.getPage(2), m_book.document, 2).empty(); }

    EditedBook m_book{makeBookIn("Night", PageFormat::landscape, "Photobook")};
    // Must stay below m_book, because members are initialised in the order of their declaration.
    // It is a copy, so it keeps the light colour when a test changes the style sheet.
    const OvColour m_light = m_book.document.getStyleSheet().find("para")->colour;
};

TEST_F(InkOfEdits, WordsFollowThePaperBelowThem) {
    // Emptied directly and not as an edit, so the Undo further down takes back the dark paper and
    // nothing else.
    m_book.document.getPage(2).flush();
    EXPECT_NE(getDrawnText(write(makeStory("Our summer"))).style.colour, m_light);
    EXPECT_TRUE(canBeRead());
    EXPECT_FALSE(last().getTextStyle().isCustom()) << "it goes on following the styles of the book";
    layPaper("04_bkg-paper-slate");
    // On dark paper the colour of the style itself is right again, so the ink chosen for the bare
    // page must give way to it.
    EXPECT_EQ(getDrawnText(last()).style.colour, m_light);
    // The words stay but the dark paper goes, so the light colour must not outlast it.
    m_book.history.Undo();
    EXPECT_TRUE(canBeRead());
}

TEST_F(InkOfEdits, WordsPastedIntoAnotherBookCanBeReadThereToo) {
    for (const char* paper : {"01_bkg-paper-white", "04_bkg-paper-slate"}) {
        for (const bool hasOtherSize : {false, true}) {
            // The page keeps the texts of earlier rounds, and last() finds the one written in this
            // round.
            layPaper(paper);
            TextStyleDef font = getDrawnText(write(makeStory("Our summer"))).style;
            // With a size of their own the words carry a font that was read from what is drawn,
            // including an ink that suits the paper of this book. That ink must not stick to them
            // in the other one.
            font.size *= 2;
            if (hasOtherSize)
                changePages(m_book.spread, [&](EditedSpread& spread) {
                    OvPage& page = spread.getPage(2);
                    setFont(*page.getObject(page.getObjectCount() - 1), font, spread.getDocument());
                });
            for (const char* style : {"", "Night"}) {
                const auto other = makeBookIn(style, PageFormat::landscape, "Photobook");
                const WorkingDocument working(*other);
                OvPage& page = other->getPage(2);
                page.flush();
                page.addObject(last());
                // The words were added without an edit, so they have to be inked here, as pasting
                // would do.
                inkWords(page, *other, 2);
                EXPECT_EQ(findUnreadable(page, *other, 2), "") << paper << " to " << style;
            }
        }
    }
}

TEST_F(InkOfEdits, SoDoTheNamesThatAllPhotosGetAtOnce) {
    m_book.document.getPage(2).flush();
    m_book.document.getPage(2).addObject(makePhoto("a", {20, 20, 100, 60}));
    // The captions come from a change of the whole book, not of a page, and have to be inked on
    // that path too.
    changeBook(m_book.spread, "", &OvDoc::resetCaptionsFromSource);
    EXPECT_EQ(last().getText(), "a");
    EXPECT_TRUE(canBeRead());
}

/// As the font dialog has it done.
void pickFont(EditedBook& book, const TextStyleDef& font) {
    // Object 0 is the text only as long as no paper lies below it, so a test has to call this
    // before layPaper.
    changePages(book.spread, [&](EditedSpread& spread) {
        setFont(*spread.getPage(2).getObject(0), font, spread.getDocument());
    });
}

TEST_F(InkOfEdits, AColourThatTheUserPicksStaysOnEveryPaper) {
    constexpr OvColour yellow(255, 240, 120);
    // With true, the user picks the very colour that is shown already. It looks the same as an ink
    // chosen by the program, and only isColourPicked tells them apart.
    for (const bool picksShown : {false, true}) {
        for (const OvColour& other : {yellow, m_light}) {
            m_book.document.getPage(2).flush();
            TextStyleDef font = getDrawnText(write(makeStory("Our summer"))).style;
            // If the page showed the light colour anyway, picking the shown one would prove
            // nothing.
            ASSERT_NE(font.colour, m_light);
            if (!picksShown) font.colour = other;
            font.isColourPicked = true;
            pickFont(m_book, font);
            for (const char* paper : {"01_bkg-paper-white", "04_bkg-paper-slate"}) {
                // Looks before each paper is laid: first on the bare page, then on white. The
                // check after the loop covers slate.
                EXPECT_EQ(getDrawnText(last()).style.colour, font.colour) << "before " << paper;
                layPaper(paper);
            }
            EXPECT_EQ(getDrawnText(last()).style.colour, font.colour);
            while (m_book.history.Undo()) continue;
            while (m_book.history.Redo()) continue;
            // After going all the way back and forth through the history, the text must still know
            // that its colour was picked, or it would have been inked anew.
            EXPECT_EQ(getDrawnText(last()).style.colour, font.colour);
        }
    }
}

TEST_F(InkOfEdits, SoDoesThatOfAllParagraphs) {
    m_book.document.getPage(2).flush();
    ASSERT_NE(getDrawnText(write(makeStory("Our summer"))).style.colour, m_light);
    // Set directly, with no edit after it. The text already on the page must show the picked
    // colour of its style at once, even where it is hard to read, and so must one written later.
    m_book.document.getStyleSheet().getStyle("para").isColourPicked = true;
    EXPECT_EQ(getDrawnText(last()).style.colour, m_light);
    EXPECT_EQ(getDrawnText(write(makeStory("Our winter"))).style.colour, m_light);
}

TEST_F(InkOfEdits, AnotherSizeIsNoColour) {
    m_book.document.getPage(2).flush();
    write(makeStory("Our summer"));
    // Takes the drawn ink along with the size, as a font dialog does that starts from what is
    // shown. As it is not marked as picked, the colour must still change with the paper.
    TextStyleDef large = getDrawnText(last()).style;
    large.size = 40;
    pickFont(m_book, large);
    EXPECT_EQ(last().getTextStyle().getStyle().size, 40);
    EXPECT_TRUE(canBeRead());
    layPaper("04_bkg-paper-slate");
    EXPECT_EQ(getDrawnText(last()).style.colour, m_light);
}

TEST_F(InkOfEdits, WordsStayReadableWithoutTheCardBelowThem) {
    OvPage& page = m_book.document.getPage(2);
    page.flush();
    const auto item = Media::Store::instance().getItemByText("pkg://Embellishments/card-night.png");
    const auto card = Media::makePicture(*item, m_book.document.getDocType());
    // The card reaches from 20 to 220 and from 20 to 170, so the words at 60, 60 with a size of
    // 100 by 20 lie wholly on it.
    card->fillRectTrimmed({20, 20, 200, 150}, true);
    page.addObject(*card);
    EXPECT_EQ(getDrawnText(write(makeStory("Our summer"))).style.colour, m_light);
    // The card was added first and is object 0. The words themselves are not touched by this edit,
    // yet they need another ink now that the bare page is below them.
    changePages(m_book.spread, [](EditedSpread& spread) { spread.getPage(2).deleteObject(0); });
    EXPECT_TRUE(canBeRead());
}

TEST_F(InkOfEdits, AnotherStyleOfTheBookCanBeReadToo) {
    m_book.document.getPage(2).flush();
    write(makeStory("Our summer"));
    // Black can be read on the bare page but not on slate, so the text passes only if its ink is
    // chosen from the new style and the new paper.
    m_book.document.getStyleSheet().getStyle("title").colour = OvColour(0, 0, 0);
    changePages(m_book.spread, [](EditedSpread& spread) {
        spread.getPage(2).getObject(0)->setTextStyle(std::make_shared<TextStyleId>("title"));
    });
    layPaper("04_bkg-paper-slate");
    EXPECT_TRUE(canBeRead());
}

/// All that people do with a photo.
TEST_F(InkOfEdits, PhotosLeaveWordsTheirColour) {
    const wxString file = wxFileName::CreateTempFileName("");
    // Without its handler wxImage cannot write a PNG file.
    wxInitAllImageHandlers();
    wxImage(300, 200).SaveFile(file, wxBITMAP_TYPE_PNG);  // black
    for (const bool isBackground : {false, true}) {
        layPaper("01_bkg-paper-white");
        m_book.document.getStyleSheet().getStyle("para").colour = OvColour(0, 0, 0);
        write(makeStory("Our summer"));
        // Calls last() each time, so it judges whichever text was written most recently.
        const auto isBlack = [&] { return getDrawnText(last()).style.colour == OvColour(0, 0, 0); };
        OvPicture photo("file://" + file, {0, 0, 200, 150}, false);
        photo.setBackground(isBackground);
        changePages(m_book.spread, [&](EditedSpread& spread) {
            if (isBackground) return spread.getPage(2).replaceBackground(photo, 2);
            spread.getPage(2).insertObjectAtBottom(photo);
        });
        // Black on a black photo cannot be read, and that is accepted: a photo must not change the
        // ink. So canBeRead is asked only after the deletion below.
        EXPECT_TRUE(isBlack()) << "below the words";
        write(makeStory("Our winter"));
        EXPECT_TRUE(isBlack()) << "written on it";
        changePages(m_book.spread, [](EditedSpread& spread) { spread.getPage(2).deleteObject(0); });
        EXPECT_TRUE(isBlack() && canBeRead()) << "without it";
    }
    wxRemoveFile(file);
}

// A former version chose an ink for photos, too, and kept it when they went.
TEST_F(InkOfEdits, PaleWordsHealWithTheNextEdit) {
    m_book.document.getPage(2).flush();
    m_book.document.getStyleSheet().getStyle("para").colour = OvColour(0, 0, 0);
    m_book.document.getPage(2).addObject(makeStory("Our summer"));
    OvPageObject& pale = *m_book.document.getPage(2).getObject(0);
    // Puts the light ink on the text by hand. It was added without an edit, so nothing has
    // corrected it before the next one.
    chooseInk(pale, m_light);
    ASSERT_EQ(getDrawnText(pale).style.colour, m_light);
    write(makeStory("Our winter"));
    // The edit only added another text, but this looks at all words of the page, so the older one
    // must have been inked as well.
    EXPECT_TRUE(canBeRead());
}

}  // namespace
