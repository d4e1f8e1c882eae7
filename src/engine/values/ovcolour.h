#pragma once

#include <wx/colour.h>
#include <wx/string.h>

#include <compare>
#include <cstdint>

namespace persist {
class ArchiveCursor;
}

/// A colour as plain numbers. The toolkit's colours share their data and count its users without a lock, so
/// they can't be copied on several threads; this one can, and becomes a toolkit colour where one is needed.
class OvColour {
public:
    constexpr OvColour() = default;
    constexpr OvColour(uint8_t red, uint8_t green, uint8_t blue, uint8_t alpha = 255)
        : r(red), g(green), b(blue), a(alpha) {}
    explicit OvColour(const wxColour& colour);
    operator wxColour() const { return wxColour(r, g, b, a); }

    /// Alpha plays no part in comparisons.
    constexpr bool operator==(const OvColour& other) const { return (*this <=> other) == 0; }
    constexpr std::strong_ordering operator<=>(const OvColour& other) const {
        if (auto order = r <=> other.r; order != 0) return order;
        if (auto order = g <=> other.g; order != 0) return order;
        return b <=> other.b;
    }

    /// Six lower-case hex digits, without a sign before them.
    wxString toHex() const;

    OvColour& brightenInPlace(int amount) { return *this = adjusted(amount); }
    OvColour brighten(uint8_t amount) const { return adjusted(amount); }
    /// Every channel plus the amount, which may be negative, kept within 0 to 255.
    OvColour adjusted(int amount) const;

    void serialize(persist::ArchiveCursor& archive);

    uint8_t r = 0;
    uint8_t g = 0;
    uint8_t b = 0;
    uint8_t a = 255;
};
