#pragma once

class OvPicture;

namespace Ov {

/// What the user is warned of on the page and in the list of warnings. Any thread.
enum class PrintQuality {
    good,
    fewPixels,  ///< for the size of the picture
    cutShort    ///< the end of the photo is missing from its file
};

/// Asks the file only once, so that painting doesn't wait for it, and again when the picture has learnt that
/// the photo has changed.
PrintQuality getPrintQuality(const OvPicture& picture);

}  // namespace Ov
