#pragma once

#include <wx/stopwatch.h>
#include <wx/string.h>

#include <utility>
#include <vector>

namespace Ov {

/// Times a piece of work for whoever looks at it in a debugger; it prints nothing.
class NamedStopWatch {
public:
    explicit NamedStopWatch(const wxString& label) : m_label(label) {}

    void lap(const wxString& label) { m_laps.emplace_back(label, m_watch.Time()); }

private:
    wxString m_label;
    wxStopWatch m_watch;
    std::vector<std::pair<wxString, long>> m_laps;  // milliseconds since the start
};

}  // namespace Ov
