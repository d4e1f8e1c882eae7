#pragma once

#include <wx/string.h>

#include <cstdint>

#include "engine/values/ovcolour.h"

namespace persist {
class ArchiveCursor;
}

namespace Ov {

/// The frame around a picture or placeholder: none, a coloured line, or a frame image of a package.
class FrameType {
public:
    enum Style : int32_t { none = 0, keyline = 1, image = 2 };

    FrameType() = default;
    FrameType(const OvColour& colour, double width) : style(keyline), colour(colour), width(width) {}
    explicit FrameType(const wxString& path) : style(image), path(path) {}
    bool operator==(const FrameType&) const = default;

    /// What files hold, where any unknown number counts as no frame.
    static int32_t normaliseStyle(int32_t style);
    void serialize(persist::ArchiveCursor& archive);

    int32_t style = none;
    wxString path;  // of the frame image, normally a "pkg://" reference
    OvColour colour;
    double width = 0;     // of the keyline, in millimetres
    int32_t version = 2;  // 1 for what older files hold
};

}  // namespace Ov
