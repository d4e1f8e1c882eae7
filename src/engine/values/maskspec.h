#pragma once

#include <wx/string.h>

#include "engine/values/ovrect.h"

/// The part of a page that stays visible in the finished product, with the label drawn beside its outline.
class MaskSpec {
public:
    MaskSpec() = default;
    MaskSpec(const OvRect& rect, const wxString& label) : rect(rect), label(label), valid(true) {}

    OvRect rect{-1, -1, -1, -1};
    wxString label;
    bool valid = false;
};
