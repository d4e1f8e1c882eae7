// The colour effects of the selected pictures.
#pragma once

#include "engine/editing/editedspread.h"
#include "engine/values/imageeffects.h"

namespace Ov {

/// The fields of ImageEffects, to be joined with "|".
namespace EffectField {
enum : unsigned { greyIndex = 1, duotoneClr1 = 2, duotoneClr2 = 4, hue = 8, saturation = 16, opacity = 32 };
}

/// To those whose effects aren't locked, and their other halves. False when none has changed.
bool applyEffects(EditedSpread& spread, const ImageEffects& effects, unsigned fields);

}  // namespace Ov
