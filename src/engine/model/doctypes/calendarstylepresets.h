#pragma once

#include "engine/model/doctypes/calendargridstyle.h"

/// The designs that calendars come in: ten for the wall, ten ("…Desk") for the desk. Any thread.
class CalendarStylePresets {
public:
    /// The "classic" one for a name that the program doesn't know.
    static const CalendarGridStyle& find(const wxString& name);
};
