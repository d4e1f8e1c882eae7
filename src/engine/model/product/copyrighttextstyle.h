#pragma once

#include <wx/string.h>

#include <cstdint>

#include "engine/values/ovcolour.h"

namespace Ov {
class XmlNode;
}

/// How a copyright text is printed. Plain values: workers copy them, which toolkit fonts don't stand.
class CopyrightTextStyle {
public:
    static CopyrightTextStyle read(const Ov::XmlNode& element);

    bool enabled = false;
    wxString face;
    int32_t size = 0;  // points
    OvColour colour;
};
