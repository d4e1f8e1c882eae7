/*
 * Feeds tamePage loosely written HTML and checks the page it leaves in the same string, or that it
 * returns false for one that is nested too deeply or too long.
 */
#include "engine/online/tamepage.h"

#include <gtest/gtest.h>

using Ov::tamePage;

namespace {

wxString repeat(const wxString& text, int count) {
    wxString all;
    while (count-- > 0) all += text;
    return all;
}

}  // namespace

TEST(TamePage, EveryElementGetsItsEndAndStaysWhereItBelongs) {
    // In the second page the end of b first closes the open i, so the later end of i has no
    // partner and is dropped, while font is closed at the end of the page.
    const std::pair<const char*, const char*> pages[] = {
        {"<html><body bgcolor='#fff'><A href=\"a.html\" target=download>a</A><br/>b</body></html>",
         "<body bgcolor='#fff'><A href=\"a.html\" target=download>a</a><br>b</body>"},
        {"<b>a<i>b</b>c</i><font size=2>d", "<b>a<i>b</i></b>c<font size=2>d</font>"},
        {"<ul><li>a<li><b>b</ul>c", "<ul><li>a</li><li><b>b</b></li></ul>c"},
        {"<table><tr><td>a<td>b</font><tr><td>c</table>",
         "<table><tr><td>a</td><td>b</td></tr><tr><td>c</td></tr></table>"},
        {"<table><pre><tr><li><td>a</table><td>b", "<table><tr><td>a</td></tr></table>b"},
        {"a<!-- </b> --><script>if (a<b) \"<b>\"</script >b<!-- <i>", "ab"},
    };
    for (const auto& [sent, tame] : pages) {
        wxString page = sent;
        EXPECT_TRUE(tamePage(page)) << sent;
        EXPECT_EQ(page, tame);
    }
}

TEST(TamePage, WhatTheToolkitCannotBearIsRefused) {
    // The fourth page hides its end tags in comments, which don't count, so its 300 elements are
    // nested in each other. The last has no depth at all and is refused for its amount.
    const wxString pages[] = {repeat("<div>", 40000) + repeat("</div>", 40000), repeat("<b>", 40000),
                              repeat("<ul><li>", 30) + repeat("</li></ul>", 30),
                              repeat("<div><!--</div>-->", 300), repeat("a<br>", 100000)};
    for (wxString page : pages) EXPECT_FALSE(tamePage(page)) << page.Left(40);
}
