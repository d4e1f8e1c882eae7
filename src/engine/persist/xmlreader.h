#pragma once

#include <deque>

#include "engine/persist/enc_istream.h"
#include "engine/persist/node.h"

namespace persist {

/// Turns an archive's text into a tree. It understands what archives write and forgives much else, because
/// files that it has always accepted must go on loading: no entities, no trimming, double quotes only.
class XmlReader : public enc_istream {
public:
    /// The document, whose children are the top elements. It belongs to the reader. Throws
    /// persist::exception.
    const node& parse();
    void clearTree();

private:
    char16_t nextNonSpace();
    std::u16string_view token();
    /// Passes that unit, too, but doesn't answer it.
    std::u16string_view textUntil(char16_t last);

    /// Up to and including the next "<"; false at the end of the text.
    bool readText();
    void readMarkup();
    void skipComment();
    void skipDeclaration();
    void readOpeningTag();
    void readAttribute(std::u16string_view name);
    void readClosingTag();
    void closeElement();

    std::deque<node> m_nodes;              // the document first
    std::deque<std::u16string> m_cleaned;  // the few tokens that aren't in the text as they are
    node* m_current = nullptr;
    int m_depth = 0;
};

}  // namespace persist
