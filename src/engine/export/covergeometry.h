#pragma once

#include "engine/export/coverparts.h"
#include "engine/values/ovcolour.h"
#include "engine/values/ovrect.h"

class OvDoc;

namespace Ov::Export {

inline constexpr OvColour markGrey{127, 127, 127};
inline constexpr OvColour lightMarkGrey{175, 175, 175};

/// A short line to the right or downwards.
struct CoverMark {
    enum Direction { horizontal, vertical };
    Direction direction;
    double x;
    double y;
    double length;
    OvColour colour;
};

/// At the edges of the sheet, in line with the four sides of the window.
std::vector<CoverMark> marksAroundWindow(const OvRect& sheet, const OvRect& window);
/// The window that is cut out of the cover, moved by the margin origin; only a permanent mask has one.
std::optional<OvRect> findCoverWindow(const OvDoc& document);

/// Where everything lies on the sheet of one cover part, in millimetres.
class CoverGeometry {
public:
    /// The aspect is the width of the cover's image for its height, both with the bleed.
    CoverGeometry(const OvDoc& document, const CoverPartSpec& part, double aspect);

    OvRect partRect;
    double scale = 0;  ///< from the designed cover to the part
    OvRect spineRect;  ///< or the strip of a spiral binding
    OvRect backFlapRect;
    OvRect backCoverRect;
    OvRect frontFlapRect;
    OvRect imageRect;
    double bleed = 3;        ///< less than none where the sheet is turned in around boards
    double imageOffset = 3;  ///< by which the image moves left
    double logoScale = 1;
    std::optional<OvRect> stripRect;  ///< of the cover's colour, between front and back above each other
    std::vector<CoverMark> marks;
    std::vector<CoverMark> windowMarks;

private:
    void layOutTopBottom(const PageFormat& format);
    void layOutAroundSpine(const OvDoc& document, CoverPartType type, double imageWidth);
};

}  // namespace Ov::Export
