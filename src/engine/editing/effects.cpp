/*
 * Carries chosen colour effects over to the selected pictures. For each picture the wanted effects
 * are mixed from its own and the given ones, and it is written to only if they differ.
 */
#include "engine/editing/effects.h"

#include "engine/editing/spans.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"

namespace Ov {

namespace {

// Bits that aren't set leave the picture's own value: hue and opacity, 8 + 32 = 40, replace just
// these two.
ImageEffects mixed(ImageEffects effects, const ImageEffects& from, unsigned fields) {
    if (fields & EffectField::greyIndex) effects.greyIndex = from.greyIndex;
    if (fields & EffectField::duotoneClr1) effects.duotoneClr1 = from.duotoneClr1;
    if (fields & EffectField::duotoneClr2) effects.duotoneClr2 = from.duotoneClr2;
    if (fields & EffectField::hue) effects.hue = from.hue;
    if (fields & EffectField::saturation) effects.saturation = from.saturation;
    if (fields & EffectField::opacity) effects.opacity = from.opacity;
    return effects;
}

}  // namespace

bool applyEffects(EditedSpread& spread, const ImageEffects& effects, unsigned fields) {
    bool changed = false;
    for (const PlacedObject& placed : getSelectedWithPartners(spread)) {
        // Null for objects of another class, which are skipped.
        auto* picture = asExactly<OvPicture>(*placed.object);
        if (!picture || picture->isEffectsLocked()) continue;
        const ImageEffects wanted = mixed(picture->imageEffects, effects, fields);
        // Without this test, setting the same values again would count as a change.
        if (!wanted.differs(picture->imageEffects)) continue;
        picture->imageEffects = wanted;
        changed = true;
    }
    return changed;
}

}  // namespace Ov
