/*
 * Keeps a place on the page for a photo, draws it as a plain or framed area with an invitation to
 * drag one there, and remembers the photo that it held before. keepPhoto stores a copy of that
 * photo. When a photo arrives, takeIn compares the names: the former photo comes back with the new
 * file if its place still suits, and otherwise the newcomer is copied and may get the old caption
 * through giveWordsTo. The area, the frame and the hints belong to the background layer, and draw
 * adds only the warnings.
 */
#include "engine/model/objects/pictureplaceholder.h"

#include <cmath>

#include "engine/media/picframe.h"
#include "engine/model/objects/elementtext.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/placeholderlook.h"
#include "engine/model/objects/storedframetype.h"
#include "engine/persist/archivecursor.h"
#include "engine/settings/translate.h"
#include "engine/text/pagetext.h"

namespace Ov::PageObjects {

namespace {

constexpr double smallestSide = 10;  // millimetres
constexpr OvColour fillColour(216, 216, 216);
constexpr double fillOpacity = 0.85;

/// More than the name of the file, which the program may have written.
bool hasOwnWords(const OvPicture& photo) {
    return !photo.getText().empty() && photo.getText() != cleanStoredText(photo.getImageReference().baseName);
}

/// Each place has its own: an archive stores no object twice.
std::shared_ptr<const OvPicture> copyOf(const std::shared_ptr<const OvPicture>& photo) {
    return photo ? std::make_shared<const OvPicture>(*photo) : nullptr;
}

}  // namespace

PicturePlaceHolder::PicturePlaceHolder(const OvRect& rect, ObjectType objectType) {
    setObjectType(objectType);
    setRect(rect);
}

PicturePlaceHolder::PicturePlaceHolder(const OvPageObject& other, ObjectType objectType)
    : OvPageObject(other), m_frameType(other.getFrameType()), m_isBackground(other.isBackground()) {
    setObjectType(objectType);
    const double rotation = other.getRotation();
    setRect(other.getRect().snapRotatedBounds(rotation));
    m_fineRotation = quarterTurnResidual(rotation);
    // The base class copy brought the other's quarter turns along. They are already in the width
    // and height, and would count twice if this stayed.
    m_quarterRotation = 0;
}

// Written by hand because a default copy would share m_photo. A new field must be added to this
// list as well, or clones lose it.
PicturePlaceHolder::PicturePlaceHolder(const PicturePlaceHolder& other)
    : OvPageObject(other),
      fileName(other.fileName),
      m_frameType(other.m_frameType),
      m_isBackground(other.m_isBackground),
      m_photo(copyOf(other.m_photo)) {
    setObjectType(getObjectType());
}

bool PicturePlaceHolder::resizeByHandle(double zoom, const OvRect& startRect, const OvRect&,
                                        const Point& startPoint, const Point& point, Edges handle) {
    // The crop at the start of the drag goes unused, since a placeholder shows no photo that could
    // be cropped.
    return resizeBySides(zoom, startRect, startPoint, point, handle, smallestSide);
}

Edges PicturePlaceHolder::getResizeHandleMask() const {
    return m_isBackground || !isMovable() || isEmbellishment() ? Edges::none : Edges::all;
}

wxString PicturePlaceHolder::getScaleCommandName() const {
    return translate("Resize placeholder");
}

int PicturePlaceHolder::getItemKind() const {
    // The background flag wins over the object type.
    if (m_isBackground) return 0;
    switch (getObjectType()) {
        case ObjectType::day:
        case ObjectType::emptyCell:
            return 3;
        case ObjectType::smallPhoto:
            return 4;
        default:
            return 1;
    }
}

bool PicturePlaceHolder::canSwapWith(const OvPageObject& other) const {
    return isExactly<OvPicture>(other) || isExactly<PicturePlaceHolder>(other);
}

wxString PicturePlaceHolder::getEdgeWarningTitle() const {
    return translate("Placeholder close to page edge");
}

wxString PicturePlaceHolder::getEdgeWarningText() const {
    return translate(
        "You have placed a photo placeholder so that its edge is close to the edge.\n\n"
        "If you want the photo to print to the edge, move the photo outwards until the edge warning icon "
        "disappears.\n\n"
        "To ensure the photo is entirely on the page, move the photo inwards until the edge warning icon "
        "disappears.");
}

// ---- The photo that was here

void PicturePlaceHolder::keepPhoto(const OvPicture& photo) {
    // A copy, so that later changes to the caller's photo don't reach the kept one.
    m_photo = std::make_shared<const OvPicture>(photo);
}

void PicturePlaceHolder::waitLike(const PicturePlaceHolder& other) {
    // The name and the photo are taken over together, because giveWordsTo looks at both to decide
    // whether the words may be passed on.
    fileName = other.fileName;
    m_photo = copyOf(other.m_photo);
}

bool PicturePlaceHolder::isPlaceOf(const OvPicture& photo) const {
    // The comparison ignores case, so IMG_1.JPG finds the place of img_1.jpg. Without a kept photo
    // there is no match.
    return m_photo && m_photo->getImageReference().name.IsSameAs(photo.getImageReference().name, false);
}

std::unique_ptr<OvPicture> PicturePlaceHolder::takeIn(const OvPicture& photo) const {
    if (isPlaceOf(photo)) {
        // A copy is changed, so the kept photo stays as it was and the placeholder can be asked
        // again.
        auto former = std::make_unique<OvPicture>(*m_photo);
        former->setBackground(photo.isBackground());
        // replacePhoto answers false when the old place is kept, and also when the size can't be
        // read. Only a file that needs a place of another shape falls through and is treated like
        // any other photo.
        if (!former->replacePhoto(photo.getImageReference().location)) return former;
    }
    auto other = std::make_unique<OvPicture>(photo);
    giveWordsTo(*other);
    return other;
}

bool PicturePlaceHolder::giveWordsTo(OvPicture& photo) const {
    // A file name marks a place whose photo is missing, and then a photo of any name may get the
    // words. Without one, only the same photo does. On false the photo is untouched.
    const bool isWaiting = !fileName.empty() || isPlaceOf(photo);
    if (!m_photo || !isWaiting || !hasOwnWords(*m_photo) || hasOwnWords(photo)) return false;
    photo.setText(m_photo->getText());
    photo.setTextAlignment(m_photo->getTextAlignment());
    // Cloned, so that the photo gets a style of its own and the kept one isn't shared with it.
    photo.setTextStyle(m_photo->getTextStyle().clone());
    photo.copyTags(*m_photo);  // which know the ink
    return true;
}

// ---- Drawing

/// With its words, so that a photo that lies on it covers them.
void PicturePlaceHolder::drawBackgroundLayer(Renderer& renderer, const DrawOptions& options) const {
    const ObjectType type = getObjectType();
    hasFrame() ? drawFramedBackground(renderer, options) : drawArea(renderer, options);
    // Other types, such as calendar cells and small photos, get no words.
    if (options.showHints && (type == ObjectType::free || type == ObjectType::fixed))
        drawHints(renderer, options);
}

void PicturePlaceHolder::drawArea(Renderer& renderer, const DrawOptions& options) const {
    // Without a frame, a calendar cell draws nothing here. A small photo gets just an outline in
    // the light pen, and the rest a grey fill with a dark outline.
    if (isCalendarCell(getObjectType())) return;
    const bool outlineOnly = getObjectType() == ObjectType::smallPhoto;
    const ShapePath outline = getCropOutline();
    if (!outlineOnly) {
        renderer.fillPolygon(outline, fillColour, fillOpacity, options.zoom, nullptr, options.clip);
    }
    renderer.setPen(outlineOnly ? placeholderLightPen() : placeholderDarkPen());
    renderer.drawPolygon(outline, options.zoom, options.clip);
}

void PicturePlaceHolder::drawFramedBackground(Renderer& renderer, const DrawOptions& options) const {
    std::shared_ptr<PicFrame> frame;
    std::shared_ptr<const ImageMask> mask;
    if (m_frameType.style == FrameType::image) {
        frame = getFrameImage(PicFrame::sixth);
        // Without its image, neither the frame nor the grey area is drawn.
        if (!frame) return;
        mask = frame->getMask();
    }
    // Other styles than image have no frame object, so this is false for them: the area is filled
    // without a mask and the frame is drawn over it.
    const bool frameFirst = frame && frame->under;
    if (frameFirst) renderer.drawObjectFrame(*this, options.zoom, options.clip);
    renderer.fillPolygon(getCropOutline(), fillColour, fillOpacity, options.zoom, mask.get(), options.clip);
    if (!frameFirst) renderer.drawObjectFrame(*this, options.zoom, options.clip);
}

void PicturePlaceHolder::draw(Renderer& renderer, const DrawOptions& options) const {
    if (options.showWarnings) renderer.drawObjectOverlay(*this, options);
}

void PicturePlaceHolder::drawHints(Renderer& renderer, const DrawOptions& options) const {
    renderer.setFont(placeholderLabelFont());
    renderer.setTextColour({255, 255, 255});
    const OvRect rect = getRect();
    const Point centre = renderer.pageToDevice({rect.x + rect.w / 2, rect.y + rect.h / 2}, options.zoom);
    // Cut to a whole number before the lines are spaced around it. With a centre at 100.6 and a
    // line height of 20, the three lines are drawn at 70, 90 and 110.
    const double middle = std::trunc(centre.y);
    const int lineHeight = renderer.getCharHeight();
    const int half = lineHeight / 2;
    renderer.drawText(translate("Drag"), centre.x, middle - half - lineHeight, true);
    renderer.drawText(fileName.empty() ? translate("Photo") : fileName, centre.x, middle - half, true);
    renderer.drawText(translate("Here"), centre.x, middle + half, true);
}

// ---- Files and texts

void PicturePlaceHolder::serialize(persist::ArchiveCursor& archive) {
    OvPageObject::serialize(archive);
    // Both directions share this method, so a name written here must be read under the same name
    // below.
    if (!archive.loading()) {
        archive.writeObject("frameTypeObject", m_frameType);
        archive.write("isBackground", m_isBackground);
        archive.write("rotation", m_fineRotation);
        writeElementText(archive, "filename", fileName);
        archive.write("objectType", int32_t(m_objectType));
        storePictureLocks(archive);
        if (m_photo) archive.writeObject("photo", *m_photo);
        return;
    }

    m_frameType = readFrameType(archive);
    m_isBackground = false;
    archive.read("isBackground", m_isBackground, 0, false);
    double rotation = 0;
    archive.read("rotation", rotation, 0, false);
    // NaN or infinity from an archive would spoil each later calculation with the angle, so it
    // becomes 0.
    setFineRotation(std::isfinite(rotation) ? rotation : 0);
    fileName = readElementText(archive, "filename");
    int32_t objectType = 0;
    archive.read("objectType", objectType, 0, false);
    m_objectType = Ov::ObjectType(objectType);
    loadPictureLocks(archive);
    // Dropped before the test, so that an object that is read into twice doesn't keep an earlier
    // photo when the archive has none.
    m_photo.reset();
    if (!archive.hasChild("photo")) return;
    // readObject has to change the photo, so it is filled through this pointer first; m_photo then
    // gives only const access.
    const auto photo = std::make_shared<OvPicture>();
    archive.readObject("photo", *photo);
    m_photo = photo;
}

wxString PicturePlaceHolder::dump() const {
    return wxString::Format(
        "PicturePlaceHolder: outerRect %s priority %s isMovable %d isTransparentToMouseClick %d canSelect %d",
        getFramedRect().toText(), getPriority().getText(), isMovable(), isFixed(), canSelect());
}

}  // namespace Ov::PageObjects
