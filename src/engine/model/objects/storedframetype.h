#pragma once

#include "engine/values/frametype.h"

namespace Ov {

/// The frame of a stored picture or placeholder. Old files hold bare values instead of the object.
FrameType readFrameType(persist::ArchiveCursor& archive);

}  // namespace Ov
