/*
 * A photobook whose cover is measured like an inner page: page 0 gets the plain page size too, and
 * the cover spread has no spine.
 */
#pragma once

#include "engine/model/doctypes/photobook.h"

namespace Ov::DocType::KVW {

/// A ready-made cover with a window, through which page 0 shows.
class WindowedPhotobook : public Product<WindowedPhotobook, Photobook> {
public:
    static constexpr const char* typeName = "KVW::WindowedPhotobook";
    static constexpr const char* productName = "WindowedPhotobook";
    using Product::Product;

    bool hasSpineInCoverSpread() const override { return false; }
    wxString getPageName(int page) const override { return Base::getPageName(page); }
    // The page number is ignored; the size follows the format passed in, whereas getFullPageRect
    // uses the book's own.
    OvRect getPageRectForFormat(int, const PageFormat& format) const override { return format.getPageSize(); }
    OvRect getFullPageRect(int) const override { return getPageFormat().getPageSize(); }
    int getMaskType() const override { return 2; }
};

}  // namespace Ov::DocType::KVW
