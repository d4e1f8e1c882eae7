/*
 * Does the arithmetic for placing rectangles on a page: aligning, fitting, turning and growing
 * them, and writing them as text or archive entries and back. The geometry works on copies and
 * returns new rectangles, while fromText and serialize write into the object itself. Angles arrive
 * in degrees and become radians just before the trigonometry. The one shared state is the source
 * of the rotation threshold, which snapRotatedBounds asks on each call.
 */
#include "engine/values/ovrect.h"

#include <atomic>
#include <cmath>
#include <cstdlib>
#include <numbers>

#include "engine/core/textlists.h"
#include "engine/core/texts.h"
#include "engine/persist/archivecursor.h"

namespace {

// Atomic, so that one thread may set the source while others read it.
std::atomic<OvRect::RotationThresholdSource> rotationThresholdSource = nullptr;

int rotationThreshold() {
    // Loaded once, so the test and the call see the same pointer even if another thread changes it
    // in between.
    const auto source = rotationThresholdSource.load();
    return source ? source() : 45;
}

double toRadians(double degrees) {
    return degrees * std::numbers::pi / 180;
}

wxString joinNumbers(const OvRect& rect, int decimals, const wxString& separator) {
    wxString text;
    for (double number : {rect.x, rect.y, rect.w, rect.h}) {
        if (!text.empty()) text += separator;
        text += Ov::doubleToString(number, decimals);
    }
    return text;
}

enum AlignCommand {  // the "Align to page" menu
    alignTopLeft = 10045,
    alignTopRight = 10047,
    alignBottomLeft = 10050,
    alignBottomRight = 10052,
    alignVerticalCentre = 10053,
    alignHorizontalCentre = 10054,
    alignCentre = 10055,
    alignTop = 10056,
    alignBottom = 10057,
    alignLeft = 10058,
    alignRight = 10059,
};

}  // namespace

void OvRect::setRotationThresholdSource(RotationThresholdSource source) {
    rotationThresholdSource = source;
}

OvRect OvRect::fromPoints(const wxPoint& a, const wxPoint& b) {
    // The subtraction runs in double, because the distance between two int coordinates can be too
    // large for an int.
    return OvRect(std::min(a.x, b.x), std::min(a.y, b.y), std::abs(double(a.x) - b.x),
                  std::abs(double(a.y) - b.y));
}

// All candidate edges are worked out first and each command picks from them; the size stays as it
// is. On a reference from 0 with width 210, a width of 50 gets x = 160 at the right and x = 80 in
// the middle.
OvRect OvRect::alignByCommand(int commandId, const OvRect& reference) const {
    const double left = reference.x;
    const double right = reference.x + reference.w - w;
    const double middle = reference.x + reference.w * 0.5 - w * 0.5;
    const double top = reference.y;
    const double bottom = reference.y + reference.h - h;
    const double centre = reference.y + reference.h * 0.5 - h * 0.5;
    switch (commandId) {
        case alignTopLeft:
            return {left, top, w, h};
        case alignTopRight:
            return {right, top, w, h};
        case alignBottomLeft:
            return {left, bottom, w, h};
        case alignBottomRight:
            return {right, bottom, w, h};
        // Centring vertically changes y alone, and the horizontal case below changes x alone.
        case alignVerticalCentre:
            return {x, centre, w, h};
        case alignHorizontalCentre:
            return {middle, y, w, h};
        case alignCentre:
            return {middle, centre, w, h};
        case alignTop:
            return {x, top, w, h};
        case alignBottom:
            return {x, bottom, w, h};
        case alignLeft:
            return {left, y, w, h};
        case alignRight:
            return {right, y, w, h};
        default:
            return *this;
    }
}

wxString OvRect::toText() const {
    return joinNumbers(*this, 6, ",");
}

wxString OvRect::toDisplayText() const {
    return joinNumbers(*this, 2, ", ");
}

bool OvRect::fromText(const wxString& text) {
    const std::vector<wxString> pieces = Ov::splitText(text, ",");
    // The count is tested first, so a text with too few or too many pieces changes nothing.
    return pieces.size() == 4 && Ov::stringToDouble(pieces[0], x) && Ov::stringToDouble(pieces[1], y) &&
           Ov::stringToDouble(pieces[2], w) && Ov::stringToDouble(pieces[3], h);
}

void OvRect::serialize(persist::ArchiveCursor& archive) {
    // Pointers to the members let one loop serve both directions, so loading and storing can't
    // come to use different keys.
    for (auto [key, number] : {std::pair{"x", &x}, {"y", &y}, {"w", &w}, {"h", &h}}) {
        if (archive.loading()) {
            archive.read(key, *number);
        } else {
            archive.write(key, *number);
        }
    }
}

OvRect OvRect::swapSizeAboutCentre() const {
    // The centre stays: 100 by 40 at (0, 0) becomes 40 by 100 at (30, -30).
    return {x + w / 2 - h / 2, y + h / 2 - w / 2, h, w};
}

OvRect OvRect::snapRotatedBounds(double angle) const {
    // A turn to the left is one to the right by the rest of the circle.
    const double turn = std::fmod(std::fmod(angle, 360) + 360, 360);
    const double rest = std::fmod(turn, 90);
    // With a threshold of 45, an angle of -30 becomes 330: three quarters and a rest of 60, which
    // counts as a fourth, so the shape stays. A rest equal to the threshold doesn't count.
    const int quarters = int((turn - rest) / 90) + (rest > rotationThreshold() ? 1 : 0);
    return quarters % 2 ? swapSizeAboutCentre() : *this;
}

OvRect OvRect::rotatedSize(const OvRect& aspect, double angle) const {
    const double acute = Ov::acuteAngle(angle);
    double width;
    double height;
    // Without a turn the proportions decide which side is the limit: 3 to 2 in a square of 100
    // gets the full width and a height of 66.7.
    if (acute == 0) {
        const double ratio = aspect.w / aspect.h;
        const bool widthLimits = ratio > w / h;
        width = widthLimits ? w : h * ratio;
        height = widthLimits ? w / ratio : h;
    } else if (acute == 90) {
        // The shape stands on its side, so its height runs along the width of this rectangle. For
        // 3 to 2 in 90 by 60 the result is 60 wide and 40 high before the turn.
        const double ratio = aspect.h / aspect.w;
        const bool widthLimits = ratio > w / h;
        height = widthLimits ? w : h * ratio;
        width = widthLimits ? w / ratio : h;
    } else {
        const double turn = toRadians(acute);
        const double slope = std::atan2(aspect.h, aspect.w);  // of the diagonal, whose length is looked for
        // Turned, a diagonal d covers d * sin(turn + slope) in height and d * cos(slope - turn) in
        // width. This is the d that fills the height, cut to a whole number.
        const double upright = std::trunc(h / std::sin(turn + slope));
        // The second test comes down to upright * cos(slope - turn) < w: the shape that fills the
        // height also fits the width. Dividing by the sine needs a turn above 0, which the first
        // branch has taken care of.
        const bool heightLimits =
            turn + slope > std::atan2(h, w) &&
            (w - std::cos(turn + slope) * upright) / (2 * std::sin(turn)) > std::sin(slope) * upright;
        const double diagonal = heightLimits ? upright : w / std::cos(slope - turn);
        width = std::cos(slope) * diagonal;
        height = std::sin(slope) * diagonal;
    }
    return {x + w / 2 - width / 2, y + h / 2 - height / 2, width, height};
}

OvRect OvRect::rotationBounds(double growth, double angle, int anchor) const {
    const double turn = toRadians(angle);
    const double slope = std::atan2(h, w);
    const double alongDiagonal = growth * std::hypot(w, h) / 2;
    const double alongWidth = growth * w / 2;
    const double alongHeight = growth * h / 2;

    // The centre moves away from the anchor.
    double centreX = x + w / 2;
    double centreY = y + h / 2;
    const auto move = [&](double distance, double directionX, double directionY) {
        centreX += distance * directionX;
        centreY += distance * directionY;
    };
    switch (anchor) {
        case 0:
            move(alongDiagonal, std::cos(turn + slope), std::sin(turn + slope));
            break;
        case 1:
            move(alongHeight, -std::sin(turn), std::cos(turn));
            break;
        case 2:
            move(alongDiagonal, -std::cos(slope - turn), std::sin(slope - turn));
            break;
        case 3:
            move(alongWidth, std::cos(turn), std::sin(turn));
            break;
        case 5:
            move(-alongWidth, std::cos(turn), std::sin(turn));
            break;
        case 6:
            move(alongDiagonal, std::cos(slope - turn), -std::sin(slope - turn));
            break;
        case 7:
            move(alongHeight, std::sin(turn), -std::cos(turn));
            break;
        case 8:
            move(-alongDiagonal, std::cos(turn + slope), std::sin(turn + slope));
            break;
        // Anchor 4 is the middle and ends here: the centre stays and the growth spreads evenly to
        // all sides.
        default:
            break;
    }
    const double width = w * (1 + growth);
    const double height = h * (1 + growth);
    return {centreX - width / 2, centreY - height / 2, width, height};
}

OvRect::Fit OvRect::fitScale(const OvRect& inner, const OvRect& outer) {
    // A relatively wider outer rectangle is limited by its height. A square of 100 in 200 by 100
    // gets scale 1 and offsetX 50. The positions of both play no part.
    if (outer.w / outer.h > inner.w / inner.h) {
        const double scale = outer.h / inner.h;
        return {scale, (outer.w - scale * inner.w) / 2, 0};
    }
    const double scale = outer.w / inner.w;
    return {scale, 0, (outer.h - scale * inner.h) / 2};
}

namespace Ov {

bool compareFirstDouble(const OvRect& a, const OvRect& b) {
    return a.x < b.x;
}
bool compareRectY(const OvRect& a, const OvRect& b) {
    return a.y < b.y;
}
bool compareRectRight(const OvRect& a, const OvRect& b) {
    return a.x + a.w < b.x + b.w;
}
bool compareRectBottom(const OvRect& a, const OvRect& b) {
    return a.y + a.h < b.y + b.h;
}

// The direction doesn't matter, so the sign is dropped first: -30 gives 30, 135 gives 45, 200
// gives 20 and 300 gives 60.
double acuteAngle(double angle) {
    const double turn = std::fmod(std::abs(angle), 360);
    if (turn >= 270) return 360 - turn;
    if (turn >= 180) return turn - 180;
    return turn > 90 ? 180 - turn : turn;
}

int clipOutcode(double x, double y, double left, double top, double right, double bottom) {
    const int horizontal = x < left ? 1 : x > right ? 2 : 0;
    const int vertical = y < top ? 4 : y > bottom ? 8 : 0;
    // Each value has a bit of its own, so the sum stays unambiguous: beyond the top left corner it
    // is 5.
    return horizontal + vertical;
}

int roundHalfUp(double value) {
    // For -2.5 the floor is -3 and the remainder 0.5 adds one, where std::round would give -3.
    const double below = std::floor(value);
    return int(below) + (value - below >= 0.5 ? 1 : 0);
}

}  // namespace Ov
