/*
 * Builds the tree in one pass over the text. parse takes turns between readText, which gives what
 * stands before a "<" to the current element, and readMarkup, which opens or closes an element or
 * skips a comment or declaration. m_current and m_depth follow the nesting and must change
 * together. A text that ends early leaves its elements open and still gives a tree, while
 * irregular markup throws.
 */
#include "engine/persist/xmlreader.h"

#include <algorithm>

#include "engine/core/texts.h"
#include "engine/persist/exception.h"

namespace persist {

namespace {

// Objects and the tree itself are walked by recursion, so a file must not choose how deep that goes.
constexpr int deepestLevel = 200;

constexpr auto isLineBreak = [](char16_t unit) { return unit == u'\n' || unit == u'\r'; };
constexpr auto isBlank = [](char16_t unit) { return unit == u' ' || isLineBreak(unit); };
constexpr auto endsToken = [](char16_t unit) {
    return unit == u' ' || unit == u'/' || unit == u'=' || unit == u'>' || unit == u'?';
};

}  // namespace

const node& XmlReader::parse() {
    clearTree();
    // A deque leaves its elements in place while it grows at the end, so m_current and the parent
    // pointers stay valid as nodes are added.
    m_current = &m_nodes.emplace_back();
    m_depth = 0;
    m_position = 0;
    while (readText()) readMarkup();
    return m_nodes.front();
}

void XmlReader::clearTree() {
    // m_current still points to a node that is gone now. parse sets it anew before anything uses
    // it.
    m_nodes.clear();
    m_cleaned.clear();
}

// Both answer 0 or what they have when the text ends. That is no error anywhere: what is open stays open.
char16_t XmlReader::nextNonSpace() {
    while (!atEnd()) {
        const char16_t next = nextChar();
        if (next != u' ') return next;
    }
    return 0;
}

std::u16string_view XmlReader::token() {
    // textUntil can leave the position one past the end of the text, and an iterator must not go
    // there.
    const auto rest = m_text.cbegin() + long(std::min(m_position, m_text.size()));
    const auto start = std::find_if_not(rest, m_text.cend(), isBlank);
    const auto end = std::find_if(start, m_text.cend(), endsToken);
    m_position = size_t(end - m_text.cbegin());
    // A token that runs to the end of the text counts as cut off and is answered as empty, so
    // callers ask atEnd before they blame an empty name.
    if (atEnd()) return {};
    const std::u16string_view found(start, end);
    if (std::ranges::none_of(found, isLineBreak)) return found;
    // A line break inside a token doesn't end it but is taken out, so "ab", a break and "cd" give
    // "abcd". The view needs a text that lasts, and m_cleaned keeps it until clearTree.
    std::u16string& cleaned = m_cleaned.emplace_back(found);
    std::erase_if(cleaned, isLineBreak);
    return cleaned;
}

std::u16string_view XmlReader::textUntil(char16_t last) {
    const size_t start = m_position;
    const size_t end = std::min(m_text.find(last, start), m_text.size());
    m_position = end + 1;
    return std::u16string_view(m_text).substr(start, end - start);
}

bool XmlReader::readText() {
    if (atEnd()) return false;
    m_current->appendText(textUntil(u'<'));
    // textUntil steps over the "<" even if there is none, and that tells the cases apart: "ab<"
    // leaves position 3 of size 3, so markup follows, but "ab" leaves 3 of size 2.
    return m_position <= m_text.size();
}

void XmlReader::readMarkup() {
    switch (nextNonSpace()) {
        case 0:
            return;
        case u'/':
            return readClosingTag();
        case u'?':
            // The "<?xml" line becomes an element of its own, which its "?>" closes, so it stands
            // beside the archive element.
            return readOpeningTag();
        case u'!':
            return nextNonSpace() == u'-' ? skipComment() : skipDeclaration();
        default:
            unget();
            return readOpeningTag();
    }
}

void XmlReader::skipComment() {
    // The first dash is already read, and the second one of "<!--" counts here, so "<!--->" is a
    // whole comment.
    int dashes = 0;
    while (!atEnd()) {
        const char16_t next = nextChar();
        if (dashes == 2) {
            if (next == u'>') return;
            dashes = 0;
        } else {
            dashes = next == u'-' ? dashes + 1 : 0;
        }
    }
}

void XmlReader::skipDeclaration() {
    while (!atEnd() && nextChar() != u'>') {
    }
}

void XmlReader::readOpeningTag() {
    // The document isn't counted: 200 open elements pass and one more throws.
    if (++m_depth > deepestLevel) throw exception("elements are nested too deeply");
    node& element = m_nodes.emplace_back(m_current);
    m_current->append(element);
    m_current = &element;
    element.name = token();
    if (atEnd()) return;
    if (element.name.empty()) throw exception("tag without name");
    for (auto name = token(); !name.empty(); name = token()) readAttribute(name);

    const char16_t next = nextNonSpace();
    if (next == u'>' || next == 0) return;
    if (next != u'/' && next != u'?') throw exception("irregular closing bracket");
    const char16_t last = nextNonSpace();
    if (last == 0) return;
    if (last != u'>') throw exception("irregular closing bracket");
    closeElement();
}

void XmlReader::readAttribute(std::u16string_view name) {
    wxString& value = m_current->addAttribute(Ov::fromUtf16(name));
    value.clear();
    const char16_t sign = nextNonSpace();
    if (sign != u'=') {
        // In <a b c="1"> the unit read after b is the "c", which must go back to begin the next
        // name. b keeps an empty value.
        if (sign != 0) unget();
        return;
    }
    const char16_t first = nextNonSpace();
    if (first == u'"') {
        value = Ov::fromUtf16(textUntil(u'"'));
    } else if (first != 0) {
        unget();
        value = Ov::fromUtf16(token());
    }
}

void XmlReader::readClosingTag() {
    const std::u16string_view name = token();
    if (atEnd()) return;
    // The document itself has no name, and "</>" would match it.
    if (!m_current->parent || name != m_current->name) {
        throw exception("closing tag " + Ov::fromUtf16(name) + " doesn't match");
    }
    const char16_t last = nextNonSpace();
    if (last != u'>' && last != 0)
        throw exception("irregular closing of tag " + Ov::fromUtf16(name) + " doesn't match");
    closeElement();
}

void XmlReader::closeElement() {
    // The parent is never null here: readOpeningTag gives each element one, and readClosingTag
    // refuses to close the document.
    m_current = m_current->parent;
    --m_depth;
}

}  // namespace persist
