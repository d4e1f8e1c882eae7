/*
 * Checks breaking, measuring and drawing of text against each other, largely by rendering to small
 * cairo surfaces and comparing the ink or the whole pixel buffer. For mixed writing directions, a
 * wrapped line and a reference string with an explicit direction mark are drawn alike and must
 * give equal pixels. The tests near the end run wrapping and drawing on several threads at once,
 * also beside direct Pango drawing, and check that cairo keeps the glyphs of many fonts in use.
 */
#include "engine/platform/textlayout.h"

#include <gtest/gtest.h>
#include <pango/pangocairo.h>

#include <thread>

#include "engine/platform/fontcatalogue.h"

using Ov::FontCatalogue;
using Ov::FontSpec;
using Ov::TextLayout;

namespace {

const FontSpec arial{.face = "Arial", .pointSize = 12};

std::vector<wxString> texts(const std::vector<TextLayout::Line>& lines) {
    std::vector<wxString> result;
    for (const auto& line : lines) result.push_back(line.text);
    return result;
}

// Owns an alpha-only image, so each byte of the buffer is the coverage of one pixel, with 0 for no
// ink.
struct Canvas {
    Canvas(int width, int height)
        : surface(cairo_image_surface_create(CAIRO_FORMAT_A8, width, height)),
          context(cairo_create(surface)) {}
    ~Canvas() {
        cairo_destroy(context);
        cairo_surface_destroy(surface);
    }
    /// The columns that hold ink: first and one past the last.
    std::pair<int, int> inkColumns() const {
        // Cairo may hold back drawing, so it must be flushed before the bytes are read directly.
        cairo_surface_flush(surface);
        const int width = cairo_image_surface_get_width(surface);
        // The range starts inverted, so that the first inked pixel sets both ends. An empty canvas
        // keeps {width, 0}.
        std::pair<int, int> columns{width, 0};
        for (int y = 0; y < cairo_image_surface_get_height(surface); ++y) {
            const auto* row =
                cairo_image_surface_get_data(surface) + y * cairo_image_surface_get_stride(surface);
            for (int x = 0; x < width; ++x) {
                // Coverage below a quarter of 255 counts as the soft edge of a letter, not as ink.
                if (row[x] < 64) continue;
                columns = {std::min(columns.first, x), std::max(columns.second, x + 1)};
            }
        }
        return columns;
    }
    // Copies whole rows with their stride, so results can only be compared between canvases of the
    // same size.
    std::vector<uint8_t> pixels() const {
        cairo_surface_flush(surface);
        const uint8_t* first = cairo_image_surface_get_data(surface);
        return {first,
                first + cairo_image_surface_get_stride(surface) * cairo_image_surface_get_height(surface)};
    }

    cairo_surface_t* surface;
    cairo_t* context;
};

TEST(TextLayout, BreaksAtWordsAndLineEnds) {
    struct Case {
        const char* text;
        std::vector<wxString> lines;
    };
    // Blanks at the end of a line are dropped, \r\n is one break, a final \n opens an empty last
    // line, and even empty or blank text gives one line.
    const Case cases[] = {
        {"", {""}},
        {"one two", {"one two"}},
        {"one two three four", {"one two three", "four"}},
        {"one   \ntwo\r\nthree", {"one", "two", "three"}},
        {"a\n\nb\n", {"a", "", "b", ""}},
        {"   ", {""}},
    };
    for (const auto& [text, lines] : cases)
        EXPECT_EQ(texts(TextLayout::wrap(text, arial, 100)), lines) << text;
}

TEST(TextLayout, AnElevenIsNoRomanTwo) {
    const FontSpec font{.face = "Vollkorn", .pointSize = 100};
    const TextLayout::Ink ink = TextLayout::inkBounds("1", font);
    // The ink starts at the upper edge of the canvas, whose height cuts off the rest: a share of
    // 0.1 leaves the top tenth of the digit, 1 leaves all of it.
    const auto widthOfUpper = [&](double share) {
        const Canvas canvas(200, std::lround(share * (ink.bottom - ink.top)));
        // Drawing starts from the top of the line, but ink bounds count from the baseline. With an
        // ascent of 90 and an ink top of -60, y is -30, the baseline lies at 60 and the ink begins
        // at 0.
        TextLayout::draw(canvas.context, "1", font, 0, -ink.top - TextLayout::measureFont(font).ascent);
        const auto [left, right] = canvas.inkColumns();
        return right - left;
    };
    // A digit shaped like a Roman numeral, with serifs at head and foot, would be about as wide at
    // its top as overall.
    EXPECT_LT(widthOfUpper(0.1), 0.8 * widthOfUpper(1));
}

TEST(TextLayout, BreaksWithinAWordThatIsWiderThanTheBox) {
    // The word offers no place to break, so it is split between letters. Joining the lines proves
    // that no letter is lost and no hyphen added.
    const auto lines = TextLayout::wrap("Donaudampfschifffahrt", arial, 60);
    ASSERT_GT(lines.size(), 1u);
    wxString joined;
    for (const auto& line : lines) {
        EXPECT_LE(line.width, 60);
        joined += line.text;
    }
    EXPECT_EQ(joined, "Donaudampfschifffahrt");
}

TEST(TextLayout, WidthsLeaveOutTrailingBlanksAndGrowWithTheSize) {
    const double width = TextLayout::measureWidth("Photo book", arial);
    // The line end closes the first line after three blanks, which must not count towards its
    // width.
    EXPECT_NEAR(TextLayout::wrap("Photo book   \nx", arial, 500).front().width, width, 0.01);
    FontSpec large = arial;
    large.pointSize *= 7.3;
    // 12 points become 87.6. Widths rounded to whole pixels at either size would miss the
    // tolerance of one in a thousand.
    EXPECT_NEAR(TextLayout::measureWidth("Photo book", large), width * 7.3, width * 7.3 * 0.001);
}

TEST(TextLayout, InkStandsOnTheBaseline) {
    const auto capital = TextLayout::inkBounds("H", arial);
    EXPECT_NEAR(capital.bottom, 0, 0.1);
    // 12 points are 16 pixels at 96 to the inch, so the top is expected at about -11.0. It is
    // negative because y grows downwards from the baseline.
    EXPECT_NEAR(capital.top, -0.688 * 16, 0.1);
    EXPECT_GT(TextLayout::inkBounds("g", arial).bottom, 2);
}

TEST(TextLayout, DrawsWhatItMeasuredAtAnyScale) {
    // Characters from the private use area usually have no glyph, so whatever is drawn in their
    // place must be measured as well.
    for (const wchar_t* text : {L"Holiday 2024", L"a\uE000\uE001z", L"No font has \uE000"}) {
        Canvas canvas(1000, 200);
        cairo_scale(canvas.context, 5, 5);
        TextLayout::draw(canvas.context, text, arial, 10, 5);
        const auto ink = TextLayout::inkBounds(text, arial);
        const auto [first, last] = canvas.inkColumns();
        // The canvas is scaled by 5, so a position in layout units is multiplied by 5 to give a
        // pixel column. The tolerance of 2 pixels is 0.4 units.
        EXPECT_NEAR(first, (10 + ink.left) * 5, 2) << wxString(text);
        EXPECT_NEAR(last, (10 + ink.right) * 5, 2) << wxString(text);
    }
}

TEST(TextLayout, AWordBrokenAtASoftHyphenShowsIt) {
    const auto lines = TextLayout::wrap(L"Donau\u00ADdampf\u00ADschiff", arial, 70);
    // A soft hyphen is invisible until a line breaks there. It then becomes a real hyphen in the
    // text of the line and counts in its width.
    EXPECT_EQ(texts(lines), (std::vector<wxString>{"Donau-", "dampf-", "schiff"}));
    EXPECT_NEAR(lines[0].width, TextLayout::measureWidth("Donau-", arial), 0.1);
}

TEST(TextLayout, LinesAreReadInTheDirectionOfTheirParagraph) {
    // The first word sets the direction of the paragraph, which the second line must keep. After a
    // Hebrew word, "2024." is read from right to left, so its full stop stands at the left. The
    // mark U+200E in asShown forces left to right, so that this string lists its words in the
    // order seen on screen.
    const struct {
        const wchar_t *words, *line, *asShown;
    } cases[] = {
        {L"\u05D0\u05D1\u05D2 ", L"Photo \u05D3\u05D4\u05D5", L"\u200E\u05D3\u05D4\u05D5 Photo"},
        {L"\u05D0\u05D1\u05D2 ", L"2024.", L"\u200E.2024"},
        {L"Photo ", L"\u05D0\u05D1\u05D2 book", L"\u200E\u05D0\u05D1\u05D2 book"},
    };
    for (const auto& [words, line, asShown] : cases) {
        const auto lines =
            TextLayout::wrap(wxString(words) + line, arial, TextLayout::measureWidth(line, arial) + 1);
        ASSERT_EQ(lines.size(), 2u);
        Canvas drawn(200, 40), expected(200, 40);
        TextLayout::draw(drawn.context, lines[1].text, arial, 5, 5);
        TextLayout::draw(expected.context, asShown, arial, 5, 5);
        EXPECT_EQ(drawn.pixels(), expected.pixels()) << wxString(line);
    }
}

// The comma stands between two Hebrew words in a paragraph that runs left to right, so it follows
// their direction. Wrapping leaves it at the end of its line, where it must not jump to the right
// of its word.
TEST(TextLayout, SignsBetweenWordsStandWhereTheirNeighboursLead) {
    const wxString first = L"\u05D0\u05D1\u05D2,", second = L"\u05D3\u05D4\u05D5";
    const auto lines = TextLayout::wrap("Photos " + first + " " + second, arial,
                                        TextLayout::measureWidth("Photos", arial) + 1);
    ASSERT_EQ(lines.size(), 3u);
    Canvas drawn(200, 40), expected(200, 40);
    TextLayout::draw(drawn.context, lines[1].text, arial, 5, 5);
    // The mark U+200F makes the reference run from right to left, which puts the comma at the
    // left.
    TextLayout::draw(expected.context, L"\u200F" + first, arial, 5, 5);
    EXPECT_EQ(drawn.pixels(), expected.pixels()) << "the comma stands at the left of its word";
}

TEST(TextLayout, EveryThreadGetsTheSameLines) {
    wxString text;
    for (int i = 0; i < 200; ++i) text += wxString::Format("Ein Sommer in den Bergen %d, ", i);
    const auto expected = texts(TextLayout::wrap(text, arial, 333));
    // Sized before the threads start, so their references into it stay valid. Each thread writes
    // only its own entry and merely reads the shared text.
    std::vector<std::vector<wxString>> results(6);
    std::vector<std::thread> threads;
    for (auto& result : results) {
        threads.emplace_back([&result, &text] {
            for (int i = 0; i < 10; ++i) {
                Canvas canvas(200, 50);
                // Draws in another font and a new size on every pass, so that wrapping has to hold
                // up while other fonts are being used.
                TextLayout::draw(canvas.context, "Bild", {.face = "Georgia", .pointSize = 10.0 + i}, 1, 1);
                result = texts(TextLayout::wrap(text, arial, 333));
            }
        });
    }
    for (auto& thread : threads) thread.join();
    for (const auto& result : results) EXPECT_EQ(result, expected);
}

/// As the toolkit does it on the window's thread, from the same files.
void drawAsToolkit(const wxString& text, const wxString& face) {
    const Canvas canvas(200, 50);
    PangoLayout* layout = pango_cairo_create_layout(canvas.context);
    PangoFontDescription* font = pango_font_description_from_string((face + " 12").utf8_str());
    pango_layout_set_font_description(layout, font);
    pango_layout_set_text(layout, text.utf8_str(), -1);
    pango_cairo_show_layout(canvas.context, layout);
    pango_font_description_free(font);
    g_object_unref(layout);
}

// Nothing is compared at the end: the test passes if all threads finish without a crash or a
// deadlock.
TEST(TextLayout, ManyFontsAreDrawnByAllThreadsAndTheToolkitAtOnce) {
    FontCatalogue::beginLoading();
    const std::vector<wxString> faces = FontCatalogue::faces();
    // The loops below index the first 20 faces without a further check.
    ASSERT_GT(faces.size(), 20u);
    // 58 characters run from 'A' (65) to 'z' (122). Thread 7 in round 57 asks for 64, which wraps
    // to 6 and gives 'G', so threads are at different letters in the same round.
    const auto letters = [](int round) { return wxString(wxUniChar('A' + round % 58)); };
    constexpr int rounds = 58;
    std::vector<std::thread> threads;
    for (int thread = 0; thread < 8; ++thread) {
        threads.emplace_back([&, thread] {
            for (int round = 0; round < rounds; ++round) {
                for (size_t i = 0; i < 20; ++i) {
                    const Canvas canvas(200, 50);
                    // Odd and even threads use different weights, so each face is in use in two
                    // forms at once.
                    const FontSpec font{.face = faces[i], .pointSize = 10, .weight = thread % 2 ? 400 : 700};
                    TextLayout::draw(canvas.context, letters(round + thread), font, 1, 1);
                }
            }
        });
    }
    for (int round = 0; round < rounds; ++round) {
        for (size_t i = 0; i < 20; ++i) drawAsToolkit(letters(round), faces[i]);
    }
    for (auto& thread : threads) thread.join();
}

/// Where letters are taken away from fonts in use, threads that write can end up waiting for each other.
TEST(TextLayout, FontsKeepTheirLettersHoweverManyAreInUse) {
    if (cairo_version() >= CAIRO_VERSION_ENCODE(1, 18, 0)) GTEST_SKIP() << "they take turns";
    // The one call into the engine in this test. All that follows talks to cairo directly, so it
    // has to come before the fonts are created.
    TextLayout::measureFont(arial);
    // Static because the callback is a plain C function pointer, for which a lambda can't capture
    // anything.
    static int drawn = 0;
    cairo_font_face_t* face = cairo_user_font_face_create();
    cairo_user_font_face_set_render_glyph_func(
        face, [](cairo_scaled_font_t*, unsigned long, cairo_t*, cairo_text_extents_t*) {
            ++drawn;
            return CAIRO_STATUS_SUCCESS;
        });
    constexpr int count = 1000;
    std::vector<cairo_scaled_font_t*> fonts;
    cairo_font_options_t* options = cairo_font_options_create();
    // Cairo shares a scaled font between equal requests, so each one gets a size of its own. The
    // vector keeps all 1000 referenced until the count is checked.
    for (int size = 1; size <= count; ++size) {
        cairo_matrix_t plain, sized;
        cairo_matrix_init_identity(&plain);
        cairo_matrix_init_scale(&sized, size, size);
        fonts.push_back(cairo_scaled_font_create(face, &sized, &plain, options));
    }
    for (int round = 0; round < 2; ++round) {
        for (cairo_scaled_font_t* font : fonts) {
            const cairo_glyph_t letter{};
            cairo_text_extents_t extents;
            cairo_scaled_font_glyph_extents(font, &letter, 1, &extents);
        }
    }
    // The second round must find each glyph still cached: 2000 requests, but 1000 drawings. A
    // higher number means that glyphs were dropped from fonts in use.
    EXPECT_EQ(drawn, count);
    for (cairo_scaled_font_t* font : fonts) cairo_scaled_font_destroy(font);
    cairo_font_options_destroy(options);
    cairo_font_face_destroy(face);
}

}  // namespace
