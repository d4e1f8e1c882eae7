// What lies under the pointer on the pages shown.
#pragma once

#include <set>

#include "engine/editing/drags/hit.h"
#include "engine/editing/drags/pageview.h"
#include "engine/editing/editedspread.h"

namespace Ov {

struct HitOptions {
    bool withTextAreas = false;  // of all objects, before the objects themselves
    bool spaceDown = false;
    bool isDoubleClick = false;  // finds the page number, too, and texts before handles
    bool withGuides = false;     // the document remembers the one that is found
};

/// Handles are found wherever they lie, on the facing page and in the grey, too; all else on its page only.
Hit hitTest(const EditedSpread& spread, const PageViews& pages, const Point& pixel,
            const HitOptions& options);

/// The topmost object that can be selected there, -1 for none.
int objectAt(const EditedSpread& spread, const PageView& page, const Point& pixel, bool skipSelected = false);

using ObjectSet = std::set<const OvPageObject*>;

/// The object there if it may take a photo that is dropped on it, else -1.
int replaceTargetAt(const EditedSpread& spread, const PageView& page, const Point& pixel, bool skipSelected,
                    const ObjectSet& excluded = {});
/// What lay under a dragged object at the press, and is never replaced by it: a small move would do that.
ObjectSet collectObjectsUnderPoint(const EditedSpread& spread, const PageViews& pages, const Point& pixel);

}  // namespace Ov
