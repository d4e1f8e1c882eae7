/*
 * Archives a frame, treating style numbers it doesn't know as none both when reading and when
 * writing.
 */
#include "engine/values/frametype.h"

#include <cmath>

#include "engine/persist/archivecursor.h"
#include "engine/values/standardframecatalogue.h"

namespace Ov {

int32_t FrameType::normaliseStyle(int32_t style) {
    return style == keyline || style == image ? style : none;
}

void FrameType::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading()) {
        archive.read("style", style);
        style = normaliseStyle(style);
        // The path is written for image frames only, so the style must be read and normalised
        // before it.
        if (style == image) {
            archive.readObject("path", path);
            path = StandardFrameCatalogue::resolvePath(path);
        }
        archive.readObject("colour", colour);
        archive.read("width", width);
        // When no version can be read, the width just read gives way to 0.5, so this has to follow
        // the reading of the width.
        if (!archive.read("version", version, 0, false)) {
            width = 0.5;
            version = 1;
        }
        // A NaN would also make the frame unequal to itself.
        if (!std::isfinite(width)) width = 0;
    } else {
        archive.write("style", normaliseStyle(style));
        if (style == image) archive.writeObject("path", path);
        archive.writeObject("colour", colour);
        archive.write("width", width);
        archive.write("version", version);
    }
}

}  // namespace Ov
