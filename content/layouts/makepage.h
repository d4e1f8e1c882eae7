#pragma once

#include "design.h"
#include "engine/model/page/ovpage.h"
#include "engine/values/ovcolour.h"

class OvDoc;

/// The design as it stands on a right page of the project, or with index 0 on the front of its cover.
OvPage makePage(const Design& design, const OvDoc& project, int index);

/// The colour of texts that have no "ink".
inline constexpr const char* usualInk = "2b2b2b";

/// "rrggbb"
OvColour colourOf(const wxString& text);
