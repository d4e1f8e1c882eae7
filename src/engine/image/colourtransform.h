#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

namespace Ov {

/// Takes colours from one profile to another, an RGB one. Making one takes milliseconds, so the last ones are
/// kept. Any thread may use one.
class ColourTransform {
public:
    enum class Source { rgb, grey, cmyk };  // grey stands in the blue byte, CMYK in the order of the letters

    /// None when a profile can't be read or holds other colours.
    static std::shared_ptr<const ColourTransform> get(const std::vector<uint8_t>& source,
                                                      const std::vector<uint8_t>& destination,
                                                      Source kind = Source::rgb,
                                                      bool blackPointCompensation = false);

    ~ColourTransform();
    ColourTransform(const ColourTransform&) = delete;
    ColourTransform& operator=(const ColourTransform&) = delete;

    /// Leaves the fourth byte of the result alone. Both may be the same pixels.
    void convert(const uint32_t* from, uint32_t* to, size_t count) const;

private:
    explicit ColourTransform(void* handle) : m_handle(handle) {}

    void* m_handle;
};

}  // namespace Ov
