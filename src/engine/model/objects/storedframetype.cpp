/*
 * Reads a frame in either of its two stored forms, the object first and the bare values if there
 * is none.
 */
#include "engine/model/objects/storedframetype.h"

#include "engine/persist/archivecursor.h"
#include "engine/values/standardframecatalogue.h"

namespace Ov {

FrameType readFrameType(persist::ArchiveCursor& archive) {
    FrameType frameType;
    if (archive.readObject("frameTypeObject", frameType, 0, false)) return frameType;
    int32_t style = 0;
    archive.read("frameType", style);
    // The number is normalised before it is compared, since the path is read for image frames
    // alone.
    frameType.style = FrameType::normaliseStyle(style);
    if (frameType.style == FrameType::image) {
        wxString path;
        archive.read("framePath", path);
        frameType.path = StandardFrameCatalogue::resolvePath(path);
    }
    return frameType;
}

}  // namespace Ov
