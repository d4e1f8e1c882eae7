/*
 * Checks splitting text into lists, sets and numbers, and adding a file's lines to a set.
 */
#include "engine/core/textlists.h"

#include <gtest/gtest.h>
#include <wx/file.h>
#include <wx/filename.h>

using namespace Ov;
using Texts = std::vector<wxString>;

namespace {

TEST(TextLists, splitsAsTheDelimitersSay) {
    // With a comma, empty parts count except after the last delimiter; with a space, runs and
    // edges vanish.
    EXPECT_EQ(splitText("b,,a,", ","), (Texts{"b", "", "a"}));
    EXPECT_EQ(splitText(",a", ","), (Texts{"", "a"}));
    EXPECT_EQ(splitText(" b  a ", " "), (Texts{"b", "a"}));
    EXPECT_EQ(splitText("", ","), Texts());
    EXPECT_EQ(splitTextToSet("b,a,b", ","), (std::set<wxString>{"a", "b"}));
}

TEST(TextLists, skipsWhatIsNoNumber) {
    // "8 " fails for its trailing space and 99999999999 for exceeding 32 bits, while " 9" passes.
    EXPECT_EQ(parseIntList("3,x,,7,8 ,99999999999, 9", ","), (std::vector<int32_t>{3, 7, 9}));
    EXPECT_EQ(parseDoubleList("1.5;x;2", ";"), (std::vector<double>{1.5, 2}));
}

TEST(TextLists, readsLinesInAnyEncoding) {
    const wxString path = wxFileName::CreateTempFileName("orvela-test-");
    std::set<wxString> lines{"kept"};
    // The literal is split because the e would otherwise be read as another digit of \x9f.
    const std::string bytes =
        "Gr\xc3\xbc\xc3\x9f"
        "e\r\nArial\nArial\n";
    wxFile(path, wxFile::write).Write(bytes.data(), bytes.size());
    readLineSet(lines, path);
    EXPECT_EQ(lines, (std::set<wxString>{"kept", "Arial",
                                         wxString::FromUTF8("Gr\xc3\xbc\xc3\x9f"
                                                            "e")}));
    wxRemoveFile(path);
    // A missing file adds nothing and keeps the set.
    readLineSet(lines, path);
    EXPECT_EQ(lines.size(), 3u);
}

}  // namespace
