#pragma once

#include <wx/string.h>

#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

namespace persist {

using Attributes = std::map<wxString, wxString>;

/// One element of a loaded archive. It owns its children.
class node {
public:
    explicit node(node* parent = nullptr) : parent(parent) {}
    node(const node&) = delete;
    node& operator=(const node&) = delete;

    node* appendChild();
    /// The index-th child of that name in document order, or null.
    const node* findChild(const wxString& name, size_t index = 0) const;

    wxString name;
    Attributes attributes;
    wxString value;  ///< all characters directly inside the element, indentation included
    std::vector<std::unique_ptr<node>> children;
    node* const parent;

private:
    using Index = std::unordered_map<wxString, std::vector<const node*>>;
    mutable std::unique_ptr<Index> m_index;  // made by the first search among many children
};

}  // namespace persist
