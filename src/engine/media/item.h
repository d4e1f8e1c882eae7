#pragma once

#include <wx/string.h>

#include <atomic>
#include <memory>

#include "engine/media/imagereference.h"

namespace Ov::Media {

enum class Kind {
    photo = 0,
    background = 1,
    frame = 2,
    template_ = 3,
    embellishment = 4,
    embellishmentPack = 5,
    graphic = 6,
    xml = 7,
    quickBook = 8,
    theme = 9,
    brandingImage = 10
};

/// What a package's "meta.xml" says of an item.
struct ItemInfo {
    ImageReference reference;
    wxString name;          // backgrounds are grouped by it, frames show it
    wxString packageTitle;  // frames are grouped by it
    wxString category;
    int orientationMask = 0;  // bits of PageFormat::getOrientationMask
    int sortOrder = 0;
    wxString productType;

    ItemInfo() = default;
    explicit ItemInfo(const ImageReference& reference) : reference(reference) {}
};

/// One piece of content: a photo on disk or an item of an installed package. Immutable but for the
/// embellishment flag, and held by shared pointers, so any thread may read it.
class Item {
public:
    Item(Kind kind, ItemInfo info) : m_kind(kind), m_info(std::move(info)) {}
    virtual ~Item() = default;
    Item(const Item&) = delete;
    Item& operator=(const Item&) = delete;

    Kind kind() const { return m_kind; }
    const ItemInfo& info() const { return m_info; }
    const ImageReference& reference() const { return m_info.reference; }

    virtual bool isImage() const { return false; }
    virtual bool isFrame() const { return false; }
    virtual bool isTemplate() const { return false; }

    /// Drops what can be made again, such as decoded previews.
    virtual void releaseCache() const {}

    bool isEmbellishment() const { return m_embellishment; }
    void setEmbellishment(bool on) const { m_embellishment = on; }

private:
    const Kind m_kind;
    const ItemInfo m_info;
    mutable std::atomic<bool> m_embellishment = false;
};

}  // namespace Ov::Media
