/*
 * Checks parsing XML into nodes, reading typed values from attributes and texts, moving between
 * nodes, and the wording of errors. Failures arrive as XmlException, which messageOf turns into a
 * string, so an empty string means that nothing was thrown. Errors of a node start with its line
 * and column, counted from 1. The last test builds deep nesting with a helper and expects it to be
 * refused above 200 levels.
 */
#include "engine/core/xmldocument.h"

#include <gtest/gtest.h>
#include "engine/values/xmlvalues.h"

using Ov::XmlDocument;
using Ov::XmlException;

namespace {

template <class Operation>
wxString messageOf(const Operation& operation) {
    try {
        operation();
    } catch (const XmlException& error) {
        return error.message();
    }
    return {};
}

// Two levels of "<a>" and "</a>" give "<a><a></a></a>". With an empty close, openings that close
// themselves end up side by side instead.
wxString nested(const wxString& open, const wxString& close, int levels) {
    wxString text;
    for (int i = 0; i < levels; ++i) text += open;
    for (int i = 0; i < levels; ++i) text += close;
    return text;
}

}  // namespace

TEST(XmlNode, ReadsAttributesOfEveryKind) {
    XmlDocument document;
    document.parse(wxString::FromUTF8(
        "<a text='é &amp; ü' t='t' true='true' f='f' T='TRUE' int='-12' bad='12mm' big='99999999999' "
        "double='1.5' "
        "comma='1,5' colour='#FF8000' point='1.5,2' rect='1,2,3.5,4' three='1,2,3'/>"));
    const Ov::XmlNode& a = *document.root();
    EXPECT_EQ(a.getAttribute("text"), wxString::FromUTF8("é & ü"));
    EXPECT_TRUE(a.getBoolAttribute("t"));
    EXPECT_TRUE(a.getBoolAttribute("true"));
    EXPECT_FALSE(a.getBoolAttribute("f"));
    EXPECT_EQ(a.getIntAttribute("int"), -12);
    EXPECT_EQ(a.getDoubleAttribute("double"), 1.5);
    EXPECT_EQ(a.getColourAttribute("colour"), wxColour(255, 128, 0));
    EXPECT_EQ(getPointAttribute(a, "point"), (Ov::Point{1.5, 2}));
    EXPECT_EQ(getRectAttribute(a, "rect"), OvRect(1, 2, 3.5, 4));
    EXPECT_EQ(a.getAttributeOrDefault("none", "default"), "default");
    EXPECT_TRUE(a.getBoolAttributeOrDefault("none", true));
    // 'TRUE' is no bool to getBoolAttribute, which throws for it below; this variant doesn't throw
    // and gives true, like the default passed in.
    EXPECT_TRUE(a.getBoolAttributeOrDefault("T", true));

    // The position is that of the element, so it is the same whichever attribute is at fault.
    const wxString at = "line 1 column 1: ";
    EXPECT_EQ(messageOf([&] { a.getAttribute("none"); }), at + "can't find attribute 'none'");
    EXPECT_EQ(messageOf([&] { a.getBoolAttribute("T"); }), at + "attribute 'T' is not a bool");
    EXPECT_EQ(messageOf([&] { a.getIntAttribute("bad"); }), at + "attribute 'bad' is not an int");
    // A number beyond 32 bits gets the same message as text that is no number.
    EXPECT_EQ(messageOf([&] { a.getIntAttribute("big"); }), at + "attribute 'big' is not an int");
    EXPECT_EQ(messageOf([&] { a.getDoubleAttribute("comma"); }), at + "attribute 'comma' is not a double");
    EXPECT_EQ(messageOf([&] { a.getColourAttribute("bad"); }), at + "attribute 'bad' is not a colour");
    EXPECT_EQ(messageOf([&] { getPointAttribute(a, "three"); }), at + "attribute '1,2,3' isn't a Ov::Point");
    EXPECT_EQ(messageOf([&] { getRectAttribute(a, "three"); }),
              at + "attribute three='1,2,3' isn't a OvRect");
}

TEST(XmlNode, ReadsTextsAndFindsItsWay) {
    XmlDocument document;
    document.parse(
        "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n"
        "<a>\n"
        "  <!-- note -->\n"
        "  <i>7</i><d>0.5</d><b>true</b><b>t</b><e><i/></e>\n"
        "  <p id='1'/><p id='2'/><p/><p id='3'/>\n"
        "</a>");
    const auto a = document.firstChildElement("a");
    EXPECT_EQ(document.root()->getName(), "a");
    EXPECT_EQ(document.firstChildElement("b"), nullptr);
    // Comments are nodes, but the line break and blanks before this one are not. firstChildElement
    // passes over the comment.
    EXPECT_EQ(a->firstChild()->type(), Ov::XmlNode::comment);
    const auto i = a->firstChildElement("i");
    EXPECT_EQ(i->getInt(), 7);
    EXPECT_EQ(i->getLocationText(), "line 4 column 3");
    EXPECT_EQ(i->nextSibling()->getDouble(), 0.5);
    EXPECT_EQ(i->parent()->getName(), "a");
    const auto b = i->nextSiblingElement("b");
    EXPECT_TRUE(b->getBool());
    // "t" is accepted in an attribute but not as the text of an element.
    EXPECT_NE(messageOf([&] { b->nextSiblingElement("b")->getBool(); }), "");
    EXPECT_EQ(i->nextSiblingElement("i"), nullptr);
    // The child element doesn't count as text, so e is empty for getText.
    EXPECT_EQ(messageOf([&] { a->firstChildElement("e")->getText(); }),
              "line 4 column 40: can't get text, element is empty");
    EXPECT_EQ(messageOf([&] { i->firstChild()->getAttribute("x"); }),
              "line 4 column 6: attributes not supported");

    EXPECT_EQ(a->findByAttribute("p", "id", "2")->getAttribute("id"), "2");
    // The search needs the attribute on the elements it passes. The third p has none, so the
    // search throws there and never gets to the p with id 3. Its column is 3 + 11 + 11 = 25.
    EXPECT_EQ(messageOf([&] { a->findByAttribute("p", "id", "3"); }),
              "line 5 column 25: can't find attribute 'id'");
    // Without a q there is no better place to name, so the position is that of a, where the search
    // began.
    EXPECT_EQ(messageOf([&] { a->findByAttribute("q", "id", "3"); }),
              "line 2 column 1: XmlNode::findByAttribute (id, 3) can't find");
}

TEST(XmlDocument, SaysWhereATextIsMalformed) {
    XmlDocument document;
    EXPECT_TRUE(messageOf([&] { document.parse("<a>\n  <b x=></a>"); }).StartsWith("error: line 2 column "));
    // A failed parse leaves no root, and the same document can be used for another parse, as
    // below.
    EXPECT_EQ(document.root(), nullptr);
    for (const char* text : {"", "no markup", "<!-- only -->"}) {
        EXPECT_NE(messageOf([&] { document.parse(text); }), "") << text;
    }
    document.parse("<good/>");
    EXPECT_EQ(document.root()->getName(), "good");
}

TEST(XmlDocument, RefusesNestingThatWouldOverflowTheParser) {
    XmlDocument document;
    EXPECT_EQ(messageOf([&] { document.parse(nested("<a>", "</a>", 200)); }), "");
    const wxString refusal = "error: elements are nested too deeply";
    EXPECT_EQ(messageOf([&] { document.parse(nested("<a>", "</a>", 201)); }), refusal);

    // What looks like closing tags, or like none at all, must not hide the levels.
    const int many = 100'000;
    // These openings hold closing tags in comments, CDATA, quoted values and instructions, or a
    // quote inside quotes of the other kind. If a level were missed in each repetition, the limit
    // would not be noticed and the parser would get 100,000 levels.
    for (const char* open : {
             "<a><!-- </a> -->",
             "<a><![CDATA[</a>]]>",
             "<a x='</a>'>",
             "<a x=\"'\" y='>'>",
             "<a><!x </a </a>",
             "<a><?x '</a>' ?>",
             "<_>",
         }) {
        EXPECT_EQ(messageOf([&] { document.parse(nested(open, "</a>", many)); }), refusal) << open;
    }
    // Declarations read differently, but no quote in them hides a level either: getting here is the test.
    for (const char* open : {"<a><?xml version=\"></a>\" ?>", "<a><?xml x=\" version=\"><!--\" ?>"}) {
        messageOf([&] { document.parse(nested(open, "</a>", many)); });
    }
    // Many elements side by side are fine, however they close.
    document.parse("<r>" + nested("<a b='/'/><c></c><d e=f/>", "", 1000) + "</r>");
}
