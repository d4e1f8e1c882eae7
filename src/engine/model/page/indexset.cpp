/*
 * Keeps the selection twice, as a list in the order of adding and as a sorted set for quick
 * look-ups, and both must hold the same indexes. A single addition goes through the set first,
 * which refuses duplicates. Renumbering rewrites the list and builds the set from it anew.
 * Questions about a page look the indexes up there in the order of adding; an index out of range
 * is passed over, except by firstPhotoIndex, which gives up at it.
 */
#include "engine/model/page/indexset.h"

#include <algorithm>

#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/page/ovpage.h"

namespace {

bool isPhoto(const OvPageObject& object) {
    return Ov::isExactly<OvPicture>(object) && !object.isEmbellishment();
}

// Checks the range itself because OvPage::getObject throws, while a selection may hold indexes
// that the page no longer has.
const OvPageObject* objectAt(const OvPage& page, int index) {
    return index >= 0 && index < page.getObjectCount() ? page.getObject(index) : nullptr;
}

}  // namespace

void IndexSet::insert(int index) {
    // The set's answer decides, so adding an index again leaves its old place in the order and
    // last() unchanged.
    if (m_members.insert(index).second) m_order.push_back(index);
}

void IndexSet::insertRange(int first, int last) {
    for (int index = first; index <= last; ++index) {
        m_order.push_back(index);
        // Indexes come in ascending order, so the end is the right hint and each insertion is
        // cheap.
        m_members.insert(m_members.end(), index);
    }
}

void IndexSet::clear() {
    m_order.clear();
    m_members.clear();
}

// The change must keep different indexes different: the list isn't checked for duplicates, and the
// set would then be smaller than it.
template <class Change>
void IndexSet::changeAll(Change change) {
    for (int32_t& index : m_order) index = change(index);
    m_members = {m_order.begin(), m_order.end()};
}

void IndexSet::shiftDownAbove(int threshold, int count) {
    changeAll([=](int index) { return index > threshold ? index - count : index; });
}

void IndexSet::shiftFrom(int first, int delta) {
    changeAll([=](int index) { return index >= first ? index + delta : index; });
}

void IndexSet::offsetAll(int delta) {
    changeAll([=](int index) { return index + delta; });
}

void IndexSet::remap(const std::map<int, int>& newIndexes) {
    changeAll([&](int index) {
        const auto found = newIndexes.find(index);
        return found != newIndexes.end() ? found->second : index;
    });
}

void IndexSet::removeAndRenumber(int index, bool renumber) {
    std::erase(m_order, index);
    // With 2, 5, 3 in the list, removing 3 leaves 2, 5 and then 2, 4. The set still holds the
    // removed index here, but shiftDownAbove builds it anew from the list.
    if (renumber) {
        shiftDownAbove(index, 1);
    } else {
        m_members.erase(index);
    }
}

template <class Test>
bool IndexSet::any(const OvPage& page, Test test) const {
    return std::ranges::any_of(m_order, [&](int index) {
        const OvPageObject* object = objectAt(page, index);
        return object && test(*object);
    });
}

bool IndexSet::anyBackground(const OvPage& page) const {
    return any(page, [](const OvPageObject& object) { return object.isBackground(); });
}

bool IndexSet::anyNotMovable(const OvPage& page) const {
    return any(page, [](const OvPageObject& object) { return !object.isMovable(); });
}

bool IndexSet::anyEmbellishment(const OvPage& page) const {
    return any(page, [](const OvPageObject& object) {
        return Ov::isExactly<OvPicture>(object) && object.isEmbellishment();
    });
}

bool IndexSet::anyPhoto(const OvPage& page) const {
    return any(page, isPhoto);
}

bool IndexSet::anyPlaceholder(const OvPage& page) const {
    return any(page, [](const OvPageObject& object) { return object.isPlaceholder(); });
}

bool IndexSet::anyText(const OvPage& page) const {
    return any(page, [](const OvPageObject& object) { return Ov::isExactly<OvText>(object); });
}

int IndexSet::countOfKind(const OvPage& page) const {
    return static_cast<int>(std::ranges::count_if(m_order, [&](int index) {
        const OvPageObject* object = objectAt(page, index);
        return object && Ov::isExactly<OvPicture>(*object);
    }));
}

int IndexSet::firstPhotoIndex(const OvPage& page) const {
    for (int index : m_order) {
        const OvPageObject* object = objectAt(page, index);
        if (!object) return -1;
        if (isPhoto(*object)) return index;
    }
    return -1;
}
