#pragma once

#include <wx/string.h>

#include <cstdint>

#include "engine/values/ovrect.h"

namespace persist {
class ArchiveCursor;
}

/// Which page a product has: its shape, its size step and its binding edge.
class PageFormat {
public:
    enum Orientation : int32_t { landscape = 1, portrait = 2, square = 3 };

    PageFormat() = default;
    PageFormat(int32_t orientation, int32_t size, int32_t bindingEdge = 1)
        : orientation(orientation), size(size), bindingEdge(bindingEdge) {}
    bool operator==(const PageFormat&) const = default;

    /// The page in millimetres at (0, 0); all zero for a format that doesn't exist.
    OvRect getPageSize() const;
    /// The same page at (-15, -15).
    OvRect getOffsetPageRect() const;

    /// "LS", "PT" or "SQ", for keys and file names.
    wxString getCode() const { return codeOf(orientation); }
    static wxString codeOf(int orientation);
    /// The orientation of such a code in upper or lower case; throws a TextException for any other text.
    static int convert(const wxString& code);

    /// The translated word for the user; never part of a key.
    wxString getOrientationName() const;
    /// "A3", "A4" or "A5".
    wxString getSizeName() const;
    /// One bit for each orientation, so that content can name several.
    static int getOrientationMask(int orientation);

    /// What a file holds out of range takes the default instead.
    void serialize(persist::ArchiveCursor& archive);

    int32_t orientation = landscape;
    int32_t size = 2;  // 1 the largest, 3 the smallest
    int32_t bindingEdge = 1;
};
