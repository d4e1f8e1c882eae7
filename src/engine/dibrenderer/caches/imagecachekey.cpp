#include "engine/dibrenderer/caches/imagecachekey.h"

#include "engine/image/colourprofilestore.h"
#include "engine/media/imagereference.h"
#include "engine/model/objects/ovpicture.h"

namespace Ov {

wxString makeImageCacheKey(const OvPicture& picture) {
    return picture.getImageReference().location + (picture.getAutoColourCorrection() ? "_ACC" : "_NoACC") +
           ColourProfileStore::instance().getDisplayKey();
}

}  // namespace Ov
