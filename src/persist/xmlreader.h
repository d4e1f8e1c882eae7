#pragma once

#include "persist/enc_istream.h"
#include "persist/node.h"

namespace persist {

/// Turns an archive's text into a tree. It understands what archives write and forgives much else, because
/// files that it has always accepted must go on loading: no entities, no trimming, double quotes only.
class XmlReader : public enc_istream {
public:
    /// Throws persist::exception.
    node& parse();
    void clearTree();

private:
    enum class State {
        text,
        elementName,
        comment,
        declaration,
        attributeName,
        attributeValue,
        tagEnd,
        closingTag,
        end
    };

    wchar_t nextNonSpace();
    wxString token();
    void openElement();
    void closeElement();

    State readText();
    State readElementName();
    State readComment();
    State readDeclaration();
    State readAttributeName();
    State readAttributeValue();
    State readTagEnd();
    State readClosingTag();

    std::unique_ptr<node> m_root;
    node* m_current = nullptr;
    int m_depth = 0;
    wxString m_attributeName;
    bool m_atEnd = false;
};

}  // namespace persist
