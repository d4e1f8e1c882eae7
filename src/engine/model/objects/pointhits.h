#pragma once

#include "engine/values/ovrect.h"
#include "engine/values/point.h"

namespace Ov {

class Image;
class ImageMask;

// What lies under a point, once that is turned as the object is. Borders belong to their rectangle.

/// For a mask stretched over the rectangle.
bool showsThrough(const ImageMask& mask, const OvRect& rect, const Point& point);
/// For an image stretched over the rectangle.
bool isOpaque(const Image& image, const OvRect& rect, const Point& point);

}  // namespace Ov
