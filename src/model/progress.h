#pragma once

namespace Ov {

/// Shows how far a long check has come; a progress dialog derives from it.
class Progress {
public:
    virtual ~Progress() = default;
    virtual void setRange(int count) = 0;
    virtual void step() = 0;
};

}  // namespace Ov
