#pragma once

#include <deque>
#include <vector>

#include "engine/commands/canvascmd.h"

namespace Ov {

/// Puts photos or a background on a page that is shown, and selects them.
class PicCmd : public CanvasCmd {
public:
    PicCmd(EditedSpread& spread, int page);
    ~PicCmd() override;

    /// Keeps a copy.
    void addObject(const OvPageObject& object);
    /// The objects that the first pictures replace, one each; a negative index stands for none.
    void setReplaced(const std::vector<int>& indices) { m_replaced = indices; }

private:
    bool run() override;
    void sortIntoPlaces(const std::deque<const OvPageObject*>& targets);
    bool isLockedOut(const OvPageObject& object) const;

    const int m_page;
    std::vector<int> m_replaced;
    std::vector<std::unique_ptr<OvPageObject>> m_objects;
};

}  // namespace Ov
