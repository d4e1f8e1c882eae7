#pragma once

#include "engine/model/doctypes/diarycellstyle.h"

/// The designs that diaries come in, "classic" and "Salamanca". Any thread.
class DiaryStylePresets {
public:
    /// The "Salamanca" one for a name that the program doesn't know.
    static const DiaryCellStyle& find(const wxString& name);
};
