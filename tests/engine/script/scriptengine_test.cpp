/*
 * Runs small XML scripts through the engine and checks which statements ran, which error ended the
 * run and which variables remain. Script is an engine with a few test statements: play wraps the
 * markup in a root element, runs it and returns the error text, which is empty on success, while
 * trace records the order of a, b and c. Variables survive from one play to the next, so one can
 * declare what another uses. Further tests address variable lists, text styles and page lists
 * directly.
 */
#include "engine/script/scriptengine.h"

#include <gmock/gmock.h>
#include <sys/resource.h>

#include "engine/core/exceptiontext.h"
#include "engine/core/xmldocument.h"
#include "engine/script/pagelist.h"

using namespace Ov::Script;
using testing::HasSubstr;

namespace {

// Turns whatever the action throws into its text. An empty result means that nothing was thrown.
std::string errorOf(const std::function<void()>& action) {
    try {
        action();
        return {};
    } catch (...) {
        return Ov::describeCurrentException().utf8_string();
    }
}

/// Notes the statements <a/>, <b/> and <c/> as they run.
struct Script : Engine {
    Script() {
        for (const char* name : {"a", "b", "c"}) {
            registerStatement(name, [this, name](const NodePtr&) { trace += name; });
        }
        // A command returns the node to go on with, and null ends only the level it stands on: <if
        // condition='yes'><stop/><a/></if><b/> skips a but still runs b.
        registerCommand("stop", [](const NodePtr&) { return nullptr; });
        // Goes back to the first node of the script. countJump comes first, as it is what ends an
        // endless circle with an error.
        registerCommand("again", [this](const NodePtr& element) {
            countJump(*element);
            return getRoot()->firstChild();
        });
    }
    std::string play(const wxString& statements) {
        auto next = std::make_unique<Ov::XmlDocument>();
        // Parsing stands outside errorOf, so malformed markup throws out of play instead of giving
        // an error text.
        next->parse("<script>" + statements + "</script>");
        setRoot(next->root());
        // The former document is freed only here, after the engine has got its new root, so the
        // root never points into a deleted tree. The member then keeps the new one alive for the
        // run.
        document = std::move(next);
        trace.clear();
        return errorOf([this] { run(); });
    }

    std::unique_ptr<Ov::XmlDocument> document;
    std::string trace;
};

}  // namespace

TEST(ScriptEngine, RunsTheBranchThatTheConditionChooses) {
    // A bool counts by its value and "True" with a capital is not true. An int counts as true by
    // being declared, even as 0, and an unknown name is false. An else element ends the yes
    // branch: what follows it inside the if runs in neither case.
    const std::pair<const char*, const char*> cases[] = {
        {"<a/><!--else-->text<b/>", "ab"},
        {"<if condition='yes'><a/><!--else--><b/><else><c/></else><c/></if>", "ab"},
        {"<if condition='no'><a/><else><b/></else><a/></if><c/>", "bc"},
        {"<if condition='capital'><a/></if>", ""},
        {"<if condition='unknown'><a/></if><if condition='!unknown'><b/></if>", "b"},
        {"<if condition='!!yes'><a/></if>", "a"},
        {"<if condition='zero'><a/></if>", "a"},
        {"<a/><stop/><b/>", "a"},
        {"<if condition='yes'><stop/><a/></if><b/>", "b"},
        {"<undef id='yes'/><undef id='unknown'/><if condition='yes'><a/></if>", ""},
    };
    for (const auto& [statements, trace] : cases) {
        Script script;
        script.play(
            "<set id='yes' type='bool'>true</set><set id='no' type='bool'>false</set>"
            "<set id='capital' type='bool'>True</set><set id='zero' type='int'>0</set>");
        EXPECT_EQ(script.play(statements), "") << statements;
        EXPECT_EQ(script.trace, trace) << statements;
    }
}

TEST(ScriptEngine, AnErrorEndsTheRunAndKeepsWhatWasDone) {
    // The column in the first case counts from the wrapped text: <script> takes 8 characters and
    // <a/> 4, so the else starts at column 13.
    const std::pair<const char*, const char*> cases[] = {
        {"<else/>", "line 1 column 13: unknown command 'else'"},
        {"<if/>", "can't find attribute 'condition'"},
        {"<set id='x' type='string'/>", "can't get text, element is empty"},
        {"<set id='x' type='int'>12mm</set>", "not an int"},
        {"<set id='x' type='float'>1</set>", "unknown type 'float'"},
        {"<assign fromId='x' toId='list'/>", "assign from x to list, from doesn't exist"},
        {"<if condition='list'/>", "VariableList::getBool: list improper declaration"},
    };
    for (const auto& [statement, error] : cases) {
        Script script;
        // Gives the last two cases a variable of the wrong type to run into, and shows afterwards
        // that the failed assign left it alone.
        script.addVariable(std::make_shared<VariableVectorString>("list", std::vector<wxString>{"one"}));
        EXPECT_THAT(script.play(wxString("<a/>") + statement + "<b/>"), HasSubstr(error));
        EXPECT_EQ(script.trace, "a");
        EXPECT_EQ(script.getVectorString("list").size(), 1u);
    }
}

TEST(ScriptEngine, JumpsInACircleEndInAnErrorButEachRunCountsAnew) {
    Script script;
    EXPECT_THAT(script.play("<again/>"), HasSubstr("circle"));
    EXPECT_THAT(script.play("<if condition='!x'><again/></if>"), HasSubstr("circle"));
    for (int i = 0; i < 200; ++i) {
        // Variables outlast a run, so x must go for the condition to hold again. Each run then
        // sets x, jumps once and skips the if on its second pass. 200 such jumps in all must not
        // add up to a circle.
        script.undeclare("x");
        ASSERT_EQ(script.play("<if condition='!x'><set id='x' type='int'>1</set><again/></if>"), "");
    }
}

TEST(ScriptEngine, ACircleInDeeplyNestedElementsLeavesRoomOnTheStack) {
    wxString nested = "<again/>";
    // The jump sits 192 levels deep, and every pass goes down through all of them again before the
    // circle is noticed.
    for (int i = 0; i < 192; ++i) nested = "<if condition='!x'>" + nested + "</if>";
    // In a process of its own, as it may end there.
    const auto run = [&nested] {
        rlimit stack;
        getrlimit(RLIMIT_STACK, &stack);
        // 6 << 20 is 6 MB. Running out of stack would end the process by a signal, which fails the
        // check for exit code 0.
        stack.rlim_cur = 6 << 20;  // of the usual 8 MB
        setrlimit(RLIMIT_STACK, &stack);
        std::fputs(Script().play(nested).c_str(), stderr);
        std::_Exit(0);
    };
    EXPECT_EXIT(run(), testing::ExitedWithCode(0), "circle");
}

TEST(ScriptVariables, SetKeepsTheTypeOfANameAndAssignChangesIt) {
    Script script;
    // n becomes 1, then -12 with its leading blank ignored, and the string leaves it unchanged
    // without an error. Assigning n turns t from a string into the int -12, and assigning t to
    // itself does no harm. That t stays -12 when n becomes 3 shows that assign copies the value.
    script.play(
        "<set id='n' type='int'>1</set><set id='n' type='int'> -12</set><set id='n' type='string'>x</set>"
        "<set id='t' type='string'>x</set><assign fromId='n' toId='t'/><assign fromId='t' toId='t'/>"
        "<set id='n' type='int'>3</set><set id='d' type='double'>2.5</set>");
    EXPECT_EQ(script.getInt("n"), 3);
    EXPECT_EQ(script.getInt("t"), -12);
    EXPECT_EQ(script.getVariables().find("d")->toString(), "2.50");
    EXPECT_EQ(script.getString("unknown", "default"), "default");
    // The default stands in only for an unknown name; a variable of another type is an error.
    EXPECT_EQ(errorOf([&] { script.getString("n", "default"); }),
              "VariableList::getString: n improper declaration");
    EXPECT_EQ(errorOf([&] { script.getInt("x"); }), "VariableList::getInt: x improper declaration");
    EXPECT_EQ(errorOf([&] { script.getVariables().find("x"); }), "variable x is not declared");
}

TEST(ScriptVariables, AListOfTextsAndABoolReplaceEachOther) {
    VariableList variables;
    variables.setBool("x", true);
    EXPECT_TRUE(variables.add(std::make_shared<VariableVectorString>("x", std::vector<wxString>{"a"})));
    // A list may take the place of a bool, but an int may not take that of a list: add returns
    // false and the list stays.
    EXPECT_FALSE(variables.add(std::make_shared<VariableInt>("x", 1)));
    EXPECT_EQ(variables.getVectorString("x"), std::vector<wxString>{"a"});
}

TEST(ScriptVariables, ATextStyleReadsTheLeadingDigits) {
    Ov::XmlDocument document;
    // The unit after the 12 is ignored. The colour is read as hexadecimal pairs, ff, 80 and 00,
    // which are 255, 128 and 0.
    document.parse("<text-style id='s' font='Arial' size='12pt' colour='0xFF8000'/>");
    const VariableTextStyle style(*document.root());
    EXPECT_EQ(style.getFont().face, "Arial");
    EXPECT_EQ(style.getFont().pointSize, 12);
    EXPECT_EQ(style.getColour(), OvColour(255, 128, 0));
}

TEST(ScriptPages, AreFoundByAnIdOfTheirOwn) {
    const auto errorIn = [](const wxString& text, const wxString& id) {
        Ov::XmlDocument document;
        document.parse("<s>" + text + "</s>");
        // Building the list and searching it both happen inside errorOf, so an error from either
        // is returned.
        return errorOf([&] { PageList(*document.root()).findPage(id); });
    };
    EXPECT_EQ(errorIn("<pages><other/><page id='a'/><page id='b'/></pages>", "b"), "");
    EXPECT_EQ(errorIn("<pages/><page id='a'/>", "a"), "can't find page 'a'");
    EXPECT_EQ(errorIn("", "a"), "no <pages>");
    EXPECT_THAT(errorIn("<pages><page/></pages>", "a"), HasSubstr("no page id"));
    // The first page starts at column 11, after the 3 characters of <s> and the 7 of <pages>.
    EXPECT_THAT(errorIn("<pages><page id='a'/><page id='a'/></pages>", "a"),
                HasSubstr("duplicate page id (previous line 1 column 11"));
}
