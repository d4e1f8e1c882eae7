#pragma once

#include <optional>

#include "engine/values/ovrect.h"

class OvDoc;
class OvPage;
class OvPageObject;

namespace Ov {

/// After a change of the pages' size: each month looks as in a new calendar of its design, with every text
/// and photo where it was on it. `before` is the document as it was. Whatever lies beside month and photos
/// has already been carried along.
void layOutMonthsAgain(const OvDoc& before, OvDoc& document);

/// Letters may shrink less than the page. What stood below other words, or below those beside them as a date
/// does, goes further down then, but not off its photo, nor in a month onto the photo below it.
void keepWordsBelowEachOther(const OvPage& before, OvPage& page);

/// The room that a new calendar would give the next photo in place of the one that a month shows, or showed
/// there. None where it is to take that of the former one: the user has arranged it, anything else would come
/// to lie on the photo or beside it, or the design has no or several places. The calendar's cover counts as a
/// month, too: see coverphoto.h.
std::optional<OvRect> findRoomForNext(const OvDoc& document, const OvPage& month, const OvPageObject& former,
                                      const OvPageObject& next);

}  // namespace Ov
