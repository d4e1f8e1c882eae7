#pragma once

#include <memory>

#include "engine/model/objects/ovpageobject.h"

/// Keeps a copy of a page object beyond the life of its page; copies of this own copies of that.
class ClonedPageObject {
public:
    ClonedPageObject() = default;
    explicit ClonedPageObject(const OvPageObject& object) : object(object.clone()), flag(true) {}
    ClonedPageObject(const ClonedPageObject& other)
        : object(other.object ? other.object->clone() : nullptr), flag(other.flag) {}
    ClonedPageObject(ClonedPageObject&&) noexcept = default;
    ClonedPageObject& operator=(ClonedPageObject other) noexcept {
        object = std::move(other.object);
        flag = other.flag;
        return *this;
    }

    std::unique_ptr<OvPageObject> object;  // may be null
    bool flag = false;                     // for the owner's use; set when made from an object
};
