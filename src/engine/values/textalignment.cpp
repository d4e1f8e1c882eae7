/*
 * Stores an alignment as its number under "v"; on loading, textAlignmentFrom turns an unknown
 * number into left.
 */
#include "engine/values/textalignment.h"

#include "engine/persist/archivecursor.h"

void xml_serialize(TextAlignment& alignment, persist::ArchiveCursor& archive) {
    if (archive.loading()) {
        int32_t stored = 0;
        archive.read("v", stored);
        alignment = textAlignmentFrom(stored);
    } else {
        archive.write("v", static_cast<int32_t>(alignment));
    }
}
