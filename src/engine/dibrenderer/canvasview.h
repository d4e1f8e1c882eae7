#pragma once

class IndexSet;

namespace Ov {

/// What the canvas renderer asks the canvas it draws for. Window thread only.
class CanvasView {
public:
    /// The two canvases show a spread together.
    virtual bool isCurrentPageSpread() const = 0;
    virtual const IndexSet& getSelection() const = 0;
    /// The user drags whole objects.
    virtual bool isBodyHit() const = 0;

protected:
    ~CanvasView() = default;
};

}  // namespace Ov
