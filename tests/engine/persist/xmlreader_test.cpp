/*
 * Checks how text becomes a tree of nodes, which malformed input is forgiven and which is refused
 * with a message. Each case goes through a plain file, which the reader opens and parses. The
 * resulting tree is flattened into one line by describe, so that a whole structure can be compared
 * with a short string.
 */
#include "engine/persist/xmlreader.h"

#include "engine/persist/archivefixture.h"
#include "engine/persist/exception.h"

namespace {

class XmlReaderTest : public ArchiveTest {
protected:
    const persist::node& parse(const wxString& text) {
        writeFile(path, "<?xml version=\"1.0\"?>" + text.utf8_string());
        reader.openFile(path);
        return reader.parse();
    }

    wxString failure(const wxString& text) {
        try {
            parse(text);
        } catch (const persist::exception& error) {
            return error.message();
        }
        // An empty string means that the text was accepted.
        return {};
    }

    // Kept in the fixture because tests walk the returned node after parse is over. Loops use it
    // again for each case, so nothing may remain from the case before.
    persist::XmlReader reader;
};

/// The tree in a form that shows every name, attribute, value and level.
wxString describe(const persist::node& node) {
    wxString result = Ov::fromUtf16(node.name);
    // The expected strings list attributes by name, not in the order of the text: q, u, e comes
    // out as e, q, u.
    for (const auto& [name, value] : node.attributes()) result += " " + name + "=" + value;
    if (!node.value().empty()) result += "'" + node.value() + "'";
    if (!node.firstChild) return result;
    result += "(";
    for (const auto* child = node.firstChild; child; child = child->nextSibling) {
        result += (child == node.firstChild ? "" : ",") + describe(*child);
    }
    return result + ")";
}

}  // namespace

TEST_F(XmlReaderTest, ReadsWhatArchivesHoldAndForgivesMuchElse) {
    // Text around a child is joined and keeps its blanks, entities stay undecoded, and single
    // quotes are part of the value. Of two attributes with one name the last wins. Elements still
    // open at the end are accepted; a tag cut off within its name leaves a nameless child, shown
    // as empty parentheses.
    const struct {
        const char* text;
        const char* tree;
    } cases[] = {
        {"<a><b>x</b><b>y</b></a>", "a(b'x',b'y')"},
        {"<a>1\n\t<b></b>2\n</a>", "a'1\n\t2\n'(b)"},
        {"<a q=\"some text\" u=bare e>t</a>", "a e= q=some text u=bare't'"},
        {"<a n=\"1\" n=\"2\" />", "a n=2"},
        {"<a/><b />", "a,b"},
        {"< a ></a>", "a"},
        {"<a>&lt;&amp;</a>", "a'&lt;&amp;'"},
        {"<a><!-- - -- <b> --><!x <y>z</a>", "a'z'"},
        {"<a><b>open", "a(b'open')"},
        {"<a><b", "a()"},
        {"<a b=\"open", "a b=open"},
        {"<long\nname></longname>", "longname"},
        {"<a b='x'></a>", "a b='x'"},
    };
    for (const auto& [text, tree] : cases) {
        // The root has no name, and the declaration that parse puts in front is its first child,
        // beside the elements of the case.
        EXPECT_EQ(describe(parse(text)), wxString("(xml version=1.0,") + tree + ")") << text;
    }
}

TEST_F(XmlReaderTest, RefusesTagsThatDontFit) {
    const struct {
        const char* text;
        const char* message;
    } cases[] = {
        {"<a></b>", "closing tag b doesn't match"},
        {"</>", "closing tag  doesn't match"},
        {"</a>", "closing tag a doesn't match"},
        {"<a></a x>", "irregular closing of tag a doesn't match"},
        {"<>", "tag without name"},
        {"<a / b>", "irregular closing bracket"},
        {"<a =>", "irregular closing bracket"},
    };
    for (const auto& [text, message] : cases) EXPECT_EQ(failure(text), message) << text;
}

TEST_F(XmlReaderTest, FindsChildrenByNameAndIndexAmongFewAndMany) {
    for (const int count : {2, 100}) {
        wxString text = "<a>";
        // The names alternate, so an index must count only the children of the name asked for.
        // With two pairs, c at index 1 holds -1, which is 1 - 2.
        for (int i = 0; i < count; ++i) text += wxString::Format("<b>%d</b><c>%d</c>", i, -i);
        const persist::node& a = *parse(text + "</a>").findChild("a");
        EXPECT_EQ(a.findChild("b")->value(), "0");
        EXPECT_EQ(a.findChild("c", size_t(count) - 1)->value(), wxString::Format("%d", 1 - count));
        EXPECT_EQ(a.findChild("c", size_t(count)), nullptr);
        EXPECT_EQ(a.findChild("B"), nullptr);
    }
}

TEST_F(XmlReaderTest, RefusesToNestDeeperThanItCanWalk) {
    const auto nested = [](int levels) {
        wxString text;
        for (int i = 0; i < levels; ++i) text += "<a>";
        for (int i = 0; i < levels; ++i) text += "</a>";
        return text;
    };
    // The declaration stands beside the outermost element, not above it, so it takes none of the
    // 200 levels.
    EXPECT_EQ(failure(nested(200)), "");
    EXPECT_EQ(failure(nested(201)), "elements are nested too deeply");
    EXPECT_EQ(failure(nested(100'000)), "elements are nested too deeply");
}
