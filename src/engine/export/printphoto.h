#pragma once

#include <wx/gdicmn.h>

#include "engine/export/exportcontext.h"
#include "engine/image/resample.h"

class OvPicture;

namespace Ov::Export {

/// Hands out the pixels `wanted` of a picture's photo, the whole of which would fill `place`, row by row:
/// corrected, with the effects and the opacity, in the export profile. The export's log says what was done.
/// Throws ExpErr for a photo that can't be read, and Stopped. Any thread.
void loadPicture(ExportContext& context, int page, const OvPicture& picture, const OvRect& place,
                 const wxRect& wanted, const WriteRow& write);

}  // namespace Ov::Export
