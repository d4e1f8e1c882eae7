#pragma once

#include "engine/settings/translate.h"

namespace Ov {

/// What to mind when choosing a folder of photos, in three lines. The desktop's chooser has only its title to
/// show it in, which takes the first.
inline wxString folderAdvice() {
    return translate(
        "Locate the folder containing your photos (JPEG, TIFF and PNG).\n"
        "Copy your photo files off CD/DVD or USB thumb drives before use.\n"
        "For advanced users, files with embedded ICC profiles are supported.");
}

}  // namespace Ov
