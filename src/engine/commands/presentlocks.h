#pragma once

#include <map>
#include <unordered_map>
#include <vector>

#include "engine/model/objects/ovpageobject.h"

class OvPage;

namespace Ov {

/// Pages by the numbers that a command knows them by.
using NumberedPages = std::map<int, OvPage*>;

/// Locks are no steps of undo, so a step leaves them as they are: what an object has been given or lost since
/// goes with it onto the pages that undo and redo put in place.
class PresentLocks {
public:
    /// Before the change, for every page that it may reach.
    void addPage(int number, OvPage& page);
    /// After it: the same objects are found again, wherever they stand by now. A layout puts copies in their
    /// place, which are known by what they show.
    void follow(const NumberedPages& inPlace);
    /// Before the pages are exchanged.
    void passOn(const NumberedPages& inPlace, const NumberedPages& kept);

private:
    struct Place {
        int page;
        int index;
    };
    struct Known {
        Place place;
        wxString content;
    };
    struct Object {
        Place kept;
        Place inPlace;
        PageObjectLocks locks;
    };

    std::unordered_map<const OvPageObject*, Known> m_before;
    std::vector<Object> m_objects;
};

}  // namespace Ov
