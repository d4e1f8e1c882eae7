#pragma once

#include <wx/cursor.h>

#include <map>

#include "engine/editing/drags/hover.h"

namespace Ov {

/// Each is made when it is first wanted.
class CanvasCursors {
public:
    const wxCursor& get(HoverFeedback::Cursor kind);

private:
    std::map<HoverFeedback::Cursor, wxCursor> m_cursors;
};

}  // namespace Ov
