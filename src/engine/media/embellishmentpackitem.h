#pragma once

#include <vector>

#include "engine/media/item.h"

namespace Ov::Media {

/// A named collection of images, backgrounds, frames, templates and quick books.
class EmbellishmentPackItem : public Item {
public:
    EmbellishmentPackItem(ItemInfo info, std::vector<wxString> items)
        : Item(Kind::embellishmentPack, std::move(info)), m_items(std::move(items)) {}

    /// References in the package's order.
    const std::vector<wxString>& getItems() const { return m_items; }

private:
    const std::vector<wxString> m_items;
};

}  // namespace Ov::Media
