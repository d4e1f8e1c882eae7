// Where the handles of a selected object are drawn, and where they are grabbed. Window thread only.
#pragma once

#include <vector>

#include "engine/editing/drags/hit.h"
#include "engine/editing/drags/pageview.h"

class OvPageObject;

namespace Ov {

class EditedSpread;
class Image;

/// In pixels, before it is turned with its object about the middle of that.
struct Handle {
    Hit::Kind kind;
    Edges edges;         // that it moves
    const Image* image;  // as fine as the screen; empty when the branding lacks it
    OvRect place;        // of the image
    OvRect zone;         // edges included
};

/// The object that has handles for sizing and cropping: the only one selected, and no background. Null when
/// this page has none.
const OvPageObject* getObjectWithHandles(const EditedSpread& spread, int page);

/// Those that size it, then those that crop it or size its photo. A small object has them at its corners
/// only.
std::vector<Handle> placeHandles(const OvPageObject& object, const PageView& page);
/// That of the object selected last looks different.
Handle placeRotateHandle(const OvPageObject& object, const PageView& page, bool topmost);

}  // namespace Ov
