#pragma once

namespace Ov::Media {

/// How a photo must be changed to stand upright, from the orientation tag that the camera left in it: first
/// mirrored from left to right, then turned. Reading a photo mirrors it, so that everybody else only turns.
struct ExifTurn {
    int rotation = 0;  // degrees clockwise
    bool isMirrored = false;

    /// 1 to 8; anything else is upright.
    static constexpr ExifTurn of(int orientation) {
        constexpr ExifTurn turns[] = {
            {}, {}, {0, true}, {180}, {180, true}, {270, true}, {90}, {90, true}, {270},
        };
        return orientation >= 0 && orientation <= 8 ? turns[orientation] : ExifTurn();
    }
};

}  // namespace Ov::Media
