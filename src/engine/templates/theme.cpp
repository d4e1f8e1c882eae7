/*
 * Finds installed themes by package name and gives out one lasting Doc for each theme item, from
 * which callers take backgrounds and templates. DirList::getTheme searches the media store anew on
 * each call, then finds or creates the Doc in a map keyed by the item's address. The Doc shares
 * ownership of that item, so the address can't be reused for another theme while the entry exists.
 */
#include "engine/templates/theme.h"

#include "engine/core/textexception.h"
#include "engine/media/store.h"

namespace Ov::Theme {

namespace {

std::shared_ptr<const Media::StreamThemeItem> findTheme(const wxString& id) {
    for (const auto& item : Media::Store::instance().getThemeItems()) {
        if (item->reference().package == id) return item;
    }
    return nullptr;
}

}  // namespace

Template::Docs TemplateStore::collect(int orientation, const DocType::Base& product) const {
    Template::Docs docs;
    for (const auto& item : m_item->templates) collectFrom(*item, orientation, product, docs);
    return docs;
}

// Members are initialised in the order of their declaration, so templateStore copies the pointer
// before m_item moves it away. Declared the other way round, the store would get a null item.
Doc::Doc(std::shared_ptr<const Media::StreamThemeItem> item)
    : autoMirrorEvenPages(item->autoMirrorEvenPages), templateStore(item), m_item(std::move(item)) {}

wxString Doc::getBackgroundFor(int orientation) const {
    for (const Media::ItemInfo& background : m_item->backgrounds) {
        // The first background whose mask shares a bit with the orientation wins, so the order in
        // the item matters.
        if (background.orientationMask & PageFormat::getOrientationMask(orientation))
            return background.reference.location;
    }
    return {};
}

DirList& DirList::instance() {
    // Never destroyed: a worker may still hold a theme while the program ends.
    static auto* list = new DirList;
    return *list;
}

bool DirList::hasTheme(const wxString& id) const {
    return findTheme(id) != nullptr;
}

const Doc& DirList::getTheme(const wxString& id) {
    const auto item = findTheme(id);
    if (!item) throw TextException("The theme \"" + id + "\" is not installed.");
    const std::scoped_lock lock(m_mutex);
    // try_emplace builds a Doc only for a new key, and a map's elements stay where they are when
    // others are added, so references given out earlier remain valid.
    return m_handedOut.try_emplace(item.get(), item).first->second;
}

}  // namespace Ov::Theme
