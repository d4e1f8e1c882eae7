#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/editing/effects.h"

namespace Ov {

/// Gives the selected pictures these fields of the effects; no step when they have them already.
class CanvasCmdPicEffects : public CanvasCmd {
public:
    CanvasCmdPicEffects(EditedSpread& spread, const ImageEffects& effects, unsigned fields)
        : CanvasCmd(spread, Changes::pictures), m_effects(effects), m_fields(fields) {}

private:
    bool run() override { return applyEffects(m_spread, m_effects, m_fields); }

    const ImageEffects m_effects;
    const unsigned m_fields;
};

}  // namespace Ov
