/*
 * Joins location, correction mark and screen key into one text, so that a change in one of them
 * leads to another cache entry.
 */
#include "engine/dibrenderer/caches/imagecachekey.h"

#include "engine/image/colourprofilestore.h"
#include "engine/media/imagereference.h"
#include "engine/model/objects/ovpicture.h"

namespace Ov {

wxString makeImageCacheKey(const OvPicture& picture) {
    return makeImageCacheKey(picture.getImageReference().location, picture.getAutoColourCorrection(),
                             ColourProfileStore::instance().getDisplayKey());
}

wxString makeImageCacheKey(const wxString& location, bool corrected, const wxString& display) {
    // "a.jpg", corrected, with the display key "X" gives "a.jpg_ACCX".
    return location + (corrected ? "_ACC" : "_NoACC") + display;
}

}  // namespace Ov
