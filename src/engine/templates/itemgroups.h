#pragma once

#include <map>

#include "engine/media/store.h"

namespace Ov::DocType {
class Base;
}

namespace Ov::Media {

// How the side panels offer what is installed.

/// Frames or backgrounds under the names of their groups.
class ItemGroups {
public:
    /// Grouped by the titles of their packages.
    static ItemGroups ofFrames(const Store::Items& frames);
    /// Grouped by their names; a later run of one name replaces an earlier one.
    static ItemGroups ofBackgrounds(const Store::Items& backgrounds);

    /// Group after group, in the order of their names.
    Store::Items getAll() const;
    Store::Items getGroup(const wxString& name) const;
    /// Of the groups that hold something for the product.
    std::vector<wxString> getNames(const DocType::Base& product) const;
    /// In the store's order, which puts what was installed last; empty when the older list has them all.
    wxString findFirstNewGroup(const ItemGroups& older) const;

private:
    std::map<wxString, Store::Items> m_groups;
    std::vector<wxString> m_storeOrder;
};

/// The embellishment packs for the product; of several with one name the first.
std::vector<std::shared_ptr<const EmbellishmentPackItem>> packsFor(const DocType::Base& product);
/// The categories of what they list, by the sort order of each one's first item.
std::vector<wxString> embellishmentCategoriesFor(const DocType::Base& product);

// Both answer what suits the product and its shape.
/// Never templates or quick books.
Store::Items itemsOfPack(const wxString& reference, const DocType::Base& product, bool withBackgrounds);
Store::Items itemsOfCategory(const wxString& category, const DocType::Base& product);

}  // namespace Ov::Media
