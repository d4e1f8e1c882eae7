#include "engine/core/xmldocument.h"

#include <algorithm>
#include <cctype>
#include <string>
#include <vector>

namespace Ov {

namespace {

// The parser calls itself for every level, so the text must not choose how many there are.
constexpr int deepestLevel = 200;

bool beginsElement(unsigned char next) {
    return next >= 127 || std::isalpha(next) || next == '_';
}

/// The end of the tag that begins at the position: the ">" outside quoted attributes.
size_t findTagEnd(const std::string& text, size_t at) {
    for (at = text.find_first_of("\"'>", at); at != std::string::npos && text[at] != '>';
         at = text.find_first_of("\"'>", at + 1)) {
        at = text.find(text[at], at + 1);
        if (at == std::string::npos) break;
    }
    return at;
}

/// Follows the text the way the parser will, up to the first error that would stop it. Tells where the
/// content of each element begins.
bool isNestedTooDeeply(std::string& text, std::vector<size_t>& contents) {
    int depth = 0;
    size_t at = text.find('<');
    while (at != std::string::npos) {
        if (text.compare(at, 4, "<!--") == 0) {
            at = text.find("-->", at + 4);
        } else if (text.compare(at, 9, "<![CDATA[") == 0) {
            at = text.find("]]>", at + 9);
        } else if (text.compare(at, 2, "</") == 0) {
            --depth;
        } else if (at + 1 < text.size() && beginsElement(text[at + 1])) {
            at = findTagEnd(text, at);
            if (at != std::string::npos && text[at - 1] != '/') {
                if (++depth > deepestLevel) return true;
                contents.push_back(at + 1);
            }
        } else {
            const size_t end = text.find('>', at);
            // In a declaration some quotes hide a ">" from the parser and others don't. It does without any.
            if (end != std::string::npos && text[at + 1] == '?') {
                std::replace_if(
                    text.begin() + long(at), text.begin() + long(end),
                    [](char c) { return c == '"' || c == '\''; }, ' ');
            }
            at = end;
        }
        if (at != std::string::npos) at = text.find('<', at + 1);
    }
    return false;
}

/// The parser can be told to leave them alone, but only for all threads at once.
void escapeBlanks(std::string& text, const std::vector<size_t>& contents) {
    std::string escaped;
    size_t done = 0;
    for (const size_t begin : contents) {
        const size_t end = text.find_first_of("<\n", begin);
        if (end == std::string::npos || text.compare(end, 2, "</") != 0) continue;
        escaped.append(text, done, begin - done);
        for (done = begin; done < end; ++done) {
            if (text[done] == ' ') {
                escaped += "&#32;";
            } else {
                escaped += text[done];
            }
        }
    }
    text = escaped.append(text, done);
}

}  // namespace

void XmlDocument::parse(const wxString& text, Blanks blanks) {
    m_root.reset();
    Clear();
    ClearError();
    std::string utf8 = text.utf8_string();
    std::vector<size_t> contents;
    if (isNestedTooDeeply(utf8, contents)) throw XmlException("error: elements are nested too deeply");
    if (blanks == Blanks::kept) escapeBlanks(utf8, contents);
    Parse(utf8.c_str(), nullptr, TIXML_ENCODING_UTF8);
    const TiXmlElement* root = RootElement();
    if (Error() || !root) {
        throw XmlException(wxString::Format("error: line %d column %d: %s", ErrorRow(), ErrorCol(),
                                            Error() ? wxString::FromUTF8(ErrorDesc()) : "no root element"));
    }
    m_root = std::make_shared<XmlNode>(root);
}

std::shared_ptr<XmlNode> XmlDocument::firstChildElement(const wxString& name) const {
    const TiXmlElement* element = FirstChildElement(name.utf8_str());
    return element ? std::make_shared<XmlNode>(element) : nullptr;
}

}  // namespace Ov
