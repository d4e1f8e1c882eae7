// How pictures are stored and loaded.
#include "engine/model/objects/imagemap.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/storedframetype.h"
#include "engine/persist/archivecursor.h"
#include "engine/values/rects.h"

namespace {

// Writes a picture to an archive or reads one back, depending on the archive's mode. The file
// holds photo and crop turned back by the photo's own rotation, and loading ends by standing them
// upright. The steps of loading build on one another: the base part comes first, the crop is
// checked against the photo's rectangle, and old keylines are fitted using both. The flags follow
// later, since setters used before them clear the placeholder mark.
constexpr uint32_t noTime = 0x7FFFFFFF;  // and all beyond it

// Only the size survives; the place becomes the origin.
OvRect swapped(const OvRect& size) {
    return {0, 0, size.h, size.w};
}

}  // namespace

void OvPicture::serialize(persist::ArchiveCursor& archive) {
    if (!archive.loading()) {
        const PhotoPlace inFile = getTurnedPlace(-m_photoRotation);
        // Stores the place given here instead of the object's own rectangle, so that it matches
        // the crop written below.
        OvPageObject::store(archive, inFile.photo);
        archive.writeObject("path", getImageReference().location);
        archive.writeObject("originalRect",
                            Ov::liesAcross(m_photoRotation) ? swapped(m_originalRect) : m_originalRect);
        archive.writeObject("cropRect", inFile.crop);
        archive.write("rotation", m_fineRotation + m_quarterRotation);
        archive.writeObject("frameTypeObject", m_frameType);
        archive.writeObject("textRect", getBoundingRect());
        archive.writeObject("priority", getPriority());
        archive.write("isBackground", m_isBackground);
        archive.write("isBackgroundFromPackage", m_isBackgroundFromPackage);
        archive.write("isPlaceholder", m_isPlaceholder);
        archive.writeObject("imageEffects", imageEffects);
        archive.write("aceFlag", m_aceFlag);
        archive.write("isSwappable", m_isSwappable);
        archive.write("canBePlaceholder", m_canBePlaceholder);
        archive.writeObject("pictureSpan", m_span);
        archive.write("autoColourCorrection", m_autoColourCorrection);
        archive.write("timestamp", static_cast<uint32_t>(secondsOf(m_timestamp)));
        archive.write("objectType", int32_t(m_objectType));
        storePictureLocks(archive);
        // On loading, the presence of this key says that the photo is upright, so a rotation of 0
        // is written too.
        if (m_isUpright && getImageReference().isFile())
            archive.write("photoRotation", int32_t(m_photoRotation));
        if (m_holdsPhotoRotation) archive.write("holdsPhotoRotation", m_holdsPhotoRotation);
        return;
    }

    OvPageObject::serialize(archive);
    wxString path;
    archive.readObject("path", path);
    m_imageReference = std::make_shared<const ImageReference>(ImageMap::getInstance().resolve(path));
    // The size known so far belongs to the photo that was there before.
    m_pixelSize = {};

    archive.readObject("originalRect", m_originalRect);
    archive.readObject("cropRect", m_crop);
    clampCrop();
    // Scaling divides by the sides of the crop, so a crop without them is replaced by the whole
    // photo.
    if (m_crop.w == 0 || m_crop.h == 0) resetCrop();  // the file is damaged: numbers that are none read as 0

    double rotation = 0;
    archive.read("rotation", rotation);
    // The split is made anew and may differ from the saved one: a fine rotation of 100 with a
    // quarter rotation of 0 returns as 10 and 90. Their sum stays the same.
    m_fineRotation = std::fmod(rotation, 90);
    m_quarterRotation = rotation - m_fineRotation;

    m_frameType = Ov::readFrameType(archive);
    if (m_frameType.style == Ov::FrameType::keyline && m_frameType.version == 1) {
        // These lay over the photo's edge; now they lie around it.
        Ov::FrameType keyline = std::exchange(m_frameType, {});
        // Saved with this version, the picture isn't fitted a second time when it is next loaded.
        keyline.version = 2;
        // m_frameType has been emptied, so the bare crop counts as the outer size and the line is
        // fitted into it: 100 by 80 with a line of 2 leaves a crop of 96 by 76.
        applyKeylineFrame(keyline);
    }

    OvRect caption;
    archive.readObject("textRect", caption);
    // Only the height is kept; getBoundingRect works out the rest from the frame.
    setBoundingRect(caption);
    Priority priority;
    archive.readObject("priority", priority);
    setPriority(priority);

    // The value passed in stands when the key is missing. For the same reason the members below
    // are reset before they are read.
    const auto readFlag = [&archive](const char* key, bool missing) {
        archive.read(key, missing, 0, false);
        return missing;
    };
    m_isBackground = readFlag("isBackground", false);
    m_isBackgroundFromPackage = readFlag("isBackgroundFromPackage", false);
    m_isPlaceholder = readFlag("isPlaceholder", false);
    m_isSwappable = readFlag("isSwappable", true);
    m_canBePlaceholder = readFlag("canBePlaceholder", true);
    m_autoColourCorrection = readFlag("autoColourCorrection", false);
    imageEffects = {};
    archive.readObject("imageEffects", imageEffects, 0, false);
    m_span = {};
    archive.readObject("pictureSpan", m_span, 0, false);
    m_aceFlag = 0;
    archive.read("aceFlag", m_aceFlag, 0, false);
    uint32_t seconds = 0;
    archive.read("timestamp", seconds, 0, false);
    // Numbers from noTime on give an invalid date.
    m_timestamp = seconds < noTime ? wxDateTime(time_t{seconds}) : wxDateTime();
    int32_t objectType = 0;
    archive.read("objectType", objectType, 0, false);
    m_objectType = Ov::ObjectType(objectType);
    loadPictureLocks(archive);
    m_holdsPhotoRotation = readFlag("holdsPhotoRotation", false);
    int32_t photoRotation = 0;
    // Needs the image reference set above. A photo that isn't a file counts as upright without the
    // key, since none is written for it.
    m_isUpright = archive.read("photoRotation", photoRotation, 0, false) || !getImageReference().isFile();
    // Anything but quarter turns is dropped: 45 becomes 0, 270 stays.
    m_photoRotation = photoRotation % 90 == 0 ? photoRotation : 0;
    standUpright();
}
