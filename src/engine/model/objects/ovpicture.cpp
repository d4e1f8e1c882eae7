// What pictures are and what one may do with them.
#include "engine/model/objects/ovpicture.h"

#include "engine/media/imageitem.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/settings/appsettings.h"
#include "engine/text/textstyleid.h"
#include "engine/values/pageformat.h"
#include "engine/values/printmeasures.h"

using Ov::AppSettings;
using Ov::ObjectType;

namespace {

/// Where a side lies in the target: 0 at its start, 1 in the middle, 2 at its end.
double aligned(int place, double start, double room, double size, double overlap) {
    if (place == 0) return start - overlap;
    if (place == 1) return start + (room - size) / 2;
    return start + room - size + overlap;
}

}  // namespace

// One empty reference is shared by all pictures made without a location. It keeps m_imageReference
// from being null, which getImageReference relies on when it dereferences without a check.
OvPicture::OvPicture() : m_autoColourCorrection(AppSettings::getInstance().getACCApplyToNewPhotos()) {
    static const auto nowhere = std::make_shared<const ImageReference>();
    m_imageReference = nowhere;
}

OvPicture::OvPicture(const wxString& location, ObjectType objectType) : OvPicture() {
    m_imageReference = std::make_shared<const ImageReference>(location);
    // Second 0 is a valid time, so secondsOf gives 0 for a new picture and not the -1 that stands
    // for no time.
    m_timestamp = wxDateTime(time_t{0});
    setObjectType(objectType);
    // The turn is asked of the location in m_imageReference, so this has to come after the
    // reference is set.
    m_photoRotation = int(getPhotoRotation());
}

OvPicture::OvPicture(const wxString& location, double box, bool defaultFrame, ObjectType objectType)
    : OvPicture(location, objectType) {
    m_sizeKnown = fitToBox(box, defaultFrame);
}

// The photo is fitted twice because its dots per inch are known only once it has a size. If they
// are too few, the box shrinks in proportion: with a limit of 150, a box of 200 mm at 75 dots
// becomes 100 mm. A resolution that isn't positive leaves the first fit as it is.
OvPicture::OvPicture(const wxString& location, const PageFormat& format, ObjectType objectType)
    : OvPicture(location, objectType) {
    const double box = usualSide(format);
    m_sizeKnown = fitToBox(box, true);
    const double dpi = getCachedDpi();
    if (dpi > 0 && dpi < Ov::lowestGoodDpi) fitToBox(box * dpi / Ov::lowestGoodDpi, true);
}

OvPicture::OvPicture(const wxString& location, const OvRect& size, bool defaultFrame, ObjectType objectType)
    : OvPicture(location, objectType) {
    m_canBePlaceholder = false;
    // Only width and height of the given size count. Photo and crop both start at (0, 0) and are
    // equal, so the whole photo shows.
    m_crop = {0, 0, size.w, size.h};
    setStoredRect(m_crop);
    if (defaultFrame) m_frameType = usualFrame();
    captionFromPreferences();
}

OvPicture::OvPicture(const wxString& location, const OvRect& target, int position, double dpi, double scale,
                     bool withBleed, ObjectType objectType)
    : OvPicture(location, objectType) {
    lockSelect = objectType != ObjectType::free;
    m_isSwappable = false;
    m_canBePlaceholder = false;
    m_autoColourCorrection = false;
    const auto pixels = readPixelSize(Ov::Media::Resolution::any);
    m_sizeKnown = pixels.has_value();
    // An unreadable photo leaves rectangle and crop as they were, and isSizeKnown() tells callers
    // so.
    if (!pixels) return;

    // Pixels become inches, then millimetres: 3000 pixels at 300 dpi and a scale of 0.5 give 127
    // mm. The dpi is a divisor and must not be 0.
    OvRect rect(0, 0, pixels->width / dpi * 25.4 * scale, pixels->height / dpi * 25.4 * scale);
    // Taken before the picture is placed, because the original size and the crop both start at (0,
    // 0) and don't count from the page.
    m_originalRect = m_crop = rect;
    // The remainder is the column and the quotient the row: 5 is the right column of the middle
    // row. Any position outside 0 to 8 leaves the picture at (0, 0).
    if (position >= 0 && position < 9) {
        const double overlap = withBleed ? Ov::bleed : 0;
        rect.x = aligned(position % 3, target.x, target.w, rect.w, overlap);
        rect.y = aligned(position / 3, target.y, target.h, rect.h, overlap);
    }
    setStoredRect(rect);
}

// ---- What it is

int OvPicture::getItemKind() const {
    // Background is asked first, because a package background is an embellishment too and would
    // otherwise answer with its embellishment kind.
    if (m_isBackground) return 0;
    if (isEmbellishment()) return m_embellishmentKind;
    switch (getObjectType()) {
        case ObjectType::free:
        case ObjectType::fixed:
            return 1;
        case ObjectType::day:
        case ObjectType::emptyCell:
            return 3;
        case ObjectType::smallPhoto:
            return 4;
        default:
            return 0;
    }
}

// Switching this on also makes the picture a background and an embellishment. Switching it off
// clears this one flag and leaves the other two set.
void OvPicture::setBackgroundFromPackage(bool on) {
    m_isBackgroundFromPackage = on;
    if (!on) return;
    m_isBackground = true;
    setEmbellishment(true);
}

void OvPicture::setEmbellishment(bool on) {
    OvPageObject::setEmbellishment(on);
    // Switching the embellishment off again doesn't bring the colour correction back.
    if (on) m_autoColourCorrection = false;
}

bool OvPicture::canBePlaceholder() const {
    return m_canBePlaceholder && !isSpanned();
}

void OvPicture::setSpan(const SpanRecord& span) {
    m_span = span;
    // This overwrites whatever setAceFlag stored, with 1 or 0. It is worked out only here, so a
    // later setEmbellishment doesn't change it.
    m_aceFlag = isSpanned() || isEmbellishment();
}

// ---- What the user may do

bool OvPicture::canCrop() const {
    return isMovable() && !lockCrop;
}

bool OvPicture::canDelete() const {
    return isMovable() && !lockDelete;
}

bool OvPicture::canMove() const {
    return !m_isBackground && isMovable() && !lockMove;
}

// Differs from canMove in two ways: a background passes, and a spanned picture doesn't.
bool OvPicture::canMoveUnspanned() const {
    return isMovable() && !isSpanned() && !lockMove;
}

bool OvPicture::canAlign() const {
    return canMove() && !isSpanned();
}

bool OvPicture::canChangeLayer() const {
    return isMovable() && !lockLayers;
}

bool OvPicture::canRotate() const {
    return !m_isBackground && isMovable() && !lockRotate;
}

bool OvPicture::canRotateObjectType3() const {
    return !m_isBackground && getObjectType() == ObjectType::smallPhoto && !lockRotate;
}

bool OvPicture::canSpan() const {
    return !m_isBackground && isMovable() && !lockSpanPages;
}

bool OvPicture::canSetAsBackground() const {
    return !m_isBackground && isMovable() && !isEmbellishment();
}

bool OvPicture::canSetOrClearBackground() const {
    return isMovable() && !lockSetOrClearBackground;
}

// An embellishment normally takes no frame, but one that serves as background does. Whether the
// picture is movable plays no part.
bool OvPicture::canAddOrDeleteFrame() const {
    return (!isEmbellishment() || m_isBackground) && !isCalendarCell(getObjectType()) &&
           !lockAddOrDeleteFrame;
}

bool OvPicture::canApplyEffects() const {
    return canEnhance() && !isEffectsLocked();
}

bool OvPicture::canEnhance() const {
    return !isEmbellishment() && !m_isBackgroundFromPackage;
}

bool OvPicture::canReplace() const {
    return m_isSwappable && !m_isBackground && !lockReplaceMode;
}

// The test is one-sided: this picture must not span pages, and the other object must be an
// unspanned placeholder.
bool OvPicture::canSwapWith(const OvPageObject& other) const {
    return !isSpanned() && other.getSpan().direction == SpanRecord::none &&
           Ov::isExactly<Ov::PageObjects::PicturePlaceHolder>(other);
}

// ---- Caption

bool OvPicture::canEditText() const {
    return canHaveText() && !lockText;
}

bool OvPicture::canHaveText() const {
    return !isEmbellishment() && isMovable();
}

void OvPicture::clearText() {
    setText({});
}

void OvPicture::resetTextFromSource() {
    setText(getImageReference().baseName);
}

void OvPicture::applyCaptionStyle() {
    static const auto caption = std::make_shared<const Ov::TextStyleId>("caption");
    setTextStyle(caption);
    // The height is a copy, so a later change of the caption style reaches this picture only when
    // this runs again.
    const TextStyleDef& style = caption->getStyle();
    m_captionHeight = style.sizeInMillimetres();
    setTextAlignment(style.defaultAlign);
}

void OvPicture::captionFromPreferences() {
    applyCaptionStyle();
    // Without the preference the present text stays; style, height and alignment are set either
    // way.
    if (AppSettings::getInstance().getUseFilenameAsCaption()) resetTextFromSource();
}
