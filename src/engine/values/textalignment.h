#pragma once

#include <cstdint>

namespace persist {
class ArchiveCursor;
}

/// How the lines of a text stand in their box. Project files and menus rely on these numbers.
enum class TextAlignment : int32_t { left = 0, right = 1, centre = 2 };

/// What files hold, where any unknown number counts as left.
constexpr TextAlignment textAlignmentFrom(int32_t stored) {
    return stored == 1 || stored == 2 ? static_cast<TextAlignment>(stored) : TextAlignment::left;
}

/// Stores it as a member: archive.writeObject("textAlignment", alignment).
void xml_serialize(TextAlignment& alignment, persist::ArchiveCursor& archive);
