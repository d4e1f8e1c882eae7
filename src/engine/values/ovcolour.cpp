/*
 * Moves colours between the toolkit's form, hex text and the archive, and shifts their brightness
 * with each channel held in range.
 */
#include "engine/values/ovcolour.h"

#include <algorithm>

#include "engine/persist/archivecursor.h"

// A toolkit colour that isn't set leaves the defaults, opaque black.
OvColour::OvColour(const wxColour& colour) {
    if (!colour.IsOk()) return;
    r = colour.Red();
    g = colour.Green();
    b = colour.Blue();
    a = colour.Alpha();
}

wxString OvColour::toHex() const {
    return wxString::Format("%02x%02x%02x", r, g, b);
}

OvColour OvColour::adjusted(int amount) const {
    const auto change = [amount](uint8_t channel) {
        // The sum is an int, so 250 + 10 is clamped from 260 to 255 before the cast could wrap it
        // to 4.
        return static_cast<uint8_t>(std::clamp(channel + amount, 0, 255));
    };
    return {change(r), change(g), change(b)};
}

void OvColour::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading()) {
        int32_t red = 0, green = 0, blue = 0;
        archive.read("r", red);
        archive.read("g", green);
        archive.read("b", blue);
        *this = OvColour(static_cast<uint8_t>(red), static_cast<uint8_t>(green), static_cast<uint8_t>(blue));
    } else {
        archive.write("r", int32_t{r});
        archive.write("g", int32_t{g});
        archive.write("b", int32_t{b});
    }
}
