/*
 * Sorts what the content store holds into the named groups and filtered lists from which a user
 * picks. ItemGroups keeps the items in a map, which orders them by name, and beside it the names
 * as they arrived, from which alone new groups can be told. The functions for packs start from the
 * store's packs, turn what these list into installed items, and filter those by the product's type
 * and, where items are answered, by the shape of its page. Results aren't kept: each call asks the
 * store again.
 */
#include "engine/templates/itemgroups.h"

#include <wx/log.h>

#include "engine/core/texts.h"
#include "engine/model/doctypes/base.h"

namespace Ov::Media {

namespace {

using Packs = std::vector<std::shared_ptr<const EmbellishmentPackItem>>;

wxString orPackageName(const wxString& name, const Item& item) {
    return name.empty() ? capitaliseFirstLetter(item.reference().package) : name;
}

// Looks at the product's type alone; suits() asks for the shape of the page as well.
bool isFor(const Item& item, const DocType::Base& product) {
    return product.hasElementType(item.info().productType);
}

Packs allPacks() {
    Packs packs;
    // The cast is unchecked, so it relies on the store listing nothing but packs here.
    for (const auto& item : Store::instance().getEmbellishmentItems())
        packs.push_back(std::static_pointer_cast<const EmbellishmentPackItem>(item));
    return packs;
}

/// Those that are installed.
Store::Items itemsOf(const EmbellishmentPackItem& pack) {
    Store::Items items;
    for (const wxString& reference : pack.getItems()) {
        // References that the store can't resolve are skipped, and the others keep the order of
        // the pack's list.
        if (auto item = Store::instance().getItemByText(reference)) items.push_back(std::move(item));
    }
    return items;
}

// One shared bit is enough, so an item may serve several shapes; one with an empty mask suits
// none.
bool suits(const Item& item, const DocType::Base& product) {
    const int shape = PageFormat::getOrientationMask(product.getPageFormat().orientation);
    return (item.info().orientationMask & shape) && isFor(item, product);
}

}  // namespace

ItemGroups ItemGroups::ofFrames(const Store::Items& frames) {
    ItemGroups groups;
    for (const auto& item : frames) {
        const wxString name = orPackageName(item->info().packageTitle, *item);
        // Has to come before the next line, where operator[] creates the group: asked afterwards,
        // every name would seem known and none would reach m_storeOrder.
        if (!groups.m_groups.contains(name)) groups.m_storeOrder.push_back(name);
        groups.m_groups[name].push_back(item);
    }
    return groups;
}

ItemGroups ItemGroups::ofBackgrounds(const Store::Items& backgrounds) {
    ItemGroups groups;
    for (auto run = backgrounds.begin(); run != backgrounds.end();) {
        const Item& first = **run;
        // The first item decides what holds its run together: its name or, without one, its
        // package. It always matches itself, so a run is never empty and the loop moves on.
        const auto end = std::find_if(run, backgrounds.end(), [&first](const auto& item) {
            return first.info().name.empty() ? item->reference().package != first.reference().package
                                             : item->info().name != first.info().name;
        });
        groups.m_storeOrder.push_back(orPackageName(first.info().name, first));
        // Runs named A, B, A leave only the last run's items under A, while m_storeOrder lists A
        // twice. That doesn't disturb findFirstNewGroup(), which stops at the first name it
        // misses.
        groups.m_groups[groups.m_storeOrder.back()].assign(run, end);
        run = end;
    }
    return groups;
}

Store::Items ItemGroups::getAll() const {
    Store::Items all;
    for (const auto& [name, items] : m_groups) all.insert(all.end(), items.begin(), items.end());
    return all;
}

Store::Items ItemGroups::getGroup(const wxString& name) const {
    const auto found = m_groups.find(name);
    return found == m_groups.end() ? Store::Items() : found->second;
}

std::vector<wxString> ItemGroups::getNames(const DocType::Base& product) const {
    std::vector<wxString> names;
    for (const auto& [name, items] : m_groups) {
        if (std::ranges::any_of(items, [&](const auto& item) { return isFor(*item, product); }))
            names.push_back(name);
    }
    return names;
}

wxString ItemGroups::findFirstNewGroup(const ItemGroups& older) const {
    for (const wxString& name : m_storeOrder) {
        if (!older.m_groups.contains(name)) return name;
    }
    return {};
}

Packs packsFor(const DocType::Base& product) {
    Packs packs;
    std::set<wxString> names;
    for (const auto& pack : allPacks()) {
        wxLogMessage("populateSearchComboWithPacks %s %s", pack->reference().location, pack->info().name);
        // The product is asked first, so that a pack for other products doesn't use up a name that
        // a later, fitting pack has too.
        if (isFor(*pack, product) && names.insert(pack->info().name).second) packs.push_back(pack);
    }
    return packs;
}

std::vector<wxString> embellishmentCategoriesFor(const DocType::Base& product) {
    // What is put in here counts as seen from the start and so is never offered.
    std::set<wxString> seen{"", "Quickbooks"};
    // A multimap, since categories may share a sort order; those that do stay in the order in
    // which they were found.
    std::multimap<int, wxString> bySortOrder;
    for (const auto& pack : allPacks()) {
        wxLogMessage("populateSearchComboWithCategories %s %s", pack->reference().location,
                     pack->info().name);
        if (!isFor(*pack, product)) continue;
        for (const auto& item : itemsOf(*pack)) {
            // Templates are ruled out before the insertion, or they would claim a category and its
            // place. A category first met with sort order 7 stays at 7, even if a later item has
            // 2.
            if (!item->isTemplate() && seen.insert(item->info().category).second)
                bySortOrder.emplace(item->info().sortOrder, item->info().category);
        }
    }
    std::vector<wxString> categories;
    for (const auto& [order, category] : bySortOrder) categories.push_back(category);
    return categories;
}

Store::Items itemsOfPack(const wxString& reference, const DocType::Base& product, bool withBackgrounds) {
    const auto pack = Store::instance().getEmbellishmentPackItem(reference);
    Store::Items items = pack ? itemsOf(*pack) : Store::Items();
    std::erase_if(items, [&](const auto& item) {
        return !suits(*item, product) || item->isTemplate() || item->kind() == Kind::quickBook ||
               (item->kind() == Kind::background && !withBackgrounds);
    });
    return items;
}

Store::Items itemsOfCategory(const wxString& category, const DocType::Base& product) {
    Store::Items items;
    // The packs themselves aren't checked against the product here, as suits() asks each item.
    for (const auto& pack : allPacks()) {
        for (const auto& item : itemsOf(*pack)) {
            if (item->info().category == category && suits(*item, product)) items.push_back(item);
        }
    }
    return items;
}

}  // namespace Ov::Media
