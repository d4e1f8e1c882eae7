#pragma once

namespace Ov {

/// From now on tool tips let clicks through to what they cover. A long one can lie over the next buttons, and
/// the toolkit leaves it open while the pointer is on it.
void letClicksThroughToolTips();

}  // namespace Ov
