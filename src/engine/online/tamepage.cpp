/*
 * Rewrites a page in one pass: text is copied, comments, scripts and styles are skipped, and each
 * tag is copied or dropped, after any end tags that are due before it. A stack of open elements
 * drives this. What is pushed there gets its end tag when it is popped, so the result is balanced
 * even where the page isn't. Limits on tags, depth and lists break the pass off; the page then
 * holds what was written so far.
 */
#include "engine/online/tamepage.h"

#include <algorithm>
#include <cctype>
#include <string>
#include <string_view>
#include <vector>

#include "engine/platform/utf8.h"

namespace Ov {

namespace {

using Text = std::string_view;

constexpr size_t mostTags = 20'000;  // the toolkit looks through all of them for each
constexpr size_t deepestLevel = 200;
constexpr int deepestList = 12;  // every level of lists takes twice as long

// What the toolkit knows.
constexpr Text single = "area br hr img meta p";
constexpr Text holding =
    "a address b big blockquote body center cite code dd div dl dt em font h1 h2 h3 h4 h5 h6 i kbd li map ol "
    "pre samp small span strike strong sub sup table td th title tr tt u ul";

// The names are separated by single spaces, and only whole words count: "h" occurs in "td th", but
// the "t" before it rules it out.
bool isOneOf(Text names, Text name) {
    if (name.empty()) return false;
    for (size_t at = names.find(name); at != Text::npos; at = names.find(name, at + 1)) {
        const size_t end = at + name.size();
        if ((at == 0 || names[at - 1] == ' ') && (end == names.size() || names[end] == ' ')) return true;
    }
    return false;
}

// Bytes above 127 are negative where char is signed, and tolower is undefined for those without
// the cast.
char toSmall(char c) {
    return char(std::tolower(static_cast<unsigned char>(c)));
}

class Tamer {
public:
    explicit Tamer(Text page) : m_page(page) {}

    bool run() {
        size_t tags = 0;
        while (m_at < m_page.size()) {
            const size_t tag = std::min(m_page.find('<', m_at), m_page.size());
            m_result += m_page.substr(m_at, tag - m_at);
            m_at = tag;
            if (m_at == m_page.size() || skipHidden()) continue;
            readTag();
            // Dropped tags and end tags count, too. The depth is tested after the push, so 200
            // open elements pass and the 201st ends the run.
            if (++tags > mostTags || m_open.size() > deepestLevel || m_lists > deepestList) return false;
        }
        endUntil(0);
        return true;
    }

    std::string m_result;

private:
    /// The text is in small letters.
    bool hasText(size_t at, Text text) const {
        // Near the end of the page the piece is shorter than the text and so unequal. `at` must
        // not lie beyond the page.
        return std::ranges::equal(m_page.substr(at, text.size()), text, {}, toSmall);
    }

    bool skipHidden() {
        constexpr std::pair<Text, Text> hidden[] = {
            {"<!--", "-->"}, {"<script", "</script"}, {"<style", "</style"}};
        for (const auto& [begin, end] : hidden) {
            if (!hasText(m_at, begin)) continue;
            m_at += begin.size();
            while (m_at < m_page.size() && !hasText(m_at, end)) ++m_at;
            // Passes the rest of the end tag, so "</script >" is gone as well. Without an end, the
            // whole remainder of the page is skipped.
            skipPast('>');
            return true;
        }
        return false;
    }

    // Goes to the end of the page when there is no such character: with 10 bytes, min(npos, 9) + 1
    // is 10. The page must not be empty, or the subtraction wraps.
    void skipPast(char c) { m_at = std::min(m_page.find(c, m_at), m_page.size() - 1) + 1; }

    void readTag() {
        const size_t begin = m_at + 1;
        skipPast('>');
        std::string content(m_page.substr(begin, m_at - begin));
        while (!content.empty() && (content.back() == '>' || content.back() == '/')) content.pop_back();
        // Keeps a tag that was never finished from holding the start of another: "b<i" becomes "b
        // i", an element "b".
        std::ranges::replace(content, '<', ' ');
        const bool isEnd = content.starts_with('/');
        // `isEnd` counts as 1 here: in "/td x" the space is at 3, so substr(1, 2) gives "td".
        std::string name = content.substr(isEnd, content.find_first_of(" \t\r\n\f\v") - isEnd);
        std::ranges::transform(name, name.begin(), toSmall);
        if (isEnd) {
            // The second list is the border that an end tag can't cross. A stray "</b>" in a cell
            // leaves a "b" outside the table open, while "</table>" closes whatever lies within
            // the table.
            end(name, isOneOf("tr td th", name) ? "table" : name == "table" ? "" : "td th table");
        } else if (isOneOf(single, name)) {
            m_result += "<" + content + ">";
        } else if (isOneOf(holding, name)) {
            // Must precede `fits`, which looks at the innermost open element.
            // "<ul><li>a<li>b</ul>" thus becomes "<ul><li>a</li><li>b</li></ul>". When an element
            // doesn't fit, only its tag is dropped; its text stays.
            endBefore(name);
            if (!fits(name)) return;
            m_result += "<" + content + ">";
            m_open.push_back(name);
            m_lists += isOneOf("ul ol", name);
        }
    }

    /// Some elements end where the next of their kind begins.
    void endBefore(Text name) {
        // The border keeps an item of an inner list from ending the outer item that holds that
        // list.
        if (name == "li") end("li", "ul ol td th table");
        if (isOneOf("dt dd", name)) end("dt dd", "dl td th table");
        if (isOneOf("td th", name)) end("td th", "table");
        if (name == "tr") end("tr", "table");
    }

    /// Whether the element may stand in the one that is open.
    bool fits(Text name) const {
        const Text parent = m_open.empty() ? Text() : m_open.back();
        if (name == "li") return isOneOf("ul ol", parent);
        if (isOneOf("dt dd", name)) return parent == "dl";
        if (isOneOf("td th", name)) return isOneOf("tr table", parent);
        if (name == "tr") return parent == "table";
        if (name == "pre" && std::ranges::find(m_open, name) != m_open.end()) return false;
        // Directly in a table or row nothing else may stand.
        return !isOneOf("tr table", parent);
    }

    /// The innermost open element of these names with all that it holds, unless it stands outside the border.
    void end(Text names, Text border) {
        for (size_t i = m_open.size(); i-- > 0;) {
            if (isOneOf(names, m_open[i])) return endUntil(i);
            if (isOneOf(border, m_open[i])) return;
        }
    }

    void endUntil(size_t count) {
        for (; m_open.size() > count; m_open.pop_back()) {
            m_result += "</" + m_open.back() + ">";
            m_lists -= isOneOf("ul ol", m_open.back());
        }
    }

    const Text m_page;
    size_t m_at = 0;
    std::vector<std::string> m_open;
    int m_lists = 0;
};

}  // namespace

bool tamePage(wxString& page) {
    // The tamer only views this text, which must outlive it.
    const std::string text = toUtf8(page);
    Tamer tamer(text);
    const bool isTame = tamer.run();
    page = wxString::FromUTF8(tamer.m_result);
    return isTame;
}

}  // namespace Ov
