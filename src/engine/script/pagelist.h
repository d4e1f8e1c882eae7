#pragma once

#include <map>

#include "engine/script/scriptengine.h"

namespace Ov::Script {

/// The pages of a script that shows one at a time.
class PageList {
public:
    /// Throws when the root has no "pages", or a page has no id of its own.
    explicit PageList(const XmlNode& root);

    /// The first one; null when there is none.
    const NodePtr& getInitialPage() const { return m_initialPage; }
    const NodePtr& findPage(const wxString& id) const;

private:
    std::map<wxString, NodePtr> m_pages;
    NodePtr m_initialPage;
};

}  // namespace Ov::Script
