/*
 * Names and stores priorities, and checks whether the areas of photos bear out the order of their
 * priorities.
 */
#include "engine/model/objects/priority.h"

#include <algorithm>

#include "engine/persist/archivecursor.h"

wxString Priority::getText() const {
    constexpr const char* texts[] = {"", "low", "medium", "high"};
    return texts[m_value];
}

void Priority::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading()) {
        int32_t stored = 0;
        archive.read("v", stored);
        // Files count from 0 for low, one less than the enum. An unknown number becomes low, and
        // so does an unset priority once it is saved and loaded.
        m_value = stored == 1 ? Medium : stored == 2 ? High : Low;
    } else {
        // Files know no unset priority.
        archive.write("v", m_value == Unset ? int32_t{0} : m_value - Low);
    }
}

// With a high photo of 120 beside a low one of 100 this fails, as 120 is less than 1.25 * 100; 125
// passes. Equal priorities are never compared by area.
bool areLargeAsWanted(const std::vector<PrioritizedArea>& photos) {
    constexpr double seenLarger = 1.25;
    return std::ranges::none_of(photos, [&](const PrioritizedArea& large) {
        return std::ranges::any_of(photos, [&](const PrioritizedArea& small) {
            return large.priority.orMedium() > small.priority.orMedium() &&
                   large.area < seenLarger * small.area;
        });
    });
}
