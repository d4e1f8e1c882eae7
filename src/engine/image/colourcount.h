#pragma once

#include <cstdint>
#include <span>
#include <unordered_set>

namespace Ov {

/// Tells drawings, logos and grey pictures from colour photos. Auto Enhance leaves the former as they are, on
/// the screen as in print.
class ColourCount {
public:
    /// Without a limit above 0 nothing has few colours.
    explicit ColourCount(int limit) : m_limit(limit) {}

    void add(std::span<const uint32_t> pixels) {
        for (size_t i = 0; i < pixels.size() && isFew(); ++i) {
            if (i == 0 || pixels[i] != pixels[i - 1]) m_colours.insert(pixels[i] & 0xffffff);
        }
    }
    bool isFew() const { return m_limit > 0 && m_colours.size() <= size_t(m_limit); }

private:
    int m_limit;
    std::unordered_set<uint32_t> m_colours;
};

}  // namespace Ov
