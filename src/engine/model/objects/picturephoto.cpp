// The photo of a picture: its size, its quality, warnings about it and how it is drawn.
#include <wx/filefn.h>

#include <mutex>
#include <utility>

#include "engine/core/messagetext.h"
#include "engine/media/photoheaderstore.h"
#include "engine/media/picframe.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photocut.h"
#include "engine/model/objects/coveredplace.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/pageimage.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/values/pageformat.h"
#include "engine/values/rects.h"

using Ov::translate;
using Ov::Media::Resolution;

namespace {

constexpr double photoSide = 127;  // millimetres, of the longer side
// Limit for the difference between two ratios of width to height: 1.500 and 1.504 count as the
// same shape, 1.500 and 1.510 don't.
constexpr double sameProportions = 0.005;
constexpr double nearlyAll = 0.9;  // of a photo, or of its place where the program has cropped it to that

std::shared_ptr<const Ov::Media::ImageItem> itemOf(const wxString& location) {
    return Ov::Media::Store::instance().getImageItem(location);
}

/// The photo at (0, 0) with that longer side.
OvRect fitted(const OvPicture::PixelSize& pixels, double box) {
    // Both sides get the same scale, so 6000 by 4000 pixels in a box of 120 become 120 by 80. The
    // pixels must be positive, which readPixelSize sees to.
    const double scale = box / std::max(pixels.width, pixels.height);
    return {0, 0, pixels.width * scale, pixels.height * scale};
}

bool hasProportionsOf(const OvRect& photo, const OvPicture::PixelSize& pixels) {
    return std::abs(photo.w / photo.h - pixels.width / pixels.height) < sameProportions;
}

/// Negative when one of them isn't known.
double dotsPerInch(double pixels, double millimetres) {
    return pixels > 0 && millimetres > 0 ? pixels / millimetres * 25.4 : -1;
}

// The photos of which the user knows that they can't be read
std::mutex s_reportedMutex;
// Guarded by s_reportedMutex. It holds locations, so several pictures of one unreadable photo give
// a single notice.
std::set<wxString> s_reported;

}  // namespace

// ---- Size

std::optional<OvPicture::PixelSize> OvPicture::readPixelSize(Resolution resolution) const {
    // A returned size has two positive sides, so callers may divide by them. Any failure ends in
    // reportUnreadable, so merely asking for a size can bring up a notice.
    const wxString& location = getImageReference().location;
    const auto item = itemOf(location);
    const auto size = item ? item->getPixelSize(resolution) : std::nullopt;
    if (size && size->width > 0 && size->height > 0)
        return PixelSize{double(size->width), double(size->height)};
    reportUnreadable();
    return std::nullopt;
}

void OvPicture::ensurePixelSize() const {
    // A width of 0 means not yet read. A failed read leaves it so, and the next call tries again.
    if (m_pixelSize.width > 0) return;
    if (const auto size = readPixelSize(Resolution::print)) m_pixelSize = *size;
}

void OvPicture::reportUnreadable() const {
    // A file for which the store has no item is passed over without a notice.
    if (getImageReference().isFile() && !Ov::Media::Store::instance().hasItem(getImageReference().location))
        return;
    const wxString& location = getImageReference().location;
    {
        // The lock ends with this block, before the notice is posted. insert adds the location and
        // tells in the same step whether it is new.
        const std::lock_guard lock(s_reportedMutex);
        if (!s_reported.insert(location).second) return;
    }
    const wxString text = translate(
        "1 - The selected photo cannot be loaded.  You may wish to try resaving the file from your graphics "
        "program.\n\n%s",
        location);
    // The text is captured by value: the lambda runs later and must not depend on this picture,
    // which may be gone by then.
    Ov::runOnGuiThreadLater([text] {
        Ov::postNotice(Ov::wrapMessageText(text, 340), translate("File load error"), Ov::NoticeKind::error);
    });
}

void OvPicture::forgetUnreadable() {
    const std::lock_guard lock(s_reportedMutex);
    s_reported.clear();
}

double OvPicture::usualSide(const PageFormat& format) {
    return format.size == 1 ? 180 : photoSide;
}

Ov::FrameType OvPicture::usualFrame() {
    Ov::AppSettings& settings = Ov::AppSettings::getInstance();
    const Ov::FrameType frame = settings.getDefaultFrame();
    if (frame.style != Ov::FrameType::image || Ov::PicFrame::isFrameReference(frame.path)) return frame;
    settings.setDefaultFrame({});
    return {};
}

bool OvPicture::fitToBox(double box, bool defaultFrame) {
    const auto size = readPixelSize(Resolution::any);
    if (!size) return false;
    if (getImageReference().isFile()) m_pixelSize = *size;  // a photo file has but one size
    updateTimestamp();  // or the photo would count as changed once the project is opened again
    // The crop covers the whole photo, so the picture starts uncropped with its corner at (0, 0).
    m_originalRect = m_crop = fitted(*size, box);
    setStoredRect(m_crop);
    if (defaultFrame) m_frameType = usualFrame();
    captionFromPreferences();
    return true;
}

// True only when the picture got a new place. False means that the old place was kept or that the
// size couldn't be read; in the second case the new reference already stands, with size and date
// cleared.
bool OvPicture::replacePhoto(const wxString& location) {
    m_imageReference = std::make_shared<const ImageReference>(location);
    m_pixelSize = {};
    m_timestamp = wxDateTime(time_t{0});
    const auto size = readPixelSize(Resolution::any);
    if (!size) return false;
    m_sizeKnown = true;
    if (m_isUpright) {
        m_photoRotation = int(getPhotoRotation());
    } else {
        applyPhotoRotation();
    }
    const OvRect photo = getStoredRect();
    // Three outcomes for a place of ratio 1.5. A photo of 1.502 keeps the place and has its date
    // stored. One of 1.45 keeps the place but leaves the date cleared, so the next updateTimestamp
    // can report a change. One of 0.67 gets a new place with a longer side of 127.
    const double difference = std::abs(photo.w / photo.h - size->width / size->height);
    const bool keepsPlace = difference <= 0.1;
    // In a place of nearly its proportions it still counts as changed, and gets its own at the next check.
    if (!keepsPlace || difference < sameProportions) updateTimestamp();
    if (keepsPlace) return false;
    // Taken before the place changes, because giveRoom is handed the room of the old one.
    const OvRect room = Ov::roomOf(*this);
    m_originalRect = m_crop = fitted(*size, photoSide);
    setStoredRect({photo.x, photo.y, m_crop.w, m_crop.h});
    Ov::giveRoom(*this, room);
    return true;
}

// Gives the stored rectangle the proportions of the file, inside the old one and about its middle,
// and then shows about the same part again. False if the proportions already fit, the old
// rectangle is empty or no size is known. m_pixelSize is renewed even when the proportions fit.
bool OvPicture::matchPhotoAspect(bool fullSize) {
    const auto size = readPixelSize(fullSize ? Resolution::print : Resolution::any);
    if (!size) return false;
    m_pixelSize = *size;
    const OvRect old = getStoredRect();
    if (!(old.w > 0 && old.h > 0)) return false;
    if (hasProportionsOf(old, *size)) return false;
    const double proportion = size->width / size->height;
    const double oldProportion = old.w / old.h;
    // What the picture shows, and whether it is cropped, covered or cut by the page, is read
    // before setStoredRect and resetCrop overwrite it.
    const OvRect shown = getRect();
    const bool isCropped = !isUncropped();
    const bool isPart = Ov::areaOf(shown) < nearlyAll * Ov::areaOf(old);
    const bool keepsPlace =
        Ov::getCoveredPlace(*this) || (isPart && Ov::hasOwnCrop(*this)) || (isCropped && hasKritterFrame());
    const bool isCutByPage = Ov::isCutByPage(*this);

    const auto document = Ov::currentDocument();
    m_originalRect = fitted(*size, document ? usualSide(document->getDocType().getPageFormat()) : photoSide);
    OvRect photo = old;
    // The side that is too long gets shortened, so the new rectangle stays within the old one. A
    // place of 120 by 90 for a photo of ratio 1.5 becomes 120 by 80, and its y grows by 5.
    if (oldProportion < proportion) {
        photo.h = photo.w / proportion;
    } else {
        photo.w = photo.h * proportion;
    }
    photo.x += (old.w - photo.w) / 2;
    photo.y += (old.h - photo.h) / 2;
    setStoredRect(photo);
    resetCrop();
    if (isCutByPage) {
        Ov::coverPage(*this, [&] { cover(shown); });
        return true;
    }
    // Nobody knows which sides were trimmed, so about the same part shows.
    const double width = std::min(shown.w, photo.w);
    const double height = std::min(shown.h, photo.h);
    // The rectangle is relative to the photo. Its width and height are at most those of the photo,
    // so the upper limits aren't below 0, as std::clamp requires.
    setSize({std::clamp(shown.x - photo.x, 0.0, photo.w - width),
             std::clamp(shown.y - photo.y, 0.0, photo.h - height), width, height});
    // The visible part may now be smaller than before. If it was 100 by 80 and m_crop has an area
    // of 7500, more than 7200, the loss is small and the old place is filled again.
    if (keepsPlace || (isCropped && Ov::areaOf(m_crop) > nearlyAll * Ov::areaOf(shown))) cover(shown);
    return true;
}

// True when the photo counts as changed. A new date is stored at once, so it is reported once;
// proportions that don't fit store nothing and are reported until the rectangle is matched.
bool OvPicture::updateTimestamp() {
    const auto item = itemOf(getImageReference().location);
    if (!item) return false;
    const wxDateTime time = item->getModificationTime();
    // A file that is missing hasn't changed.
    if (!time.IsValid()) return false;
    if (secondsOf(time) != secondsOf(m_timestamp)) {
        m_timestamp = time;
        return true;
    }
    // Some programs keep the date of a photo that they crop.
    const OvRect photo = getStoredRect();
    if (!getImageReference().isFile() || !Ov::hasArea(photo)) return false;
    const auto size = item->getPixelSize(Resolution::print);
    return size && !hasProportionsOf(photo, {double(size->width), double(size->height)});
}

void OvPicture::followPhotoRotation() {
    if (!m_isUpright) return applyPhotoRotation();
    const auto size = readPixelSize(Resolution::any);
    if (!size) return;
    // exchange stores the new rotation and gives back the old one, whose difference is the turn to
    // follow. The new one stays stored even if the steps below are skipped.
    const int before = std::exchange(m_photoRotation, int(getPhotoRotation()));
    const OvRect photo = getStoredRect();
    // The sides are swapped for the comparison: a place of 120 by 80 fits a file that is now 2 to
    // 3. A file of another shape is left alone here.
    const bool isOnlyTurned =
        Ov::liesAcross(m_photoRotation - before) && hasProportionsOf({0, 0, photo.h, photo.w}, *size);
    if (!isOnlyTurned) return;
    // The outer bounds, the turned place and the crop state are taken before place overwrites
    // them. The old bounds are what the turned picture is fitted to at the end.
    const OvRect framed = getFramedRect();
    const PhotoPlace turned = getTurnedPlace(m_photoRotation - before);
    const bool hasOwnCrop = Ov::hasOwnCrop(*this);
    m_originalRect = fitted(*size, std::max(photo.w, photo.h));
    place(turned.photo, turned.crop);
    if (!hasOwnCrop) resetCrop();
    fitToRect(framed);
}

// ---- Quality

double OvPicture::getDpiForRect(const OvRect& rect) const {
    // Asks for the size on each call, where getCachedDpiForRect uses the one kept in m_pixelSize.
    return dotsPerInch(readPixelSize(Resolution::print).value_or(PixelSize()).width, rect.w);
}

double OvPicture::getCachedDpiForRect(const OvRect& rect) const {
    ensurePixelSize();
    return dotsPerInch(m_pixelSize.width, rect.w);
}

double OvPicture::getDpi() const {
    // The stored rectangle is that of the whole photo, as the pixels are, so cropping doesn't
    // change the result.
    return getDpiForRect(getStoredRect());
}

double OvPicture::getCachedDpi() const {
    return getCachedDpiForRect(getStoredRect());
}

bool OvPicture::checkProductFit() const {
    const auto document = Ov::currentDocument();
    return document && getImageReference().isPanoramaFor(document->getDocType().getPageFormat());
}

bool OvPicture::isEffectsLocked() const {
    // A set lock wins. Only an embellishment is also locked when its item can't take effects;
    // without an item it isn't.
    if (lockEffects || !isEmbellishment()) return lockEffects;
    const auto item = itemOf(getImageReference().location);
    return item && !item->canApplyImageEffects();
}

// ---- Warnings and texts

wxString OvPicture::getEdgeWarningTitle() const {
    return translate("Photo close to page edge");
}

wxString OvPicture::getEdgeWarningText() const {
    const wxString ofPhoto = translate(
        "You have placed a photo so that its edge is close to the edge.\n\n"
        "If you want the photo to print to the edge, move the photo outwards until the edge warning icon "
        "disappears.\n\n"
        "To ensure the photo is entirely on the page, move the photo inwards until the edge warning icon "
        "disappears.");
    if (getText().empty()) return ofPhoto;
    return ofPhoto + "\n\n" +
           translate("Its caption needs room below it: on the page, and not on another photo.");
}

wxString OvPicture::getToolTip() const {
    if (isEmbellishment()) return {};
    return translate(isUncropped() ? "Filename: %s" : "Filename: %s\nSpacebar + drag to change cropped area",
                     getImageReference().name);
}

wxString OvPicture::dump() const {
    wxString text = wxString::Format("OvPicture: isPlaceholder %d", m_isPlaceholder);
    if (isSpanned()) text += m_span.describe();
    return text + " sr " + m_crop.toText() + " cr " + getStoredRect().toText();
}

// ---- Drawing

void OvPicture::drawBackgroundLayer(Ov::Renderer& renderer, const Ov::DrawOptions& options) const {
    renderer.drawPictureObject(options.objectIndex, *this, options.zoom, options.selected, options.clip);
}

// The photo itself comes from drawBackgroundLayer. Hints are drawn even for a picture that returns
// early below; the caption and the overlay need a movable one that is no embellishment.
void OvPicture::draw(Ov::Renderer& renderer, const Ov::DrawOptions& options) const {
    if (options.showHints) {
        renderer.preparePicture(*this, options.zoom);
        renderer.drawPictureWarning(*this, options.zoom);
        if (isSpanned()) renderer.drawSpanMarker(*this, options.zoom, options.pageIndex);
        if (m_autoColourCorrection) renderer.drawPictureMarker(*this, options.zoom);
    }
    if (isEmbellishment() || !isMovable()) return;
    renderer.drawTextObject(*this, options.zoom, options.clip);
    if (options.showWarnings) renderer.drawObjectOverlay(*this, options);
}

bool OvPicture::prepareRender(Ov::PageImage& page) const {
    return page.renderPicture(*this);
}

bool OvPicture::drawToPdf(Ov::PdfPage& page, const Ov::Point& offset) const {
    // For a calendar slot the answer is true without the base class being asked to draw.
    return isCalendarSlot(getObjectType()) || OvPageObject::drawToPdf(page, offset);
}
