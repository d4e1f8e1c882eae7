#pragma once

#include <wx/string.h>

#include <cstdint>
#include <vector>

namespace persist {
class ArchiveCursor;
}

/// How large the automatic layout should make an object.
class Priority {
public:
    enum Value : int32_t { Unset = 0, Low = 1, Medium = 2, High = 3 };

    constexpr Priority(Value value = Medium) : m_value(value) {}
    constexpr operator Value() const { return m_value; }
    constexpr Value orMedium() const { return m_value == Unset ? Medium : m_value; }

    /// "", "low", "medium" or "high".
    wxString getText() const;
    void serialize(persist::ArchiveCursor& archive);

private:
    Value m_value;
};

struct PrioritizedArea {
    Priority priority;
    double area = 0;
};
/// Whether photos that the user wants larger than others can be seen to be.
bool areLargeAsWanted(const std::vector<PrioritizedArea>& photos);
