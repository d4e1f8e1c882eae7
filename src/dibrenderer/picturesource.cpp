/*
 * Reads the picture for each request and applies its effects. The answer is null when loading
 * isn't allowed or the store has no item.
 */
#include "dibrenderer/picturesource.h"

#include "dibrenderer/screenpicture.h"
#include "image/image.h"
#include "media/store.h"
#include "model/ovpicture.h"

namespace Ov {

std::shared_ptr<const Image> UncachedPictures::getImage(const OvPicture& picture, bool load) {
    const auto item =
        load ? Media::Store::instance().getImageItem(picture.getImageReference().location) : nullptr;
    return item ? withEffects(readForCanvas(picture, *item), picture.imageEffects) : nullptr;
}

}  // namespace Ov
