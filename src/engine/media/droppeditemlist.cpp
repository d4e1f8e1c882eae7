/*
 * Decides what a drop of several items means: the first template wins over any frame, and a frame
 * over pictures, wherever they stand in the list.
 */
#include "engine/media/droppeditemlist.h"

#include <algorithm>

using Ov::Media::Item;

DroppedItemList::Kind DroppedItemList::getKind() const {
    const auto primary = getPrimaryItem();
    return !primary ? pictures : primary->isTemplate() ? template_ : frame;
}

std::shared_ptr<const Item> DroppedItemList::getPrimaryItem() const {
    auto found = std::ranges::find_if(m_items, &Item::isTemplate);
    if (found == m_items.end()) found = std::ranges::find_if(m_items, &Item::isFrame);
    return found == m_items.end() ? nullptr : *found;
}
