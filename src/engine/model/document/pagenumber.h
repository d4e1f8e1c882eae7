#pragma once

#include <wx/string.h>

#include <cstdint>

#include "engine/values/textstyledef.h"

namespace persist {
class ArchiveCursor;
}

enum class PageNumberPosition : int32_t { BottomCorner = 0, TopCorner = 1, BottomCentre = 2, TopCentre = 3 };

namespace Ov::PageObjects {

/// Whether and how the pages of a document carry their numbers. Not an object on a page.
class PageNumber {
public:
    PageNumber() = default;
    PageNumber(bool allowed, bool enabled, const TextStyleDef& textStyle, PageNumberPosition position,
               const wxString& preText, const wxString& postText);

    bool isShown() const { return allowed && enabled; }
    wxString formatLabel(int pageNumber) const;

    /// In the user's language; empty for a position that doesn't exist.
    wxString getPositionName() const;
    static PageNumberPosition positionFromName(const wxString& name);

    void serialize(persist::ArchiveCursor& archive);

    bool allowed = false;  // by the product
    PageNumberPosition position = PageNumberPosition::BottomCorner;
    bool enabled = false;  // by the user
    TextStyleDef textStyle;
    wxString preText;
    wxString postText;
};

}  // namespace Ov::PageObjects
