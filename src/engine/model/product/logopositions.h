#pragma once

#include <cstdint>

namespace Ov {
class XmlNode;
}

/// How high the maker's logos stand: 0 top, 1 middle, 2 bottom.
class LogoPositions {
public:
    static LogoPositions read(const Ov::XmlNode& element);

    int32_t onBackCover = 2;
    int32_t onBackFlap = 2;
    int32_t onFrontFlap = 2;
    int32_t onBackPage = 2;
};
