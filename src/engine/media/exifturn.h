#pragma once

namespace Ov::Media {

/// How a photo must be changed to stand upright, from the orientation tag that the camera left in it: first
/// mirrored from left to right, then turned. Whoever reads it through its item gets it upright.
struct ExifTurn {
    int rotation = 0;  // degrees clockwise
    bool isMirrored = false;

    /// Width and height of the file are the other way round.
    constexpr bool liesAcross() const { return rotation % 180 != 0; }

    /// 1 to 8; anything else is upright.
    static constexpr ExifTurn of(int orientation) {
        constexpr ExifTurn turns[] = {
            {}, {}, {0, true}, {180}, {180, true}, {270, true}, {90}, {90, true}, {270},
        };
        return orientation >= 0 && orientation <= 8 ? turns[orientation] : ExifTurn();
    }
};

}  // namespace Ov::Media
