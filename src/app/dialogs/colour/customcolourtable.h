#pragma once

#include <wx/colour.h>

#include <array>

#include "engine/values/ovcolour.h"

/// The colours that the user has confirmed since the program started, the latest first. Window thread only.
class CustomColourTable {
public:
    static constexpr int size = 10;

    static CustomColourTable& instance();
    CustomColourTable();

    wxColour getColour(int index) const { return m_colours.at(index); }
    /// One that is there already moves to the front; otherwise the oldest drops out.
    void addColour(const wxColour& colour);

private:
    std::array<OvColour, size> m_colours;
};
