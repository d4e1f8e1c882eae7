#pragma once

#include <wx/string.h>

namespace Ov {

/// A lock file that one process at a time can hold. It is free again when the process ends, however it ends,
/// and programs started from it don't inherit it.
class ProcessGuard {
public:
    enum class Result { claimed, taken, failed };

    explicit ProcessGuard(const wxString& path);
    ~ProcessGuard();
    ProcessGuard(const ProcessGuard&) = delete;

    /// To be asked again and again while it is taken.
    Result claim();
    /// The system's code for the last failure.
    int getError() const { return m_error; }

private:
    const wxString m_path;
    int m_file = -1;
    int m_error = 0;
};

}  // namespace Ov
