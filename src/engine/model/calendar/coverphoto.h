#pragma once

#include <optional>

#include "engine/values/ovrect.h"

class OvDoc;
class OvPageObject;

namespace Ov {

/// The room in which the next photo of a calendar's cover stands whole beside the title. None where it is to
/// fill that of the former one: it would lose little there, the user has made that one clearly smaller, the
/// title lies on it, or there is anything else but texts.
std::optional<OvRect> findRoomOnCover(const OvDoc& calendar, const OvPageObject& former,
                                      const OvPageObject& next);

}  // namespace Ov
