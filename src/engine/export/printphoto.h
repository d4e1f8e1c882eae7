#pragma once

#include <wx/gdicmn.h>

#include "engine/export/exportcontext.h"

class OvPicture;

namespace Ov::Export {

/// The pixels `wanted` of a picture's photo, the whole of which would fill `place`: corrected, with the
/// effects and the opacity, in the export profile. The export's log says what was done. Throws ExpErr for a
/// photo that can't be read, and Stopped. Any thread.
Image loadPicture(ExportContext& context, int page, const OvPicture& picture, const OvRect& place,
                  const wxRect& wanted);

}  // namespace Ov::Export
