#pragma once

#include <wx/string.h>

#include <cstdint>

namespace persist {
class ArchiveCursor;
}

/// How large the automatic layout should make an object.
class Priority {
public:
    enum Value : int32_t { Unset = 0, Low = 1, Medium = 2, High = 3 };

    constexpr Priority(Value value = Medium) : m_value(value) {}
    constexpr operator Value() const { return m_value; }

    /// "", "low", "medium" or "high".
    wxString getText() const;
    void serialize(persist::ArchiveCursor& archive);

private:
    Value m_value;
};
