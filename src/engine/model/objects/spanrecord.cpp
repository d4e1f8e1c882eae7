/*
 * Stores the link between the two halves of a spanned photo as two plain numbers, and words it for
 * debugging.
 */
#include "engine/model/objects/spanrecord.h"

#include "engine/persist/archivecursor.h"

wxString SpanRecord::describe() const {
    // Loading takes the direction unchecked, so it may be none of the three; the side is then left
    // empty.
    const char* side = direction == none    ? "none"
                       : direction == left  ? "left"
                       : direction == right ? "right"
                                            : "";
    return wxString::Format(" spanned %s obj %d", side, pointsToIndex);
}

void SpanRecord::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading()) {
        archive.read("direction", direction);
        archive.read("pointsToIndex", pointsToIndex);
    } else {
        archive.write("direction", direction);
        archive.write("pointsToIndex", pointsToIndex);
    }
}
