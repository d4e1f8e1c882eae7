/*
 * Keys a picture by location and automatic colour correction, so that both versions get separate
 * entries.
 */
#include "dibrenderer/imagecachekey.h"

#include "media/imagereference.h"
#include "model/ovpicture.h"

namespace Ov {

wxString makeImageCacheKey(const OvPicture& picture) {
    return picture.getImageReference().location + (picture.getAutoColourCorrection() ? "_ACC" : "_NoACC");
}

}  // namespace Ov
