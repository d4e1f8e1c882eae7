#pragma once

namespace Ov {

/// What a template brings under this tag is part of its design: it goes when the next template comes.
inline constexpr char decorationTag[] = "templateDecoration";

}  // namespace Ov
