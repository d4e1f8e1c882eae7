#pragma once

#include <memory>

#include "engine/media/item.h"
#include "engine/model/page/ovpage.h"
#include "engine/values/ovrect.h"

class OvPicture;
namespace Ov::DocType {
class Base;
}

namespace Ov::Media {

// What the items of the content store become on a page. Any thread; none of it asks the current document.

/// A background or an embellishment for this product; null for items that are no images or can't be read.
std::unique_ptr<OvPicture> makePicture(const Item& item, const DocType::Base& product);
/// The size of that picture at (0, 0), for the outline of a drag; all zero without one.
OvRect previewBox(const Item& item, const DocType::Base& product);
/// A page that shows the item inside the rectangle, for a thumbnail.
OvPage makeCanvasObject(const Item& item, const OvRect& rect);

}  // namespace Ov::Media
