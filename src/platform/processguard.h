#pragma once

#include <wx/string.h>

namespace Ov {

/// A name in the user's login that one process at a time can hold. It is free again when the process ends,
/// however it ends, and programs started from it don't inherit it.
class ProcessGuard {
public:
    enum class Result { claimed, taken, failed };

    explicit ProcessGuard(const wxString& name);
    ~ProcessGuard();
    ProcessGuard(const ProcessGuard&) = delete;

    /// After a failure, `getError` has the system's error code.
    Result claim();
    int getError() const { return m_error; }

private:
    wxString m_name;
    int m_file = -1;
    int m_error = 0;
};

}  // namespace Ov
