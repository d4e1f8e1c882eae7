#pragma once

#include <wx/file.h>
#include <wx/log.h>

#include <cstdlib>

namespace Ov {

/// Writes the program's log to a file, one line a message, in UTF-8. Without the file the lines are lost.
/// With ORVELA_LOG in the environment they go to the terminal too.
class FileStreamLog : public wxLog {
public:
    /// Until there is a file.
    FileStreamLog() = default;
    FileStreamLog(const wxString& path, bool append);

protected:
    void DoLogText(const wxString& message) override;

private:
    wxFile m_file;
    const bool m_toTerminal = std::getenv("ORVELA_LOG") != nullptr;
};

}  // namespace Ov
