#pragma once

#include "app/layout/rulerbase.h"

namespace Ov {

/// Stands beside the left canvas and measures the current page.
class CanvasVertRuler : public RulerBase {
public:
    explicit CanvasVertRuler(CanvasPanel* panel) : RulerBase(panel, wxVERTICAL) {}

private:
    const Canvas& getCanvas() const override;
};

}  // namespace Ov
