/*
 * Checks how wrapped lines are joined into one text.
 */
#include "engine/core/messagetext.h"

#include <gtest/gtest.h>

namespace {

TEST(MessageText, endsEveryLineWithALineFeed) {
    EXPECT_EQ(Ov::wrapMessageText("not wrapped yet", 10), "not wrapped yet\n");
    Ov::setMessageWrapper([](const wxString& text, int) {
        return text.empty() ? std::vector<wxString>() : std::vector<wxString>{" one \r\n", "", "  ", "two"};
    });
    // Blanks and line ends at the end go, and a blank line becomes one space: "" and "  " both
    // give " \n".
    EXPECT_EQ(Ov::wrapMessageText("text", 10), " one\n \n \ntwo\n");
    EXPECT_EQ(Ov::wrapMessageText("", 10), "");
    Ov::setMessageWrapper(nullptr);
}

}  // namespace
