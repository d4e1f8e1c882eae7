#pragma once

#include <wx/settings.h>
#include <wx/window.h>

#include <cstdlib>

namespace Ov {

/// Whether the pointer has gone far enough from the press for a drag. One that began sooner would swallow the
/// second click of a shaky double click.
inline bool isDragDistance(const wxWindow& window, const wxPoint& press, const wxPoint& now) {
    return std::abs(now.x - press.x) > wxSystemSettings::GetMetric(wxSYS_DRAG_X, &window) ||
           std::abs(now.y - press.y) > wxSystemSettings::GetMetric(wxSYS_DRAG_Y, &window);
}

}  // namespace Ov
