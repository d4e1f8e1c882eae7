#pragma once

#include <wx/string.h>

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/persist/key.h"

namespace persist {

using Attributes = std::map<wxString, wxString>;

/// One element of a loaded archive. Large archives have hundreds of thousands, so it keeps to views of the
/// text. Text and elements belong to the XmlReader.
class node {
public:
    explicit node(node* parent = nullptr) : parent(parent) {}
    node(const node&) = delete;
    node& operator=(const node&) = delete;

    /// Puts the element at the end of this one's children.
    void append(node& child);
    void appendText(std::u16string_view text);
    wxString& addAttribute(const wxString& name);

    /// The index-th child of that name in document order, or null.
    const node* findChild(const Key& name, size_t index = 0) const;
    const Attributes& attributes() const;
    /// All characters directly inside the element, indentation included.
    wxString value() const;

    std::u16string_view name;
    node* const parent;
    node* firstChild = nullptr;
    node* nextSibling = nullptr;

private:
    using Index = std::unordered_map<std::u16string_view, std::vector<const node*>>;

    node* m_lastChild = nullptr;
    std::u16string_view m_text;
    std::unique_ptr<std::u16string> m_joinedText;  // when the text is in several pieces
    std::unique_ptr<Attributes> m_attributes;
    mutable std::unique_ptr<Index> m_index;  // made by the first search that has to go far
};

}  // namespace persist
