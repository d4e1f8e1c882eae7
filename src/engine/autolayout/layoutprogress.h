#pragma once

namespace Ov {

/// Hears how far the layout has come, and may cancel its searches. It is called on the thread that lays out.
/// This one does neither.
class LayoutProgress {
public:
    /// The values of one page's search run from 0 to this.
    static constexpr int searchRange = 64;

    virtual ~LayoutProgress() = default;
    virtual bool isCancelled() const { return false; }
    /// Only when the value has changed.
    virtual void reportProgress(int /*value*/) {}
    virtual void pageDone() {}
};

}  // namespace Ov
