/*
 * Follows a text style from its settings to a font that can be used: how flags, weight names and
 * setting texts agree, what happens when a face or a bold cut is absent, how a spine title shrinks
 * until it fits, and how a style comes back from an archive. The last tests check the choice of
 * readable colours. Most styles come from styleOf, and the measured values depend on the fonts
 * found, above all Arial.
 */
#include "engine/values/textstyledef.h"

#include <wx/font.h>
#include <wx/textctrl.h>

#include <thread>

#include "engine/persist/archivefixture.h"
#include "engine/platform/fontcatalogue.h"
#include "engine/text/font.h"
#include "engine/text/fontexception.h"
#include "engine/text/fontmap.h"
#include "engine/text/readableground.h"
#include "engine/text/textwrapper.h"
#include "engine/values/ovrect.h"

namespace {

// Uses the constructor that takes flags, from which the style works out weight, italic and
// underlining. Flags of 0 give a plain style.
TextStyleDef styleOf(const wxString& face, double size, int32_t flags = 0) {
    return {"para", "Paragraph font", face, size, 0, TextAlignment::left, true, flags, OvColour()};
}

TEST(TextStyleDef, FlagsAndFontChoicesDescribeTheSame) {
    // 5 is italic 1 plus underlined 4. The bold bit, 2, isn't set, so the weight is Regular.
    const TextStyleDef fromFlags = styleOf("Arial", 10, 5);
    EXPECT_EQ(fromFlags.weight, "Regular");
    EXPECT_TRUE(fromFlags.italic && fromFlags.underlined);

    struct Case {
        const char* weight;
        bool italic;
        bool underlined;
        int32_t flags;
    };
    // The flags can only tell bold from not bold, so SemiBold and Black both set 2 and Light sets
    // nothing. Light, italic and underlined gives 1 + 4 = 5; Black and underlined gives 2 + 4 = 6.
    for (const Case& choice :
         {Case{"SemiBold", false, false, 2}, {"Light", true, true, 5}, {"Black", false, true, 6}}) {
        const TextStyleDef style("x", "x", "Arial", 10, choice.weight, choice.italic, choice.underlined,
                                 OvColour(), 0, TextAlignment::left, true);
        EXPECT_EQ(style.style, choice.flags) << choice.weight;
    }
}

TEST(TextStyleDef, ReadsFontSettings) {
    TextStyleDef style;
    // The fields are face, size, flags and three colour channels. ArialMT is stored as Arial, and
    // a size of 7.5 is cut to 7, not rounded.
    style.parseFontSetting("ArialMT, 7.5, 0, 0x00, 0x00, 0x00");
    EXPECT_EQ(style.face, "Arial");
    EXPECT_EQ(style.size, 7);
    // Flags 3 are bold 2 plus italic 1. The channels are hexadecimal: 0x15 is 21, 0x55 is 85 and
    // 0x97 is 151.
    style.parseFontSetting("Tahoma, 8, 3, 0x15, 0x55, 0x97");
    EXPECT_EQ(style.weight, "Bold");
    EXPECT_TRUE(style.italic);
    EXPECT_EQ(style.colour, OvColour(21, 85, 151));
    // With the face alone, the colour goes to black instead of keeping the one read before.
    style.parseFontSetting("Verdana");
    EXPECT_EQ(style.size, 8);
    EXPECT_EQ(style.colour, OvColour(0, 0, 0));
}

TEST(TextStyleDef, DescribesItself) {
    // The word font is dropped from the style's name, 10.5 is rounded up to 11, and flags 6 are
    // bold 2 plus underlined 4.
    EXPECT_EQ(styleOf("Tahoma", 10.5, 6).describe(), "Paragraph, Tahoma, 11 point, bold, underlined");
}

TEST(TextStyleDef, AMissingFaceIsReplacedOnScreenAndReportedForPrint) {
    const TextStyleDef missing = styleOf("No such face", 12, TextStyleDef::boldFlag);
    // toOvFont and toWxFont fall back to another face, and the bold weight survives that.
    // toTextAttr and makeTypeface throw instead, so code that calls them must be ready for a
    // missing face.
    EXPECT_EQ(missing.toOvFont().face, Ov::defaultFace());
    EXPECT_EQ(missing.toOvFont().weight, 700);
    EXPECT_TRUE(missing.toWxFont().IsOk());
    EXPECT_THROW(missing.toTextAttr(), Ov::FontException);
    try {
        missing.makeTypeface();
        // Reached only if nothing was thrown; without it the test would pass without having
        // checked the message.
        FAIL();
    } catch (const Ov::FontException& exception) {
        EXPECT_EQ(exception.message(), "No such face font missing");
    }
}

TEST(TextStyleDef, TheFontIsTheVariantAskedForOrThePlainOne) {
    EXPECT_EQ(styleOf("ArialMT", 12).makeTypeface().face, "Arial");
    const Ov::Font bold = styleOf("Arial", 12, TextStyleDef::boldFlag | TextStyleDef::italicFlag).toOvFont();
    EXPECT_TRUE(bold.weight == 700 && bold.italic);
    // Has no bold cut, and none is made up.
    EXPECT_EQ(styleOf("GNUTypewriter", 12, TextStyleDef::boldFlag).toOvFont().weight,
              Ov::FontCatalogue::variants("GNUTypewriter").front().weight);
}

TEST(TextStyleDef, MeasuresInkInPoints) {
    // This is the height of the ink, not of the line. An H stands on the baseline, so its top is
    // minus its height, with negative values lying above the baseline.
    const auto ink = styleOf("Arial", 100).measureInkHeight("H");
    EXPECT_NEAR(ink.height, 69, 1);
    EXPECT_NEAR(ink.top, -69, 1);
}

TEST(TextStyleDef, ShrinksASpineTextUntilItFitsInThicknessAndLength) {
    const wxString title = "Our summer in Norway";
    // The spine's w is its thickness, of which 2 mm stay free, and h is its length, which must
    // hold the title in one line. Dividing by 25.4 and multiplying by 72 turns millimetres into
    // points.
    const auto fits = [&](const TextStyleDef& style, const OvRect& spine) {
        return style.measureInkHeight(title).height <= (spine.w - 2) / 25.4 * 72 &&
               Ov::TextWrapper::wrapInMillimetres(title, spine.h, style.toOvFont()).size() == 1;
    };
    TextStyleDef style = styleOf("Arial", 72);
    const OvRect thin(0, 0, 12, 280);
    EXPECT_TRUE(style.shrinkToFit(title, thin));
    EXPECT_TRUE(fits(style, thin));
    // Of 12 mm, 10 are left, which is 28.35 points. The size itself is brought down to that, not
    // just the ink, and 280 mm are long enough to need no further shrinking.
    EXPECT_NEAR(style.size, 10 / 25.4 * 72, 0.01);

    const OvRect brief(0, 0, 20, 60);
    // Goes on from the 28.35 points of the first fit. The thickness would allow 18 mm, or 51
    // points, so here it is the length of 60 mm that limits the size.
    EXPECT_TRUE(style.shrinkToFit(title, brief));
    EXPECT_TRUE(fits(style, brief));
    style.size += 1;
    EXPECT_FALSE(fits(style, brief)) << "smaller than it needs to be";
}

TEST(TextStyleDef, ASpineTextThatNeverFitsIsGivenUp) {
    const OvRect spine(0, 0, 12, 280);
    TextStyleDef style = styleOf("Arial", 13);
    // The line break makes two lines at whatever size, so shrinking can't help. The search must
    // still end, and with a size above 0.
    EXPECT_FALSE(style.shrinkToFit("two\nlines", spine));
    EXPECT_GT(style.size, 0);
    style.size = 13;
    // Less the 2 mm that stay free, a thickness of 1.5 mm leaves nothing. The size may drop to 0
    // but not below.
    EXPECT_FALSE(style.shrinkToFit("thin", OvRect(0, 0, 1.5, 280)));
    EXPECT_GE(style.size, 0);
}

TEST(TextStyleDef, ASpineTextOfADamagedProjectShrinksAtOnce) {
    TextStyleDef style = styleOf("Arial", 100000);
    // 100 mm are 283.5 points, so each of the 60 hyphens gets 4.7. A hyphen in Arial is a third of
    // the size wide, which makes the size about 14.
    EXPECT_TRUE(style.shrinkToFit(wxString('-', 60), OvRect(0, 0, 12, 100)));
    EXPECT_NEAR(style.size, 14, 1);
}

TEST(TextStyleDef, ASpineTextThatPrintWouldLeaveOutDoesntFit) {
    TextStyleDef style = styleOf("Arial", 6);  // drawn at 5.7, and print begins at 6
    // There is room enough here, so a false result doesn't always mean that the text is too large:
    // it can also be too small for print.
    EXPECT_FALSE(style.shrinkToFit("Norway", OvRect(0, 0, 12, 280)));
    style.size = 7;
    EXPECT_TRUE(style.shrinkToFit("Norway", OvRect(0, 0, 12, 280)));
}

TEST(TextStyleDef, FindsItsFontOnAnyThread) {
    const TextStyleDef style = styleOf("No such face", 72);
    std::vector<double> sizes(4);
    std::vector<std::thread> threads;
    // The threads keep references into sizes, so it has its full length from the start and must
    // not grow while they run.
    for (double& size : sizes) {
        threads.emplace_back([&size, &style] {
            // shrinkToFit changes the size, so each thread needs a copy of its own. What they
            // share is the lookup of a substitute for the missing face.
            TextStyleDef copy = style;
            copy.shrinkToFit("Our summer in Norway", OvRect(0, 0, 20, 100));
            size = copy.size;
        });
    }
    // Must come before sizes is read, and before the threads are destroyed: destroying a thread
    // that wasn't joined ends the program.
    for (auto& thread : threads) thread.join();
    EXPECT_LT(sizes[0], 72);
    // All threads must have measured with the same substitute font, or their sizes would differ.
    EXPECT_EQ(sizes, std::vector<double>(4, sizes[0]));
}

class StoredTextStyle : public ArchiveTest {};

TEST_F(StoredTextStyle, ComesBackAsItWas) {
    // The angle brackets in the name show that markup characters survive in the archive.
    const TextStyleDef style("mine", "A <bold> name", "Comic Sans MS", 10.5, "SemiBold", true, false,
                             OvColour(1, 2, 3), 5, TextAlignment::centre, true);
    store([&](auto& archive) { archive.writeObject("textStyle", style); });
    TextStyleDef loaded;
    load([&](auto& archive) { archive.readObject("textStyle", loaded); });
    EXPECT_EQ(loaded.styleName, style.styleName);
    EXPECT_EQ(loaded.size, 10.5);
    EXPECT_EQ(loaded.weight, "SemiBold");
    EXPECT_TRUE(loaded.italic && loaded.includeInDialog);
    EXPECT_EQ(loaded.defaultAlign, TextAlignment::centre);
    EXPECT_EQ(loaded.colour, style.colour);
    // No 1000 is given above; loading sets it, as it does for an own style within a sheet.
    EXPECT_EQ(loaded.displayOrder, 1000);
}

TEST_F(StoredTextStyle, OlderFilesLackWhatFollowsFromTheFlags) {
    // There is no weight or underlining in here. Both must follow from the style value 3, which is
    // bold 2 plus italic 1.
    const wxString common =
        "<styleID><value>a</value></styleID><styleName><value>b</value></styleName>"
        "<face><value>Arial</value></face><size>12</size><style>3</style>"
        "<colour><r>1</r><g>2</g><b>3</b></colour><includeInDialog>1</includeInDialog>";
    // An alignment of 7 is read without an error and becomes left.
    craft("<textStyle>" + common + "<defaultAlign><v>7</v></defaultAlign></textStyle>");
    TextStyleDef style;
    load([&](auto& archive) { archive.readObject("textStyle", style); });
    EXPECT_EQ(style.weight, "Bold");
    EXPECT_TRUE(style.italic);
    EXPECT_FALSE(style.underlined);
    EXPECT_EQ(style.defaultAlign, TextAlignment::left);

    // Unlike the weight, the alignment can't be worked out from the flags, so a file without it is
    // refused.
    craft("<textStyle>" + common + "</textStyle>");
    EXPECT_THROW(load([&](auto& archive) { archive.readObject("textStyle", style); }), persist::exception);
}

TEST(ReadableGround, LightLettersStandOnADarkOne) {
    const OvColour white(255, 255, 255);
    for (const OvColour& light :
         {white, OvColour(250, 240, 230), OvColour(255, 220, 0), OvColour(160, 200, 220)})
        EXPECT_LT(Ov::groundFor(light).g, 100) << light.toHex();
    for (const OvColour& dark : {OvColour(0, 0, 0), OvColour(200, 30, 40), OvColour(0, 90, 180)})
        EXPECT_EQ(Ov::groundFor(dark), white) << dark.toHex();
}

TEST(ReadableGround, LettersTakeTheirNearestShadeThatCanBeRead) {
    const OvColour white(255, 255, 255), black(0, 0, 0), cream(242, 239, 230), navy(31, 39, 48);
    // The highest contrast there is: (1 + 0.05) / (0 + 0.05) = 21.
    EXPECT_NEAR(Ov::contrastBetween(black, white), 21, 0.01);
    // Cream can already be read on navy, so it must come back unchanged.
    EXPECT_EQ(Ov::readableOn(navy, cream), cream);
    const OvColour darkened = Ov::readableOn(white, cream);
    EXPECT_GT(darkened.r, darkened.b) << "it still is a warm tone";
    EXPECT_GT(darkened.g, 90) << "and no darker than need be";
    // Tries every grey because the middle ones are hardest, with little room towards either black
    // or white. Letters in the ground's own grey start without any contrast at all.
    for (int ground = 0; ground < 256; ++ground) {
        const OvColour grey(ground, ground, ground);
        for (const OvColour& letters : {white, black, cream, navy, grey, OvColour(224, 146, 47)})
            EXPECT_GE(Ov::contrastBetween(Ov::readableOn(grey, letters), grey), Ov::leastContrast) << ground;
    }
}

}  // namespace
