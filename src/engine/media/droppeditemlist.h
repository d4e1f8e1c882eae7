#pragma once

#include <memory>
#include <vector>

#include "engine/media/item.h"

/// The media items of one drag, in the order of the selection.
class DroppedItemList {
public:
    using Items = std::vector<std::shared_ptr<const Ov::Media::Item>>;
    /// A template among the items decides what a drop does, else a frame.
    enum Kind { pictures = 0, frame = 1, template_ = 2 };

    void add(std::shared_ptr<const Ov::Media::Item> item) { m_items.push_back(std::move(item)); }
    const Items& getItems() const { return m_items; }
    Kind getKind() const;
    /// The first template, else the first frame; none when there are pictures only.
    std::shared_ptr<const Ov::Media::Item> getPrimaryItem() const;

private:
    Items m_items;
};
