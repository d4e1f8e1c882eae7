#pragma once

#include "engine/image/colourprofilestore.h"
#include "engine/values/ovcolour.h"

namespace Ov {

/// A colour of the document, which is meant in Adobe RGB, as the screen must show it to look like the print.
inline OvColour toScreenColour(const OvColour& colour) {
    return ColourProfileStore::instance().convertColourToMonitor(colour, ColourProfileStore::exportAdobeRGB);
}

}  // namespace Ov
