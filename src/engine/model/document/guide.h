#pragma once

#include <wx/string.h>

#include <vector>

namespace persist {
class ArchiveCursor;
}

namespace Ov {

/// A line across the page that objects snap to, so many millimetres from its left or upper edge.
class Guide {
public:
    Guide() = default;
    Guide(double position, bool isForPage) : position(position), isForPage(isForPage) {}
    bool operator==(const Guide&) const = default;
    void serialize(persist::ArchiveCursor& archive);

    double position = 0;
    bool isForPage = true;  // false: for the cover
};

}  // namespace Ov

using GuideList = std::vector<Ov::Guide>;

/// Stores the list under the key or replaces it by the stored one.
void serializeGuides(persist::ArchiveCursor& archive, const wxString& key, GuideList& guides);
