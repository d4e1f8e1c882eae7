// Finding the pages of a script by their ids.
#include "engine/script/pagelist.h"

namespace Ov::Script {

namespace {

wxString idOf(const NodePtr& page) {
    try {
        return page->getAttribute("id");
    } catch (const XmlException&) {
        // Thrown anew with the page, so that the message can point to its place in the script.
        throw XmlException(page, "no page id");
    }
}

}  // namespace

PageList::PageList(const XmlNode& root) {
    const NodePtr pages = root.firstChildElement("pages");
    if (!pages) throw Exception("no <pages>");
    m_initialPage = pages->firstChildElement("page");
    for (NodePtr page = m_initialPage; page; page = page->nextSiblingElement("page")) {
        // An id that is taken leaves the map as it was, and the entry is then the earlier page,
        // whose place the error names.
        const auto [entry, isNew] = m_pages.emplace(idOf(page), page);
        if (isNew) continue;
        throw XmlException(
            page, wxString::Format("duplicate page id (previous %s", entry->second->getLocationText()));
    }
}

const NodePtr& PageList::findPage(const wxString& id) const {
    const auto found = m_pages.find(id);
    // Throws instead of answering null, so the reference always belongs to an entry of the map.
    if (found == m_pages.end()) throw Exception("can't find page '%s'", id);
    return found->second;
}

}  // namespace Ov::Script
