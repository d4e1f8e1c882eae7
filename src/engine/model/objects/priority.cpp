#include "engine/model/objects/priority.h"

#include "engine/persist/archivecursor.h"

wxString Priority::getText() const {
    constexpr const char* texts[] = {"", "low", "medium", "high"};
    return texts[m_value];
}

void Priority::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading()) {
        int32_t stored = 0;
        archive.read("v", stored);
        m_value = stored == 1 ? Medium : stored == 2 ? High : Low;
    } else {
        // Files know no unset priority.
        archive.write("v", m_value == Unset ? int32_t{0} : m_value - Low);
    }
}
