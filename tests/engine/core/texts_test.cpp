/*
 * Checks number parsing, escaping, digests, text encryption and the key-value format. The number
 * parsers report success as their result and write the number through a reference. Enciphered text
 * must come back under the same key and key length, and damaged text gives an empty string.
 */
#include "engine/core/texts.h"

#include <gtest/gtest.h>

#include "engine/core/digest.h"
#include "engine/core/encipheredtext.h"
#include "engine/core/keyvaluefile.h"

using namespace Ov;

TEST(Texts, NumbersIgnoreTheLocaleAndMustBeWhole) {
    const struct {
        const char* text;
        bool whole;
        double value;
    } cases[] = {
        {"1.5", true, 1.5},   {" -2e3", true, -2000}, {"+.5", true, 0.5}, {"1,5", false, 1},
        {"1.5 ", false, 1.5}, {"", false, 0},         {"x", false, 0},    {"inf", false, 0},
    };
    for (const auto& [text, whole, expected] : cases) {
        // A failed call overwrites the value too, with what could be read up to the bad character:
        // "1,5" leaves 1 and "x" leaves 0, not 42.
        double value = 42;
        EXPECT_EQ(stringToDouble(text, value), whole) << text;
        EXPECT_EQ(value, expected) << text;
    }
    int32_t number = 42;
    EXPECT_TRUE(stringToInt(" +7", number));
    EXPECT_EQ(number, 7);
    for (const char* text : {"", "7 ", "7.0", "0x7", "2147483648", "+-7"}) {
        EXPECT_FALSE(stringToInt(text, number)) << text;
    }
    // Unlike stringToDouble, a failed stringToInt leaves its target alone.
    EXPECT_EQ(number, 7);
}

TEST(Texts, ConvertsAndEscapes) {
    EXPECT_TRUE(isLatin1(wxString::FromUTF8("é")));
    EXPECT_FALSE(isLatin1(wxString::FromUTF8("€")));
    const uint8_t bytes[] = {10, 255};
    EXPECT_EQ(toHex(bytes), "0aff");
    // Starts at offset 1, behind the x, and reads 2 bytes from digits of either case.
    EXPECT_EQ(hexToBytes("x0aFF", 1, 2), std::vector<uint8_t>(bytes, bytes + 2));
    EXPECT_EQ(xmlEscape("<a b='c'>\"&lt;"), "&lt;a b=&apos;c&apos;&gt;&quot;&amp;lt;");
    wxString text = "file://a/file://";
    EXPECT_EQ(stripPrefix(text, "file://"), "a/file://");
    EXPECT_EQ(stripPrefix(text, "file://"), "a/file://");
}

TEST(Digest, MatchesPublishedValues) {
    EXPECT_EQ(digestHex(""), "da39a3ee5e6b4b0d3255bfef95601890afd80709");
    EXPECT_EQ(hmacSha1Hex("what do ya want for nothing?", "Jefe"),
              "effcdf6ae5eb2fa2d27416d5f184df9c259a7c79");
    EXPECT_EQ(HmacSha1("", 0, "", 0), "fbdb1d1b18aa6c08324b7d64b71fb76370690e1d");
}

TEST(EncipheredText, ComesBackUnderItsKeyOnly) {
    const char key[] = "0123456789abcde";
    for (const wxString& text : {wxString(), wxString("a"), wxString::FromUTF8("pass|wörd 😀")}) {
        const wxString enciphered = blowfishEncipher(text, 15, key);
        EXPECT_TRUE(enciphered.StartsWith("OV01"));
        // Twenty characters come first, then 16 for each block of 8 bytes, padding included: "a"
        // has 2 bytes in UTF-16, so 20 + 16 * (0 + 1) = 36.
        EXPECT_EQ(enciphered.length(), 20 + 16 * (2 * toUtf16(text).size() / 8 + 1));
        EXPECT_NE(enciphered, blowfishEncipher(text, 15, key));
        EXPECT_EQ(blowfishDecipher(enciphered, 15, key), text);
    }
    const wxString enciphered = blowfishEncipher("secret", 15, key);
    EXPECT_NE(blowfishDecipher(enciphered, 14, key), "secret");
    for (const wxString& damaged : {wxString(), wxString("secret"), enciphered.Mid(1), enciphered.Left(20),
                                    enciphered.Left(enciphered.length() - 1)}) {
        EXPECT_EQ(blowfishDecipher(damaged, 15, key), "") << damaged;
    }
}

TEST(KeyValueFile, TakesWellFormedLinesOnly) {
    // The last separator that leaves a non-empty value splits the line: for c the key is c = "x",
    // but for d that would leave nothing, so an earlier one is taken. What follows the closing
    // quote is dropped, and a later line replaces an earlier one with its key.
    const KeyValueFile file(
        "a = \"1\"\r\n\r\nno value\nb = \"\"\n = \"no key\"\na=\"2\"\nb = \"two \"quoted\" words\" // note\n"
        "c = \"x\" = \"y\"\nd = \"v\" = \"\"\na = \"3\"");
    EXPECT_EQ((std::map<wxString, wxString>(file)),
              (std::map<wxString, wxString>{
                  {"a", "3"}, {"b", "two \"quoted\" words"}, {"c = \"x\"", "y"}, {"d", "v\" = \""}}));
}

TEST(KeyValueFile, ExpandsInTheOrderOfItsKeys) {
    KeyValueFile file("$a = \"1\"\n$ab = \"2\"\n$b = \"old\"");
    file.merge(KeyValueFile("$b = \"3\"\n$0 = \"$b\""));
    wxString text = "$ab $b $0 $a";
    // Keys apply in sorted order to the result so far: $0 turns into $b and later into 3, while $a
    // changes "$ab" to "1b" before $ab has its turn.
    file.expand(text);
    EXPECT_EQ(text, "1b 3 3 1");
}
