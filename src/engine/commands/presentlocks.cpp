/*
 * Follows objects through a change so that their locks can be carried across undo and redo. First
 * the pages are recorded, then the objects are found again after the change, and from then on each
 * exchange of pages is preceded by handing the locks over. The pairs of places made in the middle
 * step are all that remains; no object's address is kept after it.
 */
#include "engine/commands/presentlocks.h"

#include "engine/editing/locks.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/ovpage.h"

namespace Ov {

namespace {

wxString contentOf(const OvPageObject& object) {
    const auto* picture = dynamic_cast<const OvPicture*>(&object);
    return picture ? picture->getImageReference().location : object.getText();
}

}  // namespace

void PresentLocks::addPage(int number, OvPage& page) {
    for (int i = 0; i < page.getObjectCount(); ++i) {
        const OvPageObject& object = *page.getObject(i);
        m_before.try_emplace(&object, Known{{number, i}, contentOf(object)});
    }
}

void PresentLocks::follow(const NumberedPages& inPlace) {
    std::vector<Place> copies;
    for (const auto& [number, page] : inPlace) {
        for (int i = 0; i < page->getObjectCount(); ++i) {
            // Another object may have got the address of one that is gone. Words change, photos don't.
            const OvPageObject& object = *page->getObject(i);
            const auto found = m_before.find(&object);
            // A known address is not enough for a picture: if it shows another photo now, it is
            // treated as a copy. A text with changed words still counts as the same object.
            if (found == m_before.end() ||
                (object.isPicture() && found->second.content != contentOf(object))) {
                copies.push_back({number, i});
                continue;
            }
            m_objects.push_back({found->second.place, {number, i}, object});
            m_before.erase(found);
        }
    }
    std::multimap<wxString, Place> gone;
    for (const auto& [address, known] : m_before) {
        // Objects without content would all match one another, so they are left out.
        if (!known.content.empty()) gone.emplace(known.content, known.place);
    }
    for (const Place& place : copies) {
        const OvPageObject& object = *inPlace.at(place.page)->getObject(place.index);
        const auto [first, last] = gone.equal_range(contentOf(object));
        if (first == last) continue;
        // If the same photo is gone from pages 2 and 3, a copy on page 3 is paired with the one
        // from page 3. Without such a match the first entry serves.
        const auto samePage =
            std::find_if(first, last, [&](const auto& entry) { return entry.second.page == place.page; });
        const auto before = samePage == last ? first : samePage;
        m_objects.push_back({before->second, place, object});
        // Each lost object is used up by one copy, so a second copy of the same photo needs
        // another entry.
        gone.erase(before);
    }
    m_before.clear();
}

void PresentLocks::passOn(const NumberedPages& inPlace, const NumberedPages& kept) {
    const auto find = [](const NumberedPages& pages, Place place) {
        const auto page = pages.find(place.page);
        const bool exists = page != pages.end() && place.index < page->second->getObjectCount();
        return exists ? page->second->getObject(place.index) : nullptr;
    };
    for (Object& object : m_objects) {
        const OvPageObject* now = find(inPlace, object.inPlace);
        OvPageObject* next = find(kept, object.kept);
        if (now && next) {
            // The locks stored last time are the base: what differs from them on the page in place
            // is what has changed since, and that goes to the kept object.
            applyLockChanges(*next, object.locks, *now);
            object.locks = *next;
        }
        // The pages change roles right after this call, so the places do too, even where an object
        // was not found.
        std::swap(object.kept, object.inPlace);
    }
}

}  // namespace Ov
