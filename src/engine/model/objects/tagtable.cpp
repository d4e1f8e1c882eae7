/*
 * Stores tags as a plain list of key and value pairs, though they are kept in a map by key. The
 * key is therefore held twice, in the map and in the entry.
 */
#include "engine/model/objects/tagtable.h"

#include "engine/persist/archivecursor.h"

void TagEntry::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading()) {
        archive.readObject("key", key);
        archive.readObject("value", value);
    } else {
        archive.writeObject("key", key);
        archive.writeObject("value", value);
    }
}

namespace Ov {

const TagEntry* TagTable::find(const wxString& key) const {
    const auto entry = m_entries.find(key);
    return entry != m_entries.end() ? &entry->second : nullptr;
}

void TagTable::serialize(persist::ArchiveCursor& archive) {
    std::vector<TagEntry> entries;
    if (archive.loading()) {
        persist::xml_serialize(archive, "tag", std::back_inserter(entries));
        // If a key occurs twice in the file, the later entry wins. Tags already in the table stay
        // unless the file has the same key.
        for (const TagEntry& entry : entries) m_entries[entry.key] = entry;
    } else {
        for (const auto& [key, entry] : m_entries) entries.push_back(entry);
        persist::xml_serialize(archive, "tag", entries.begin(), entries.end());
    }
}

}  // namespace Ov
