#include "engine/export/code39.h"

#include <string_view>

namespace Ov::Export {
namespace {

constexpr std::wstring_view characters = L"0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ-. *$/+%";

/// Bar, space, bar and so on from the highest of nine bits; a set one is wide.
constexpr unsigned patterns[] = {0x034, 0x121, 0x061, 0x160, 0x031, 0x130, 0x070, 0x025, 0x124, 0x064, 0x109,
                                 0x049, 0x148, 0x019, 0x118, 0x058, 0x00d, 0x10c, 0x04c, 0x01c, 0x103, 0x043,
                                 0x142, 0x013, 0x112, 0x052, 0x007, 0x106, 0x046, 0x016, 0x181, 0x0c1, 0x1c0,
                                 0x091, 0x190, 0x0d0, 0x085, 0x184, 0x0c4, 0x094, 0x0a8, 0x0a2, 0x08a, 0x02a};
static_assert(std::size(patterns) == characters.size());

constexpr double unitsPerCharacter = 13;  // six narrow elements, three wide ones, and the gap

}  // namespace

std::vector<Bar> code39Bars(const wxString& text) {
    std::vector<Bar> bars;
    int units = 0;
    const wxString capitals = text.Upper();
    for (const wchar_t character : capitals) {
        const size_t index = characters.find(character);
        if (index == characters.npos) continue;
        for (int bit = 8; bit >= 0; --bit) {
            const int width = patterns[index] >> bit & 1 ? 2 : 1;
            if (bit % 2 == 0) bars.push_back({units / unitsPerCharacter, width / unitsPerCharacter});
            units += width;
        }
        ++units;
    }
    return bars;
}

}  // namespace Ov::Export
