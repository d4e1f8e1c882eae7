/*
 * Reads and writes the guides of a document through one archive, single ones and whole lists, with
 * the same keys in both directions.
 */
#include "engine/model/document/guide.h"

#include <cmath>

#include "engine/persist/archivecursor.h"

void Ov::Guide::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading()) {
        archive.read("guide", position);
        // NaN or infinity from a file would spoil comparisons with this place later on.
        if (!std::isfinite(position)) position = 0;
        // Set first, so that true stays if the read leaves it untouched.
        isForPage = true;
        archive.read("isForPage", isForPage, 0, false);
    } else {
        archive.write("guide", position);
        archive.write("isForPage", isForPage);
    }
}

void serializeGuides(persist::ArchiveCursor& archive, const wxString& key, GuideList& guides) {
    if (archive.loading()) {
        std::vector<std::unique_ptr<Ov::Guide>> loaded;
        persist::xml_serialize(archive, key, std::back_inserter(loaded));
        // Emptied only after the whole list has been read: if that throws, the caller keeps the
        // old one.
        guides.clear();
        for (const auto& guide : loaded) guides.push_back(*guide);
    } else {
        // The file names their class, so they go out as pointers.
        std::vector<const Ov::Guide*> pointers;
        for (const Ov::Guide& guide : guides) pointers.push_back(&guide);
        persist::xml_serialize(archive, key, pointers.begin(), pointers.end());
    }
}
