#pragma once

#include "engine/media/item.h"

namespace Ov {
class XmlDocument;
}

namespace Ov::Media {

/// An XML text of a package. It is parsed once; callers only read it, or copy its root.
class XmlItem : public Item {
public:
    using Item::Item;
    virtual std::shared_ptr<const XmlDocument> getDocument() const = 0;
};

}  // namespace Ov::Media
