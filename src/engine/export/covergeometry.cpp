/*
 * Works out where the parts of a cover lie on their printed sheet. The constructor takes the size
 * of the part from a table by family, orientation and paper size, and derives the scale from the
 * height of the image. It then places the spine and measures the image and the back cover from
 * there. Front and back on one sheet above each other have a layout of their own. The marks come
 * last, since they depend on the finished rectangles.
 */
#include "engine/export/covergeometry.h"

#include <numbers>

#include "engine/export/exportcontext.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/settings/appsettings.h"
#include "engine/values/point.h"

namespace Ov::Export {
namespace {

// Within CoverGeometry the plain name means the member, which differs for hard covers. This one
// keeps the designed bleed in reach.
constexpr double imageBleed = Ov::bleed;

/// A part without the margin of its sheet; hard and soft covers also without their spine.
struct Layout {
    double width;
    double height;
    double imageOffset = 0;
    double imageHeight = 0;  // of hard covers; others are as high as the part with its bleed
};

/// Landscape, portrait and square; each from A6 to A3.
using Layouts = Layout[3][4];

// clang-format off
constexpr Layouts dustJackets = {
    {{425, 110, 1.5},  {593, 154, 0},  {835, 217, -2},   {1181, 307, 0.5}},
    {{339, 153, -1},   {471, 216, -1}, {661, 304, -2.5}, {935, 430, -2.5}},
    {{339, 110, -1.5}, {469, 154, -1}, {661, 217, -2},   {935, 307, 0}}};
// The image is 30 lower than the part in all entries, such as 150 and 120. That is 15 at the top
// and at the bottom, in step with the bleed of -15 that the constructor sets.
constexpr Layouts hardCovers = {
    {{346, 150, 3.5, 120}, {472, 194, 3, 164},  {648, 257, 0.5, 227},  {900, 347, 1, 317}},
    {{260, 193, -1, 163},  {348, 256, -1, 226}, {474, 344, -2.5, 314}, {654, 470, -1, 440}},
    {{260, 150, 0.5, 120}, {348, 194, 0, 164},  {474, 257, -1.5, 227}, {654, 347, -1, 317}}};
constexpr Layouts softCovers = {
    {{296, 105, 2},   {420, 148, 0.5}, {594, 210}, {840, 297}},
    {{210, 148, 1},   {296, 210, 0.5}, {420, 297}, {594, 420}},
    {{210, 105, 1.5}, {296, 148, 0.5}, {420, 210}, {594, 297}}};
constexpr Layouts spirals = {
    {{301, 105, 2.5}, {425, 148, 2},   {599, 210}, {845, 297}},
    {{215, 148, 1},   {301, 210, 1},   {425, 297}, {599, 420}},
    {{215, 105, 2},   {301, 148, 1.5}, {425, 210}, {599, 297}}};
/// The offsets are the front's; a back has none.
constexpr Layouts spiralPages = {
    {{148, 105, 1},  {210, 148}, {297, 210}, {420, 297}},
    {{105, 148, -1}, {148, 210}, {210, 297}, {297, 420}},
    {{105, 105},     {148, 148}, {210, 210}, {297, 297}}};
// clang-format on

constexpr double logoFactors[] = {0.5, 1 / std::numbers::sqrt2, 1, std::numbers::sqrt2};

// The orientation picks the row and is clamped to 1 to 3, so that an unexpected value can't read
// outside the table. The column is the number of the CoverSize, which must keep its order from A6
// to A3.
Layout findLayout(const CoverPartSpec& part, const PageFormat& format) {
    const auto from = [&](const Layouts& layouts) {
        return layouts[std::clamp(format.orientation, 1, 3) - 1][int(part.size)];
    };
    switch (familyOf(part.type)) {
        case CoverFamily::dustJacket:
            return from(dustJackets);
        case CoverFamily::hard:
            return from(hardCovers);
        case CoverFamily::soft:
            return from(softCovers);
        case CoverFamily::spiral:
            return from(spirals);
        case CoverFamily::spiralBack:
            return {from(spiralPages).width, from(spiralPages).height};
        default:
            // Only spiral fronts get here: the constructor deals with the other two families
            // before it asks for a layout.
            return from(spiralPages);
    }
}

double flapWidth(const PageFormat& format) {
    return format.size == 1 ? 154.1 : format.size == 2 ? 109 : 0;
}

}  // namespace

// Gives eight marks, two for each side of the window. The sheet has to begin at 0: on one 100
// wide, the horizontal marks start at 0 and at 97, so that the right one ends at the edge.
std::vector<CoverMark> marksAroundWindow(const OvRect& sheet, const OvRect& window) {
    constexpr double length = 3;
    std::vector<CoverMark> marks;
    for (const double y : {window.y, window.y + window.h}) {
        for (const double x : {0.0, sheet.x + sheet.w - length})
            marks.push_back({CoverMark::horizontal, x, y, length, lightMarkGrey});
    }
    for (const double y : {0.0, sheet.y + sheet.h - length}) {
        for (const double x : {window.x, window.x + window.w})
            marks.push_back({CoverMark::vertical, x, y, length, lightMarkGrey});
    }
    return marks;
}

std::optional<OvRect> findCoverWindow(const OvDoc& document) {
    if (!hasPermanentMask(document)) return {};
    const OvRect mask = document.getDocType().getMask(0).rect;
    const Point origin = document.getMarginOrigin(0);
    return OvRect(mask.x + origin.x, mask.y + origin.y, mask.w, mask.h);
}

CoverGeometry::CoverGeometry(const OvDoc& document, const CoverPartSpec& part, double aspect) {
    const DocType::Base& product = document.getDocType();
    const PageFormat& format = product.getPageFormat();
    const OvRect page = format.getPageSize();
    const CoverFamily family = familyOf(part.type);
    logoScale =
        logoFactors[int(part.size)] * AppSettings::getInstance().getCoverLogoScale(product.getTypeName());
    // A part without a family keeps this sheet of bare margins and a scale of 0.
    partRect = {0, 0, 2 * sheetMargin, 2 * sheetMargin};
    if (family == CoverFamily::none) return;

    if (family == CoverFamily::spiralTopBottom) {
        layOutTopBottom(format);
    } else {
        const Layout layout = findLayout(part, format);
        const double imageHeight =
            family == CoverFamily::hard ? layout.imageHeight : layout.height + 2 * imageBleed;
        // Has to be set before layOutAroundSpine and the image's rectangle, which both take their
        // upper margin from it.
        if (family == CoverFamily::hard) bleed = -15;
        partRect.w += layout.width;
        partRect.h += layout.height;
        imageOffset = layout.imageOffset;
        // Both heights include the bleed, so the designed page with its bleed fills the image
        // exactly.
        scale = imageHeight / (page.h + 2 * imageBleed);
        // The strip holds the scaled bleed, which the image's position takes off again. The image
        // of such a page thus begins at slug - imageOffset, whatever the scale is.
        if (family == CoverFamily::spiralFront || family == CoverFamily::spiralBack)
            spineRect = {0, 0, scale * imageBleed + slug, partRect.h};
        else
            layOutAroundSpine(document, part.type, imageHeight * aspect);
        // The front begins at the spine, and its bleed lies under it.
        imageRect = {spineRect.x + spineRect.w - scale * imageBleed - imageOffset, sheetMargin - bleed,
                     (page.w + 2 * imageBleed) * scale, imageHeight};
    }

    if (family == CoverFamily::hard) {
        constexpr double length = 10;
        for (const double y : {imageRect.y + sheetMargin, imageRect.y + imageRect.h - sheetMargin}) {
            for (const double x : {0.0, partRect.w - length})
                marks.push_back({CoverMark::horizontal, x, y, length, markGrey});
        }
    }
    // Needs the final width of the part, to which the spine may have been added, and the scaled
    // image.
    if (const auto window = findCoverWindow(document)) {
        windowMarks = marksAroundWindow(
            partRect, {imageRect.x + (window->x - (sheetMargin - bleed)) * scale,
                       partRect.h - (window->y + window->h) * scale, window->w * scale, window->h * scale});
    }
}

// Lays out the front above the back on one sheet. The sizes are fixed, and only the square format
// differs from the others.
void CoverGeometry::layOutTopBottom(const PageFormat& format) {
    const bool isSquare = format.orientation == PageFormat::square;
    const double width = isSquare ? 210 : 297, imageHeight = 216;
    partRect.w += width;
    partRect.h += 424.5;
    imageRect = {slug, slug, width + 2 * imageBleed, imageHeight};
    backCoverRect = {slug, isSquare ? 218.5 : 216.5, imageRect.w, imageHeight};
    if (isSquare) imageOffset = 5;
    scale = imageHeight / (format.getPageSize().h + 2 * imageBleed);
    spineRect = {10, 0, 0, 0};
    // Lies across the lower edge of the front's image, 1.5 above it and 1.5 below.
    stripRect = OvRect(imageRect.x, imageRect.y + imageRect.h - 1.5, imageRect.w, 3);
}

// Expects partRect to have the size of the layout already, and leaves it wider for hard and soft
// covers. The image's width serves the back cover, which ends where the spine begins.
void CoverGeometry::layOutAroundSpine(const OvDoc& document, CoverPartType type, double imageWidth) {
    constexpr double spiralStrip = 5;
    const CoverFamily family = familyOf(type);
    const double spine = family == CoverFamily::spiral ? spiralStrip : document.getSpineWidth(int(type));
    // Must come before the spine is centred. A part 390 wide with a spine of 10 grows to 400, and
    // the spine then stands at 195.
    if (family == CoverFamily::hard || family == CoverFamily::soft) partRect.w += spine;
    spineRect = {(partRect.w - spine) / 2, 0, spine, partRect.h};

    // A negative bleed makes this margin larger. For hard covers it is sheetMargin + 15, which
    // leaves the height of their image.
    const double margin = sheetMargin - bleed, height = partRect.h - 2 * margin;
    const double flap =
        family == CoverFamily::dustJacket ? flapWidth(document.getDocType().getPageFormat()) : 0;
    backCoverRect = {spineRect.x - imageWidth, margin, imageWidth, height};
    backFlapRect = {margin, margin, bleed + flap, height};
    // Ends at partRect.w - margin, as far from the right edge as the back flap begins from the
    // left.
    frontFlapRect = {partRect.w - flap - sheetMargin, margin, bleed + flap, height};
}

}  // namespace Ov::Export
