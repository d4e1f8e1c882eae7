#include "engine/commands/presentlocks.h"

#include "engine/editing/locks.h"
#include "engine/model/page/ovpage.h"

namespace Ov {

void PresentLocks::addPage(int number, OvPage& page) {
    for (int i = 0; i < page.getObjectCount(); ++i) m_before.try_emplace(page.getObject(i), Place{number, i});
}

void PresentLocks::follow(const NumberedPages& inPlace) {
    for (const auto& [number, page] : inPlace) {
        for (int i = 0; i < page->getObjectCount(); ++i) {
            const OvPageObject& object = *page->getObject(i);
            if (const auto found = m_before.find(&object); found != m_before.end())
                m_objects.push_back({found->second, {number, i}, object});
        }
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
            applyLockChanges(*next, object.locks, *now);
            object.locks = *next;
        }
        std::swap(object.kept, object.inPlace);
    }
}

}  // namespace Ov
