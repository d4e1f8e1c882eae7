/*
 * Checks the reduction of text to characters that can be printed, and the tidying of line ends
 * before layout.
 */
#include "engine/text/pagetext.h"

#include <gtest/gtest.h>

// A tab counts as four blanks but vanishes before a line's end. \xFE is the last character kept as
// it is; later ones need a plain substitute or are dropped.
TEST(PrintableText, KeepsOnlyWhatEveryFontHas) {
    const struct {
        const wchar_t* text;
        const wchar_t* expected;
    } cases[] = {
        {L"a\tb", L"a    b"},
        {L"a  \nb", L"a\nb"},
        {L"a\t\n", L"a\n"},
        {L"a \x07\n", L"a \n"},  // the blank didn't stand before the line's end
        {L"a\r\nb", L"a\r\nb"},
        {L"\x2014\x2015 \x2018\x2019\x201B \x201C\x201D", L"-- ''' \"\""},
        {L"\x201EHochzeit\x201C \x201Aja\x2018 \x203Ano\x2039", L"\"Hochzeit\" 'ja' 'no'"},
        {L"Rome \x2013 2019\x2026", L"Rome - 2019..."},
        {L"\xFE\xFF\x100\x4E00\x1F600", L"\xFE"},
        {L"x\x01\x0B\x1Fy\x7F", L"xy\x7F"},
        {L"", L""},
    };
    for (const auto& c : cases) EXPECT_EQ(Ov::toPrintableText(c.text), c.expected) << wxString(c.text);
}

TEST(PageText, OnlyTheSpinePrintsItsLinesAsOne) {
    EXPECT_EQ(Ov::cleanForLayout("a \nb\r\n"), "a\nb\r");
    // Here each line end turns into one blank, the last one too, and the \r goes.
    EXPECT_EQ(Ov::cleanForLayout("a \nb\r\n", true), "a b ");
}
