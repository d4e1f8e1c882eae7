/*
 * Builds a Turkish locale, puts it in force and checks that requireUtf8Locale restores plain case
 * mapping of Latin letters, even when the locale is set from the environment again.
 */
#include "engine/platform/utf8.h"

#include <gtest/gtest.h>

#include <clocale>
#include <cstdlib>

TEST(RequireUtf8Locale, CapitalisesOurOwnWordsOnATurkishSystem) {
    const std::string home = getenv("HOME"), before = setlocale(LC_ALL, nullptr);
    ASSERT_EQ(std::system(("localedef -i tr_TR -f UTF-8 " + home + "/tr_TR.UTF-8").c_str()), 0);
    setenv("LOCPATH", home.c_str(), 1);
    setenv("LC_ALL", "tr_TR.UTF-8", 1);
    ASSERT_TRUE(setlocale(LC_ALL, ""));
    // Turkish capitalises i to a dotted capital, so a difference here proves that the test means
    // something.
    EXPECT_NE(wxString("Friday.tif").Upper(), "FRIDAY.TIF") << "the locale is in force";
    Ov::requireUtf8Locale();
    EXPECT_EQ(wxString("Friday.tif").Upper(), "FRIDAY.TIF");
    setlocale(LC_ALL, "");  // as the toolkit does
    EXPECT_EQ(wxString("SWATCH.TIF").Lower(), "swatch.tif");
    unsetenv("LOCPATH");
    unsetenv("LC_ALL");
    setlocale(LC_ALL, before.c_str());
}
